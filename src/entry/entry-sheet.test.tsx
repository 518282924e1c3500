/*
 * Each test renders EntrySheet through openTestScreen, with the wallets, categories, assets and
 * debts it needs, and works it as a person would, by labels and visible text. The result is judged
 * either by the payload that reaches a spy on the request functions or by what the sheet then
 * shows. The same sheet is entered in several ways: with a stored row to edit, with a prefill,
 * with a sentence to type, or with one given beforehand. Some state outlives a single sheet: the
 * fixed day, the entries kept after a failed save, the device storage and the calls a spy has
 * counted. Tests that touch it therefore reset it at their start or end, and those steps have to
 * stay where they are.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { AppState } from 'react-native';

import { forgetPerson } from '@/core/departure';
import { asset, debt } from '@/core/jest-rows';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { painted } from '@/core/painted';
import type { FamilyMember, Snapshot } from '@/core/records';
import { deviceKeys } from '@/core/storage';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { category, txn, wallet } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';
import * as categoryRequests from '@/spending/category-requests';
import * as importRequests from '@/spending/import-requests';
import * as requests from '@/spending/txn-requests';

import EntrySheet from './entry-sheet';

// Jest lifts these mocks above the imports, so the sheet already gets them when it loads. The
// factory replaces the whole module: anything else imported from it would be undefined.
jest.mock('@/spending/card-requests', () => ({
  fetchLinkedCardLiabilities: () => Promise.resolve({ data: new Set(), error: null }),
}));
// Here the real module stays and one request is replaced. An entry with an asset_cashflow_id is
// thus told that it bought 200 units for the asset "fund", which is what the test about foreign
// money finds in its field.
jest.mock('@/ledger/ledger-rows', () => ({
  ...jest.requireActual<object>('@/ledger/ledger-rows'),
  fetchMovement: () => Promise.resolve({ data: { asset_id: 'fund', foreign_amount: 200 }, error: null }),
}));

// Two sources meet in one form: the note is typed, then a newer row arrives by the same prop. The
// typed "Phở gà" has to win over the new "Bún", while the amount goes from 100 to 120 and the tags
// come from the new row.
test('a reload leaves alone what was typed, and only that is written over what is new', async () => {
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(succeeded());
  // The stand-in has nobody signed in.
  const entry = txn('2025-03-05', 100, {
    note: 'Phở',
    category_id: 'food',
    location: 'Hồ Tây',
    owner_id: '',
  });
  // Each render hands the state setter out to the test, which can then replace the row from
  // outside. Until the first render it does nothing.
  let reload: (newer: Txn) => void = () => {};
  function Screen() {
    const [editing, setEditing] = useState(entry);
    reload = setEditing;
    return <EntrySheet visible editing={editing} onClose={() => {}} />;
  }
  await openTestScreen(<Screen />, {
    ledger: { wallets: [wallet('cash')], categories: [category('food')] },
  });

  await fireEvent.changeText(screen.getByLabelText('Note'), 'Phở gà');
  await act(() => reload({ ...entry, amount: 120, note: 'Bún', tags: ['work'] }));
  expect(screen.getByLabelText('Note')).toHaveProp('value', 'Phở gà');
  await fireEvent.press(screen.getByText('Save'));
  // The location was never touched, and the payload holds undefined for it instead of repeating
  // "Hồ Tây", although the amount and the tags are passed on from the newer row.
  expect(save).toHaveBeenCalledWith(
    expect.objectContaining({
      id: entry.id,
      amount: 120,
      note: 'Phở gà',
      tags: ['work'],
      location: undefined,
    }),
  );
});

// An open correction of the amount is given up when the books close under it, but the note is not:
// the save carries the stored 100 together with the new "Gold".
test('books that are closed while somebody corrects an investment show what is stored, and take a note', async () => {
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(succeeded());
  const entry = txn('2025-03-05', 100, { category_id: 'invest', asset_cashflow_id: 'flow', owner_id: '' });
  const { change } = await openTestScreen(<EntrySheet visible editing={entry} onClose={() => {}} />, {
    app: { canWrite: true },
    ledger: { wallets: [wallet('cash')], categories: [category('invest', { system_key: 'invest' })] },
  });
  await fireEvent.changeText(screen.getByLabelText('Note'), 'Gold');
  // Pressing the amount opens its keypad, and the digit is added at the end: 100 becomes 1,005.
  // That is the figure looked for further down.
  for (const name of [/100/, '5']) await fireEvent.press(screen.getByRole('button', { name }));

  // The snapshot is of 31 March and the entry of 5 March, so the entry now lies in a closed period
  // while the sheet is still open.
  await change({ canWrite: true, snapshots: [{ as_of: '2025-03-31' } as Snapshot] });
  expect(screen.getByText(t('flow.edit.closedBooks'))).toBeOnTheScreen();
  // The half-typed figure must be gone from the screen as well. Otherwise the sheet would show
  // 1,005 and save 100.
  expect(screen.queryByText(/1,005/)).toBeNull();
  await fireEvent.press(screen.getByText('Save'));
  expect(save).toHaveBeenLastCalledWith(expect.objectContaining({ amount: 100, note: 'Gold' }));
});

// The field starts with the 200 of the mocked movement, and the corrected 90.5 is saved along with
// the asset it belongs to. What was typed then survives a change of asset just as long as the
// currency is the same.
test('how much foreign money an investment bought is there to be corrected', async () => {
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(succeeded());
  const entry = txn('2025-03-05', 100, { category_id: 'invest', asset_cashflow_id: 'flow', owner_id: '' });
  const assets = [
    asset('fund', 100, { currency: 'EUR' }),
    asset('yen', 100, { currency: 'JPY' }),
    asset('purse', 100, { currency: 'EUR' }),
  ];
  await openTestScreen(<EntrySheet visible editing={entry} onClose={() => {}} />, {
    app: { canWrite: true, assets, liveAssets: assets, baseCurrency: 'USD' },
    ledger: {
      wallets: [wallet('cash', { owner_id: '' })],
      categories: [category('invest', { system_key: 'invest' })],
    },
  });
  // The label is built with the currency, so finding the field by it also proves that the sheet
  // took the currency of "fund" and not the household's USD.
  const quantity = screen.getByLabelText(t('cashflowSheet.foreignAmount', { cur: 'EUR' }));
  expect(quantity).toHaveProp('value', '200');
  await fireEvent.changeText(quantity, '90.5');
  await fireEvent.press(screen.getByText('Save'));
  expect(save).toHaveBeenLastCalledWith(
    expect.objectContaining({ invest: { link: true, assetId: 'fund', foreign: 90.5 } }),
  );

  // Euros are as many in another account for euros, and no yen.
  const choose = async (name: string) => {
    // The pattern fixes the beginning of the label and leaves its end open, so the picker is found
    // whatever follows its caption.
    await fireEvent.press(screen.getByLabelText(new RegExp(`^${t('flow.invest.assetLabel')}`)));
    await fireEvent.press(screen.getByText(name));
  };
  // The other account in euros has to come first: the 90.5 must still be there to show that it is
  // kept, and the change to yen then drops it.
  await choose('purse');
  expect(screen.getByLabelText(t('cashflowSheet.foreignAmount', { cur: 'EUR' }))).toHaveProp('value', '90.5');
  await choose('yen');
  expect(screen.getByLabelText(t('cashflowSheet.foreignAmount', { cur: 'JPY' }))).toHaveProp('value', '');
});

// Both ends of a transfer can lead out of the wallets, but to different questions: the receiving
// end asks which asset the money goes into, the giving end opens the general choice of an asset.
test.each([
  ['to', 'flow.invest.assetLabel'],
  ['from', 'pickers.pickAsset'],
] as const)('who moves money %s savings is led from the wallets to the assets', async (end, asked) => {
  const assets = [asset('savings', 100)];
  // The transfer begins with "bank" as its target, so in the first case a wallet already chosen is
  // given up for an asset.
  const moved = { kind: 'transfer', amount: 30, categoryId: null, note: '', toWalletId: 'bank' } as const;
  await openTestScreen(<EntrySheet visible prefill={moved} onClose={() => {}} />, {
    app: { canWrite: true, assets, liveAssets: assets },
    ledger: {
      wallets: ['cash', 'bank'].map((id) => wallet(id, { owner_id: '' })),
      categories: [category('invest', { system_key: 'invest' })],
    },
  });
  await fireEvent.press(screen.getByLabelText(new RegExp(`^${t(`flow.add.${end}`)}`)));
  await fireEvent.press(screen.getByText(t('flow.add.otherAsset')));
  expect(await screen.findByText(t(asked))).toBeOnTheScreen();
});

/**
 * Opens a repayment of 100 with two active loans to choose from and hands back the two things the
 * tests need. The note is a parameter because the interest suggested depends on its words.
 */
