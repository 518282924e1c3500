/*
 * Compares two answers for each entry a person sees: what the rights code behind the screens
 * offers, and whether the database accepts the matching statement. The set-up records entries
 * through `record` and the wealth functions, keeps their descriptions in `names`, and only then
 * changes roles, sharing, wallets and books. The test signs in as one person after another, turns
 * the rights into a list of attempts, and runs them through `tried`, which undoes each one so that
 * all of them meet the same data.
 */
import { fetchCashflowDetail } from '@/assets/cashflow-requests';
import { entryRights, standingOf as flowStanding } from '@/assets/txn-rights';
import { supabase } from '@/core/backend';
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';
import { asset as assetRow, debt as debtRow } from '@/core/jest-rows';
import type { FamilyMember } from '@/core/records';
import { canEditEntry, canManage, canWrite } from '@/core/roles';
import { today } from '@/core/today';
import { fetchDebtPaymentDetail } from '@/debts/debt-requests';
import { movementRights } from '@/debts/payments';
import type { LedgerRights } from '@/ledger/entry-rights';
import { fetchCategories } from '@/spending/category-requests';
import { createHfView, type HfOperations } from '@/spending/ledger-value';
import { START } from '@/spending/ledger-state';
import { asStored, type Txn } from '@/spending/records';
import { fetchTxns } from '@/spending/txn-requests';
import { fetchWallets } from '@/spending/wallet-requests';
import { standingOf } from '@/spending-ui/txn-standing';

import { testPassword } from '../../local-backend/testing';
import { walletChoices } from './entry-form';

// Every kind of entry, recorded by people of every role in their own and in each other's wallets, before rights were lowered,
// sharing ended, wallets were archived, books closed and a member left. For each person who sees an entry, what the screens
// offer is sent to the server, and taken back.

const ROLES = { ann: 'owner', ben: 'full', cara: 'basic', dan: 'viewer', eve: 'owner' } as const;
/** Eve leaves in the end and has a household of her own. */
type Person = keyof typeof ROLES;
/**
 * Ann has to stay first: the others are signed up with `slice(1)`, and the order also decides who
 * shares a wallet with whom.
 */
const PEOPLE = Object.keys(ROLES) as Person[];
const OPEN = '2025-03-09';
const CLOSED = '2025-01-15';
/**
 * 2025-01-15 falls into the closed books and 2025-03-09 does not. The books are closed at the end
 * of the set-up, after the entries of both dates have been recorded.
 */
const LAST_CLOSED = '2025-01-31';
const AHEAD = '2999-01-01';

let home: TestHousehold;
const ids = {} as Record<Person, string>;
/** What each entry is, by its id. */
const names = new Map<string, string>();

/** Runs a statement as a person. `tried` takes it back and gives the hint or code of the refusal, null for none. */
const HELPERS = `
  create function public.done(p_user uuid, p_statement text) returns text language plpgsql as $$
  declare
    v_answer text;
  begin
    perform set_config('request.jwt.claims', json_build_object('sub', p_user)::text, true), set_config('ledger.space', '', true);
    set local role authenticated;
    execute p_statement into v_answer;
    reset role;
    return v_answer;
  end $$;
  create function public.tried(p_user uuid, p_statement text) returns text language plpgsql as $$
  declare
    v_hint text;
    v_code text;
  begin
    if public.done(p_user, p_statement) is null then return 'nothing done'; end if;
    raise exception using errcode = 'ZZ000';
  exception when others then
    get stacked diagnostics v_hint = pg_exception_hint, v_code = returned_sqlstate;
    return case when v_code <> 'ZZ000' then coalesce(nullif(v_hint, ''), v_code) end;
  end $$;`;

/**
 * Gives the first column of the first row as text. No row gives 'undefined' and an SQL null gives
 * 'null'; neither throws here.
 */
async function one(sql: string): Promise<string> {
  return String(Object.values((await home.sql(sql))[0] ?? {})[0]);
}

/**
 * An empty string becomes null as well. Quotes inside the value are not doubled, so callers with
 * such text do that first, as `as` does for a whole statement.
 */
