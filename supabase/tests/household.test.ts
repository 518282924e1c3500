import assert from 'node:assert/strict';
import { test } from 'node:test';

import { day, type Row } from './database.ts';
import { db, hintOf, newAddress, person } from './fresh-database.ts';
import {
  asset,
  debt,
  household,
  insert,
  joinAs,
  memberOf,
  remove,
  update,
  worth,
} from './wealth-household.ts';

test('each role writes what it may, and nobody reaches a guarded column', async () => {
  const home = await household();
  const [full, basic, viewer] = [
    await joinAs('full', home.family),
    await joinAs('basic', home.family),
    await joinAs('viewer', home.family),
  ];
  const stranger = await household();
  const fund = await asset(home, { value: 100 });
  const loan = await debt(home, 100);
  const flow = { asset_id: fund, type: 'In', amount: 10, date: day() };
  const [mine] = await insert(basic, 'cashflows', flow);
  const [theirs] = await insert(full, 'cashflows', flow);
  const repayment = await db.call<string>(full, 'pay_debt', {
    p_liability: loan,
    p_amount: 1,
    p_date: day(),
  });
  const fullMember = await memberOf(full);
  const basicMember = await memberOf(basic);

  const refused: [string, () => Promise<unknown>, string | RegExp][] = [
    ['viewer adds money', () => insert(viewer, 'cashflows', flow), 'wealth_no_write'],
    [
      'viewer pays',
      () => db.call(viewer, 'pay_debt', { p_liability: loan, p_amount: 1, p_date: day() }),
      'wealth_no_write',
    ],
    ['stranger adds money', () => insert(stranger.owner, 'cashflows', flow), 'asset_not_found'],
    [
      'stranger revalues',
      () => db.call(stranger.owner, 'revalue_asset', { p_asset: fund, p_new_value: 0 }),
      'asset_not_found',
    ],
    [
      'stranger pays',
      () => db.call(stranger.owner, 'pay_debt', { p_liability: loan, p_amount: 1, p_date: day() }),
      /^Không tìm thấy/,
    ],
    [
      'basic edits another entry',
      () => update(basic, 'cashflows', theirs!.id, { amount: 1 }),
      'wealth_entry_locked',
    ],
    [
      'basic deletes another entry',
      () => db.call(basic, 'delete_cashflow', { p_id: theirs!.id }),
      'wealth_entry_locked',
    ],
    [
      'basic edits another repayment',
      () => db.call(basic, 'edit_debt_payment', { p_id: repayment, p_amount: 2, p_date: day() }),
      'wealth_entry_locked',
    ],
    [
      'basic deletes another repayment',
      () => db.call(basic, 'delete_debt_payment', { p_id: repayment }),
      'wealth_entry_locked',
    ],
    [
      'basic merges',
      () => db.call(basic, 'merge_assets', { p_target: fund, p_sources: [fund] }),
      /^Chỉ chủ gia đình hoặc người bạn đời/,
    ],
    [
      'full invites',
      () =>
        db.call(full, 'create_family_invite', {
          p_member_id: null,
          p_family_role: 'full',
          p_email: 'x@y.zz',
        }),
      /^Chỉ chủ gia đình mới/,
    ],
    [
      'full raises their role',
      () => update(full, 'family_members', fullMember, { family_role: 'owner' }),
      'owner_role_guarded',
    ],
    [
      'basic raises their role',
      () => update(basic, 'family_members', basicMember, { family_role: 'full' }),
      'owner_role_guarded',
    ],
    [
      'owner gives ownership away',
      () => update(home.owner, 'family_members', fullMember, { family_role: 'owner' }),
      'owner_role_guarded',
    ],
    [
      'owner leaves the household without one',
      () => update(home.owner, 'family_members', home.ownerMember, { family_role: 'full' }),
      'owner_role_guarded',
    ],
    [
      'owner unlinks their own account',
      () => db.call(home.owner, 'unlink_member_account', { p_member_id: home.ownerMember }),
      /^Không gỡ được/,
    ],
    [
      'owner adds an account',
      () => insert(home.owner, 'family_members', { family_id: home.family, name: 'X', user_id: viewer }),
      'member_insert_guarded',
    ],
    [
      'owner takes a user id',
      () => update(home.owner, 'family_members', fullMember, { user_id: viewer }),
      '42501',
    ],
    ['owner moves a row', () => update(home.owner, 'assets', fund, { family_id: stranger.family }), '42501'],
    ['owner writes a value', () => update(home.owner, 'assets', fund, { current_value: 1 }), '42501'],
    ['owner writes a gain', () => update(home.owner, 'cashflows', mine!.id, { realized_pnl: 1 }), '42501'],
    [
      'debt for another household',
      () => insert(home.owner, 'liabilities', { family_id: stranger.family, name: 'X', category: 'Other' }),
      '42501',
    ],
    [
      'foreign debt owner',
      () => update(home.owner, 'liabilities', loan, { owner_id: stranger.ownerMember }),
      /^Thành viên không thuộc/,
    ],
    [
      'foreign contributor',
      () => insert(home.owner, 'cashflows', { ...flow, contributor_id: stranger.ownerMember }),
      'contributor_other_family',
    ],
    ['nothing', () => insert(home.owner, 'cashflows', { ...flow, amount: 0.004 }), 'amount_positive'],
    [
      'a member with an account',
      () => remove(home.owner, 'family_members', basicMember),
      /^Thành viên này đang gắn/,
    ],
    ['the owner', () => remove(home.owner, 'family_members', home.ownerMember), /^Không thể xoá chủ/],
  ];
  for (const [what, call, expected] of refused) {
    const hint = await hintOf(call());
    if (typeof expected === 'string') assert.equal(hint, expected, what);
    else assert.match(hint, expected, what);
  }
  assert.equal(await worth(fund), '120 / 120');

  // To replace a picture takes a right of its own, besides those to see it and to add one.
  const picture = [`${fund}.jpg`];
  await db.admin(`insert into storage.objects (bucket_id, name) values ('avatars', $1)`, picture);
  const replace = (user: string) =>
    db.asPerson(user, (ask) =>
      ask(`update storage.objects set version = '2' where name = $1 returning name`, picture),
    );
  assert.equal((await replace(basic)).length, 1);
  const untouched = [
    await replace(viewer),
    await update(viewer, 'assets', fund, { name: 'X' }),
    await update(basic, 'families', home.family, { name: 'X' }),
    await remove(basic, 'assets', fund),
    await update(stranger.owner, 'assets', fund, { name: 'X' }),
    await update(full, 'family_members', basicMember, { name: 'X' }),
  ];
  assert.deepEqual(untouched.flat(), []);

  assert.equal((await update(basic, 'cashflows', mine!.id, { amount: 20 })).length, 1);
  await db.admin(`update cashflows set created_at = now() - interval '25 hours' where id = $1`, [mine!.id]);
  assert.equal(await hintOf(update(basic, 'cashflows', mine!.id, { amount: 30 })), 'wealth_entry_locked');
  // What somebody else has deleted and they type anew is their own entry of today, however old it counts as in the ledger.
  await db.call(home.owner, 'delete_cashflow', { p_id: mine!.id });
  const [again] = await insert(basic, 'cashflows', { ...flow, amount: 20 });
  assert.equal((await update(basic, 'cashflows', again!.id, { amount: 30 })).length, 1);
  await db.admin(`update debt_payments set created_at = now() - interval '25 hours' where id = $1`, [
    repayment,
  ]);
  await db.call(full, 'delete_debt_payment', { p_id: repayment });
  const repaid = await db.call<string>(basic, 'pay_debt', { p_liability: loan, p_amount: 1, p_date: day() });
  await db.call(basic, 'edit_debt_payment', { p_id: repaid, p_amount: 2, p_date: day() });
  assert.equal((await update(home.owner, 'family_members', basicMember, { family_role: 'full' })).length, 1);
});

