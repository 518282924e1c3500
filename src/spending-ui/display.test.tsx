import { fireEvent, render } from '@testing-library/react-native';
import { useState } from 'react';
import { ScrollView } from 'react-native';

import { fixToday } from '@/core/today';
import { customRange, type PeriodRange } from '@/spending/periods';
import { ConfirmProvider } from '@/ui/confirm';
import { ListCard } from '@/ui/list-card';
import { ToastProvider } from '@/ui/toast';

import { Insights } from './insights-box';
import { PeriodFilter } from './period-filter';

beforeEach(() => fixToday('2025-03-20'));
afterEach(() => fixToday());

const chosen = jest.fn<void, [PeriodRange]>();

function Screen() {
  const [range, setRange] = useState(customRange('2025-03-17', '2025-03-18'));
  return (
    <ConfirmProvider>
      <ToastProvider>
        <PeriodFilter
          value={range}
          onChange={(next) => {
            chosen(next);
            setRange(next);
          }}
          payday={15}
          defaultPreset="c6"
        />
      </ToastProvider>
    </ConfirmProvider>
  );
}

test('a period is picked from the row or by its two dates, in either order', async () => {
  const screen = await render(<Screen />);
  await fireEvent.press(screen.getByText('17 Mar 2025 – 18 Mar 2025'));
  const [from] = screen.getAllByRole('button', { name: 'Next day' });
  if (!from) throw new Error('The sheet has no date fields.');
  await fireEvent.press(from);
  await fireEvent.press(from);
  expect(chosen).not.toHaveBeenCalled();
  await fireEvent.press(screen.getByText('Apply'));
  expect(chosen).toHaveBeenLastCalledWith({ start: '2025-03-18', end: '2025-03-19', preset: 'custom' });
  expect(screen.queryByText('Apply')).toBeNull();

  await fireEvent.press(screen.getByText('Last month'));
  expect(chosen).toHaveBeenLastCalledWith({ start: '2025-02-15', end: '2025-03-14', preset: 'prev' });
  const pressed = screen.getAllByRole('button').map((chip) => chip.props['aria-pressed']);
  // Custom, 6 months, this month, last month …
  expect(pressed).toEqual([false, false, false, true, false, false]);
});

test('the chosen period stands where the row begins, also once the dates beside it have become a word', async () => {
  const scrollTo = jest.spyOn(ScrollView.prototype, 'scrollTo');
  const screen = await render(<Screen />);
  async function measure(label: string, width: number) {
    const room = screen.getByText(label).parent?.parent;
    if (room) await fireEvent(room, 'layout', { nativeEvent: { layout: { width } } });
  }
  await measure('17 Mar 2025 – 18 Mar 2025', 270);
  await measure('6 months', 98);
  await measure('This month', 110);
  await fireEvent.press(screen.getByText('This month'));
  await measure('Custom', 112);
  expect(scrollTo).toHaveBeenLastCalledWith({ x: 112 + 8 + 98 + 8, animated: true });
});

test('insights open on demand', async () => {
  const screen = await render(
    <Insights items={[{ key: 'a', icon: 'pace', title: 'Fast', body: 'Faster than planned.' }]} />,
  );
  expect(screen.queryByText('Fast')).toBeNull();
  await fireEvent.press(
    screen.getByRole('button', { name: '1 insight, tap to open or close', expanded: false }),
  );
  expect(screen.getByText('Faster than planned.')).toBeTruthy();
  await screen.rerender(<Insights items={[]} />);
  expect(screen.toJSON()).toBeNull();
});

test('a card without anywhere to go cannot be pressed', async () => {
  const screen = await render(
    <ListCard thumb={null} title="Rent" stats={[{ label: 'Latest', value: '5' }]} />,
  );
  expect(screen.getByRole('button', { disabled: true })).toBeTruthy();
});
