-- The ledger keeps itself: whoever writes a cash flow or a movement, the figures of its asset or debt follow.
--
-- Table            Trigger        Fires                         Does
-- cashflows        happen, move   before insert, new date       notes whether its day has come
--                  guard          before the app's insert       takes only plain entries, for the household's own assets
--                  guard_edit     before the app's update       keeps what is part of something else, and others' entries
--                  keep           before any write              brings the asset up to date; refuses closed books
--                  keep_reopened  after any write               the same for what a deleted closing said of the asset
--                  follow         after the app's update        changes the wallet's side of a withdrawal
-- debt_payments    happen, move   before insert, new date       notes whether its day has come
--                  keep           before any write              brings the debt up to date; refuses closed books
-- hf_transactions  happen, move   before insert, new date       notes whether its day has come
-- assets           guard          before the app's update       needs a name; the emergency goal has only emergency funds
--                  guard_delete   before the app's delete       keeps what has records in closed books
-- liabilities      guard          before the app's insert,      needs a name and an owner of the household; notes a balance
--                                 update                        that somebody gives
--                  guard_delete   before the app's delete       keeps what has records in closed books
--                  release        before delete                 lets go of the card's wallet
-- families         keep           before update                 needs a name; notes when the declared figures change
-- family_members   keep           before insert, new name       needs a name
--                  guard          before the app's insert,      leaves accounts to invitations and roles to the owner
--                                 update
--                  release        before delete                 keeps members with an account or a part in closed books
-- assets, liabilities, goals
--                  log            after delete                  leaves a line in the activity log
--
-- "The app's" are direct writes; the functions that write for it check for themselves. Triggers of one event fire in the
-- order of their names. Most tables also have those of foundation.sql (lock, stamp, pulse, avatar) and write_keys.sql
-- (answer), and debt_payments has keep_closed of closings.sql.