async function openRepayment(note: string) {
  const loans = ['home', 'car'].map((name) => debt(name, 1000, { status: 'Active' }));
  await openTestScreen(
    <EntrySheet visible onClose={() => {}} prefill={{ amount: 100, categoryId: 'repay', note }} />,
    {
      app: { canWrite: true, liabilities: loans, liveLiabilities: loans },
      ledger: {
        wallets: [wallet('cash', { owner_id: '' })],
        categories: [category('repay', { system_key: 'debt_repay' })],
      },
    },
  );
  const choose = async (name: string) => {
    await fireEvent.press(screen.getByLabelText(new RegExp(`^${t('flow.debtLink.pickPay')}`)));
    // A loan already chosen can show its name in the sheet as well as in the list, and "home" is
    // chosen twice below. The last match is the one in the list.
    await fireEvent.press(screen.getAllByText(name).at(-1)!);
  };
  // The field is looked up anew at each call, as getByLabelText throws when nothing matches and an
  // element found earlier could be out of date after a choice.
  return { choose, interest: () => screen.getByLabelText(t('flow.debtLink.interest')) };
}

test('another loan chosen does not take over the interest of the first', async () => {
  const { choose, interest } = await openRepayment('');
  await choose('home');
  await fireEvent.changeText(interest(), '60');
  // Choosing the same loan again is no change, so the 60 stays. It is cleared when "car" takes its
  // place, since it was interest on "home".
  await choose('home');
  expect(interest()).toHaveProp('value', '60');
  await choose('car');
  expect(interest()).toHaveProp('value', '');
});