test('an invitation brings one person in, once, and only by a fresh code', async () => {
  const home = await household();
  const guest = await person();
  const [{ email }] = (await db.admin<{ email: string }>('select email from auth.users where id = $1', [
    guest,
  ])) as [{ email: string }];
  const [profile] = await insert(home.owner, 'family_members', { family_id: home.family, name: 'Partner' });
  const invite = () =>
    db.call<string>(home.owner, 'create_family_invite', {
      p_member_id: profile!.id,
      p_family_role: 'viewer',
      p_email: ` ${email.toUpperCase()} `,
    });
  const token = await invite();
  const spare = await invite();
  const sister = { p_member_id: null, p_family_role: 'viewer', p_email: 'sister@example.com' };
  await db.call(home.owner, 'create_family_invite', sister);
  const status = async (user: string, of = token) =>
    db.asPerson(
      user,
      async (ask) => (await ask('select status from preview_family_invite($1)', [of]))[0]!.status,
    );
  const amr = (age: number) => ({ amr: [{ method: 'otp', timestamp: Math.floor(Date.now() / 1000) - age }] });
  const accept = (user: string, claims: Row, of = token) =>
    db.call(user, 'accept_family_invite', { p_token: of }, claims);

  assert.match(token, /^[0-9a-f]{64}$/);
  assert.deepEqual(
    [await status(guest), await status(await person()), await status(home.owner)],
    ['ok', 'wrong_email', 'already_member'],
  );
  assert.match(await hintOf(accept(await person(), amr(0))), /^Lời mời này dành cho/);
  assert.equal(await hintOf(accept(guest, {})), 'invite_needs_otp');
  assert.equal(await hintOf(accept(guest, amr(1900))), 'invite_needs_otp');
  const expire = (at: string) =>
    db.admin(`update family_invites set expires_at = ${at} where family_id = $1`, [home.family]);
  await expire('now()');
  assert.match(await hintOf(accept(guest, amr(0))), /^Lời mời không còn hiệu lực/);
  await expire(`now() + interval '1 day'`);

  // A household with something in it is never given up for an invitation; an empty one is.
  const former = await db.call<string>(guest, 'create_family', {
    family_name: 'Mine',
    my_display_name: 'Guest',
  });
  const theirs = { owner: guest, family: former, ownerMember: '' };
  const savings = await asset(theirs, { value: 1 });
  const warning = 'select current_has_data as warns from preview_family_invite($1)';
  assert.deepEqual(await db.asPerson(guest, (ask) => ask(warning, [token])), [{ warns: true }]);
  assert.equal(await hintOf(accept(guest, amr(0))), 'already_in_family');
  await remove(guest, 'assets', savings);
  for (const [table, columns, values] of [
    ['liabilities', 'name, category', `'Loan', 'Other'`],
    ['goals', 'name, type, target_date', `'Trip', 'SaveUp', '2050-01-01'`],
    ['snapshots', 'as_of, total_assets, total_liabilities, net_worth', `'2020-01-01', 0, 0, 0`],
    ['family_members', 'name', `'Child'`],
  ]) {
    const adding = `insert into ${table} (family_id, ${columns}) values ($1, ${values}) returning id`;
    const [held] = await db.admin(adding, [former]);
    assert.equal(await hintOf(accept(guest, amr(0))), 'already_in_family', table);
    await db.admin(`delete from ${table} where id = $1`, [held!.id]);
  }
  // Whose spending is in another currency learns before joining that it would have to be converted.
  const purse = { p_id: null, p_name: 'Purse', p_kind: 'cash', p_opening_balance: 25_000 };
  await db.call(guest, 'hf_save_wallet', purse);
  const pending = async () => {
    const asked = 'select pending_currency as own, family_currency as theirs from preview_family_invite($1)';
    return (await db.asPerson(guest, (ask) => ask(asked, [token])))[0];
  };
  assert.deepEqual(await pending(), { own: null, theirs: 'VND' });
  await db.call(guest, 'change_base_currency', { p_to: 'USD', p_rate: 25_000 });
  assert.deepEqual(await pending(), { own: 'USD', theirs: 'VND' });
  // The emergency goal can't be deleted, so it keeps nobody back.
  const [fund] = await db.admin<{ id: string }>('select id from goals where family_id = $1', [former]);
  await db.call(guest, 'save_goal', {
    ...{ p_family_id: former, p_goal_id: fund!.id, p_name: 'Reserve', p_type: 'EmergencyFund' },
    ...{ p_target_amount: 60, p_target_date: day(900), p_ef_monthly_expense: 10 },
  });
  await accept(guest, amr(0));
  await accept(guest, amr(0));
  assert.deepEqual(await db.admin('select 1 from families where id = $1', [former]), []);
  const joined = 'select id, family_role from family_members where user_id = $1';
  assert.deepEqual(await db.admin(joined, [guest]), [{ id: profile!.id, family_role: 'viewer' }]);
  assert.match(await hintOf(accept(guest, amr(0), spare)), /^Bạn đã ở trong gia đình này/);
  const open =
    'select email from family_invites where family_id = $1 and revoked_at is null and accepted_at is null';
  assert.deepEqual(await db.admin(open, [home.family]), [{ email: sister.p_email }]);

  await db.call(home.owner, 'unlink_member_account', { p_member_id: profile!.id });
  assert.deepEqual(await db.asPerson(guest, (ask) => ask('select id from family_members')), []);
  assert.match(await hintOf(accept(guest, amr(0))), /^Lời mời đã/);

  // The household remembers who came, but not the address of an account that is gone.
  await db.call(guest, 'delete_my_account');
  for (const table of ['family_invites', 'activity_log']) {
    const naming = `select 1 from ${table} as line where line::text ilike '%' || $1 || '%'`;
    assert.deepEqual(await db.admin(naming, [email]), [], table);
  }
});

