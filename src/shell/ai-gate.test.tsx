import { act, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { Text } from 'react-native';

import { readAiStatus, setAiConsent } from '@/core/ai';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { t } from '@/i18n/text';

import { useAiGate } from './ai-gate';
import { openTestScreen } from './jest-screen';

// The sheet's motion is no part of the question.
jest.mock('@/ui/sheet', () => ({
  Sheet: (props: { visible: boolean; children: ReactNode }) => (props.visible ? props.children : null),
}));
jest.mock('@/core/ai', () => ({ readAiStatus: jest.fn(), setAiConsent: jest.fn() }));

const answers: boolean[] = [];

function Screen() {
  const { ensure, sheet } = useAiGate();
  const read = () => void ensure(read).then((allowed) => answers.push(allowed));
  return (
    <>
      <Text onPress={read}>Read</Text>
      {sheet}
    </>
  );
}

const press = (name: Parameters<typeof t>[0]) => fireEvent.press(screen.getByText(t(name)));
const start = () => fireEvent.press(screen.getByText('Read'));

beforeEach(async () => {
  answers.length = 0;
  jest.mocked(readAiStatus).mockResolvedValue(succeeded({ enabled: true, consented: false }));
  await openTestScreen(<Screen />);
});

it('lets people who agreed pass, and nobody while the assistant is off', async () => {
  jest.mocked(readAiStatus).mockResolvedValueOnce(succeeded({ enabled: true, consented: true }));
  await start();
  jest.mocked(readAiStatus).mockResolvedValueOnce(succeeded({ enabled: false, consented: true }));
  await start();
  expect(answers).toEqual([true, false]);
  expect(screen.getByText(t('ai.off'))).toBeOnTheScreen();
  expect(screen.queryByText(t('ai.consentBody'))).toBeNull();
});

it('tells that the status could not be read, and asks again', async () => {
  jest.mocked(readAiStatus).mockResolvedValueOnce(failed({ message: 'Failed to fetch' }));
  await start();
  expect(screen.getByText(t('errors.offline'))).toBeOnTheScreen();
  expect(screen.queryByText(t('ai.off'))).toBeNull();
  jest.mocked(readAiStatus).mockResolvedValueOnce(succeeded({ enabled: true, consented: true }));
  await press('common.retry');
  expect(answers).toEqual([false, true]);
  expect(screen.queryByText(t('errors.offline'))).toBeNull();
});

it('asks once, tries again after a failure, and goes on after the consent', async () => {
  await start();
  jest.mocked(setAiConsent).mockResolvedValueOnce(failed({ message: 'Failed to fetch' }));
  await press('ai.agree');
  expect(screen.getByText(t('errors.offline'))).toBeOnTheScreen();
  expect(answers).toEqual([]);
  jest.mocked(setAiConsent).mockResolvedValueOnce(succeeded());
  await press('ai.agree');
  expect(answers).toEqual([true]);
});

it('takes the way to the policy as a no', async () => {
  await start();
  await press('ai.readPolicy');
  expect(answers).toEqual([false]);
  expect(router.push).toHaveBeenCalledWith('/profile/privacy-policy');
});

it('does not answer a newer question with an older consent', async () => {
  await start();
  const consent = Promise.withResolvers<Outcome>();
  jest.mocked(setAiConsent).mockReturnValueOnce(consent.promise);
  await press('ai.agree');
  await start();
  expect(answers).toEqual([false]);
  await act(() => consent.resolve(succeeded()));
  expect(answers).toEqual([false]);
});
