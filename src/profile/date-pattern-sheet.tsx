import { StyleSheet, Text, View } from 'react-native';

import { setDatePattern, shownDate, useDatePattern } from '@/core/date-pattern';
import { DATE_PATTERNS, type DatePattern } from '@/core/dates';
import { dateLocaleOf } from '@/core/language';
import { useLanguage, useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { RadioGroup } from '@/ui/radio-group';
import { Sheet } from '@/ui/sheet';
import { colors, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

import { MenuRow, MenuSection } from './menu';

/** Its day cannot be taken for a month. */
const SAMPLE_DATE = '2026-12-31';

export function useDatePatternLabel() {
  const t = useText();
  const pattern = useDatePattern();
  const locale = dateLocaleOf(useLanguage());
  const sample = (as: DatePattern) => shownDate(SAMPLE_DATE, as, locale);
  return { pattern, sample, label: `${t(`flow.account.datePatterns.${pattern}`)} · ${sample(pattern)}` };
}

/** Picks how dates are written everywhere in the app. */
export function DatePatternSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const t = useText();
  const showToast = useToast();
  const { pattern: current, sample } = useDatePatternLabel();

  async function choose(pattern: DatePattern) {
    onClose();
    if (!(await setDatePattern(pattern))) showToast(t('settings.notKept'), 'error');
  }

  return (
    <Sheet visible={visible} onClose={onClose} title={t('flow.account.dateFormat')}>
      <View style={styles.content}>
        <InfoBox>
          <Text style={[text.muted, styles.hint]}>{t('flow.account.dateFormatHint')}</Text>
        </InfoBox>
        <RadioGroup ends label={t('flow.account.dateFormat')}>
          <MenuSection>
            {DATE_PATTERNS.map((pattern) => (
              <MenuRow
                key={pattern}
                icon={<Icon name="CalendarBlank" size={22} color={colors.forest} />}
                title={t(`flow.account.datePatterns.${pattern}`)}
                sub={sample(pattern)}
                checked={pattern === current}
                onPress={() => void choose(pattern)}
              />
            ))}
          </MenuSection>
        </RadioGroup>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.sm },
  hint: { lineHeight: 20 },
});