test('an address that no mail reaches is refused, and a removed account stays out', async () => {
  const home = await household();
  const invite = (email: string) =>
    db.call<string>(home.owner, 'create_family_invite', {
      p_member_id: null,
      p_family_role: 'full',
      p_email: email,
    });
  for (const email of [
    'guest@example.com,',
    '<guest@example.com>',
    'guest@example.com;',
    'guest@example.com.',
    'guest@example..com',
    'mailto:guest@example.com',
    'guest@example',
    'guest example.com',
  ])
    assert.match(await hintOf(invite(email)), /^Địa chỉ email không hợp lệ/, email);
  for (const email of ["o'neil+halcyra@mail.example.co.uk", 'tên@ví-dụ.vn']) await invite(email);

  const guest = await person();
  const [{ email }] = (await db.admin<{ email: string }>('select email from auth.users where id = $1', [
    guest,
  ])) as [{ email: string }];
  const elsewhere = await household();
  const theirs = await db.call<string>(elsewhere.owner, 'create_family_invite', {
    p_member_id: null,
    p_family_role: 'full',
    p_email: email,
  });
  const tokens = [await invite(email), await invite(email.toUpperCase())];
  const accept = (token: string) =>
    db.call(
      guest,
      'accept_family_invite',
      { p_token: token },
      { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] },
    );
  await accept(tokens[0]!);
  await db.call(home.owner, 'unlink_member_account', { p_member_id: await memberOf(guest) });
  assert.match(await hintOf(accept(tokens[1]!)), /^Lời mời đã bị thu hồi/);
  await accept(theirs);
});