const quoted = (value: string | null | undefined) => (value ? `'${value}'` : 'null');
/**
 * The statement travels as a text literal to `done`, which sets the person's claim and the role
 * `authenticated` for it. Only the first column of its result comes back.
 */
const as = (person: Person, statement: string) =>
  one(`select public.done('${ids[person]}', ${quoted(statement.replaceAll("'", "''"))})`);

/**
 * The client is shared, so its requests run as this person until the next sign-in.
 */
async function signIn(person: Person): Promise<string> {
  const email = `${person}@example.com`;
  const { data, error } = await supabase.auth.signInWithPassword({ email, password: testPassword });
  if (error) throw error;
  return data.user.id;
}

/**
 * `more` is raw SQL for further arguments and has to begin with a comma, as in `, true` for a
 * shared wallet.
 */
const newWallet = (owner: Person, name: string, more = '') =>
  as(owner, `select hf_save_wallet(null, '${name}', 'bank', 100000 ${more}) ->> 'id'`);

/**
 * `from` and `to` are wallet ids. `tie` is raw SQL for named arguments and begins with a comma.
 */
type Entry = {
  kind?: string;
  from: string;
  to?: string;
  category?: string | null;
  on?: string;
  tie?: string;
};

/** `category` is a system key. */
async function record(name: string, by: Person, { kind = 'expense', from, to, on = OPEN, ...entry }: Entry) {
  // A transfer gets null, and as `system_key = null` matches no row, the subquery then yields no
  // category.
  const category = to ? null : (entry.category ?? 'other_transfer');
  // The function answers in JSON; `#>> '{}'` takes the id out of it as bare text, without the
  // quotes.
  const id = await as(
    by,
    `select hf_save_transaction(null, '${kind}', '${from}', ${quoted(to)}, 100,
      (select id from hf_categories where system_key = ${quoted(category)}), null, '{}', '${on}' ${entry.tie ?? ''}) #>> '{}'`,
  );
  // The words matter beyond the failure messages: the test lets an entry be stuck if its name has
  // 'closed' in it, and takes 'closed asset' or 'closed loan' as a sign that the tie has ended.
  names.set(id, `${by}: ${name}`);
}

/** What somebody records in wallets of their own, most of it tied to the wealth ledger. */
async function recordOwn(by: Person, own: string, [fund, loan]: readonly string[]) {
  const intoFund = `, p_link_asset => true, p_asset_id => '${fund}'`;
  const onLoan = `, p_debt_link => true, p_debt_liability => '${loan}'`;
  const card = await as(by, `select hf_create_card_wallet('Card', 'new', p_balance => 5000) ->> 'id'`);
  const cardDebt = await one(`select liability_id from hf_wallets where id = '${card}'`);
  // This card starts without a debt and is linked only after the loop, so its purchases are older
  // than the link.
  const late = await as(by, `select hf_create_card_wallet('Late', 'none') ->> 'id'`);
  for (const on of [OPEN, CLOSED]) {
    const when = on === CLOSED ? ', closed' : '';
    await record(`bought by card before its link${when}`, by, { from: late, on });
    await record(`invested${when}`, by, { from: own, category: 'invest', on, tie: intoFund });
    await record(`repaid${when}`, by, { from: own, category: 'debt_repay', on, tie: onLoan });
    await record(`borrowed${when}`, by, { kind: 'income', from: own, category: 'borrow', on, tie: onLoan });
    await record(`bought by card${when}`, by, { from: card, on });
    await record(`paid the card${when}`, by, { kind: 'transfer', from: own, to: card, on });
    // This and the charge below start in the wealth ledger and return the id of the row there, so
    // the spending entry is looked up by the column that points to it. Without a name it would
    // pass for half of a transfer.
    const flow = await as(
      by,
      `select wealth_withdraw_to_wallet('${fund}', 100, '${on}', null, null, null, null, '${own}')`,
    );
    const charge = await as(by, `select charge_debt('${cardDebt}', 100, '${on}')`);
    const made = (column: string, id: string) =>
      one(`select id from hf_transactions where ${column} = '${id}'`);
    names.set(await made('asset_cashflow_id', flow), `${by}: withdrew${when}`);
    names.set(await made('debt_payment_id', charge), `${by}: charged the card in Wealth${when}`);
  }
  await as(by, `select coalesce(hf_link_card_wallet('${late}', 'new', 'wallet')::text, '')`);
  const old = await newWallet(by, 'Old');
  await record('private', by, { from: own });
  await record('archived', by, { from: old });
  await record('archived and invested', by, { from: old, category: 'invest', tie: intoFund });
  await record('moved to an archived wallet', by, { kind: 'transfer', from: own, to: old });
  // Archiving comes last because the three entries above still use this wallet.
  await as(by, `select hf_archive_wallet('${old}')`);
}