-- Given members belong to the household.
create function private.need_member(p_family uuid, p_member uuid, p_refusal text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if p_member is not null
    and not exists (select from public.family_members where id = p_member and family_id = p_family) then
    perform private.refuse(p_refusal);
  end if;
end $$;

-- An entry that its recorder's day has reached has happened for everybody. What lies ahead waits for each reader's own day.
create function private.keep_happened() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then new.happened := false; end if;
  if tg_table_name = 'hf_transactions' then
    new.happened := new.happened or new.occurred_on <= private.today();
  else
    new.happened := new.happened or new.date <= private.today();
  end if;
  return new;
end $$;

create trigger happen before insert on public.cashflows for each row execute function private.keep_happened();
create trigger happen before insert on public.debt_payments for each row execute function private.keep_happened();
create trigger happen before insert on public.hf_transactions for each row execute function private.keep_happened();
create trigger move before update on public.cashflows
  for each row when (old.date <> new.date) execute function private.keep_happened();
create trigger move before update on public.debt_payments
  for each row when (old.date <> new.date) execute function private.keep_happened();
create trigger move before update on public.hf_transactions
  for each row when (old.occurred_on <> new.occurred_on) execute function private.keep_happened();

-- Assets

-- What a cash flow does to the value of its asset.
create function private.asset_effect(p_flow public.cashflows) returns numeric
language sql immutable set search_path = '' as $$
  select case p_flow.type when 'In' then p_flow.amount else -p_flow.amount end
$$;

-- The part of the principal that leaves an asset with an amount taken from its value.
create function private.part_of(p_principal numeric, p_amount numeric, p_value numeric) returns numeric
language sql immutable set search_path = '' as $$
  select case when p_amount >= p_value then p_principal else round(p_principal * p_amount / p_value, 2) end
$$;

-- Whether a cash flow is in a figure already that somebody gave for a day: it was recorded before that, and had happened.
create function private.known(p_flow public.cashflows, p_said_at timestamptz, p_said_on date) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(p_flow.created_at < p_said_at and p_flow.date <= p_said_on, false)
$$;

-- The day up to which somebody knows of an asset who says something of it now: what has happened elsewhere is in it.
create function private.known_until(p_asset uuid) returns date
language sql stable security definer set search_path = '' as $$
  select greatest(private.today(), (select max(date) from public.cashflows where asset_id = p_asset and happened))
$$;

-- Value, principal and foreign quantity of an asset follow its cash flows. A corrected one leaves alone what somebody has
-- said since of the asset's value or cost.
create function private.keep_asset() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_asset public.assets;
  v_value numeric;           -- what the asset is worth, brought up to date on the way
  v_part numeric;            -- principal that leaves with the money
  v_foreign numeric := 0;    -- by how much the foreign amount of the cash flow grows
  v_later_value numeric := 0;      -- what was recorded for days after a sale with a typed value
  v_later_principal numeric := 0;
  v_sold_as_of date;         -- the day for which a sale says what the asset was worth
begin
  if private.bulk() then return case when tg_op = 'DELETE' then old else new end; end if;
  if tg_op = 'UPDATE' then
    if (new.asset_id, new.type) is distinct from (old.asset_id, old.type) then perform private.refuse('not_allowed'); end if;
    if (new.amount, new.date) is not distinct from (old.amount, old.date) then return new; end if;
  end if;

  select * into v_asset from public.assets where id = case when tg_op = 'DELETE' then old.asset_id else new.asset_id end
  for update;
  if not found then  -- the asset itself goes, or the foreign key will refuse
    return case when tg_op = 'DELETE' then old else new end;
  end if;
  if v_asset.status = 'Closed' then perform private.refuse('asset_closed'); end if;
  if tg_op <> 'INSERT' then perform private.need_open(v_asset.family_id, old.date); end if;
  if tg_op <> 'DELETE' then
    perform private.need_open(v_asset.family_id, new.date);
    new.amount := private.need_amount(new.amount);
  end if;
  v_value := v_asset.current_value;

  if tg_op = 'DELETE' then
    v_value := v_value - private.asset_effect(old);
    v_asset.principal := v_asset.principal - coalesce(old.cost_basis_delta, 0);
    v_foreign := -coalesce(old.foreign_amount, 0);

  elsif tg_op = 'UPDATE' then
    if new.foreign_follows then
      new.foreign_amount := greatest(old.foreign_amount * new.amount / old.amount, 0.00000001);  -- the least that can be stored
      v_foreign := new.foreign_amount - old.foreign_amount;
    end if;
    if new.type = 'In' then
      new.cost_basis_delta := new.amount;
    else
      v_part := private.part_of(new.principal_before, new.amount, new.taken_from);
      new.cost_basis_delta := -v_part;
      new.realized_pnl := new.amount - v_part;
    end if;
    v_value := v_value
      - case when private.known(old, v_asset.revalued_at, v_asset.revalued_on) then 0 else private.asset_effect(old) end
      + case when private.known(new, v_asset.revalued_at, v_asset.revalued_on) then 0 else private.asset_effect(new) end;
    v_asset.principal := v_asset.principal
      - case when private.known(old, v_asset.cost_reset_at, v_asset.cost_reset_on) then 0 else old.cost_basis_delta end
      + case when private.known(new, v_asset.cost_reset_at, v_asset.cost_reset_on) then 0 else new.cost_basis_delta end;

  else
    new.foreign_amount := nullif(new.foreign_amount, 0);
    if new.type = 'In' then
      new.principal_before := v_asset.principal;
      new.value_before := null;
      new.cost_basis_delta := new.amount;
      new.realized_pnl := null;
      v_value := v_value + new.amount;
    else
      if new.value_before < 0 then perform private.refuse('sale_value_negative'); end if;
      if new.value_before is not null then
        -- A typed value revalues the asset as of the day of the sale: what later days did to it comes on top again.
        select coalesce(sum(case type when 'In' then amount else -amount end), 0), coalesce(sum(cost_basis_delta), 0)
        into v_later_value, v_later_principal
        from public.cashflows where asset_id = v_asset.id and date > new.date
          and not (happened and new.date >= private.today());
        v_value := new.value_before;
        v_sold_as_of := case when new.date < private.today() then new.date
          else greatest(new.date, private.known_until(v_asset.id)) end;
      end if;
      new.taken_from := v_value;
      new.principal_before := v_asset.principal - v_later_principal;
      if new.amount > v_value then perform private.refuse('asset_overdraw'); end if;
      if new.foreign_amount > v_asset.foreign_amount then perform private.refuse('foreign_overdraw'); end if;
      -- A quantity that nobody typed is the amount's part of it. Transfers within one currency and repayments take none.
      new.foreign_follows := new.foreign_amount is null and coalesce(v_asset.foreign_amount, 0) > 0
        and (new.kind = 'Normal' or new.foreign_follows);
      if new.foreign_follows then
        new.foreign_amount := greatest(round(v_asset.foreign_amount * new.amount / v_value, 8), 0.00000001);
      end if;
      v_part := private.part_of(new.principal_before, new.amount, v_value);
      new.cost_basis_delta := -v_part;
      new.realized_pnl := new.amount - v_part;
      v_value := v_value - new.amount + v_later_value;
    end if;
    v_asset.principal := v_asset.principal + new.cost_basis_delta;
    v_foreign := coalesce(new.foreign_amount, 0);
  end if;

  if v_value < 0 then perform private.refuse('asset_overdraw'); end if;
  update public.assets set
    current_value = v_value,
    principal = v_asset.principal,
    revalued_at = case when v_sold_as_of is null then revalued_at else now() end,
    revalued_on = coalesce(v_sold_as_of, revalued_on),
    foreign_amount = case
      when v_foreign = 0 then foreign_amount
      when coalesce(new.type, old.type) = 'In' then coalesce(foreign_amount, 0) + v_foreign
      else foreign_amount - v_foreign end  -- a quantity that nobody has said stays unknown
  where id = v_asset.id;
  return case when tg_op = 'DELETE' then old else new end;
end $$;

create trigger keep before insert or update or delete on public.cashflows
  for each row execute function private.keep_asset();

-- How often a cash flow counts in what a day had, reckoned from a figure that somebody gave for another day: one that is in
-- the figure already comes out again for the days before its own. An asset's beginning belongs to every day.
create function private.counted(p_flow public.cashflows, p_day date, p_said_at timestamptz, p_said_on date) returns int
language sql immutable set search_path = '' as $$
  select (p_flow.date <= p_day or p_flow.is_opening)::int - private.known(p_flow, p_said_at, p_said_on)::int
$$;

-- What a deleted closing said of an asset follows the corrections for which it was deleted, as the asset itself does.
create function private.keep_reopened() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.bulk() then return null; end if;
  if tg_op <> 'INSERT' then  -- a deleted cash flow leaves the asset whatever somebody has said since
    update public.reopened_values set
      value = value - private.asset_effect(old)
        * private.counted(old, as_of, case tg_op when 'UPDATE' then revalued_at end, revalued_on),
      principal = principal - old.cost_basis_delta
        * private.counted(old, as_of, case tg_op when 'UPDATE' then cost_reset_at end, cost_reset_on)
    where asset_id = old.asset_id;
  end if;
  if tg_op <> 'DELETE' then
    update public.reopened_values set
      value = value + private.asset_effect(new) * private.counted(new, as_of, revalued_at, revalued_on),
      principal = principal + new.cost_basis_delta * private.counted(new, as_of, cost_reset_at, cost_reset_on)
    where asset_id = new.asset_id;
  end if;
  return null;
end $$;

create trigger keep_reopened after insert or update of amount, date or delete on public.cashflows
  for each row execute function private.keep_reopened();

-- The app itself adds only plain cash flows, to assets of its household. Whether asset and books are open is for
-- keep_asset() to say, as for every writer.
create function private.guard_new_cashflow() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin('write');
begin
  perform private.need_asset(v_family, new.asset_id, false);
  if new.kind <> 'Normal' then
    raise exception using errcode = '23514', message = 'only plain cash flows are added directly';
  end if;
  perform private.need_amount(new.amount);
  if new.type = 'Out' and new.value_before < 0 then perform private.refuse('sale_value_negative'); end if;
  perform private.need_member(v_family, new.contributor_id, 'contributor_other_family');
  return new;
end $$;

create trigger guard before insert on public.cashflows
  for each row when (current_user = 'authenticated') execute function private.guard_new_cashflow();

-- The app itself edits only plain cash flows; those that are one side of something else change with the whole.
create function private.guard_cashflow_edit() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin('write');
  v_entry public.hf_transactions;
begin
  select * into v_entry from public.hf_transactions where asset_cashflow_id = old.id;
  if old.transfer_group_id is not null then perform private.refuse('transfer_leg_locked'); end if;
  if old.liability_id is not null or old.kind = 'DebtPayment' then perform private.refuse('cashflow_of_debt'); end if;
  if not v_entry.from_wealth then perform private.refuse('hf_linked_cashflow'); end if;
  -- Nobody else can put right what went into one's own wallet, so it has no time limit.
  if v_entry.owner_id is distinct from auth.uid() then perform private.entry_rule(old.created_by, old.created_at); end if;

  if (new.amount, new.date, new.contributor_id) is distinct from (old.amount, old.date, old.contributor_id) then
    perform private.need_amount(new.amount);
    perform private.need_member(v_family, new.contributor_id, 'contributor_other_family');
    if exists (select from public.assets where id = old.asset_id and status = 'Closed') then
      perform private.refuse('asset_closed');
    end if;
    perform private.need_open(v_family, old.date);
    perform private.need_open(v_family, new.date);
    if v_entry.owner_id <> auth.uid() then perform private.refuse('hf_withdraw_locked'); end if;
  end if;
  return new;
end $$;

create trigger guard_edit before update on public.cashflows
  for each row when (current_user = 'authenticated') execute function private.guard_cashflow_edit();

-- A withdrawal reads the same in the wallet it went to.
create function private.follow_withdrawal() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.hf_transactions set amount = new.amount, occurred_on = new.date, note = new.note
  where asset_cashflow_id = new.id;
  return null;
end $$;

create trigger follow after update on public.cashflows
  for each row when (current_user = 'authenticated') execute function private.follow_withdrawal();

-- An asset keeps a name, and only emergency-fund assets stand behind the emergency goal.
create function private.guard_asset_edit() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.name := private.need_name(new.name, 200, 'asset_name_required');
  if old.category = 'EmergencyFund' and new.category <> 'EmergencyFund' then
    delete from public.goal_allocations where asset_id = new.id
      and goal_id in (select id from public.goals where family_id = new.family_id and type = 'EmergencyFund');
  end if;
  return new;
end $$;

create trigger guard before update on public.assets
  for each row when (current_user = 'authenticated') execute function private.guard_asset_edit();

-- An asset with cash flows in closed books cannot be deleted.
create function private.guard_asset_delete() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from public.cashflows
    where asset_id = old.id and date <= private.last_closed(old.family_id)) then
    perform private.refuse('wealth_period_closed');
  end if;
  return old;