test('whoever is invited back finds the profile that they left', async () => {
  const home = await household();
  const email = newAddress('back');
  const guest = await db.addPerson(email);
  const come = async (who = guest, address = email) => {
    const invite = { p_member_id: null, p_family_role: 'full', p_email: address };
    const token = await db.call<string>(home.owner, 'create_family_invite', invite);
    const fresh = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
    await db.call(who, 'accept_family_invite', { p_token: token }, fresh);
    return memberOf(who);
  };
  const profile = await come();
  await db.call(home.owner, 'unlink_member_account', { p_member_id: profile });
  const friend = newAddress('friend');
  assert.notEqual(await come(await db.addPerson(friend), friend), profile);
  assert.equal(await come(), profile);
  const members = await db.admin('select 1 from family_members where family_id = $1', [home.family]);
  assert.equal(members.length, 3);

  // Unless it has gone to another account.
  await db.call(home.owner, 'unlink_member_account', { p_member_id: profile });
  const other = await db.addPerson(newAddress('other'));
  await db.admin(`update family_members set user_id = $1, family_role = 'full' where id = $2`, [
    other,
    profile,
  ]);
  assert.notEqual(await come(), profile);
});

test('a former owner who left does not come back by an invitation of their own', async () => {
  for (const way of ['removed', 'deleted']) {
    const home = await household();
    const heir = await joinAs('full', home.family);
    const again = newAddress('again');
    const invite = { p_member_id: null, p_family_role: 'full', p_email: again };
    const token = await db.call<string>(home.owner, 'create_family_invite', invite);
    await db.call(home.owner, 'transfer_family_ownership', { p_new_owner: await memberOf(heir) });
    if (way === 'removed') await db.call(heir, 'unlink_member_account', { p_member_id: home.ownerMember });
    else await db.call(home.owner, 'delete_my_account', { p_role: 'full' });
    const fresh = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
    const accept = db.call(await db.addPerson(again), 'accept_family_invite', { p_token: token }, fresh);
    assert.match(await hintOf(accept), /^Lời mời đã bị thu hồi/, way);
  }
});