// The first note says that interest is paid to the bank, so the whole 100 is filled in as
// interest. The second says that a debt is paid, which leaves open how much of it is interest, and
// none is filled in.
test.each([
  ['Trả lãi ngân hàng', '100'],
  ['Trả nợ ngân hàng', ''],
])('a loan chosen for "%s" is told "%s" of interest', async (note, told) => {
  const { choose, interest } = await openRepayment(note);
  await choose('home');
  expect(interest()).toHaveProp('value', told);
});

// The hint depends on whether another member has a user id: "minh" could read the note in Wealth,
// while a member with null brings no hint. The third row shows that the rule holds for debts as
// for assets.
test.each([
  ['invest', 'flow.invest.assetLabel', 'minh', true],
  ['invest', 'flow.invest.assetLabel', null, false],
  ['repay', 'flow.debtLink.pickPay', 'minh', true],
] as const)(
  'who ties an entry (%s, %s) to Wealth hears that %s reads its note there',
  async (categoryId, label, user_id, told) => {
    // The asset and the debt share one name, so the same press below chooses either of them,
    // depending on which picker the row opens.
    const [fund, loan] = [asset('fund', 100), debt('fund', 100)];
    await openTestScreen(
      <EntrySheet visible onClose={() => {}} prefill={{ amount: 30, categoryId, note: 'Gift' }} />,
      {
        app: {
          canWrite: true,
          assets: [fund],
          liveAssets: [fund],
          liabilities: [loan],
          liveLiabilities: [loan],
          members: [{ id: 'other', user_id }] as FamilyMember[],
        },
        ledger: {
          wallets: [wallet('cash', { owner_id: '' })],
          categories: [
            category('invest', { system_key: 'invest' }),
            category('repay', { system_key: 'debt_repay' }),
          ],
        },
      },
    );
    // Before anything is linked the note stays with the entry, so the hint would be wrong here.
    // This also proves that it is the choice which brings it up.
    expect(screen.queryByText(t('flow.add.noteSeen'))).toBeNull();
    await fireEvent.press(screen.getByLabelText(new RegExp(`^${t(label)}`)));
    await fireEvent.press(screen.getAllByText('fund').at(-1)!);
    expect(screen.queryAllByText(t('flow.add.noteSeen'))).toHaveLength(told ? 1 : 0);
  },
);

// Every asset is held against an entry of 5 March. "fund" began 59 days before and gets no hint,
// "flat" began four days before and may include the money in its first value. "gold" was valued
// the day before and gets none, "shares" on the very day and may need correcting.
test('what was paid in the weeks after an asset began, or on the day of its value, may be in that already', async () => {
  const assets = [
    asset('fund', 100, { start_date: '2025-01-05' }),
    asset('flat', 100, { start_date: '2025-03-01' }),
    asset('gold', 100, { revalued_at: '2025-03-04T02:00:00Z', revalued_on: '2025-03-04' }),
    asset('shares', 100, { revalued_at: '2025-03-05T02:00:00Z', revalued_on: '2025-03-05' }),
  ];
  const down = { amount: 30, categoryId: 'invest', note: '', date: '2025-03-05' };
  await openTestScreen(<EntrySheet visible prefill={down} onClose={() => {}} />, {
    app: { canWrite: true, assets, liveAssets: assets },
    ledger: {
      wallets: [wallet('cash', { owner_id: '' })],
      categories: [category('invest', { system_key: 'invest' })],
    },
  });
  // One answer is gathered for each asset, in the order of the list, so that a single comparison
  // at the end shows all four at once.
  const ways: (string | undefined)[] = [];
  for (const name of assets.map((one) => one.name)) {
    await fireEvent.press(screen.getByLabelText(new RegExp(`^${t('flow.invest.assetLabel')}`)));
    await fireEvent.press(screen.getByText(name));
    // A first value has its cost in it; a new one does not say what was put in.
    const hints = { 'leave it out': t('flow.invest.assetIncludes'), correct: t('txn.toldSince', { name }) };
    // Notes which of the two hints is on the screen, or undefined where there is neither. The
    // second hint contains the asset's name, so one meant for another asset would not be counted.
    ways.push(Object.entries(hints).find(([, hint]) => screen.queryByText(hint))?.[0]);
  }
  expect(ways).toEqual([undefined, 'leave it out', undefined, 'correct']);
});

// The ordinary asset is the counterpart: the hint has to be absent for "fund" and present for
// "policy". Without the first, a hint shown for every asset would pass.
test('where a premium goes into a policy, it says what that is worth', async () => {
  const assets = [asset('fund', 100), asset('policy', 100, { category: 'Insurance' })];
  const premium = { amount: 30, categoryId: 'invest', note: '', date: '2025-03-05' };
  await openTestScreen(<EntrySheet visible prefill={premium} onClose={() => {}} />, {
    app: { canWrite: true, assets, liveAssets: assets },
    ledger: {
      wallets: [wallet('cash', { owner_id: '' })],
      categories: [category('invest', { system_key: 'invest' })],
    },
  });
  for (const { name, category: kind } of assets) {
    await fireEvent.press(screen.getByLabelText(new RegExp(`^${t('flow.invest.assetLabel')}`)));
    await fireEvent.press(screen.getByText(name));
    const told = screen.queryByText(t('assetForm.policyValueHint')) !== null;
    expect(told).toBe(kind === 'Insurance');
  }
});

