import type { Asset, AssetCategory, Liability, LiabilityCategory, Snapshot } from './records';

// The rules and weights of the health score. The database scores a household by the same ones, in `private.health` of
// closings.sql; a test compares the two. That test runs this file in Node as it stands, so it imports only types.

export type HealthPillar = 'stability' | 'liquidity' | 'resilience' | 'diversification' | 'savings';

export const HEALTH_WEIGHTS: Readonly<Record<HealthPillar, number>> = {
  stability: 24,
  liquidity: 16,
  resilience: 24,
  diversification: 16,
  savings: 20,
};
const HEALTH_METRICS_TOTAL = 5;
/** Months of expenses in liquid assets, and in the emergency fund, for full marks. */
export const HEALTH_LIQUIDITY_TARGET_MONTHS = 12;
export const HEALTH_TARGET_MONTHS = 6;
export const HEALTH_TARGET_RISK_GROUPS = 5;
/** Percent of the income. */
export const HEALTH_TARGET_SAVINGS_RATE = 40;
/** What lies below reads as this. */
export const LEAST_SAVINGS_RATE = -999;
/** Closings keep the version of the rules that scored them. */
export const HEALTH_SCORING_VERSION = 3;

/** Debts that build something weigh less. */
export const GOOD_DEBT_CATEGORIES: readonly LiabilityCategory[] = [
  'Mortgage',
  'BusinessLoan',
  'Education',
  'FamilyLoan',
];
export const GOOD_DEBT_WEIGHT = 0.5;
/** The interest, in percent a year, at which a debt weighs exactly 1. */
export const DEBT_RATE_REFERENCE = 10;
const DEBT_RATE_WEIGHT_MIN = 0.5;
const DEBT_RATE_WEIGHT_MAX = 2;

/** Lowest first; the index is the rank. */
export const HOUSE_RANKS = [
  { min: 0, color: '#FF7A59', key: 'hut' },
  { min: 20, color: '#FDB022', key: 'level4' },
  { min: 40, color: '#84CC16', key: 'building' },
  { min: 60, color: '#22C55E', key: 'concrete' },
  { min: 80, color: '#0EA5E9', key: 'villa' },
] as const;

/** Assets of one group tend to rise and fall together. */
export const RISK_GROUP: Readonly<Record<AssetCategory, string>> = {
  Cash: 'Cash',
  Savings: 'Cash',
  EmergencyFund: 'Cash',
  Gold: 'Gold',
  WeddingGold: 'Gold',
  Stock: 'Equity',
  MutualFund: 'Equity',
  ETF: 'Equity',
  Bond: 'FixedIncome',
  B2BLending: 'FixedIncome',
  RealEstate: 'RealEstate',
  Crypto: 'Crypto',
  Insurance: 'Insurance',
  Business: 'Business',
  ForeignCurrency: 'FX',
};

/** Scores run from 0 to 100; null means that the figures for one are missing. */
export type HealthScore = {
  as_of: string;
  overall_score: number | null;
  is_complete: boolean;
  is_provisional: boolean;
  metrics_available: number;
  metrics_total: number;
  status_label: string | null;
  status_description: string | null;
  previous_score: number | null;
  previous_as_of: string | null;
  delta: number | null;
  sub_scores: {
    stability: { score: number | null; total_assets: number; total_liabilities: number };
    liquidity: { score: number | null; high_liquidity_assets: number; total_assets: number };
    resilience: {
      score: number | null;
      emergency_fund: number;
      avg_monthly_expense: number | null;
      months_with_expense_data: number;
      target_months: number;
      expense_source: string;
    };
    diversification: { score: number | null; distinct_categories: number; target_categories: number };
    savings: { score: number | null; savings_rate: number | null; target_rate: number };
  };
  savings: { monthly_income: number | null; monthly_expense: number | null; savings_rate: number | null };
};

type Figure = number | null | undefined;

const held = (value: number, least = 0, most = 100) => Math.min(Math.max(value, least), most);

/** Percent of the income that is not spent. A spending of 0 is none declared: everybody spends something. */
export function savingsRateOf(income: Figure, expense: Figure): number | null {
  if (!income || income < 0 || !expense || expense < 0) return null;
  return held(((income - expense) / income) * 100, LEAST_SAVINGS_RATE);
}

