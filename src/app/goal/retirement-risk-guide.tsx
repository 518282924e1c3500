import { DEFAULT_PATHS, VOLATILITY_PRESETS } from '@/goals/simulation';
import { useText } from '@/i18n/text';
import { Icon, type IconName } from '@/ui/icon';
import { KBody, KBullet, KFormula, KLede, KnowledgePage, KRow, KSection } from '@/ui/knowledge';
import { colors } from '@/ui/theme';

const paths = DEFAULT_PATHS;
const { cautious: c, balanced: b, aggressive: a } = VOLATILITY_PRESETS;

const icon = (name: IconName, color: string = colors.forest) => <Icon name={name} size={20} color={color} />;

/** Explains how to read a retirement plan's test against simulated markets. */
export default function RetirementRiskGuide() {
  const t = useText();
  return (
    <KnowledgePage>
      <KLede>{t('goals.rt.riskGuide.lede')}</KLede>

      <KSection icon={icon('ChartLineUp')} title={t('goals.rt.riskGuide.whyTitle')}>
        <KBody>{t('goals.rt.riskGuide.whyBody')}</KBody>
        <KFormula
          text={t('goals.rt.riskGuide.whyFormula', { paths })}
          note={t('goals.rt.riskGuide.whyNote')}
        />
      </KSection>

      <KSection icon={icon('ArrowsClockwise')} title={t('goals.rt.riskGuide.sameTitle')}>
        <KBody>{t('goals.rt.riskGuide.sameBody')}</KBody>
      </KSection>

      <KSection icon={icon('Warning', colors.warning)} title={t('goals.rt.riskGuide.readTitle')} tone="warn">
        <KBody>{t('goals.rt.riskGuide.readBody', { paths })}</KBody>
        <KBullet icon={icon('Warning', colors.warning)} text={t('goals.rt.riskGuide.readBullet1')} />
        <KBullet icon={icon('Warning', colors.warning)} text={t('goals.rt.riskGuide.readBullet2')} />
        <KBullet icon={icon('Lightning')} text={t('goals.rt.riskGuide.readBullet3')} />
      </KSection>

      <KSection icon={icon('Waveform')} title={t('goals.rt.riskGuide.bandTitle')}>
        <KBody>{t('goals.rt.riskGuide.bandBody')}</KBody>
        <KRow label={t('goals.rt.riskGuide.bandLow')} value={t('goals.rt.riskGuide.bandLowV')} />
        <KRow label={t('goals.rt.riskGuide.bandMid')} value={t('goals.rt.riskGuide.bandMidV')} />
        <KRow label={t('goals.rt.riskGuide.bandHigh')} value={t('goals.rt.riskGuide.bandHighV')} last />
        <KBody>{t('goals.rt.riskGuide.bandNote')}</KBody>
      </KSection>

      <KSection icon={icon('Hourglass')} title={t('goals.rt.riskGuide.ruinTitle')}>
        <KBody>{t('goals.rt.riskGuide.ruinBody')}</KBody>
        <KBody>{t('goals.rt.riskGuide.ruinNote')}</KBody>
      </KSection>

      <KSection icon={icon('Lightning')} title={t('goals.rt.riskGuide.seqTitle')}>
        <KBody>{t('goals.rt.riskGuide.seqBody')}</KBody>
        <KBody>{t('goals.rt.riskGuide.seqWhy')}</KBody>
        <KBullet icon={icon('Info')} text={t('goals.rt.riskGuide.seqEvidence')} />
      </KSection>

      <KSection icon={icon('SlidersHorizontal')} title={t('goals.rt.riskGuide.assumeTitle')}>
        <KBullet icon={icon('Info')} text={t('goals.rt.riskGuide.assume1')} />
        <KBullet icon={icon('Info')} text={t('goals.rt.riskGuide.assume2')} />
        <KBullet icon={icon('Info')} text={t('goals.rt.riskGuide.assume3')} />
        <KBullet icon={icon('Info')} text={t('goals.rt.riskGuide.assume4', { c, b, a })} />
      </KSection>

      <KSection icon={icon('Warning', colors.danger)} title={t('goals.rt.riskGuide.limitTitle')} tone="warn">
        <KBody>{t('goals.rt.riskGuide.limitBody')}</KBody>
        <KBody>{t('goals.rt.riskGuide.limitLegal')}</KBody>
      </KSection>
    </KnowledgePage>
  );
}
