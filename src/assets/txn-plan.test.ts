import { buildTxnPlan, type TxnForm } from './txn-plan';

const form: TxnForm = {
  type: 'In',
  amount: '100',
  assetId: 'gold',
  destId: null,
  liabilityId: null,
  payExternal: false,
  interest: '',
  date: '2024-03-01',
  note: '  ',
  foreignAmt: '',
  foreignSent: 0,
  valueBefore: '',
  isForeignAsset: false,
  isCrossCcyTransfer: false,
  contributorId: 'ann',
  debtContributorId: 'ben',
  sourceValue: 300,
  debtBalance: 800,
  liveDebtBalance: 900,
  walletId: null,
};

const fields = { p_amount: 100, p_date: '2024-03-01', p_note: null, p_contributor: 'ann' };

test.each<[string, Partial<TxnForm>, object]>([
  [
    'money in, more than the asset holds, with a wallet left from money taken out',
    {
      amount: '400',
      note: ' gift ',
      valueBefore: '9',
      isForeignAsset: true,
      foreignAmt: '1.234',
      walletId: 'cash',
    },
    {
      op: 'insertCashflow',
      row: {
        asset_id: 'gold',
        type: 'In',
        kind: 'Normal',
        amount: 400,
        foreign_amount: 1234,
        contributor_id: 'ann',
        date: '2024-03-01',
        note: 'gift',
        value_before: null,
      },
    },
  ],
  [
    'a sale above the stored value',
    { type: 'Out', amount: '450', valueBefore: '500', foreignAmt: '7' },
    { op: 'insertCashflow', row: { type: 'Out', amount: 450, value_before: 500, foreign_amount: null } },
  ],
  [
    'a sale into a wallet',
    { type: 'Out', walletId: 'cash', isForeignAsset: true, foreignAmt: '0' },
    {
      op: 'rpcWithdrawToWallet',
      args: {
        ...fields,
        p_asset_id: 'gold',
        p_foreign_amount: null,
        p_value_before: null,
        p_wallet_id: 'cash',
      },
    },
  ],
  [
    'a transfer between currencies',
    { type: 'Transfer', destId: 'fund', isCrossCcyTransfer: true, foreignAmt: '2,5', walletId: 'cash' },
    { op: 'rpcCreateTransfer', args: { ...fields, p_from: 'gold', p_to: 'fund', p_foreign_amount: 2.5 } },
  ],
  [
    'a repayment of nothing but interest',
    { type: 'DebtPayment', liabilityId: 'loan', interest: '100', debtBalance: 0 },
    {
      op: 'rpcPayDebt',
      args: { ...fields, p_asset: 'gold', p_liability: 'loan', p_interest: 100, p_contributor: 'ben' },
    },
  ],
])('%s', (_case, more, plan) => {
  expect(buildTxnPlan({ ...form, ...more })).toMatchObject({ ok: true, plan });
});

test('a repayment from outside the ledger names no asset, even when one was chosen', () => {
  const outside = { ...form, type: 'DebtPayment', liabilityId: 'loan', payExternal: true } as const;
  const result = buildTxnPlan({ ...outside, amount: '800', sourceValue: 1 });
  expect(result).toMatchObject({
    ok: true,
    plan: { op: 'rpcPayDebt', args: { p_amount: 800, p_interest: 0 } },
  });
  expect(JSON.stringify(result)).not.toContain('p_asset');
});

test.each<[string, Partial<TxnForm>]>([
  ['noAsset', { assetId: null, amount: '' }],
  // The switch was left on when the type changed.
  ['noAsset', { assetId: null, payExternal: true }],
  ['noAmount', { amount: '0.' }],
  ['noAmount', { type: 'DebtPayment', payExternal: true, assetId: null, amount: '' }],
  ['overdraw', { type: 'Out', amount: '450' }],
  ['overdraw', { type: 'Transfer', amount: '301', valueBefore: '900' }],
  ['overdraw', { type: 'DebtPayment', amount: '301' }],
  ['noDest', { type: 'Transfer' }],
  ['noDebt', { type: 'DebtPayment' }],
  ['interestTooBig', { type: 'DebtPayment', liabilityId: 'loan', interest: '100.01' }],
  ['overpay', { type: 'DebtPayment', liabilityId: 'loan', debtBalance: 99.99, liveDebtBalance: null }],
  ['overpayScheduled', { type: 'DebtPayment', liabilityId: 'loan', debtBalance: 99.99 }],
])('%s: %j', (error, more) => {
  expect(buildTxnPlan({ ...form, ...more })).toEqual({ ok: false, error });
});