// A number has no meaning apart from its currency, so a change of the base currency must stop the
// save of an amount typed before it. The note does not depend on it and stays.
test('an amount typed in the former currency of the household is not saved in the new one', async () => {
  const lunch = { amount: 770_000, date: '2025-03-05', categoryId: 'food', note: '', walletId: 'cash' };
  const { change } = await openTestScreen(<EntrySheet visible prefill={lunch} onClose={() => {}} />, {
    app: { baseCurrency: 'VND' },
    ledger: { wallets: [wallet('cash')], categories: [category('food')] },
  });
  await fireEvent.changeText(screen.getByLabelText('Note'), 'Phở');
  // The 5 turns the prefilled 770,000 into 7,700,005, an amount typed by hand, and the last press
  // leaves the keypad for the form with its save button. That the button is enabled first shows
  // that it is the currency which disables it later.
  for (const name of [/770,000/, '5', t('flow.add.next')])
    await fireEvent.press(screen.getByRole('button', { name }));
  expect(screen.getByRole('button', { name: 'Save' })).toBeEnabled();

  await change({ baseCurrency: 'USD' });
  expect(screen.getByRole('button', { name: 'Save' })).toBeDisabled();
  expect(screen.getByLabelText('Note')).toHaveProp('value', 'Phở');
});

// The day is taken when the first words are typed, and stays: opened on the 8th and begun on the
// 9th, the entry is of the 9th even when midnight passes again.
test('a new entry is dated when it was begun, not when its empty sheet was opened', async () => {
  const wallets = [wallet('cash')];
  // Changes the day and lets a minute pass in one act, so that a sheet which looks at the date by
  // a timer has the chance to notice and render again.
  const next = (date: string) => act(() => (fixToday(date), jest.advanceTimersByTime(60_000)));
  // The fake clock must be in place before the sheet is rendered, or timers it starts then would
  // be real ones and would not move with the test.
  jest.useFakeTimers();
  fixToday('2025-03-08');
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, { ledger: { wallets } });
  const sentence = screen.getByLabelText('Type or say one sentence');
  await next('2025-03-09');
  await fireEvent.changeText(sentence, 'Phở 45k');
  expect(screen.getByText('Today')).toBeOnTheScreen();

  await next('2025-03-10');
  expect(screen.getByText('9 Mar 2025')).toBeOnTheScreen();
  // Relative words count from the day the entry was begun: "yesterday" gives the 8th, one day
  // before the 9th. Counted from the present day, the 10th, it would give the 9th.
  await fireEvent.changeText(sentence, 'Phở 45k yesterday');
  expect(screen.getByText('8 Mar 2025')).toBeOnTheScreen();
  // The fixed day and the fake clock are both outside the sheet and would carry over into the
  // tests that follow.
  fixToday();
  jest.useRealTimers();
});

// Whichever amount was given last wins, from the keypad or from the sentence. The row with 30k
// shows that the keypad replaces a price already said and does not add its digits to it.
test.each(['', ' 30k'])(
  'the keypad gives a sentence its amount, and takes all else from it: "%s"',
  async (price) => {
    await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
      ledger: { wallets: [wallet('cash'), wallet('bank')], categories: [category('food')] },
    });
    const turnTo = (mode: string) => fireEvent.press(screen.getByText(mode));
    const say = (text: string) =>
      fireEvent.changeText(screen.getByLabelText('Type or say one sentence'), text);
    await say(`Food for Tom${price} bank`);
    await turnTo('Keypad');
    for (const name of ['4', '5', '000']) await fireEvent.press(screen.getByRole('button', { name }));
    await turnTo('Type / say');
    expect(screen.getByText('45,000 ₫')).toBeOnTheScreen();
    // The sentence now names a price after the keypad was used, so its 50,000 takes the place of
    // the 45,000. The price and the wallet's name are taken out of the words, which leaves "Food
    // for Tom" as the note.
    await say('Food for Tom 50k bank');
    await turnTo('Keypad');
    await fireEvent.press(screen.getByText('Next'));
    expect(screen.getByText('50,000 ₫')).toBeOnTheScreen();
    expect(screen.getByLabelText('Note')).toHaveProp('value', 'Food for Tom');
    expect(screen.getByText('bank')).toBeOnTheScreen();
  },
);

// A bare 45 is far too little in đồng to be taken as it stands, but it is not multiplied unasked
// either. Saving stays closed until the offered 45,000 is tapped.
test('who types "45" in đồng is asked whether thousands are meant, and saves after a tap', async () => {
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(succeeded());
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    ledger: { wallets: [wallet('cash')], categories: [category('food')] },
  });
  await fireEvent.changeText(screen.getByLabelText('Type or say one sentence'), 'Food 45');
  expect(screen.getByRole('button', { name: 'Save now' })).toBeDisabled();
  await fireEvent.press(screen.getByText('45,000 ₫?'));
  await fireEvent.press(screen.getByText('Save now'));
  expect(save).toHaveBeenCalledWith(expect.objectContaining({ amount: 45_000, note: 'Food' }));
});

// The named wallet has the role "view", so it cannot pay. The sheet does not quietly turn to
// "cash" instead: it shows that no wallet is chosen and waits for a choice.
test('a sentence that names a wallet one may only look at is saved from the one chosen instead', async () => {
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(succeeded());
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    ledger: {
      wallets: [wallet('cash'), wallet('Flat pot', { my_role: 'view' })],
      categories: [category('food')],
    },
  });
  await fireEvent.changeText(screen.getByLabelText('Type or say one sentence'), 'Food 45k Flat pot');
  expect(screen.getByRole('button', { name: 'Save now' })).toBeDisabled();
  await fireEvent.press(screen.getByText('No wallet chosen'));
  await fireEvent.press(screen.getByText('cash'));
  await fireEvent.press(screen.getByText('Save now'));
  expect(save).toHaveBeenCalledWith(expect.objectContaining({ amount: 45_000, walletId: 'cash' }));
});