end $$;

create trigger guard_delete before delete on public.assets
  for each row when (current_user = 'authenticated') execute function private.guard_asset_delete();

-- Debts

-- Whether a movement is in a balance already that somebody gave for a day, as private.known() of a cash flow. One that is
-- made for an entry was recorded when the entry was.
create function private.known(p_movement public.debt_payments, p_said_at timestamptz, p_said_on date) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(p_movement.created_at < p_said_at and p_movement.date <= p_said_on, false)
$$;

-- The balance of a debt follows its movements and is never below zero. What somebody has said since of the balance stays.
create function private.keep_debt() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_spending constant boolean := coalesce(current_setting('ledger.space', true), '') = 'spending';
  v_closed_books constant text := case when v_spending then 'hf_debt_closed' else 'wealth_period_closed' end;
  v_debt public.liabilities;
  v_balance numeric;
begin
  if tg_op <> 'DELETE' and new.direction = 'Charge' then new.interest := 0; end if;
  if private.bulk() then return case when tg_op = 'DELETE' then old else new end; end if;
  if tg_op = 'UPDATE' then
    if new.liability_id is distinct from old.liability_id then perform private.refuse('not_allowed'); end if;
    if (new.direction, new.amount, new.interest, new.date)
      is not distinct from (old.direction, old.amount, old.interest, old.date) then return new; end if;
  end if;

  select * into v_debt from public.liabilities
  where id = case when tg_op = 'DELETE' then old.liability_id else new.liability_id end for update;
  if not found then  -- the debt itself goes, or the foreign key will refuse
    return case when tg_op = 'DELETE' then old else new end;
  end if;
  if v_debt.status = 'Closed' then
    perform private.refuse(case when v_spending then 'hf_debt_paid_off' else 'debt_not_open' end);
  end if;
  v_balance := v_debt.current_balance;
  if tg_op <> 'INSERT' then
    perform private.need_open(v_debt.family_id, old.date, v_closed_books);
    if not private.known(old, v_debt.revalued_at, v_debt.revalued_on) then
      v_balance := v_balance - private.debt_effect(old);
    end if;
  end if;
  if tg_op <> 'DELETE' then
    perform private.need_open(v_debt.family_id, new.date, v_closed_books);
    new.amount := private.need_amount(new.amount);
    -- What is recorded now counts, even if somebody said the balance while it waited for its turn.
    if new.created_at = now() or not private.known(new, v_debt.revalued_at, v_debt.revalued_on) then
      v_balance := v_balance + private.debt_effect(new);
    end if;
  end if;

  if v_balance < 0 then
    perform private.refuse(case
      when v_spending and (tg_op = 'DELETE' or new.direction = 'Charge') then 'hf_debt_negative'
      when v_spending and exists (select from public.hf_wallets where liability_id = v_debt.id) then 'hf_card_positive'
      when v_spending then 'hf_debt_overpay'
      when tg_op = 'DELETE' then 'debt_charge_deleted'
      when new.direction = 'Charge' then 'debt_charge_lowered'
      when tg_op = 'UPDATE' then 'debt_edit_overpaid'
      else 'debt_overpaid' end);
  end if;
  update public.liabilities set current_balance = v_balance where id = v_debt.id;
  return case when tg_op = 'DELETE' then old else new end;