/** What two people record in a wallet that one of them shares, which is then no longer as it was. */
async function recordTogether(owner: Person, guest: Person, own: Record<Person, string>) {
  const give = (wallet: string, right: string) =>
    as(owner, `select hf_set_wallet_member_role('${wallet}', '${ids[guest]}', '${right}')`);
  // Each function turns a wallet that was shared in full into the state it is named after. 'full
  // access' changes nothing and serves as the case to compare with.
  const ends: Record<string, (wallet: string) => Promise<unknown>> = {
    'right to add': (wallet) => give(wallet, 'add'),
    'full access': () => Promise.resolve(),
    'right lowered': (wallet) => give(wallet, 'view'),
    'sharing ended': (wallet) =>
      as(owner, `select hf_save_wallet('${wallet}', '${guest} sees no more', 'bank', 0, false)`),
    'shared wallet archived': (wallet) => as(owner, `select hf_archive_wallet('${wallet}')`),
  };
  for (const [state, end] of Object.entries(ends)) {
    // A fresh wallet for each state keeps one change from showing in another. The guest is in the
    // name because Cara shares with both Dan and Ben.
    const shared = await newWallet(owner, `${state} ${guest}`, ', true');
    await give(shared, 'full');
    const at = `${state}, ${owner}'s wallet for ${guest}`;
    await record(`spent, ${at}`, guest, { from: shared });
    await record(`spent, ${at}`, owner, { from: shared });
    await record(`moved in, ${at}`, guest, { kind: 'transfer', from: own[guest], to: shared });
    await record(`moved out, ${at}`, guest, { kind: 'transfer', from: shared, to: own[guest] });
    await record(`planned, ${at}`, guest, { from: shared, on: AHEAD });
    await record(`planned to move in, ${at}`, guest, {
      kind: 'transfer',
      from: own[guest],
      to: shared,
      on: AHEAD,
    });
    // The entries were made under full access and are judged under what is left of it, so the
    // change has to follow them.
    await end(shared);
  }
}