test('an invitation that leads nowhere says why before anybody presses', async () => {
  const home = await household();
  const email = newAddress('guest');
  const guest = await db.addPerson(email);
  const stranger = await person();
  const invite = async () => {
    const [profile] = await insert(home.owner, 'family_members', {
      family_id: home.family,
      name: 'P\u0007a\nn\u202e',
    });
    const token = await db.call<string>(home.owner, 'create_family_invite', {
      p_member_id: profile!.id,
      p_family_role: 'full',
      p_email: email,
    });
    return { token, profile: profile!.id };
  };
  const told = (user: string, token: string) =>
    db.asPerson(user, async (ask) => {
      const [row] = await ask('select status, member_name from preview_family_invite($1)', [token]);
      return [row!.status, row!.member_name];
    });
  const [good, gone, taken, old] = [await invite(), await invite(), await invite(), await invite()];
  assert.deepEqual(await told(guest, good.token), ['ok', 'P a n']);

  await remove(home.owner, 'family_members', gone.profile);
  await db.admin(`update family_members set user_id = $2, family_role = 'basic' where id = $1`, [
    taken.profile,
    await person(),
  ]);
  await db.admin(`update family_invites set expires_at = now() where member_id = $1`, [old.profile]);
  assert.deepEqual(await told(guest, gone.token), ['revoked', null]);
  assert.deepEqual(await told(guest, taken.token), ['revoked', null]);
  // Whoever it was not for need not look for the right address first.
  assert.deepEqual(await told(stranger, old.token), ['expired', null]);
  assert.deepEqual(await told(stranger, good.token), ['wrong_email', null]);

  // Only the household's owner has it mailed, and only while it leads somewhere.
  const elsewhere = await household();
  const mailed = async (user: string, token: string) =>
    (await db.call<{ status: string }>(user, 'invite_mail_ticket', { p_token: token })).status;
  assert.deepEqual(
    [await mailed(elsewhere.owner, good.token), await mailed(home.owner, old.token)],
    ['error', 'error'],
  );
  assert.equal(await mailed(home.owner, good.token), 'ok');

  // Joining by one closes the others to the same address.
  const claims = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
  await db.call(guest, 'accept_family_invite', { p_token: good.token }, claims);
  const open = `select from family_invites where family_id = $1 and accepted_at is null and revoked_at is null`;
  assert.deepEqual(await db.admin(open, [home.family]), []);
});

test('the limits of a day outlive the account', async () => {
  const email = newAddress('back');
  await db.admin(`update app_settings set value = '2' where key = 'ai_daily_calls'`);
  await db.admin(`update app_settings set value = 'true' where key = 'ai_enabled'`);
  const asked = async () => {
    const user = await db.addPerson(email);
    const consent = {
      p_purpose: 'ai_processing',
      p_granted: true,
      p_policy_version: '1',
      p_app_version: '1',
    };
    await db.call(user, 'record_consent', consent);
    const answer = await db.call<string>(user, 'ai_ticket', { p_policy_version: '1' });
    await db.call(user, 'delete_my_account');
    return answer;
  };
  assert.deepEqual([await asked(), await asked(), await asked()], ['ok', 'ok', 'quota']);
});

test('a person sends 20 invitation mails a day, in whatever household', async () => {
  const home = await household();
  const mail = async (user: string) => {
    const token = await db.call<string>(user, 'create_family_invite', {
      p_member_id: null,
      p_family_role: 'full',
      p_email: newAddress('friend'),
    });
    return (await db.call<{ status: string }>(user, 'invite_mail_ticket', { p_token: token })).status;
  };
  for (let sent = 0; sent < 20; sent++) assert.equal(await mail(home.owner), 'ok');
  assert.equal(await mail(home.owner), 'limit');
  // The next household of the same person, and the next owner of the same household.
  const partner = await joinAs('full', home.family);
  const transfer = { p_new_owner: await memberOf(partner) };
  await db.call(home.owner, 'transfer_family_ownership', transfer);
  await db.call(partner, 'unlink_member_account', { p_member_id: home.ownerMember });
  await db.call(home.owner, 'create_family', { family_name: 'Next', my_display_name: 'Owner' });
  assert.deepEqual([await mail(home.owner), await mail(partner)], ['limit', 'ok']);
  await db.admin(`update invite_mails set at = at - interval '24 hours'`);
  assert.equal(await mail(home.owner), 'ok');
});

