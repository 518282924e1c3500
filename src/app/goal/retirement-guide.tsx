import { DEFAULT_EXPECTED_RETURN } from '@/core/goal-writes';
import { useNumberFormat } from '@/core/number-format';
import {
  CLASSIC_WITHDRAWAL_RATE,
  DEFAULT_INFLATION,
  realReturnOf,
  retirementCorpusOf,
  safeRateForPlan,
} from '@/goals/retirement';
import { DEFAULT_VOLATILITY } from '@/goals/simulation';
import { useText } from '@/i18n/text';
import { Icon, type IconName } from '@/ui/icon';
import { KBody, KBullet, KFormula, KLede, KnowledgePage, KNote, KRow, KSection } from '@/ui/knowledge';
import { colors } from '@/ui/theme';

const SPENDING = 20_000_000;
const LIVES = [
  { retire: 60, life: 85 },
  { retire: 55, life: 90 },
  { retire: 50, life: 95 },
];

const rate = CLASSIC_WITHDRAWAL_RATE;
const nominal = DEFAULT_EXPECTED_RETURN;
const inflation = DEFAULT_INFLATION;
const real = realReturnOf(nominal, inflation);
const naive = nominal - inflation;
/** How far a sum grows apart in thirty years when inflation is only subtracted. */
const gap = (((1 + naive / 100) / (1 + real / 100)) ** 30 - 1) * 100;

const safeRateOf = ({ retire, life }: (typeof LIVES)[number]) =>
  safeRateForPlan({
    retireAge: retire,
    lifeExpectancy: life,
    nominalReturn: nominal,
    retirementReturn: null,
    inflation,
    volatility: DEFAULT_VOLATILITY,
  });

const icon = (name: IconName, color: string = colors.forest) => <Icon name={name} size={20} color={color} />;

/** Explains what a retirement takes, with the figures the app itself reckons with. */
export default function RetirementGuide() {
  const t = useText();
  const { num, pct, exampleMoney } = useNumberFormat();
  return (
    <KnowledgePage>
      <KLede>{t('goals.rt.guide.lede')}</KLede>
      <KNote>{t('common.vndExamples')}</KNote>

      <KSection icon={icon('Coins')} title={t('goals.rt.guide.corpusTitle')}>
        <KBody>{t('goals.rt.guide.corpusBody', { rate })}</KBody>
        <KFormula
          text={t('goals.rt.guide.corpusFormula', { rate })}
          note={t('goals.rt.guide.corpusNote', { rate, times: Math.round(100 / rate) })}
        />
        <KRow label={t('goals.rt.guide.exSpending')} value={exampleMoney(SPENDING)} />
        <KRow label={t('goals.rt.guide.exYearly')} value={exampleMoney(SPENDING * 12)} />
        <KRow
          label={t('goals.rt.guide.exCorpus')}
          value={exampleMoney(retirementCorpusOf(SPENDING, rate))}
          last
        />
      </KSection>

      <KSection icon={icon('Percent', colors.warning)} title={t('goals.rt.guide.ruleTitle', { rate })}>
        <KBody>{t('goals.rt.guide.ruleBody', { rate })}</KBody>
        <KBullet icon={icon('Warning', colors.warning)} text={t('goals.rt.guide.ruleCaveat1', { rate })} />
        <KBullet icon={icon('Warning', colors.warning)} text={t('goals.rt.guide.ruleCaveat2')} />
        <KBody>{t('goals.rt.guide.ruleAdjust', { rate })}</KBody>
        <KBody>{t('goals.rt.guide.appRateIntro', { nominal, inflation })}</KBody>
        {LIVES.map((span, place) => (
          <KRow
            key={span.retire}
            label={t('goals.rt.guide.exRateRow', span)}
            value={pct(safeRateOf(span), 2)}
            last={place === LIVES.length - 1}
          />
        ))}
      </KSection>

      <KSection icon={icon('Clock')} title={t('goals.rt.guide.todayTitle')}>
        <KBody>{t('goals.rt.guide.todayBody')}</KBody>
        <KFormula
          text={t('goals.rt.guide.fisherFormula')}
          note={t('goals.rt.guide.fisherNote', { nominal, inflation, real: num(real, 2), naive })}
        />
        <KBody>{t('goals.rt.guide.fisherWhy', { gap: num(gap, 1) })}</KBody>
      </KSection>

      <KSection icon={icon('Lightbulb')} title={t('goals.rt.guide.leverTitle')} tone="good">
        <KBullet icon={icon('TrendDown')} text={t('goals.rt.guide.lever1')} />
        <KBullet icon={icon('Clock')} text={t('goals.rt.guide.lever2')} />
        <KBullet icon={icon('Coins')} text={t('goals.rt.guide.lever3')} />
        <KBullet icon={icon('Armchair')} text={t('goals.rt.guide.lever4')} />
      </KSection>

      <KSection icon={icon('Warning', colors.danger)} title={t('goals.rt.guide.limitTitle')} tone="warn">
        <KBody>{t('goals.rt.guide.limitBody')}</KBody>
        <KBody>{t('goals.rt.guide.limitLegal')}</KBody>
      </KSection>
    </KnowledgePage>
  );
}