beforeAll(async () => {
  home = await startHousehold();
  // The lookbehind cuts after each `end $$;` and keeps it, which leaves two whole functions.
  // Cutting at every semicolon would break their bodies apart.
  for (const statement of HELPERS.split(/(?<=end \$\$;)/)) await home.sql(statement);
  ids.ann = home.userId;
  for (const person of PEOPLE.slice(1)) {
    const { data } = await supabase.auth.signUp({ email: `${person}@example.com`, password: testPassword });
    ids[person] = data.user?.id ?? '';
    // Everybody joins with the role 'full', whatever `ROLES` says, so that Cara and Dan can record
    // entries before their roles are lowered.
    await home.sql(
      `insert into family_members (family_id, name, user_id, family_role) values ($1, $2, $3, 'full')`,
      [home.familyId, person, ids[person]],
    );
  }
  const newAsset = (name: string) =>
    as(
      'ann',
      `select create_asset('${home.familyId}', '${name}', 'MutualFund', 'EUR', 'High', '2025-01-01', '{}', 100000)`,
    );
  const newLoan = (name: string) =>
    one(`insert into liabilities (family_id, name, category, current_balance)
      values ('${home.familyId}', '${name}', 'PersonalLoan', 100000) returning id`);
  const ties = [await newAsset('Fund'), await newLoan('Loan')];
  // These two are closed later. They are kept apart from `ties`, which everybody's entries use, so
  // that closing them touches one entry each.
  const [ended, repaid] = [await newAsset('Ended'), await newLoan('Repaid')];

  const own = {} as Record<Person, string>;
  // All own wallets have to exist before the sharing starts: Ann's guest is Ben, and his wallet is
  // needed for the transfers between them.
  for (const person of PEOPLE) {
    own[person] = await newWallet(person, 'Own');
    await recordOwn(person, own[person], ties);
  }
  // Everybody shares a wallet with the next one.
  for (const [place, owner] of PEOPLE.entries())
    await recordTogether(owner, PEOPLE[(place + 1) % PEOPLE.length] ?? 'ann', own);
  // What he corrects for Ann may not go where only he records.
  await recordTogether('cara', 'ben', own);
  await record('invested in a closed asset', 'ann', {
    from: own.ann,
    category: 'invest',
    tie: `, p_link_asset => true, p_asset_id => '${ended}'`,
  });
  await record('repaid a closed loan', 'ann', {
    from: own.ann,
    category: 'debt_repay',
    tie: `, p_debt_link => true, p_debt_liability => '${repaid}'`,
  });

  // What has become of the household since.
  await home.sql(`update assets set status = 'Closed' where id = $1`, [ended]);
  await home.sql(`update liabilities set status = 'Closed' where id = $1`, [repaid]);
  // With this snapshot the server holds the books closed up to 2025-01-31, the same day that
  // `isLocked` uses for the screens.
  await home.sql(
    `insert into snapshots (family_id, as_of, total_assets, total_liabilities, net_worth) values ($1, $2, 0, 0, 0)`,
    [home.familyId, LAST_CLOSED],
  );
  // Rights in the wealth ledger are asked with `created_at` too. Without this shift every row
  // would be only moments old.
  for (const table of ['cashflows', 'debt_payments'])
    await home.sql(`update ${table} set created_at = created_at - interval '2 days'`);
  // Only these two are lowered; Ann and Ben already have the role that `ROLES` gives them.
  for (const person of ['cara', 'dan'] as const)
    await home.sql(`update family_members set family_role = $2 where user_id = $1`, [
      ids[person],
      ROLES[person],
    ]);
  // Eve is cut off from this household before she founds her own, where she is the owner that
  // `ROLES` calls her.
  await as('ann', `select unlink_member_account(id) from family_members where name = 'eve'`);
  await as('eve', `select create_family('New home', 'Eve', 'EUR')`);
});

afterAll(() => home.close());

/**
 * `offered` is the answer of the screens, `statement` the question to the server. A correction
 * changes the amount, while 'notes' sends the amount as it is with a new note.
 */
type Attempt = {
  entry: string;
  does: 'corrects' | 'notes' | 'deletes' | 'moves';
  offered: boolean;
  statement: string;
};

/**
 * ISO dates sort as text, and the last day counts as closed: '2025-01-31' is locked, '2025-02-01'
 * is not.
 */
const isLocked = (date: string) => date <= LAST_CLOSED;

/** What a person finds on the screens of the household's ledgers. */
async function booksOf(person: Person) {
  // Signing in comes first, because the requests below bring only what the signed-in person may
  // see.
  const me = await signIn(person);
  const role = ROLES[person];
  // Read past the person's own view, so the rights code knows the status of each asset and loan.
  // Only id and status are real in the rows built from this.
  const rows = await home.sql<{ id: string; status: 'Active' | 'Closed' }>(
    `select id, status from assets union all select id, status from liabilities`,
  );
  const members = PEOPLE.map((name) => ({ user_id: ids[name], family_role: ROLES[name] })) as FamilyMember[];
  const household: LedgerRights = {
    assets: rows.map(({ id, status }) => assetRow(id, 0, { status })),
    liabilities: rows.map(({ id, status }) => debtRow(id, 0, { status })),
    members,
    canManage: canManage(role),
    canWrite: canWrite(role),
    canEditEntry: ({ created_by: createdBy, created_at: createdAt }) =>
      canEditEntry(role, { createdBy, createdAt }, me),
    isLocked,
  };
  const { wallets, archived } = await given(fetchWallets(me));
  // No operations are needed, as the view serves here only as data for `standingOf` and
  // `walletChoices`.
  const ledger = createHfView({} as HfOperations)({
    ...START,
    person: { id: me },
    mayChangeDebts: household.canWrite,
    wallets,
    archivedWallets: archived,
    categories: await given(fetchCategories()),
  });
  return { me, household, ledger, txns: (await given(fetchTxns('2025-01-01', AHEAD))).rows };
}