test('an account that is deleted takes its own with it and leaves the rest', async () => {
  const home = await household();
  const partner = await joinAs('full', home.family);
  const member = await memberOf(partner);
  await update(partner, 'family_members', member, { avatar_url: `${member}.jpg` });
  const fund = await asset(home, { value: 100 });
  await insert(partner, 'cashflows', {
    asset_id: fund,
    type: 'In',
    amount: 10,
    date: day(),
    contributor_id: member,
  });

  // They agreed to lose what their role loses.
  for (const role of [null, 'owner'])
    assert.equal(await hintOf(db.call(partner, 'delete_my_account', { p_role: role })), 'role_changed');
  await db.call(partner, 'delete_my_account', { p_role: 'full' });
  assert.equal(await worth(fund), '110 / 110');
  // The others can read who left.
  const left = `select details ->> 'member' = actor_name as own from activity_log where action = 'account_unlink' and family_id = $1`;
  assert.deepEqual(await db.admin(left, [home.family]), [{ own: true }]);
  assert.deepEqual(
    await db.admin('select user_id, family_role, avatar_url from family_members where id = $1', [member]),
    [{ user_id: null, family_role: null, avatar_url: null }],
  );
  // The files go after the record, while the token still lives.
  await db.admin(`insert into storage.objects (bucket_id, name) values ('avatars', $1)`, [`${member}.jpg`]);
  await db.admin(`update deleted_avatars set at = now() - interval '40 days'`);
  await db.admin('select private.clear_old_rows()');
  const cleared = await db.asPerson(partner, async (ask) => {
    await ask(`select set_config('storage.allow_delete_query', 'true', true)`);
    return ask(`delete from storage.objects where name = $1 returning name`, [`${member}.jpg`]);
  });
  assert.equal(cleared.length, 1);

  // A household that had removed the person keeps their profile, and no picture of them. Whoever has it by now keeps theirs.
  for (const heir of [null, await db.addPerson(newAddress('heir'))]) {
    const former = await joinAs('basic', home.family);
    const profile = await memberOf(former);
    const photo = `${profile}.jpg`;
    await update(former, 'family_members', profile, { avatar_url: photo });
    await db.call(home.owner, 'unlink_member_account', { p_member_id: profile });
    const taken = `update family_members set user_id = $1, family_role = 'basic' where id = $2`;
    if (heir) await db.admin(taken, [heir, profile]);
    assert.deepEqual(await db.call(former, 'delete_my_account'), heir ? [] : [photo]);
    const shown = await db.admin('select avatar_url from family_members where id = $1', [profile]);
    assert.deepEqual(shown, [{ avatar_url: heir && photo }]);
  }

  // Naming somebody else's picture as one's own gives no right to it.
  const guest = await joinAs('viewer', home.family);
  await update(guest, 'family_members', await memberOf(guest), { avatar_url: `${fund}.jpg` });
  await db.call(guest, 'delete_my_account', { p_role: 'viewer' });
  assert.deepEqual(await db.admin('select 1 from deleted_avatars where path = $1', [`${fund}.jpg`]), []);

  await db.call(home.owner, 'delete_my_account', { p_role: 'owner' });
  for (const table of ['families', 'assets', 'activity_log']) {
    const column = table === 'families' ? 'id' : 'family_id';
    assert.deepEqual(await db.admin(`select 1 from ${table} where ${column} = $1`, [home.family]), []);
  }
});

test('a profile that goes leaves its assets with the others, unless closed books name it', async () => {
  const home = await household();
  const profile = async (name: string) =>
    (await insert(home.owner, 'family_members', { family_id: home.family, name }))[0]!.id;
  const [aunt, uncle] = [await profile('Aunt'), await profile('Uncle')];
  const owned = async (...owners: string[]) => {
    const id = await asset(home, { value: 10 });
    await db.call(home.owner, 'set_asset_owners', { p_asset: id, p_owner_ids: owners });
    return id;
  };
  const [alone, both] = [await owned(aunt), await owned(aunt, uncle)];
  const date = day(-3);
  await insert(home.owner, 'cashflows', {
    asset_id: alone,
    type: 'In',
    amount: 5,
    date,
    contributor_id: uncle,
  });
  await db.call(home.owner, 'close_month', { p_family: home.family, p_as_of: day(-2), p_values: [] });

  assert.match(await hintOf(remove(home.owner, 'family_members', uncle)), /^Không xoá được hồ sơ/);
  assert.equal((await remove(home.owner, 'family_members', aunt)).length, 1);
  const left = await db.admin<{ id: string; owner_id: string | null }>(
    'select id, owner_id from assets where family_id = $1',
    [home.family],
  );
  assert.deepEqual(Object.fromEntries(left.map((row) => [row.id, row.owner_id])), {
    [alone]: null,
    [both]: uncle,
  });
});