// With today the 9th, the three sentences fall on either side of two limits. An entry of the 9th
// is of the day the wallet was made and brings no warning. One of the 8th is before that and after
// the balance said on the 7th, so it warns. One of the 7th does not.
test('a sentence tells, too, that a wallet made since may contain the entry already, unless its balance was said since', async () => {
  fixToday('2025-03-09');
  const none = new Map<string, string>();
  const former = {
    names: none,
    since: none,
    own: none,
    categories: none,
    said: new Map([['cash', '2025-03-07']]),
  };
  jest.spyOn(importRequests, 'fetchFormerImports').mockResolvedValue(succeeded(former));
  // The stand-in has nobody signed in.
  const made = { owner_id: '', created_at: new Date(2025, 2, 9, 8).toISOString(), opening_balance: 50 };
  // The wallet's time of making is built from local parts, with months counted from zero, and so
  // falls on 9 March in whatever time zone the tests run. The opening balance of 50 is what could
  // contain the earlier entry.
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    ledger: { wallets: [wallet('cash', made)] },
  });
  const sentence = screen.getByLabelText('Type or say one sentence');
  await fireEvent.changeText(sentence, 'Fuel 80k');
  expect(screen.queryByText(/before you made/)).toBeNull();
  await fireEvent.changeText(sentence, 'Fuel 80k yesterday');
  expect(screen.getByText(/before you made “cash”/)).toBeOnTheScreen();
  await fireEvent.changeText(sentence, 'Fuel 80k 2 days ago');
  expect(screen.queryByText(/before you made/)).toBeNull();
  fixToday();
});

// The words of the sentence alone do not bring the hint. It appears once the entry is put in the
// category for withdrawals, as it is that category which concerns an asset.
test('a sentence tells, too, that money from an investment leaves the asset as it is', async () => {
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    app: { assets: [asset('gold', 100)], canWrite: true },
    ledger: {
      // The stand-in has nobody signed in.
      wallets: [wallet('cash', { owner_id: '' })],
      categories: [category('withdraw', { kind: 'income', system_key: 'withdraw' })],
    },
  });
  const sentence = screen.getByLabelText('Type or say one sentence');
  await fireEvent.changeText(sentence, 'Sold bonds 45k');
  expect(screen.queryByText(t('flow.invest.withdrawHint'))).toBeNull();
  await fireEvent.press(screen.getByText('No category yet'));
  await fireEvent.press(screen.getByText('Withdraw investment'));
  expect(screen.getByText(t('flow.invest.withdrawHint'))).toBeOnTheScreen();
});

test('an instalment in a category of somebody’s own can reach the loan after all', async () => {
  // A spy put on a function that is already spied on is the same spy, with its earlier calls. They
  // are cleared so that only a save from this test can satisfy the check at the end.
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(succeeded()).mockClear();
  const liabilities = [debt('home', 900_000, { category: 'Mortgage' })];
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    app: { liabilities, liveLiabilities: liabilities, canWrite: true },
    ledger: {
      // The stand-in has nobody signed in.
      wallets: [wallet('cash', { owner_id: '' })],
      categories: [category('own', { name: 'Mortgage' }), category('repay', { system_key: 'debt_repay' })],
    },
  });
  // The word matches the person's own category, which has no tie to a debt. The button pressed
  // next moves the entry to the repayment category.
  await fireEvent.changeText(screen.getByLabelText('Type or say one sentence'), 'Mortgage 45k');
  const name = t('flow.cat.debt_repay');
  await fireEvent.press(screen.getByText(t('flow.debtLink.toRepayment', { name })));
  await fireEvent.press(screen.getByText('Details'));
  await fireEvent.press(screen.getByText('Save'));
  // No loan was picked by hand, so a debt in the payload means that the sheet found the mortgage
  // by itself. The matcher accepts anything but null and undefined.
  expect(save).toHaveBeenCalledWith(
    expect.objectContaining({ categoryId: 'repay', debt: expect.anything() }),
  );
});

// The two hints exclude each other, so every row names the one expected and the one that must be
// absent. With no debt recorded the new one can be explained at once; with "Home" there, the
// choice is left to the details.
test.each([
  ['at once where nothing is owed yet', [], 'flow.debtLink.newDebtHint', 'flow.quick.seeDetails'],
  ['in the details else', [debt('Home', 900)], 'flow.quick.seeDetails', 'flow.debtLink.newDebtHint'],
] as const)(
  'money borrowed from somebody new leads to the debts: %s',
  async (_, liabilities, told, untold) => {
    const txnWindow = { from: '', to: '', rows: [], truncated: false, error: null, readFrom: '' };
    await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
      app: { liabilities, canWrite: true },
      ledger: {
        // The stand-in has nobody signed in.
        wallets: [wallet('cash', { owner_id: '' })],
        categories: [category('borrow', { kind: 'income', system_key: 'borrow' })],
        txnWindow,
      },
    });
    await fireEvent.changeText(
      screen.getByLabelText('Type or say one sentence'),
      'Borrowed 500k from uncle Tim',
    );
    // Both lookups are compared as a pair, and a failure then shows which of the hints was there.
    expect([screen.queryByText(t(told)), screen.queryByText(t(untold))]).toEqual([expect.anything(), null]);
  },
);

