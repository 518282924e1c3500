/*
 * Checks what a filled-in form sends to be saved, whether that touches the wealth ledger, and
 * which message closed books give. Every test goes through `send`, which lays a few changes over a
 * form, derives its facts from the fixture books and builds the input from them. In the results,
 * `undefined` for a tie or the location means that nothing is said of it, whereas `link: false` or
 * an empty text takes it away.
 */
import { factsOf } from './entry-facts';
import { type EntryForm, type StoredEntry, storedForm } from './entry-form';
import { closedBooksText, touchesWealth, txnInputOf } from './entry-save';
import { books, lunch, stored } from './jest-books';

function send(change: Partial<EntryForm>, entry: StoredEntry | null = null) {
  // With a stored entry the form starts from its values, so `change` is all that the person did.
  const form = { ...(entry ? storedForm(entry) : lunch), ...change };
  const facts = factsOf(form, books, entry);
  const input = txnInputOf({ ...form, walletId: form.walletId ?? '' }, facts, entry, books.tags);
  return { ...input, wealth: touchesWealth(input, facts, entry), refused: closedBooksText(facts) };
}

const intoFund = { mode: 'existing', assetId: 'fund' } as const;

test('a plain expense says nothing of the wealth ledger', () => {
  // Another wallet was chosen while the entry was still a transfer.
  const typed = { note: ' Bún chả #team ', tags: ['work'], amount: '10+2.5', toWalletId: 'bank' };
  // The typed sum is worked out to 12.5, the leftover target wallet is dropped, and the hashtag
  // joins the picked tags while staying in the note.
  expect(send(typed)).toEqual({
    id: null,
    kind: 'expense',
    walletId: 'cash',
    toWalletId: null,
    amount: 12.5,
    categoryId: 'lunch',
    note: 'Bún chả #team',
    tags: ['work', 'team'],
    occurredOn: '2025-03-09',
    inWealth: true,
    invest: undefined,
    debt: {},
    location: undefined,
    wealth: false,
    refused: null,
  });
});

test('a transfer has neither a category nor a part in the household', () => {
  expect(send({ kind: 'transfer', toWalletId: 'bank' })).toMatchObject({
    toWalletId: 'bank',
    categoryId: null,
    inWealth: undefined,
  });
});

test('money goes into an asset that there is, or into a new one', () => {
  expect(send({ categoryId: 'invest', invest: intoFund })).toMatchObject({
    invest: { link: true, assetId: 'fund' },
    wealth: true,
  });
  // `shared` outweighs the owners still in the form, so `owner_ids` goes out empty.
  const gold = { mode: 'new', name: ' Vàng ', category: 'Gold', shared: true, ownerIds: ['lan'] } as const;
  expect(send({ categoryId: 'invest', invest: gold }).invest).toEqual({
    link: true,
    newAsset: { name: 'Vàng', category: 'Gold', liquidity: 'High', owner_ids: [] },
  });
  // The choice stays in the form when the category is changed again.
  expect(send({ invest: intoFund })).toMatchObject({ invest: undefined, wealth: false });
  expect(send({ categoryId: 'invest', invest: intoFund, walletId: 'Minh' }).invest).toBeUndefined();
});

test('a repayment names its loan and the interest in it', () => {
  const repay = { categoryId: 'repay', debtId: 'loan' };
  const loan = { p_debt_link: true, p_debt_liability: 'loan' };
  // An interest that was not typed is sent as 0.
  expect(send(repay)).toMatchObject({ debt: { ...loan, p_debt_interest: 0 }, wealth: true });
  expect(send({ ...repay, interest: '2.5' }).debt).toEqual({ ...loan, p_debt_interest: 2.5 });
  // Borrowing is income and carries no interest, so the 2.5 left in the form becomes 0.
  const borrow = { kind: 'income', categoryId: 'borrow', debtId: 'loan', interest: '2.5' } as const;
  expect(send(borrow).debt).toEqual({ ...loan, p_debt_interest: 0 });
  expect(send({ ...repay, walletId: 'Minh' })).toMatchObject({ debt: undefined, wealth: false });
});

test('ties are taken off by choosing none, and left alone when they could not be read', () => {
  const investment = stored(
    { category_id: 'invest', asset_cashflow_id: 'flow' },
    { asset: { assetId: 'fund' } },
  );
  expect(send({ invest: { mode: 'none' } }, investment)).toMatchObject({
    invest: { link: false },
    wealth: true,
  });
  // Only the category changes here, so no tie is sent, yet the entry counts as touching wealth
  // through the cashflow it already has.
  expect(send({ categoryId: 'lunch' }, investment)).toMatchObject({ invest: undefined, wealth: true });
  // For unread ties nothing may be sent, or saving a mere note could cut a tie that the form never
  // showed.
  const unread = { ...investment, ties: { asset: 'unknown', debt: 'unknown' } } as const;
  expect(send({ note: 'x' }, unread)).toMatchObject({ invest: undefined, debt: undefined, wealth: true });
  const repayment = stored(
    { category_id: 'repay', debt_payment_id: 'payment' },
    { debt: { debtId: 'loan', interest: '', principal: 100 } },
  );
  expect(send({ debtId: null }, repayment)).toMatchObject({ debt: { p_debt_link: false }, wealth: true });
});

test('a tag of several words that is typed in the note leaves no half of it there', () => {
  // The tag of two words leaves the note whole, while #team stays there and is listed as a tag as
  // well.
  expect(send({ note: 'Kem #gia đình ở hồ #team' })).toMatchObject({
    note: 'Kem ở hồ #team',
    tags: ['gia đình', 'team'],
  });
});

test('an edit changes nothing that the person left alone', () => {
  // The amount has more than two decimals and the location a double space; neither may be tidied
  // up unless the person edits it.
  const entry = stored({ amount: 10.005, note: 'Phở #team', tags: [], location: 'Hồ  Tây' });
  // A tag taken off by hand stays off while its hashtag is still in the note.
  expect(send({ categoryId: 'coffee' }, entry)).toMatchObject({
    amount: 10.005,
    tags: [],
    location: undefined,
  });
  // Emptying the location sends an empty text, which differs from the `undefined` above.
  expect(send({ amount: '10.01', location: '' }, entry)).toMatchObject({ amount: 10.01, location: '' });
  // Only the hashtag that is new in the note adds a tag; #team was already in the stored note.
  expect(send({ note: 'Phở #team #Minh' }, entry).tags).toEqual(['Minh']);
});

test('closed books are told of by what they would change', () => {
  const closed = { date: '2025-02-28' };
  expect(send({ ...closed, categoryId: 'invest', invest: intoFund }).refused).toBe(
    'flow.invest.assetLockedShort',
  );
  expect(send({ ...closed, categoryId: 'repay', debtId: 'loan' }).refused).toBe(
    'flow.debtLink.closedLoanShort',
  );
  // Paying from the card concerns its debt even though no loan was chosen.
  expect(send({ ...closed, walletId: 'card' })).toMatchObject({
    refused: 'flow.debtLink.closedCardShort',
    wealth: true,
  });
  // A plain expense from cash has no part in the wealth ledger, so closed books do not hold it
  // back.
  expect(send(closed).refused).toBeNull();
});
