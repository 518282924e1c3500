/*
 * Lets the person pick an exported file and hands what was read from it to the parent. A press
 * runs from the file picker through readExport, which answers with either the parsed file or the
 * key of a text that tells why there is none. The first goes to onRead, the second stays here as a
 * banner above the button. While a file is being read both buttons are disabled, so nobody can
 * leave or pick again halfway.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { pickFile } from '@/core/file-picking';
import { painted } from '@/core/painted';
import { type TextKey, useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { ErrorBanner } from '@/ui/error-banner';
import { Icon } from '@/ui/icon';
import { buttonColumn } from '@/ui/responsive';
import { buttonGap, colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { ImportHead } from './import-head';
import type { MlParseResult } from './money-lover-file';
import { readExport } from './read-export';

/**
 * Each key also serves as the React key of its row, so no entry may stand here twice. A key that
 * the translations lack fails to compile.
 */
const points = [
  'flow.import.point1',
  'flow.import.point2',
  'flow.import.point3',
  'flow.import.point4',
] as const satisfies readonly TextKey[];

type PickStepProps = { onRead: (file: MlParseResult) => void; onBack: () => void };

export function PickStep({ onRead, onBack }: PickStepProps) {
  const t = useText();
  const [reading, setReading] = useState(false);
  const [problem, setProblem] = useState<TextKey | null>(null);

  // The old problem goes first, so its banner is gone even when the person then cancels. A
  // cancelled pick returns before reading is set, which leaves the buttons usable.
  async function pick() {
    setProblem(null);
    const picked = await pickFile();
    if (!picked) return;
    setReading(true);
    await painted(); // Long files keep the app busy; before that the button shows that something happens.
    // What fails while reading or parsing comes back as a text key instead of being thrown, so the
    // line that ends the loading state is reached then, too.
    const file = await readExport(picked);
    setReading(false);
    // A parsed file is an object, so a string can only be the key of a text.
    if (typeof file === 'string') setProblem(file);
    else onRead(file);
  }

  return (
    <>
      <ImportHead title={t('flow.import.heading')} body={t('flow.import.intro')} />
      <Card style={styles.points}>
        {points.map((point) => (
          <View key={point} style={styles.point}>
            <Icon name="Check" size={18} color={colors.green} />
            <Text style={styles.pointText}>{t(point)}</Text>
          </View>
        ))}
      </Card>
      <View style={styles.ways}>
        <View>
          {problem && <ErrorBanner message={t(problem)} />}
          <Button
            title={t(reading ? 'common.loading' : 'flow.import.pick')}
            disabled={reading}
            // Not every browser tells that the person cancelled, and the next press must work all the same.
            onPress={() => void pick()}
          />
        </View>
        <Button variant="ghost" title={t('flow.import.changeSource')} disabled={reading} onPress={onBack} />
        <Text style={[text.fine, styles.privacy]}>{t('flow.import.privacy')}</Text>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  points: { gap: 12 },
  point: { flexDirection: 'row', gap: 12 },
  pointText: {
    flex: 1,
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    color: colors.ink,
  },
  ways: { ...buttonColumn, alignSelf: 'center', gap: buttonGap },
  privacy: { paddingHorizontal: spacing.sm, textAlign: 'center' },
});
