import { screen } from '@testing-library/react-native';

import { asset, goal, retirementPlan } from '@/core/jest-rows';
import { fixToday } from '@/core/today';
import { openTestScreen } from '@/shell/jest-screen';

import { goalRowsOf } from '../goal-progress';
import { RiskTab } from './risk-tab';

beforeAll(() => fixToday('2028-07-01'));
afterAll(() => fixToday());

const plan = retirementPlan('rest', { current_age: 59 });

it.each([
  ['is still to retire', '2030-07-01', 'First 10 years after retiring', 'The next 10 years', true],
  ['has been retired for years', '2022-07-01', 'The next 10 years', 'First 10 years after retiring', false],
])('speaks to somebody who %s', async (_case, target_date, said, unsaid, begins) => {
  const [row] = goalRowsOf({
    goals: [goal('rest', { type: 'Retirement', target_date, expected_return: 8, inflation: 4 })],
    allocations: [{ goal_id: 'rest', asset_id: 'fund', percentage: 100, created_at: '' }],
    assets: [asset('fund', 1800)],
    retirementPlans: { rest: plan },
  });
  await openTestScreen(<RiskTab row={row!} retirement={plan} />);
  expect(await screen.findByText(said)).toBeOnTheScreen();
  expect(screen.queryByText(unsaid)).toBeNull();
  expect(screen.queryByText(/when withdrawals begin/) !== null).toBe(begins);
});
