/*
 * Lays out the guide pages of the calculators: a page frame with title and lede, and sections,
 * points and numbered steps to put in it. The frame takes text keys and translates them, while the
 * pieces inside take finished text.
 */
import { Stack } from 'expo-router';
import type { ReactNode } from 'react';

import { type TextKey, useText } from '@/i18n/text';
import { Icon, type IconName } from '@/ui/icon';
import { KBullet, KLede, KNote, KnowledgePage, KSection, KStep } from '@/ui/knowledge';
import { colors } from '@/ui/theme';

/** A calculator's guide, whose examples are worked out as the calculator does it. */
export function ToolGuide({ title, lede, children }: { title: TextKey; lede: TextKey; children: ReactNode }) {
  const t = useText();
  return (
    <>
      <Stack.Screen options={{ title: t(title) }} />
      <KnowledgePage>
        <KLede>{t(lede)}</KLede>
        <KNote>{t('common.vndExamples')}</KNote>
        {children}
      </KnowledgePage>
    </>
  );
}

/**
 * The title is already translated here, unlike the one of `ToolGuide`.
 */
type GuideSectionProps = { icon: IconName; title: string; children: ReactNode };

export function GuideSection({ icon, title, children }: GuideSectionProps) {
  return (
    <KSection icon={<Icon name={icon} size={22} color={colors.forest} />} title={title}>
      {children}
    </KSection>
  );
}

export function WarningSection({ title, children }: Omit<GuideSectionProps, 'icon'>) {
  return (
    <KSection tone="warn" icon={<Icon name="Warning" size={22} color={colors.danger} />} title={title}>
      {children}
    </KSection>
  );
}

type GuidePointProps = { icon: IconName; tone?: 'forest' | 'warning' | 'danger'; text: string };

export function GuidePoint({ icon, tone = 'forest', text }: GuidePointProps) {
  // The tone is looked up among the theme's colors, so each tone must be a name there.
  return <KBullet icon={<Icon name={icon} size={18} color={colors[tone]} />} text={text} />;
}

/** Numbered from 1. */
export function GuideSteps({ steps }: { steps: readonly string[] }) {
  // The text serves as the key, so no two steps of one guide may read the same.
  return steps.map((step, place) => <KStep key={step} n={place + 1} text={step} />);
}