type Books = Awaited<ReturnType<typeof booksOf>>;

function spendingAttempts(txn: Txn, { me, household, ledger }: Books, ended: ReadonlySet<string>): Attempt[] {
  const { id, kind, wallet_id, to_wallet_id, amount, category_id, occurred_on } = asStored(txn);
  // Stays null unless the asset or loan behind the entry was closed; it is then passed as the one
  // or the other, depending on which tie the entry has.
  const closed = ended.has(id) ? ({ status: 'Closed' } as const) : null;
  const standing = standingOf(
    txn,
    { ...ledger, me, canWrite: household.canWrite, lastClosed: LAST_CLOSED, today: today() },
    txn.asset_cashflow_id ? { asset: closed } : { debt: closed },
  );
  // Sends the stored values again, so that only the tested change can be refused. For an entry of
  // 100, a correction sends 99 and no note, and 'notes' sends 100 with 'x'.
  const save = (wallet: string, sum: number, note?: string) =>
    `select hf_save_transaction('${id}', '${kind}', '${wallet}', ${quoted(to_wallet_id)}, ${sum}, ${quoted(category_id)},
      ${quoted(note)}, '{}', '${occurred_on}')`;
  // There is a middle ground between 'all' and 'nothing', in which the note may be changed but not
  // the amount.
  const edits = standing.edits === 'all';
  // Nothing may be carried off to where its recorder cannot follow it.
  const elsewhere =
    edits && kind === 'expense'
      ? walletChoices(
          { ...ledger, me, canWrite: household.canWrite, lastClosed: LAST_CLOSED },
          { txn, ties: { asset: 'none', debt: 'none' } },
        )
      : [];
  return [
    { entry: id, does: 'corrects', offered: edits, statement: save(wallet_id, amount - 1) },
    {
      entry: id,
      does: 'notes',
      offered: standing.edits !== 'nothing',
      statement: save(wallet_id, amount, 'x'),
    },
    {
      entry: id,
      does: 'deletes',
      offered: standing.removes,
      statement: `select hf_delete_transaction('${id}')`,
    },
    ...elsewhere.map((wallet): Attempt => {
      // The wallets come from the choices of the form, so each of them counts as offered. Wallets
      // that the form leaves out are not tried.
      return { entry: id, does: 'moves', offered: true, statement: save(wallet.id, amount) };
    }),
  ];
}