end $$;

-- What a movement does to the balance: a charge adds, a payment takes what is not interest.
create function private.debt_effect(p_movement public.debt_payments) returns numeric
language sql immutable set search_path = '' as $$
  select case p_movement.direction when 'Charge' then p_movement.amount else p_movement.interest - p_movement.amount end
$$;

create trigger keep before insert or update or delete on public.debt_payments
  for each row execute function private.keep_debt();

-- A debt keeps a name and an owner of the household; while a card wallet shows it, it stays a card. A closed one owes
-- nothing until it is open again.
create function private.guard_debt() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.name := private.need_name(new.name, 200);
  perform private.need_member(private.my_family(), new.owner_id, 'owner_other_family');
  if new.category <> 'CreditCard' and exists (select from public.hf_wallets where liability_id = new.id) then
    perform private.refuse('hf_card_linked');
  end if;
  if new.current_balance <> old.current_balance then
    if old.status = 'Closed' then perform private.refuse('debt_not_open'); end if;
    new.revalued_at := now();
    new.revalued_on := greatest(private.today(),
      (select max(date) from public.debt_payments where liability_id = new.id and happened));
    delete from private.closed_debts
    where liability_id = new.id and as_of > coalesce(private.last_closed(new.family_id), '-infinity');
  end if;
  return new;
