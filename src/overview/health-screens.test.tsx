/*
 * Tests what the health page, its summary card and the page of ranks say about a given score. The
 * hook that fetches scores is replaced, so each test first sets the score with `give`, then opens
 * a screen with `open` and looks for texts, links or buttons. Most scores are computed by the real
 * local rules from demo records, which also ties the wording to those rules. Rights, family and
 * snapshots are varied through the app's state.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';

import HealthScreen from '@/app/health';
import Ranks from '@/app/health/ranks';
import type { AppValue } from '@/core/app-value';
import { computeHealthScoreLocal, type HealthScore } from '@/core/health';
import { shareImage } from '@/core/share-image';
import { fixToday } from '@/core/today';
import { makeDemo } from '@/demo/household';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

import { useHealthScore } from './health-score';
import { HealthSummaryCard } from './health-summary-card';

jest.mock('@/core/share-image', () => ({ shareImage: jest.fn() }));
jest.mock('./health-score', () => ({ useHealthScore: jest.fn() }));

const TODAY = '2025-06-30';
const { household } = makeDemo(TODAY);
const { family, assets, liabilities, snapshots } = household;
/**
 * Starting point for `give`: the demo's records with 38 million spent and 62 million earned a
 * month.
 */
const score = computeHealthScoreLocal(assets, liabilities, 38e6, TODAY, 62e6);

/**
 * Sets what the hook returns until the next call. `{}` gives the demo's score as it is, fields
 * replace single values, and null means that there is no score.
 */
const give = (given: Partial<HealthScore> | null, more: { loading?: boolean; error?: string } = {}) =>
  jest.mocked(useHealthScore).mockReturnValue({
    score: given && { ...score, ...given },
    loading: false,
    error: null,
    refetch: async () => {},
    ...more,
  });

/**
 * Everything is allowed by default, so a test about rights takes away just the one it is about.
 */
const rights = { canWrite: true, canManage: true };
const open = (app: Partial<AppValue> = {}, Screen = HealthScreen) =>
  openTestScreen(<Screen />, { app: { ...household, ...rights, ...app } });

/**
 * Tolerates several matches, where `getByText` would throw.
 */
const shows = (text: string | RegExp) => screen.queryAllByText(text).length > 0;

beforeAll(() => {
  fixToday(TODAY);
  // Months count from 0, so 5 is June; noon keeps the clock well inside the fixed day. The two
  // functions named stay real, so that awaited work can still settle under fake timers.
  jest.useFakeTimers({ now: new Date(2025, 5, 30, 12), doNotFake: ['queueMicrotask', 'setImmediate'] });
});
afterAll(() => {
  fixToday();
  jest.useRealTimers();
});

// The values sit on both sides of the rounding limits: -0.5 still counts as no change, -0.6 is
// already a loss of one point.
it.each([
  [0.4, 'Same as the 31 May 2025 close'],
  [-0.5, 'Same as the 31 May 2025 close'],
  [-0.6, '▼ −1 vs the 31 May 2025 close'],
  [1.5, '▲ +2 vs the 31 May 2025 close'],
])('words a change of %s', async (delta, line) => {
  give({ delta, previous_as_of: '2025-05-31' });
  await open();
  expect(screen.getByText(line)).toBeOnTheScreen();
});

// Three reasons for a missing family: still loading, failed to load, and known to have none. Only
// the last may be called empty.
it('takes a household that is not read, or cannot be read, for neither scored nor empty', async () => {
  const text = t('health.emptyTitle');
  give(null);
  await open({ family: null, householdKnown: false });
  expect([shows(t('health.calculating')), shows(text)]).toEqual([true, false]);
  await open({ family: null, householdKnown: false, error: 'No connection' });
  expect([shows('No connection'), shows(text)]).toEqual([true, false]);
  await open({ family: null });
  expect(shows(text)).toBe(true);
  // Here a score is there along with the error, and still the error has to take the place of the
  // details.
  give({}, { error: 'Refused' });
  await open();
  expect([shows('Refused'), shows(t('health.detailTitle'))]).toEqual([true, false]);
});

// Both households own nothing at present, but only the one without any asset on record is asked
// for its first.
it.each([
  ['never had an asset', [], 'Add your first asset'],
  ['has closed them all', assets.map((asset) => ({ ...asset, status: 'Closed' as const })), 'Add asset'],
])('without a score, a household that %s is offered to add one', async (_case, had, button) => {
  give(null);
  await open({ assets: had });
  expect(screen.getByRole('button', { name: button })).toBeOnTheScreen();
});

