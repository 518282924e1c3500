import { render } from '@testing-library/react-native';
import { AccessibilityInfo } from 'react-native';

import { Said } from './said';

test('an iPhone says each answer to what is typed once, and no text that answers nothing', async () => {
  const says = jest.spyOn(AccessibilityInfo, 'announceForAccessibilityWithOptions').mockReturnValue();
  const { rerender } = await render(<Said answers={false}>No tags yet</Said>);
  await rerender(<Said>No matches</Said>);
  await rerender(<Said style={{ flex: 1 }}>No matches</Said>);
  await rerender(<Said>Showing 1 of 9</Said>);
  expect(says.mock.calls.map(([text]) => text)).toEqual(['No matches', 'Showing 1 of 9']);
});
