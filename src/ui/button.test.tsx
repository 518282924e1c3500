import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { Button } from './button';

test('ignores presses while the last one is still being worked on, whichever way that ends', async () => {
  const ends: { resolve: () => void; reject: (reason: Error) => void }[] = [];
  const save = jest.fn(() => new Promise<void>((resolve, reject) => ends.push({ resolve, reject })));
  await render(<Button title="Save" onPress={save} />);
  const press = () => fireEvent.press(screen.getByRole('button', { name: 'Save' }));

  await press();
  await press();
  expect(save).toHaveBeenCalledTimes(1);

  const logged = jest.spyOn(console, 'error').mockImplementation();
  const offline = new Error('offline');
  await act(async () => ends[0]?.reject(offline));
  expect(logged).toHaveBeenCalledWith(offline);
  logged.mockRestore();
  await press();
  expect(save).toHaveBeenCalledTimes(2);

  await act(async () => ends[1]?.resolve());
  await press();
  expect(save).toHaveBeenCalledTimes(3);
});

test('answers every press of a handler that returns nothing, and none while disabled', async () => {
  const add = jest.fn();
  const { rerender } = await render(<Button title="Add" onPress={add} />);
  await fireEvent.press(screen.getByText('Add'));
  await fireEvent.press(screen.getByText('Add'));
  expect(add).toHaveBeenCalledTimes(2);

  await rerender(<Button title="Add" onPress={add} disabled />);
  await fireEvent.press(screen.getByText('Add'));
  expect(add).toHaveBeenCalledTimes(2);
});
