import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useEffect, useState, type ReactNode } from 'react';
import { Text } from 'react-native';
import * as Reanimated from 'react-native-reanimated';

import { speakNow } from '@/i18n/jest-texts';

import { Button } from './button';
import { ConfirmProvider, useConfirm, type Confirm } from './confirm';
import type { PullDownProps } from './pulled-down';
import { Sheet } from './sheet';
import { ToastProvider, useToast, type ShowToast } from './toast';

let mockPull: PullDownProps;
jest.mock('./pull-down', () => ({
  PullArea: jest.requireActual('react-native').View,
  PullDown: (props: PullDownProps) => {
    mockPull = props;
    return props.children;
  },
}));

let show: ShowToast;
let confirm: Confirm;

function Grab() {
  const operations = { show: useToast(), confirm: useConfirm() };
  useEffect(() => {
    ({ show, confirm } = operations);
  });
  return null;
}

function renderOverlays(children?: ReactNode) {
  return render(
    <ConfirmProvider>
      <ToastProvider>
        <Grab />
        {children}
      </ToastProvider>
    </ConfirmProvider>,
  );
}

const wait = (milliseconds: number) => act(async () => jest.advanceTimersByTime(milliseconds));

beforeEach(() => {
  speakNow('en');
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

describe('toast', () => {
  test('a newer one takes the place of the last and has its own time', async () => {
    await renderOverlays();
    await act(async () => show('Not saved', 'error'));
    await wait(1000);
    await act(async () => show('Saved'));
    expect(screen.queryByText('Not saved')).toBeNull();
    await wait(2500);
    expect(screen.getByText('Saved')).toBeOnTheScreen();
    await wait(200);
    expect(screen.queryByText('Saved')).toBeNull();
  });

  test('a new try takes away why the last one failed', async () => {
    await renderOverlays();
    await act(async () => show('Not saved', 'error'));
    await act(async () => show(null));
    await wait(300);
    expect(screen.queryByText('Not saved')).toBeNull();
  });

  test('an open sheet draws it, and leaves it to the screen when it closes', async () => {
    function Screen() {
      const [open, setOpen] = useState(true);
      return (
        <Sheet visible={open} onClose={() => {}}>
          <Button title="Done" onPress={() => setOpen(false)} />
        </Sheet>
      );
    }
    await renderOverlays(<Screen />);
    await act(async () => show('Saved'));
    expect(screen.getAllByText('Saved')).toHaveLength(1);
    await fireEvent.press(screen.getByText('Done'));
    expect(screen.getAllByText('Saved')).toHaveLength(1);
  });
});

describe('question', () => {
  const title = (text: string) => ({ title: text });

  test('one at a time: a newer one leaves the last without an answer', async () => {
    await renderOverlays();
    const answers: Record<string, boolean | null> = {};
    await act(async () => void confirm(title('First?')).then((answer) => (answers.first = answer)));
    await act(async () => void confirm(title('Second?')).then((answer) => (answers.second = answer)));
    expect(answers).toEqual({ first: null });
    expect(screen.queryByText('First?')).toBeNull();
    await fireEvent.press(screen.getByText('Confirm'));
    expect(answers).toEqual({ first: null, second: true });
  });

  test('a tap beside the card is no answer, the second of a slow double tap nothing at all', async () => {
    await renderOverlays();
    const answered = jest.fn();
    await act(async () => void confirm({ title: 'Sure?', dismissOnly: true }).then(answered));
    expect(screen.queryByText('Cancel')).toBeNull();
    await wait(400);
    await fireEvent(screen.getByTestId('backdrop'), 'responderRelease');
    expect(answered).not.toHaveBeenCalled();
    await wait(300);
    await fireEvent(screen.getByTestId('backdrop'), 'responderRelease');
    expect(answered).toHaveBeenCalledWith(null);
  });
});

test('a sheet closes once however often its backdrop is tapped; the back gesture leaves a page inside it first', async () => {
  const close = jest.fn();
  const leave = jest.fn();
  const sheet = (sub: boolean) => (
    <ConfirmProvider>
      <ToastProvider>
        <Sheet
          visible
          title="Main"
          onClose={close}
          sub={sub ? { title: 'Inner', onClose: leave } : undefined}
        >
          <Text>Body</Text>
        </Sheet>
      </ToastProvider>
    </ConfirmProvider>
  );
  const { rerender } = await render(sheet(true));
  expect(screen.queryByText('Main')).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: 'Close' }));
  expect(leave).toHaveBeenCalledTimes(1);
  expect(close).not.toHaveBeenCalled();

  await rerender(sheet(false));
  await wait(700);
  await fireEvent(screen.getByTestId('backdrop'), 'responderRelease');
  await fireEvent(screen.getByTestId('backdrop'), 'responderRelease');
  await wait(50);
  expect(close).toHaveBeenCalledTimes(1);
});

test('a finger that catches a leaving sheet only delays it', async () => {
  const arrivals: ((finished: boolean) => void)[] = [];
  const timing = jest.spyOn(Reanimated, 'withTiming').mockImplementation((value, _config, arrived) => {
    if (arrived) arrivals.push(arrived);
    return value;
  });
  const close = jest.fn();
  await renderOverlays(
    <Sheet visible title="Main" onClose={close}>
      <Text>Body</Text>
    </Sheet>,
  );
  await fireEvent.press(screen.getByRole('button', { name: 'Close' }));
  arrivals.shift()?.(false);
  await wait(50);
  expect(close).not.toHaveBeenCalled();
  await act(async () => mockPull.onRelease(false));
  arrivals.shift()?.(true);
  await wait(50);
  expect(close).toHaveBeenCalledTimes(1);
  timing.mockRestore();
});