// The empty title still appears, but nothing that invites to add or tap, on the page as well as on
// the card.
it('asks nobody for records who may only look', async () => {
  give(null);
  for (const Screen of [HealthScreen, () => <HealthSummaryCard />]) {
    await open({ canWrite: false }, Screen);
    expect([shows(t('health.emptyTitle')), shows(/Add|tap/)]).toEqual([true, false]);
  }
});

it('draws only closings scored by the same rules on one line', async () => {
  give({});
  // Gives the first five closings the listed versions and fills up with 3.
  const versions = (...list: number[]) => ({
    snapshots: snapshots.slice(0, 5).map((row, at) => ({ ...row, health_scoring_version: list[at] ?? 3 })),
  });
  // The versions are 2, 1, 2, 3, 3: the last two share their rules and form the line, the three
  // before are left out and counted.
  await open(versions(2, 1, 2));
  expect([shows('2 periods'), shows(/so 3 earlier periods/)]).toEqual([true, true]);
  // Now 2, 1, 2, 2, 3: only one closing is left under the latest rules, too few for a line, so the
  // whole trend goes.
  await open(versions(2, 1, 2, 2));
  expect(shows(t('health.trendTitle'))).toBe(false);
  // Spending was declared only then.
  const partly = snapshots.slice(0, 5).map((row, at) => (at < 2 ? { ...row, health_savings: null } : row));
  // The versions agree here, but the first two closings lack a savings score. They rest on other
  // parts than the last three, so they are left out with a different explanation.
  await open({ snapshots: partly });
  expect([shows('3 periods'), shows(/2 periods were scored on other/), shows(/earlier/)]).toEqual([
    true,
    true,
    false,
  ]);
});

// Six months before 30 June 2025 is 30 December 2024, which counts as old, while one day later
// does not. An income of 0 is a declaration and null is not. Without expenses nothing is said,
// even if the income is missing too.
it.each([
  ['an old declaration', { financials_updated_at: '2024-12-30T12:00:00' }, /6 months ago \(30 Dec 2024\)/],
  ['a fresh one', { financials_updated_at: '2024-12-31T12:00:00' }, null],
  ['an income that nobody declared', { monthly_income: null }, /^No income declared yet/],
  ['people who live on their savings', { monthly_income: 0 }, null],
  ['no expenses', { monthly_income: null, monthly_expense: null }, null],
])('speaks about %s', async (_case, declared, line) => {
  give({});
  await open({ family: family && { ...family, ...declared } });
  const notes = screen.queryAllByText(/months ago|No income declared yet/);
  expect(notes).toHaveLength(line ? 1 : 0);
  if (line) expect(notes[0]).toHaveTextContent(line);
});

// Of 62 million, expenses of 59 leave 3, about 5%, which is low; 63 exceed the income and need a
// wording of their own.
it.each([
  [59e6, 'low'],
  [63e6, 'over'],
] as const)('says of expenses of %d what they leave of an income of 62 million', async (expense, line) => {
  give(computeHealthScoreLocal(assets, liabilities, expense, TODAY, 62e6));
  await open();
  expect(shows(t(`health.copy.savings.${line}`))).toBe(true);
});

// The loan is set as a share of the single asset owned: at 0.3 it is 30% of its value, at 3 three
// times as much.
it.each([
  [0, 'none'],
  [0.3, 'high'],
  [0.6, 'mid'],
  [3, 'over'],
] as const)('calls a home loan of %d of what is owned what it is', async (share, line) => {
  const owned = assets.slice(0, 1);
  const loan = { ...liabilities[0]!, category: 'Mortgage', interest_rate: 9 } as const;
  const owed = [{ ...loan, current_balance: owned[0]!.current_value * share }];
  give(computeHealthScoreLocal(owned, owed, 30e6, TODAY, 62e6));
  await open();
  expect(shows(t(`health.copy.stability.${line}`))).toBe(true);
});

// At 30 million a month, 4 months are 120 million and 5 are 150. From 5 on the advice changes from
// saving more to marking what is there, and the link has to lead to the holdings instead of the
// goals.
it.each([
  [4, 'low', '/(tabs)/goals'],
  [5, 'unmarked', '/(tabs)/holdings'],
] as const)('says of savings for %d months that are no emergency fund: %s', async (months, line, way) => {
  const savings = {
    ...assets[0]!,
    category: 'Savings',
    liquidity: 'High',
    current_value: months * 30e6,
  } as const;
  give(computeHealthScoreLocal([savings], [], 30e6, TODAY, 62e6));
  await open();
  expect(shows(t(`health.copy.resilience.${line}`))).toBe(true);
  await fireEvent.press(screen.getByRole('link', { name: /^Improve.*Resilience$/ }));
  expect(router.push).toHaveBeenCalledWith(way);
});