// Without an amount the sentence is simply unfinished, and nothing points to the details. With 45k
// nothing is left to say, yet the save button stays disabled, so the person has to be shown the
// way on.
test('a sentence that says it all, and still cannot be saved at once, leads to the details', async () => {
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    ledger: { wallets: [wallet('cash')], categories: [category('Invest', { system_key: 'invest' })] },
  });
  const sentence = screen.getByLabelText('Type or say one sentence');
  await fireEvent.changeText(sentence, 'Savings');
  expect(screen.queryByText(t('flow.quick.seeDetails'))).toBeNull();
  await fireEvent.changeText(sentence, 'Savings 45k');
  expect(screen.getByText(t('flow.quick.seeDetails'))).toBeOnTheScreen();
  expect(screen.getByRole('button', { name: 'Save now' })).toBeDisabled();
});

/** A sheet that says a bill of 530,000 is paid, while 500,000 are owed by what is recorded; the server refuses it. */
async function openOverpaid(stored = 500_000) {
  // The hint is what tells one refusal from another. This one is for a card's wallet; a debt that
  // has no wallet is refused with a different one in a later test.
  const tooMuch = { message: 'Too much', code: 'P0001', hint: 'hf_card_positive' };
  // Refusal is the standing answer, and a test that needs another one queues it for a single call.
  // The count is cleared here because a test counts the saves from zero.
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(failed(tooMuch)).mockClear();
  // The wallet is tied to its debt by liability_id. Its balance of minus 500,000 agrees with the
  // default stored debt, so the bill of 530,000 is 30,000 too high.
  const visa = { kind: 'credit_card', liability_id: 'Visa debt', balance: -500_000, owner_id: '' } as const;
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    app: { liabilities: [debt('Visa debt', stored, { category: 'CreditCard' })] },
    ledger: { wallets: [wallet('Bank'), wallet('Visa', visa)] },
  });
  const sentence = screen.getByLabelText('Type or say one sentence');
  await fireEvent.changeText(sentence, 'Transfer 530k from Bank to Visa');
  return save;
}

// Four saves are made in order: refused and cancelled, then offline, then refused again, then
// agreed to. Just the last may carry wasOwed.
test('a bill over what its card owes is saved once agreed to', async () => {
  const save = await openOverpaid();
  await fireEvent.press(screen.getByText('Save now'));
  await fireEvent.press(screen.getByText(t('common.cancel')));

  // Without an answer it may be stored: nothing is asked.
  save.mockResolvedValueOnce(failed({ message: 'Offline' }));
  // The first press uses up the queued offline answer and brings no question. The second meets the
  // standing refusal again and brings the question that is answered below.
  await fireEvent.press(screen.getByText('Save now'));
  await fireEvent.press(screen.getByText('Save now'));
  // Three saves have been tried by now, and none may claim an agreement that nobody has given.
  expect(save).not.toHaveBeenCalledWith(expect.objectContaining({ wasOwed: true }));
  save.mockResolvedValueOnce(succeeded());
  await fireEvent.press(screen.getByText(t('flow.debtLink.overpaidYes')));
  expect(save).toHaveBeenCalledTimes(4);
  const bill = { toWalletId: 'Visa', amount: 530_000, wasOwed: true };
  expect(save).toHaveBeenLastCalledWith(expect.objectContaining(bill));
});

test('a bill over what its card owes is refused while a payment is scheduled', async () => {
  // Here the stored debt is 300,000 while the card's wallet still says 500,000. With the two
  // apart, the refusal is shown as an error and no way to agree is offered.
  await openOverpaid(300_000);
  await fireEvent.press(screen.getByText('Save now'));
  expect(screen.getByText(t('errors.db.cardPositive'))).toBeVisible();
  expect(screen.queryByText(t('flow.debtLink.overpaidYes'))).toBeNull();
});

// This card has no wallet, so the bill is a repayment linked to a debt and not a transfer. 530 is
// paid where 500 are owed, and the refusal leads to the same question as for a card with a wallet.
test('a bill over what is owed on a card that stands only among the debts is saved once agreed to, too', async () => {
  const tooMuch = { message: 'Too much', code: 'P0001', hint: 'hf_debt_overpay' };
  const save = jest.spyOn(requests, 'saveTransaction').mockResolvedValue(failed(tooMuch)).mockClear();
  const cards = [debt('Visa', 500, { category: 'CreditCard' })];
  const bill = { amount: 530, categoryId: 'repay', note: '' };
  await openTestScreen(<EntrySheet visible prefill={bill} onClose={() => {}} />, {
    app: { canWrite: true, liabilities: cards, liveLiabilities: cards },
    ledger: {
      wallets: [wallet('cash', { owner_id: '' })],
      categories: [category('repay', { system_key: 'debt_repay' })],
    },
  });
  await fireEvent.press(screen.getByLabelText(new RegExp(`^${t('flow.debtLink.pickPay')}`)));
  await fireEvent.press(screen.getByText('Visa'));
  await fireEvent.press(screen.getByText('Save'));
  // The success is queued after the first save was refused. Queued any earlier, it would answer
  // that first save and the question would never come up.
  save.mockResolvedValueOnce(succeeded());
  await fireEvent.press(screen.getByText(t('flow.debtLink.overpaidYes')));
  expect(save).toHaveBeenLastCalledWith(expect.objectContaining({ amount: 530, wasOwed: true }));
});

