import { fireEvent, render, screen } from '@testing-library/react-native';

import { InteractiveTrendChart } from './trend-chart';

const key = (name: string) => ({
  event: 'keyDown',
  data: { nativeEvent: { key: name }, preventDefault() {} },
});
const gesture = (actionName: string) => ({
  event: 'accessibilityAction',
  data: { nativeEvent: { actionName } },
});

test.each([
  ['arrow keys', key('ArrowLeft'), key('ArrowRight')],
  ["a reader's gestures", gesture('decrement'), gesture('increment')],
])('a line says its ends, and by %s each of its points', async (_, back, on) => {
  await render(
    <InteractiveTrendChart
      series={[{ label: 'Net worth', color: '#000', values: [10, 20, 30] }]}
      dates={['May', 'June', 'July']}
      format={(value) => `${value} ₫`}
      dateFormat={(date) => date}
    />,
  );
  const line = screen.getByRole('adjustable', { name: 'Net worth' });
  const says = (text: string) => expect(line).toHaveAccessibilityValue({ text });
  says('May, 10 ₫ – July, 30 ₫');
  for (const [move, heard] of [
    [back, 'July, 30 ₫'],
    [back, 'June, 20 ₫'],
    [on, 'July, 30 ₫'],
    [on, 'July, 30 ₫'],
  ] as const) {
    await fireEvent(line, move.event, move.data);
    says(heard);
  }
});