end $$;

create trigger guard before insert or update on public.liabilities
  for each row when (current_user = 'authenticated') execute function private.guard_debt();

-- A debt with records in closed books cannot be deleted.
create function private.guard_debt_delete() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_closed date := private.last_closed(old.family_id);
begin
  if exists (select from public.debt_payments where liability_id = old.id and date <= v_closed)
    or exists (select from public.cashflows where liability_id = old.id and date <= v_closed) then
    perform private.refuse('wealth_period_closed');
  end if;
  return old;
end $$;

create trigger guard_delete before delete on public.liabilities
  for each row when (current_user = 'authenticated') execute function private.guard_debt_delete();

-- The wallet of a card keeps its balance when the card's debt goes.
create function private.release_card() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.unlink_card(id, false) from public.hf_wallets where liability_id = old.id;
  return old;
end $$;

create trigger release before delete on public.liabilities for each row execute function private.release_card();

-- Household and members

-- A household keeps a name, and the age of its declared figures moves only with the figures.
create function private.keep_family() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.bulk() then return new; end if;
  new.name := private.need_name(new.name);
  if (new.monthly_income, new.monthly_expense) is distinct from (old.monthly_income, old.monthly_expense) then
    new.financials_updated_at := now();
  end if;
  return new;
end $$;