// The type comes from the words "Savings book", and it has to survive the way through the details
// and the picker into the form for a new asset.
test('an asset made with an entry is of the type that the entry names', async () => {
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    app: { assets: [asset('fund', 100)], canWrite: true },
    ledger: {
      wallets: [wallet('cash', { owner_id: '' })],
      categories: [category('Invest', { system_key: 'invest' })],
    },
  });
  await fireEvent.changeText(screen.getByLabelText('Type or say one sentence'), 'Savings book 45k');
  await fireEvent.press(screen.getByText('Details'));
  await fireEvent.press(screen.getByLabelText(new RegExp(`^${t('flow.invest.assetLabel')}`)));
  await fireEvent.press(screen.getByText(t('flow.invest.newAsset')));
  expect(await screen.findByText(t('catAssets.Savings'))).toBeOnTheScreen();
});

const saving = { kind: 'transfer', amount: 0, categoryId: null, note: '', toWalletId: 'trip' } as const;
const payment = { amount: 9, categoryId: null, note: 'Films' };

// A transfer needs a second wallet to take the money from, so "trip" alone counts as one missing,
// and "cash" beside it is enough. The plain payment needs a single wallet and has none.
test.each([
  ['a fund whose wallet is the only one', saving, ['trip'], 1],
  ['a fund beside another wallet', saving, ['trip', 'cash'], 0],
  ['a subscription without any wallet', payment, [], 1],
])(
  'an entry for %s offers to make a wallet only where one is missing',
  async (_, prefill, wallets, offers) => {
    await openTestScreen(<EntrySheet visible prefill={prefill} onClose={() => {}} />, {
      ledger: { wallets: wallets.map((id) => wallet(id)) },
    });
    expect(screen.queryAllByText(t('flow.wallet.add'))).toHaveLength(offers);
  },
);

// The list is turned to income before the category is added, and that choice has to reach the form
// that opens from it. Otherwise a category for sales would be stored as one of spending.
test('a category made from the list of income is one of income', async () => {
  const save = jest.spyOn(categoryRequests, 'saveCategory').mockResolvedValue(succeeded('sales'));
  await openTestScreen(<EntrySheet visible mode="sentence" onClose={() => {}} />, {
    ledger: { wallets: [wallet('cash')] },
  });
  await fireEvent.changeText(screen.getByLabelText('Type or say one sentence'), 'Market 45k');
  await fireEvent.press(screen.getByText('No category yet'));
  await fireEvent.press(screen.getByText('Income'));
  await fireEvent.press(screen.getByText('Add category'));
  await fireEvent.changeText(await screen.findByLabelText('Category name'), 'Sales');
  await fireEvent.press(screen.getByText('Save'));
  expect(save).toHaveBeenCalledWith(expect.objectContaining({ kind: 'income', name: 'Sales' }));
});