/** The same on the pages of the wealth ledger, for what is tied to it. */
async function wealthAttempts(
  txn: Pick<Txn, 'id' | 'asset_cashflow_id' | 'debt_payment_id'>,
  household: LedgerRights,
) {
  const { id: entry, asset_cashflow_id: cashflow, debt_payment_id: movement } = txn;
  // `edit` holds two statements in a fixed order, first the one for the amount, then the one for
  // the note. `figures` holds back only the first.
  const attempts = (
    rights: { edit: boolean; remove: boolean },
    figures: boolean,
    edit: string[],
    remove: string,
  ) =>
    [
      { entry, does: 'corrects', offered: rights.edit && figures, statement: edit[0] ?? '' },
      { entry, does: 'notes', offered: rights.edit, statement: edit[1] ?? '' },
      { entry, does: 'deletes', offered: rights.remove, statement: remove },
    ] satisfies Attempt[];
  if (cashflow) {
    const flow = await given(fetchCashflowDetail(cashflow));
    if (!flow) return []; // Of another household.
    const standing = flowStanding(flow, household);
    // An update that the row rules filter out raises no error and simply hits no row. With
    // `returning id` this gives null, which `tried` reports as 'nothing done' instead of a
    // success.
    const update = (change: string) => `update cashflows set ${change} where id = '${cashflow}' returning id`;
    // A null answer would count as 'nothing done', so `coalesce` turns it into an empty text. The
    // statements for debt payments do the same.
    return attempts(
      entryRights(flow, standing),
      !standing.locked && !standing.ended,
      [update('amount = amount - 1'), update(`note = 'x'`)],
      `select coalesce(delete_cashflow('${cashflow}')::text, '')`,
    );
  }
  // Reached only without a cashflow, and the caller passes only entries with one of the two ties,
  // so `movement` is set here.
  const payment = await given(fetchDebtPaymentDetail(movement ?? ''));
  if (!payment) return [];
  const { amount, date } = payment;
  const update = (sum: number, note: string) =>
    `select coalesce(edit_debt_payment('${movement}', ${sum}, '${date}', 0, ${note})::text, '')`;
  return attempts(
    movementRights(payment, household),
    !isLocked(date),
    [update(amount - 1, 'null'), update(amount, `'x'`)],
    `select coalesce(delete_debt_payment('${movement}')::text, '')`,
  );
}

test('every entry has somebody who can correct it, and no screen offers what the server refuses', async () => {
  // Read without a person's rights, so that entries nobody can see count as stuck too.
  const stored = await home.sql<Pick<Txn, 'id' | 'asset_cashflow_id' | 'debt_payment_id'>>(
    'select id, asset_cashflow_id, debt_payment_id from hf_transactions',
  );
  // Matches just the two entries that Ann tied to the asset and the loan closed later. Names that
  // end in ', closed' speak of the date and do not match.
  const ended = new Set([...names].flatMap(([id, name]) => (/closed (asset|loan)/.test(name) ? id : [])));
  const nameOf = (id: string) => names.get(id) ?? 'half of a transfer';
  const correctable = new Set<string>();
  const disagreements: string[] = [];
  for (const person of PEOPLE) {
    // One person at a time: this signs in on the shared client, and `wealthAttempts` below still
    // relies on that session.
    const books = await booksOf(person);
    const attempts = books.txns.flatMap((txn) => spendingAttempts(txn, books, ended));
    for (const txn of stored)
      if (txn.asset_cashflow_id ?? txn.debt_payment_id)
        attempts.push(...(await wealthAttempts(txn, books.household)));
    // `with ordinality` and the order by `place` keep the answers in step with `attempts`, which
    // are matched by index afterwards. A null refusal means that the statement went through before
    // it was undone.
    const answers = await home.sql<{ refusal: string | null }>(
      `select public.tried('${books.me}', statement) as refusal
       from json_array_elements_text($1::json) with ordinality as attempt (statement, place) order by place`,
      [JSON.stringify(attempts.map(({ statement }) => statement))],
    );
    for (const [place, { entry, does, offered }] of attempts.entries()) {
      const refusal = answers[place]?.refusal ?? null;
      // One person who is offered a correction or a deletion, and gets it past the server, is
      // enough for the entry.
      if (offered && !refusal && (does === 'corrects' || does === 'deletes')) correctable.add(entry);
      // The server lets a few more notes pass than the screens ask for.
      if (offered ? refusal : !refusal && does !== 'notes')
        disagreements.push(`${person} ${does} "${nameOf(entry)}": ${refusal ?? 'not offered'}`);
    }
  }
  expect(disagreements).toEqual([]);
  const stuck = stored.flatMap(({ id }) => (correctable.has(id) ? [] : nameOf(id)));
  // Those wait until the books, the asset or the loan are open again.
  expect(stuck.filter((name) => !name.includes('closed'))).toEqual([]);
  // Guards against an empty success, since few entries would also give few disagreements. The
  // set-up records 282: 20 by each of five people in their own wallets, 30 in each of six
  // sharings, and two tied to what is closed later.
  expect(stored.length).toBeGreaterThan(150);
});