export function savingsScoreOf(income: Figure, expense: Figure): number | null {
  const rate = savingsRateOf(income, expense);
  return rate === null ? null : held((rate / HEALTH_TARGET_SAVINGS_RATE) * 100);
}

/** How heavily a debt weighs for its interest in percent a year. */
export function debtRateWeight(rate: Figure): number {
  return rate == null ? 1 : held(rate / DEBT_RATE_REFERENCE, DEBT_RATE_WEIGHT_MIN, DEBT_RATE_WEIGHT_MAX);
}

export type HealthLevel = 'high' | 'mid' | 'low';

export function levelOf(score: number | null): HealthLevel | null {
  if (score === null) return null;
  return score >= 67 ? 'high' : score >= 34 ? 'mid' : 'low';
}

export function houseRankIndexOf(score: number | null): number {
  return Math.max(
    0,
    HOUSE_RANKS.findLastIndex(({ min }) => (score ?? 0) >= min),
  );
}

export function houseRankOf(score: number | null): (typeof HOUSE_RANKS)[number] {
  return HOUSE_RANKS[houseRankIndexOf(score)]!;
}

// Part of the record that the database gives, in its words; no screen shows them.
const STATUS = [
  {
    label: 'Rủi ro cao',
    desc: 'Sức khoẻ tài chính đang ở mức báo động, cần quan tâm ngay.',
  },
  {
    label: 'Yếu',
    desc: 'Nhiều chỉ số đang ở mức thấp, tài chính gia đình khá dễ tổn thương trước biến động.',
  },
  {
    label: 'Cần chú ý',
    desc: 'Một số chỉ số đang ở mức trung bình yếu — nên theo dõi sát trong các tháng tới.',
  },
  {
    label: 'Khoẻ mạnh',
    desc: 'Tình hình tài chính ổn định, còn một vài điểm có thể cải thiện thêm.',
  },
  {
    label: 'Rất khoẻ mạnh',
    desc: 'Nền tảng tài chính của gia đình đang vững: ít nợ, thanh khoản tốt, tài sản đa dạng.',
  },
] as const;
const NO_STATUS = {
  label: 'Chưa đủ dữ liệu',
  desc: 'Thêm tài sản, khoản nợ và dòng tiền để Lorimel tính được điểm sức khoẻ tài chính.',
} as const;

/** The score in words; its bands are those of the house ranks. */
export function labelFor(score: number | null): { label: string; desc: string } {
  return score === null ? NO_STATUS : STATUS[houseRankIndexOf(score)]!;
}

/** The closings that were scored by today's rules. */
export function currentVersionTrend<T extends Snapshot>(snapshots: readonly T[]): T[] {
  return snapshots.filter((snapshot) => (snapshot.health_scoring_version ?? 1) === HEALTH_SCORING_VERSION);
}

const PILLARS = Object.keys(HEALTH_WEIGHTS) as HealthPillar[];

/** The closings whose scores can be compared with the present one: the same rules scored the same pillars. */
export function comparableTrend<T extends Snapshot>(
  snapshots: readonly T[],
  { sub_scores }: Pick<HealthScore, 'sub_scores'>,
): T[] {
  return currentVersionTrend(snapshots).filter((closing) =>
    PILLARS.every((pillar) => (closing[`health_${pillar}`] === null) === (sub_scores[pillar].score === null)),
  );
}

const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);

/** How many equal groups would spread the assets as well as these do, and how many there are. */
function riskGroupsOf(assets: readonly Asset[]): { count: number; effective: number } {
  const groups = new Map<string | undefined, number>();
  for (const { category, current_value } of assets) {
    const group = RISK_GROUP[category];
    if (current_value > 0) groups.set(group, (groups.get(group) ?? 0) + current_value);
  }
  const values = [...groups.values()];
  const total = sum(values);
  return { count: groups.size, effective: 1 / sum(values.map((value) => (value / total) ** 2)) };
}

