import { startTestBackend } from '../local-backend/testing.ts';
import { field, openScreen, press, settled, typeAmount } from './forms.ts';
import { addAsset, expect, newHousehold, signInBrowser, test } from './journey.ts';

const million = 1_000_000;

// The first and the last people to see a new year; the server, in UTC, is behind the one and ahead of the other.
for (const { timezoneId, offset } of [
  { timezoneId: 'Pacific/Kiritimati', offset: '+14:00' },
  { timezoneId: 'Pacific/Pago_Pago', offset: '-11:00' },
])
  test(`a new year begins on the screens that are open, in ${timezoneId}`, async ({ browser }) => {
    test.skip(Boolean(process.env.DATABASE_URL), 'The clock of a database server cannot be moved.');
    const backend = await startTestBackend();
    await backend.setClock(`2026-12-31T23:50:00${offset}`);
    const household = await newHousehold(backend);
    const old = { p_start_date: '2026-01-01' };
    const savings = await addAsset(household, 'Savings', 'Savings', 100 * million, old);
    const salary = { asset_id: savings, type: 'In', amount: 10 * million, date: '2027-01-01' };
    await household.client.from('cashflows').insert(salary).setHeader('X-Today', '2026-12-31').throwOnError();

    const context = await browser.newContext({ baseURL: backend.address, timezoneId, locale: 'en-GB' });
    await context.clock.install({ time: `2026-12-31T23:50:00${offset}` });
    await signInBrowser(context, household);
    const [overview, closing, entry] = [
      await context.newPage(),
      await context.newPage(),
      await context.newPage(),
    ];
    await overview.goto('/dashboard');
    await expect(overview.getByText('100,000,000 ₫').first()).toBeVisible();
    await closing.goto('/close-month');
    await expect(field(closing, 'Value today, Savings')).toHaveValue('100,000,000');
    await entry.goto('/cashflow');
    await expect(entry.getByText('No data in this range.')).toBeVisible();
    await press(entry, 'Add transaction');

    await backend.setClock(`2027-01-01T00:05:00${offset}`);
    await context.clock.fastForward('15:00');
    // What was still to come is there, without a touch.
    await expect(overview.getByText('110,000,000 ₫').first()).toBeVisible();
    await expect(field(closing, 'Value today, Savings')).toHaveValue('110,000,000');
    await press(closing, 'Close the books');
    await press(closing, 'Done');
    await settled(closing);

    await typeAmount(entry, 5);
    await press(entry, 'Next');
    await expect(entry.getByText('Fri, 1 Jan 2027')).toBeVisible();
    await press(entry, 'Save transaction');
    const paidIn = entry.getByText('10,000,005 ₫', { exact: true }).filter({ visible: true });
    await expect(paidIn.first()).toBeVisible();

    await openScreen(overview, '/reports');
    await expect(overview.getByRole('button', { name: /100,000,000\s₫/ })).toBeVisible();
    const { data } = await household.client.from('cashflows').select('date').eq('amount', 5);
    expect(data).toEqual([{ date: '2027-01-01' }]);
    await context.close();
    await backend.close();
  });