create trigger keep before update on public.families for each row execute function private.keep_family();

-- A member keeps a name.
create function private.keep_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.name := private.need_name(new.name);
  return new;
end $$;

create trigger keep before insert or update of name on public.family_members
  for each row execute function private.keep_member();

-- Accounts join only by invitation, and roles change only by the owner's hand, never from or to the owner's.
create function private.guard_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' then
    if new.user_id is not null then perform private.refuse('member_insert_guarded'); end if;
  elsif new.family_role is distinct from old.family_role and (private.my_role() <> 'owner' or old.user_id is null
    or old.family_role = 'owner' or new.family_role is null or new.family_role = 'owner') then
    perform private.refuse('owner_role_guarded');
  end if;
  return new;
end $$;

create trigger guard before insert or update on public.family_members
  for each row when (current_user = 'authenticated') execute function private.guard_member();

-- Only a profile without account and without contributions in closed books goes; what it owned stays with the others.
create function private.release_member() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_closed date := private.last_closed(old.family_id);
begin
  if not exists (select from public.families where id = old.family_id) then return old; end if;  -- the household itself goes
  if old.family_role = 'owner' then perform private.refuse('member_is_owner'); end if;
  if old.user_id is not null then perform private.refuse('member_has_account'); end if;
  if exists (select from public.cashflows where contributor_id = old.id and date <= v_closed)
    or exists (select from public.debt_payments where contributor_id = old.id and date <= v_closed) then
    perform private.refuse('member_in_closed_books');
  end if;

  update public.assets as asset set owner_id = left_over.member_id
  from (select asset_id, min(member_id::text)::uuid as member_id from public.asset_contributors
    where member_id <> old.id
      and asset_id in (select asset_id from public.asset_contributors where member_id = old.id)
    group by asset_id having count(*) = 1) as left_over
  where asset.id = left_over.asset_id;
  return old;
end $$;

create trigger release before delete on public.family_members for each row execute function private.release_member();

-- Every deleted asset, debt and goal leaves a line in the activity log.
create function private.log_deletion() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_old constant jsonb := to_jsonb(old);
begin
  perform private.log(old.family_id, 'delete', tg_table_name, case tg_table_name
    when 'assets' then jsonb_build_object('name', old.name, 'value', v_old -> 'current_value')
    when 'liabilities' then jsonb_build_object('name', old.name, 'balance', v_old -> 'current_balance')
    else jsonb_build_object('name', old.name) end);
  return null;
end $$;

create trigger log after delete on public.assets for each row execute function private.log_deletion();
create trigger log after delete on public.liabilities for each row execute function private.log_deletion();
create trigger log after delete on public.goals for each row execute function private.log_deletion();