/** The weighted mean of the pillars that have a score. */
export function overallScoreOf(scores: Readonly<Record<HealthPillar, number | null>>) {
  let weighted = 0;
  let weights = 0;
  let available = 0;
  for (const [pillar, weight] of Object.entries(HEALTH_WEIGHTS) as [HealthPillar, number][]) {
    const score = scores[pillar];
    if (score === null) continue;
    weighted += score * weight;
    weights += weight;
    available++;
  }
  // A half that binary fractions miss by a hair goes up all the same, as in the database.
  return { available, overall: available > 0 ? Math.round(weighted / weights + 1e-9) : null };
}

export function computeHealthScoreLocal(
  assets: readonly Asset[],
  liabilities: readonly Liability[],
  monthlyExpense: Figure,
  asOf: string,
  monthlyIncome: Figure,
): HealthScore {
  const counts = ({ status, start_date }: Asset | Liability) =>
    status === 'Active' && (!start_date || start_date <= asOf);
  const owned = assets.filter(counts);
  const owed = liabilities.filter(counts);
  const valueOf = (some: readonly Asset[]) => sum(some.map((asset) => asset.current_value));

  const totalAssets = valueOf(owned);
  const liquidAssets = valueOf(
    owned.filter(
      (asset) => asset.liquidity === 'High' && !asset.do_not_sell && asset.category !== 'EmergencyFund',
    ),
  );
  const emergencyFund = valueOf(owned.filter(({ category }) => category === 'EmergencyFund'));
  const debtPressure = sum(
    owed.map(
      ({ category, current_balance, interest_rate }) =>
        current_balance *
        (GOOD_DEBT_CATEGORIES.includes(category) ? GOOD_DEBT_WEIGHT : 1) *
        debtRateWeight(interest_rate),
    ),
  );
  const riskGroups = riskGroupsOf(owned);
  const expense = monthlyExpense && monthlyExpense > 0 ? monthlyExpense : null;

  const scores = {
    stability: totalAssets > 0 ? held(100 - (debtPressure / totalAssets) * 100) : null,
    liquidity: expense && held((liquidAssets / (expense * HEALTH_LIQUIDITY_TARGET_MONTHS)) * 100),
    resilience: expense && held((emergencyFund / (expense * HEALTH_TARGET_MONTHS)) * 100),
    diversification:
      riskGroups.count > 0
        ? held(((riskGroups.effective - 1) / (HEALTH_TARGET_RISK_GROUPS - 1)) * 100)
        : null,
    savings: savingsScoreOf(monthlyIncome, monthlyExpense),
  };
  const { overall, available } = overallScoreOf(scores);
  const complete = available === HEALTH_METRICS_TOTAL;
  const provisional = available > 0 && !complete;
  const status = provisional ? null : labelFor(overall);
  const savingsRate = savingsRateOf(monthlyIncome, monthlyExpense);

  return {
    as_of: asOf,
    overall_score: overall,
    is_complete: complete,
    is_provisional: provisional,
    metrics_available: available,
    metrics_total: HEALTH_METRICS_TOTAL,
    status_label: status?.label ?? null,
    status_description: status?.desc ?? null,
    previous_score: null,
    previous_as_of: null,
    delta: null,
    sub_scores: {
      stability: {
        score: scores.stability,
        total_assets: totalAssets,
        total_liabilities: sum(owed.map((debt) => debt.current_balance)),
      },
      liquidity: {
        score: scores.liquidity,
        high_liquidity_assets: liquidAssets,
        total_assets: totalAssets,
      },
      resilience: {
        score: scores.resilience,
        emergency_fund: emergencyFund,
        avg_monthly_expense: monthlyExpense ?? null,
        months_with_expense_data: 0,
        target_months: HEALTH_TARGET_MONTHS,
        expense_source: expense ? 'declared' : 'none',
      },
      diversification: {
        score: scores.diversification,
        distinct_categories: riskGroups.count,
        target_categories: HEALTH_TARGET_RISK_GROUPS,
      },
      savings: {
        score: scores.savings,
        savings_rate: savingsRate,
        target_rate: HEALTH_TARGET_SAVINGS_RATE,
      },
    },
    savings: {
      monthly_income: monthlyIncome ?? null,
      monthly_expense: monthlyExpense ?? null,
      savings_rate: savingsRate,
    },
  };
}