// With spending unknown the rank keeps its name, but tagline and description, which promise
// endurance, are withheld on both pages.
it.each([
  [30e6, true],
  [null, false],
])('promises to weather storms to who says that %s a month are spent: %s', async (expense, promised) => {
  give(computeHealthScoreLocal(assets, [], expense, TODAY, 62e6));
  // Either of two ranks will do, so the test does not hang on which of them the computed score
  // reaches.
  const says = (fact: 'name' | 'tagline' | 'life') =>
    shows(t(`ranks.villa.${fact}`)) || shows(t(`ranks.concrete.${fact}`));
  await open();
  expect([says('name'), says('tagline')]).toEqual([true, promised]);
  await open({}, Ranks);
  expect([says('name'), says('tagline'), says('life')]).toEqual([true, promised, promised]);
});

it('offers ways to improve to those who may go them', async () => {
  const weak = { ...score.sub_scores };
  // 66.6 is fair on all three pillars, so each would offer a way to improve if rights allowed it.
  for (const pillar of ['stability', 'diversification', 'savings'] as const)
    Object.assign(weak, { [pillar]: { ...weak[pillar], score: 66.6 } });
  give({ sub_scores: weak });
  const ways = () =>
    screen.queryAllByRole('link', { name: /^Improve/ }).map((link) => String(link.props.accessibilityLabel));
  // Income and expenses can be changed only by those who manage the household. The savings card
  // loses its link but keeps its tag, hence two links and three tags.
  await open({ canManage: false });
  expect(ways()).toEqual(['Stability', 'Diversification'].map((name) => `${t('health.improve')}: ${name}`));
  expect(screen.getAllByText(t('health.tagFair'))).toHaveLength(3);
});

it('shares once however often the button is tapped, and says when nothing came of it', async () => {
  let fail = () => {};
  // The promise stays open until `fail` is called, so the second tap falls while the first share
  // is still running.
  jest.mocked(shareImage).mockReturnValue(new Promise((_done, refuse) => (fail = () => refuse(new Error()))));
  give({ overall_score: 79 });
  await open();
  const button = screen.getByLabelText(t('health.shareTitle'));
  await fireEvent.press(button);
  await fireEvent.press(button);
  // Comparing the whole list of calls proves that the second tap started nothing.
  expect(jest.mocked(shareImage).mock.calls).toEqual([
    [expect.objectContaining({ message: expect.stringContaining('79/100 — Reinforced concrete house') })],
  ]);
  await act(async () => fail());
  expect(shows(t('errors.unknown'))).toBe(true);

  // A score that lacks parts is not offered for sharing at all.
  give({ is_complete: false });
  await open();
  expect(screen.queryByLabelText(t('health.shareTitle'))).toBeNull();
});

it('gives reasons for a rank only once everything is scored, and says when nothing could be read', async () => {
  const reasons = () => shows(t('ranks.labelWhy'));
  give({});
  await open({}, Ranks);
  expect(reasons()).toBe(true);
  // Two of five parts are scored: the page must say so in place of reasons.
  give({ is_complete: false, is_provisional: true, metrics_available: 2 });
  await open({}, Ranks);
  expect([reasons(), shows(/2\/5/)]).toEqual([false, true]);
  give(null, { error: 'Refused' });
  await open({}, Ranks);
  expect([reasons(), shows('Refused')]).toEqual([false, true]);
});

it('keeps the rank that was picked when the score arrives', async () => {
  // Without a score the page opens on the hut, so the villa picked next is plainly the person's
  // own choice.
  give(null, { loading: true });
  const { change } = await open({}, Ranks);
  const heading = () => screen.getByRole('heading');
  expect(heading()).toHaveTextContent(t('ranks.hut.name'));
  await fireEvent.press(screen.getByRole('button', { name: t('ranks.villa.name') }));
  give({ overall_score: 45 });
  // Setting the mock alone renders nothing; this change makes the page read the new score.
  await change({ ...household, ...rights });
  expect(heading()).toHaveTextContent(t('ranks.villa.name'));
  expect(shows(t('ranks.youAreHere'))).toBe(false);
  // A score of 45 belongs to the building, so the marker appears there and not at the villa.
  await fireEvent.press(screen.getByRole('button', { name: t('ranks.building.name') }));
  expect(shows(t('ranks.youAreHere'))).toBe(true);
});