// A failed entry has to outlive the sheet it was written in. The test follows one through
// reopening, a second entry beside it, deletion, two equal purchases and at last the departure of
// its person.
test('a new entry that fails after its sheet was closed waits for its person, until it is deleted', async () => {
  const lunch = { amount: 45, date: '2025-03-05', categoryId: 'food', note: 'Phở', walletId: 'cash' };
  const save = jest.spyOn(requests, 'saveTransaction');
  let show: (opening: { visible: boolean; prefill?: typeof lunch }) => void = () => {};
  function Screen() {
    const [opening, setOpening] = useState<Parameters<typeof show>[0]>({ visible: false });
    show = setOpening;
    return <EntrySheet {...opening} mode="sentence" onClose={() => setOpening({ visible: false })} />;
  }
  await openTestScreen(<Screen />, {
    ledger: { wallets: [wallet('cash')], categories: [category('food')] },
  });

  async function closeWhileSaving(meanwhile: () => void) {
    // The promise is settled by hand, so the sheet can be closed while the save is still under
    // way. The callback runs between the closing and the failure, which is the moment the last
    // case needs.
    const { promise, resolve } = Promise.withResolvers<Outcome>();
    save.mockReturnValueOnce(promise);
    await act(() => show({ visible: true, prefill: lunch }));
    await fireEvent.press(screen.getByText('Save'));
    await act(() => show({ visible: false }));
    meanwhile();
    await act(() => resolve(failed({ message: 'Network request failed' })));
  }
  // Opens the sheet without a prefill and reports the note found there. In sentence mode a fresh
  // sheet has no such field, so undefined means that nothing was waiting.
  async function reopened() {
    await act(() => show({ visible: true }));
    const note: unknown = screen.queryByLabelText('Note')?.props.value;
    await act(() => show({ visible: false }));
    return note;
  }
  await closeWhileSaving(() => {});
  // The next run of the app can ask whether it is stored.
  const noted: unknown = JSON.parse((await deviceKeys.unansweredEntries.read()) ?? '[]');
  // The kept entry holds the same key that the failed save was sent with, which is what lets a
  // later question about it be matched to that attempt.
  expect(noted).toMatchObject([{ entry: { form: { note: 'Phở' } }, keys: [save.mock.lastCall?.[0].key] }]);
  // Asked twice on purpose: looking at the waiting entry and closing the sheet again must not use
  // it up.
  expect(await reopened()).toBe('Phở');
  expect(await reopened()).toBe('Phở');
  await act(() => show({ visible: true }));
  expect(screen.getByText(t('flow.add.unsaved'))).toBeOnTheScreen();
  // Something else was bought meanwhile.
  await fireEvent.press(screen.getByText(t('flow.add.another')));
  expect(await screen.findByLabelText(t('flow.quick.title'))).toBeOnTheScreen();
  await act(() => show({ visible: false }));
  // The other entry was left empty, so the one that waits is shown again at the next opening.
  await act(() => show({ visible: true }));
  expect(screen.getByLabelText('Note').props.value).toBe('Phở');
  await fireEvent.press(screen.getByText(t('common.delete')));
  // The first press asks for confirmation, whose button has the same word. The last match is the
  // one that really deletes.
  await fireEvent.press(screen.getAllByText(t('common.delete')).at(-1)!);
  expect(await reopened()).toBeUndefined();
  // A sheet that begins with the same again goes on with it, and two equal ones are two purchases.
  await closeWhileSaving(() => {});
  // The prefill equals the waiting entry, so the sheet goes on with that one. Asking for another
  // then begins a second purchase with the same contents, and the two must not be taken for one.
  await act(() => show({ visible: true, prefill: lunch }));
  await fireEvent.press(screen.getByText(t('flow.add.another')));
  expect(await screen.findByText('Save')).toBeOnTheScreen();
  await act(painted);
  // The first save stores the second purchase and leaves the waiting one, so "Phở" is still found.
  // The next save stores that one too, and nothing is left.
  for (const left of ['Phở', undefined]) {
    save.mockResolvedValueOnce(succeeded());
    await fireEvent.press(screen.getByText('Save'));
    expect(await reopened()).toBe(left);
    if (left) await act(() => show({ visible: true }));
  }
  // The person departs before the failure arrives. The late answer must not put the entry back for
  // whoever uses the phone next.
  await closeWhileSaving(forgetPerson);
  expect(await reopened()).toBeUndefined();
});

// Every save here fails, so an entry is left each time. On the same day the shortcut finds it and
// shows the form with "Save"; on the next day the given sentence starts over with "Save now" and
// the new date.
test('a shortcut goes on with what it began that day, and begins anew on the next', async () => {
  const save = jest.spyOn(requests, 'saveTransaction');
  save.mockResolvedValue(failed({ message: 'Network request failed' }));
  let show: (visible: boolean) => void = () => {};
  function Screen() {
    const [visible, setVisible] = useState(false);
    show = setVisible;
    return <EntrySheet visible={visible} sentence="food 45k" onClose={() => setVisible(false)} />;
  }
  await openTestScreen(<Screen />, {
    ledger: { wallets: [wallet('cash')], categories: [category('food')] },
  });
  for (const [day, button] of [
    ['2025-03-05', 'Save now'],
    ['2025-03-05', 'Save'],
    ['2025-03-06', 'Save now'],
  ] as const) {
    // The day has to change before the sheet is shown, since the opening decides whether to go on
    // or begin anew.
    await act(() => fixToday(day));
    await act(() => show(true));
    await fireEvent.press(screen.getByText(button));
    expect(save).toHaveBeenLastCalledWith(expect.objectContaining({ amount: 45_000, occurredOn: day }));
    await act(() => show(false));
  }
  fixToday();
  // Clears what the failed saves left waiting, which would otherwise turn up in the next sheet
  // opened.
  forgetPerson();
});

test('what was being filled in when the phone ends the app comes back, but no stored entry as a new one', async () => {
  // Storage may still hold an entry from an earlier test, and the first check below expects it to
  // be empty.
  await deviceKeys.unansweredEntries.remove();
  const listen = jest.spyOn(AppState, 'addEventListener');
  const leftBehind = async (opening: Partial<Parameters<typeof EntrySheet>[0]>) => {
    // Forgets the listeners of the sheet opened before, so that the one opened next is the one
    // told about the background.
    listen.mockClear();
    await openTestScreen(<EntrySheet visible {...opening} onClose={() => {}} />, {
      ledger: { wallets: [wallet('cash')], categories: [category('food')] },
    });
    // Calls each recorded listener by hand, as the system would when the app goes out of sight.
    // What is then in storage is what a next run could bring back.
    await act(async () => listen.mock.calls.forEach(([, tell]) => tell('background')));
    return deviceKeys.unansweredEntries.read();
  };
  // An entry being edited is stored already. Kept here, it would come back as a new one and be
  // saved a second time.
  expect(await leftBehind({ editing: txn('2025-03-05', 100) })).toBeNull();
  const lunch = { amount: 45, date: '2025-03-05', categoryId: 'food', note: 'Phở', walletId: 'cash' };
  expect(await leftBehind({ prefill: lunch })).toContain('Phở');
  // A browser's duplicate of the tab would save it, too.
  await act(async () => listen.mock.calls.forEach(([, tell]) => tell('active')));
  // Back in the foreground the sheet itself holds the entry again, so the copy has to go.
  expect(await deviceKeys.unansweredEntries.read()).toBeNull();
});
