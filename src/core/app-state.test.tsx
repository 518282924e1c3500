import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { AppContext, useApp, useMoneyDecimals } from './app-state';
import { AppStandIn, standInValue } from './app-stand-in';
import type { AppValue } from './app-value';
import type { Asset, Family, FamilyMember } from './records';

const family = { id: 'home', base_currency: 'EUR' } as Family;
const plain = (text: string) => text.replaceAll('\u00a0', ' ');

test('a component draws again only for the fields it reads', async () => {
  let value = standInValue({ wealthVersion: 1, family });
  const listeners = new Set<() => void>();
  const source = {
    value: () => value,
    subscribe: (listener: () => void) => (listeners.add(listener), () => void listeners.delete(listener)),
  };
  const change = (fields: Partial<AppValue>) =>
    act(async () => {
      value = { ...value, ...fields };
      for (const notify of listeners) notify();
    });

  const drawn = jest.fn();
  function Probe() {
    const { family: home, assets } = useApp();
    drawn();
    return <Text>{`${home?.name} ${assets.length}`}</Text>;
  }
  await render(
    <AppContext value={source}>
      <Probe />
    </AppContext>,
  );
  const before = drawn.mock.calls.length;
  await change({ wealthVersion: 2, dataLoading: true });
  expect(drawn).toHaveBeenCalledTimes(before);
  await change({ assets: [{ id: 'a' } as Asset], family: { ...family, name: 'Home' } });
  expect(screen.getByText('Home 1')).toBeOnTheScreen();
});

test('rights and amounts follow from the household and the person', () => {
  const session = { user: { id: 'me' } } as AppValue['session'];
  const members = [{ id: 'm', user_id: 'me', family_role: 'basic' } as FamilyMember];
  const value = standInValue({ session, family, members });
  expect(value).toMatchObject({ myRole: 'basic', canWrite: true, canManage: false, dataLoading: false });
  expect(value.me).toBe(members[0]);
  // An entry that was deleted and typed anew is theirs to correct for a day from then on.
  const entry = { created_by: 'me', created_at: '2025-03-09T12:00:00Z' };
  const now = new Date().toISOString();
  expect([entry, { ...entry, typed_at: now }].map(value.canEditEntry)).toEqual([false, true]);
  expect(plain(value.money(1234.5))).toBe('€1,234.5');
  expect(plain(value.money(10_250.89 / 2))).toBe('€5,125.45');
  expect(plain(value.money(1234.5, 'JPY'))).toMatch(/1,235/);
  expect([0.5, 0.004, -0.004, -3].map(value.signedMoney).map(plain)).toEqual(['+€0.5', '€0', '€0', '−€3']);

  const hidden = standInValue({ family, hideBalances: true });
  const masked = [hidden.money, hidden.signedMoney, hidden.moneyShort].map((format) => format(1_500_000));
  expect(masked).toEqual(['••••••••', '••••••••', '•••']);
  expect(standInValue({ demo: true, members })).toMatchObject({
    myRole: 'viewer',
    me: null,
    baseCurrency: 'VND',
  });
});

test("decimals are those of the household's currency unless another is named", async () => {
  const Decimals = ({ of }: { of?: string }) => <Text>{`${of ?? 'own'} ${useMoneyDecimals(of)}`}</Text>;
  await render(
    <AppStandIn family={{ ...family, base_currency: 'JPY' }}>
      <Decimals />
      <Decimals of="EUR" />
    </AppStandIn>,
  );
  expect(screen.getByText('own 0')).toBeOnTheScreen();
  expect(screen.getByText('EUR 2')).toBeOnTheScreen();
});

test('outside the provider it is a mistake', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const Lost = () => <Text>{String(useApp().demo)}</Text>;
  await expect(render(<Lost />)).rejects.toThrow('useApp phải nằm trong <AppProvider>');
});
