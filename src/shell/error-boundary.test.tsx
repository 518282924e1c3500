import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { hide } from 'expo-splash-screen';
import { useState } from 'react';
import { Text } from 'react-native';

import { ErrorBoundary } from './error-boundary';

jest.mock('expo-splash-screen', () => ({ hide: jest.fn(), preventAutoHideAsync: async () => {} }));

const former = jest.fn();
let handler = former as typeof former | Parameters<typeof ErrorUtils.setGlobalHandler>[0];

beforeEach(() => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  jest.spyOn(ErrorUtils, 'getGlobalHandler').mockImplementation(() => handler);
  jest.spyOn(ErrorUtils, 'setGlobalHandler').mockImplementation((next) => {
    handler = next;
  });
});
afterEach(() => jest.restoreAllMocks());

it('offers a fresh start after an error of drawing', async () => {
  let broken = true;
  let made = 0;
  function Screen() {
    const [number] = useState(() => ++made);
    if (broken) throw new Error('no');
    return <Text>Screen {number}</Text>;
  }
  await render(<Screen />, { wrapper: ErrorBoundary });
  expect(screen.getByText('Something went wrong on this screen')).toBeTruthy();
  expect(hide).toHaveBeenCalled(); // Or the picture of the launch would cover it for good.
  broken = false;
  await fireEvent.press(screen.getByText('Try again'));
  expect(screen.getByText(`Screen ${made}`)).toBeTruthy();
});

it('catches errors that would end the app, and leaves the others to whoever took them before', async () => {
  await render(<Text>Screen</Text>, { wrapper: ErrorBoundary });
  await act(() => handler(new Error('a warning'), false));
  expect(former).toHaveBeenCalledTimes(1);
  expect(screen.getByText('Screen')).toBeTruthy();
  await act(() => handler('thrown in a timer', true));
  expect(screen.getByText('Try again')).toBeTruthy();
  await screen.unmount();
  expect(handler).toBe(former);
});
