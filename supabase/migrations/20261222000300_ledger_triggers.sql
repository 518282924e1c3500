-- The ledger keeps itself: whoever writes a cash flow or a movement, the figures of its asset or debt follow.
--
-- Table            Trigger        Fires                         Does
-- cashflows        age            before new date               notes when it was put off; makes what comes early new
--                  happen, day    before insert, new date       notes whether its day has come
--                  guard          before the app's insert       takes only plain entries, for the household's own assets
--                  guard_edit     before the app's update       keeps what is part of something else, and others' entries
--                  keep           before any write              brings the asset up to date; refuses closed books
--                  keep_reopened  after any write               the same for what a deleted closing said of the asset
--                  follow         after the app's update        changes the wallet's side of a withdrawal
-- debt_payments    age, happen, day                             as for cash flows
--                  keep           before any write              brings the debt up to date; refuses closed books
-- hf_transactions  age, happen, day                             as for cash flows
-- assets           state          after update                  remembers that somebody said its value
--                  guard          before the app's update       needs a name; the emergency goal has only emergency funds
--                  guard_delete   before the app's delete       keeps what has records in closed books
-- liabilities      happen, day    before insert, new start      notes whether its start has come
--                  guard          before the app's insert,      needs a name and an owner of the household; notes a balance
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
-- (answer). assets.sql adds keep_goals to cashflows, closings.sql keep_closed to debt_payments and forget_closed to
-- liabilities, entry_changes.sql all those that begin with note_.

-- What somebody says of an asset, a debt or a wallet stands: whatever counts as recorded before that, for its day or an earlier
-- one, is in it. What was said when is in asset_statements, in revalued_at and revalued_on of a debt, and for wallets in
-- gaps_since() of reconciling.sql. Cash flows, movements and entries all have these columns for it:
--   created_at   since when it counts as recorded
--   typed_at     when it was typed, where that may have been later
--   happened     whether its day has come
--   put_off_at   when it was last moved from a day that had come

-- Given members belong to the household.
create function private.need_member(p_family uuid, p_member uuid, p_refusal text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if p_member is not null
    and not exists (select from public.family_members where id = p_member and family_id = p_family) then
    perform private.refuse(p_refusal);
  end if;
end $$;

-- An entry that its recorder's day has reached has happened for everybody, as has the start of a debt. What lies ahead waits
-- for each reader's own day. Spending remembers the recorder's.
create function private.keep_happened() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then new.happened := false; end if;
  if tg_table_name = 'hf_transactions' then
    new.happened := new.happened or new.occurred_on <= private.today();
    if greatest(new.typed_at, new.created_at) = now() then new.typed_on := private.today(); end if;
  elsif tg_table_name = 'liabilities' then
    new.happened := coalesce(new.start_date <= private.today(), true);
  else
    new.happened := new.happened or new.date <= private.today();
  end if;
  return new;
end $$;

create trigger happen before insert on public.cashflows for each row execute function private.keep_happened();
create trigger happen before insert on public.debt_payments for each row execute function private.keep_happened();
create trigger happen before insert on public.hf_transactions for each row execute function private.keep_happened();
create trigger happen before insert on public.liabilities for each row execute function private.keep_happened();
create trigger day before update on public.cashflows
  for each row when (old.date <> new.date) execute function private.keep_happened();
create trigger day before update on public.debt_payments
  for each row when (old.date <> new.date) execute function private.keep_happened();
create trigger day before update on public.hf_transactions
  for each row when (old.occurred_on <> new.occurred_on) execute function private.keep_happened();
create trigger day before update on public.liabilities
  for each row when (old.start_date is distinct from new.start_date) execute function private.keep_happened();

-- What lay ahead when somebody said a figure cannot be in it: moved to a day that has come, it counts as recorded anew. Where
-- nobody has said one since it was put off, it is as old as it was. What Spending saves comes with its age.
create function private.keep_age() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_was date;
  v_is date;
begin
  if tg_table_name = 'hf_transactions' then
    v_was := old.occurred_on;
    v_is := new.occurred_on;
  else
    v_was := old.date;
    v_is := new.date;
  end if;
  if old.happened or v_was <= private.today() then
    new.put_off_at := now();
  elsif new.created_at = old.created_at and current_setting('ledger.space', true) is distinct from 'spending'
    and private.comes_early(old, v_is) then
    new.created_at := now();
  end if;
  return new;
end $$;

create trigger age before update on public.cashflows
  for each row when (old.date <> new.date) execute function private.keep_age();
create trigger age before update on public.debt_payments
  for each row when (old.date <> new.date) execute function private.keep_age();
create trigger age before update on public.hf_transactions
  for each row when (old.occurred_on <> new.occurred_on) execute function private.keep_age();

-- Assets

-- What a cash flow does to the value of its asset.
create function private.asset_effect(p_flow public.cashflows) returns numeric
language sql immutable set search_path = '' as $$
  select case p_flow.type when 'In' then p_flow.amount else p_flow.raised - p_flow.amount end
$$;

-- The part of the principal, or of the foreign quantity, that leaves an asset with an amount taken from its value.
create function private.part_of(p_whole numeric, p_amount numeric, p_value numeric, p_decimals int) returns numeric
language sql immutable set search_path = '' as $$
  select case when p_amount >= p_value then p_whole else round(p_whole * p_amount / p_value, p_decimals) end
$$;

-- The day up to which somebody knows of an asset who says something of it now: what has happened elsewhere is in it.
create function private.known_until(p_asset uuid) returns date
language sql stable security definer set search_path = '' as $$
  select greatest(private.today(), (select max(date) from public.cashflows where asset_id = p_asset and happened))
$$;

-- What somebody says of an asset stands: entries that were recorded before, for its day or an earlier one, move it no more.
-- So later corrections need to know what was said when, and which assets have become one since.
create table private.asset_statements (
  asset_id uuid not null references public.assets on delete cascade,
  part uuid not null,  -- the asset of which it was said; another one since a merge
  at timestamptz not null default now(),
  says text not null check (says in ('value', 'cost', 'quantity', 'merged', 'converted')),
  day date,  -- for which a figure was said
  into_part uuid  -- the asset that a merged one went into
);
create index on private.asset_statements (part, at);
create index on private.asset_statements (asset_id);
alter table private.asset_statements enable row level security;

-- When entries were recorded that somebody has deleted. Typed anew, they are in whatever was said since, whether they fit into a
-- gap or not. So are movements that went and left their debt as it was. Only a mark is left of what stood in them.
create table private.deleted_entries (
  id uuid primary key default gen_random_uuid(),
  place uuid not null,  -- a wallet, a debt or an asset
  mark bytea not null,
  created_at timestamptz not null, at timestamptz not null default now(),
  -- As a cash flow had them. Those of a sale follow corrections of what is older, as if it were still there.
  part uuid, value_before numeric, taken_from numeric, principal_before numeric, foreign_before numeric
);
create index on private.deleted_entries (place, mark);
alter table private.deleted_entries enable row level security;

create function private.note_statement() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.bulk() then return null; end if;
  insert into private.asset_statements (asset_id, part, says, day) values (new.id, new.id, 'value', new.revalued_on);
  delete from private.deleted_entries where place = new.id;  -- What is typed from now on is not in this value.
  return null;
end $$;

create trigger state after update of revalued_at on public.assets
  for each row when (old.revalued_at is distinct from new.revalued_at) execute function private.note_statement();

-- Whether a cash flow that lies ahead is moved to a day that has come, and somebody has said something of its asset meanwhile.
create function private.comes_early(p_flow public.cashflows, p_to date) returns boolean
language sql stable security definer set search_path = '' as $$
  select p_flow.date > private.today() and not p_flow.happened and p_to <= private.today()
    and exists (select from private.asset_statements
      where asset_id = p_flow.asset_id and says in ('value', 'cost') and at > coalesce(p_flow.put_off_at, p_flow.created_at))
$$;

-- What was said of an asset, and sold of it, since a cash flow was recorded, sales that somebody has deleted included. The day
-- of a sale is there where somebody typed what the asset was worth on it.
create function private.since(p_flow public.cashflows) returns table (at timestamptz, says text, day date, sale uuid)
language sql stable security definer set search_path = '' as $$
  with recursive home as (
    select coalesce(p_flow.part, p_flow.asset_id) as part, p_flow.created_at as since
    union all
    select merged.into_part, merged.at
    from home join private.asset_statements as merged on merged.part = home.part and merged.says = 'merged'
  )
  select said.at, said.says, said.day, null from home join private.asset_statements as said on said.part = home.part
  where said.at > home.since and said.says in ('value', 'cost', 'quantity')
  union all
  select sale.created_at, sale.says, said.day, sale.id
  from home join (
    select id, 'sale' as says, asset_id, part, created_at, value_before from public.cashflows where type = 'Out'
    union all
    select id, 'gone', place, part, created_at, value_before from private.deleted_entries where taken_from is not null
  ) as sale on sale.asset_id = p_flow.asset_id
    and coalesce(sale.part, sale.asset_id) = home.part and sale.created_at > home.since
  left join private.asset_statements as said on sale.value_before is not null
    and said.part = home.part and said.at = sale.created_at and said.says = 'value'
$$;

-- Whether a cash flow is in the value or the cost that somebody has said last, by a moment: for its day or a later one.
create function private.known(p_flow public.cashflows, p_says text, p_by timestamptz default 'infinity') returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce((select day >= p_flow.date from private.since(p_flow) where says = p_says and at <= p_by
    order by at desc limit 1), false)
$$;

-- Assets whose value is money: it is never worth more than it says.
create function private.is_account(p_category text) returns boolean
language sql immutable set search_path = '' as $$
  select p_category in ('Cash', 'Savings', 'EmergencyFund')
$$;

-- What a sale takes out of principal and quantity, and what it gains, by what the asset had right before it. After a correction
-- it may take more than that. From an account the rest is money that was recorded later, and no gain.
create function private.cut(p_sale public.cashflows) returns public.cashflows
language plpgsql stable security definer set search_path = '' as $$
declare
  v_decimals int;
  v_is_account boolean;
  v_rest numeric := 0;
begin
  select private.decimals(base_currency), private.is_account(category) into strict v_decimals, v_is_account
  from public.assets as asset join public.families as family on family.id = family_id where asset.id = p_sale.asset_id;
  if v_is_account and p_sale.value_before is null then
    v_rest := greatest(p_sale.amount - greatest(p_sale.taken_from, 0), 0);
  end if;
  p_sale.cost_basis_delta := -v_rest
    - private.part_of(greatest(p_sale.principal_before, 0), p_sale.amount, p_sale.taken_from, v_decimals);
  p_sale.realized_pnl := p_sale.amount + p_sale.cost_basis_delta;
  if p_sale.foreign_follows then
    p_sale.foreign_amount := nullif(  -- where nothing is, nothing leaves
      greatest(private.part_of(p_sale.foreign_before, p_sale.amount, p_sale.taken_from, 8), 0), 0);
  end if;
  return p_sale;
end $$;

-- How much more all of a foreign currency is worth at the rate at which a part of it is sold today: the value on file is of an
-- older one. Whoever sells all of it leaves nothing, whatever the day. Null where somebody has said the value, and where the
-- rate says nothing: none doubles between two looks at it, so there is a digit too many, or one is missing.
create function private.raised_by_rate(p_sale public.cashflows) returns numeric
language sql stable security definer set search_path = '' as $$
  select worth - p_sale.taken_from
  from public.assets as asset join public.families as family on family.id = family_id,
    lateral private.round_to(p_sale.foreign_before * p_sale.amount / p_sale.foreign_amount, base_currency) as worth
  where asset.id = p_sale.asset_id and p_sale.value_before is null
    and (abs(p_sale.foreign_amount - p_sale.foreign_before) <= 0.000001
      or p_sale.foreign_amount < p_sale.foreign_before and p_sale.date = private.today())
    and worth > p_sale.taken_from / 2 and worth < p_sale.taken_from * 2
$$;

-- By how much an entry of some day changes the figures of its asset, and whether somebody said these with it in them.
create type private.asset_change as
  (day date, value numeric, principal numeric, quantity numeric, in_value boolean, in_cost boolean);

create function private.change_by(p_flow public.cashflows, p_times int) returns private.asset_change
language sql immutable set search_path = '' as $$
  select row(p_flow.date, p_times * private.asset_effect(p_flow), p_times * p_flow.cost_basis_delta,
    p_times * case p_flow.type when 'In' then 1 else -1 end * coalesce(p_flow.foreign_amount, 0), false, false)::private.asset_change
$$;

-- What changes do together. For a sale of which somebody typed what the asset was worth, only what they cost by its day.
create function private.sum_of(p_changes private.asset_change[], p_sold_on date default null) returns private.asset_change
language sql immutable set search_path = '' as $$
  select row(null, coalesce(sum(value) filter (where not in_value and p_sold_on is null), 0),
    coalesce(sum(principal) filter (where not in_cost and day <= coalesce(p_sold_on, 'infinity')), 0),
    coalesce(sum(quantity), 0), false, false)::private.asset_change
  from unnest(p_changes)
$$;

-- What a cash flow changes about its asset by now that is new, corrected or deleted. On the way it goes through all that came
-- after: what somebody has said stays, and a sale takes its part of what there truly was, unless it lies in closed books.
create function private.correct(p_asset public.assets, p_was public.cashflows, p_is public.cashflows)
returns private.asset_change
language plpgsql security definer set search_path = '' as $$
declare
  v_closed constant date := private.last_closed(p_asset.family_id);
  v_changes private.asset_change[] := '{}';
  v_event record;
  v_before private.asset_change;  -- what changes right before a sale
  v_sale public.cashflows;
  v_cut public.cashflows;
begin
  if p_was.id is not null then v_changes := v_changes || private.change_by(p_was, -1); end if;
  if p_is.id is not null then v_changes := v_changes || private.change_by(p_is, 1); end if;
  for v_event in select * from private.since(case when p_was.id is null then p_is else p_was end) order by at, says loop
    if v_event.says = 'sale' then
      select * into v_sale from public.cashflows where id = v_event.sale;
      v_before := private.sum_of(v_changes, v_event.day);
      continue when v_sale.date <= v_closed or (v_before.value, v_before.principal, v_before.quantity) = (0, 0, 0);
      v_cut := v_sale;
      v_cut.taken_from := v_sale.taken_from + v_before.value;
      v_cut.principal_before := v_sale.principal_before + v_before.principal;
      v_cut.foreign_before := v_sale.foreign_before + v_before.quantity;
      v_cut := private.cut(v_cut);
      update public.cashflows set taken_from = v_cut.taken_from, principal_before = v_cut.principal_before,
        foreign_before = v_cut.foreign_before, cost_basis_delta = v_cut.cost_basis_delta,
        realized_pnl = v_cut.realized_pnl, foreign_amount = v_cut.foreign_amount
      where id = v_sale.id;
      v_changes := v_changes || private.change_by(v_sale, -1) || private.change_by(v_cut, 1);
    elsif v_event.says = 'gone' then
      v_before := private.sum_of(v_changes, v_event.day);
      update private.deleted_entries set taken_from = taken_from + v_before.value,
        principal_before = principal_before + v_before.principal, foreign_before = foreign_before + v_before.quantity
      where id = v_event.sale;
    else
      v_changes := array(select row(day, value, principal,
          case when v_event.says = 'quantity' and day <= v_event.day then 0 else quantity end,
          case v_event.says when 'value' then day <= v_event.day else in_value end,
          case v_event.says when 'cost' then day <= v_event.day else in_cost end)::private.asset_change
        from unnest(v_changes));
    end if;
  end loop;
  return private.sum_of(v_changes);
end $$;

-- An asset after a change of its figures. A quantity that nobody has said stays unknown.
create function private.changed(p_asset public.assets, p_change private.asset_change) returns public.assets
language plpgsql immutable set search_path = '' as $$
begin
  p_asset.current_value := p_asset.current_value + p_change.value;
  p_asset.principal := p_asset.principal + p_change.principal;
  p_asset.foreign_amount := p_asset.foreign_amount + p_change.quantity;
  return p_asset;
end $$;

-- What entries to come, but for one, have changed already in the stored figures of an asset.
create function private.ahead(p_asset uuid, p_but uuid default null) returns private.asset_change
language sql stable security definer set search_path = '' as $$
  select private.sum_of(array_agg(private.change_by(flow, 1))) from public.cashflows as flow
  where asset_id = p_asset and date > private.today() and not happened and id is distinct from p_but
$$;

-- Refuses what would leave so little in an asset: too little for today, or only for what is to leave it later.
create function private.refuse_overdraw(p_left numeric, p_ahead numeric, p_refusal text default 'asset_overdraw') returns void
language sql security definer set search_path = '' as $$
  select private.refuse(case when p_left >= p_ahead then 'asset_scheduled' else p_refusal end)
$$;

-- What an asset may seem to lack once its entries were converted to another currency, each rounded by itself: ten of the
-- smallest units are more than all of them lose.
create function private.lost_in_rounding(p_asset public.assets) returns numeric
language sql stable security definer set search_path = '' as $$
  select case when exists (select from private.asset_statements where asset_id = p_asset.id and says = 'converted')
    then 10.0 ^ (1 - private.decimals(base_currency)) else 0 end
  from public.families where id = p_asset.family_id
$$;

-- By how much more than on file an asset was worth at a sale that is corrected. Where nothing is left, or was right after the
-- sale, a higher price takes no more: the asset was worth more. A lower one takes that back first. Then something is left, unless
-- somebody says that the asset was worth less: less than nothing, where earlier entries left that for the sale since. Who sold all
-- for a repayment has said so for its corrections, too. An account was worth more only where all of it was taken with interest.
create function private.raised_by_correction(p_asset public.assets, p_was public.cashflows, p_is public.cashflows) returns numeric
language sql stable security definer set search_path = '' as $$
  select case
    when coalesce(p_is.value_before <> p_was.value_before, p_is.value_before is not null)
      then p_is.value_before - p_is.taken_from
    -- As long as nothing else has changed the rest, a corrected rate says what it is worth.
    when p_asset.current_value = p_was.taken_from - p_was.amount and not p_is.foreign_follows
      and private.raised_by_rate(p_is) is not null
      then private.raised_by_rate(p_is)
    when p_is.amount < p_was.amount and not (p_is.kind = 'DebtPayment' and p_was.raised < 0)
      then greatest(p_was.raised + p_is.amount - p_was.amount, least(p_was.raised, 0))
    when p_is.kind <> 'Transfer'
      and (p_was.raised < 0 or (p_was.amount >= p_was.taken_from and p_was.realized_pnl > 0)
        or not private.is_account(p_asset.category))
      and (p_asset.current_value = (private.ahead(p_asset.id, p_was.id)).value
        or p_was.amount >= p_was.taken_from + (select coalesce(sum(private.asset_effect(flow)), 0) from public.cashflows as flow
          where asset_id = p_was.asset_id and created_at > p_was.created_at and date < p_was.date))
      then p_was.raised + p_is.amount - p_was.amount
    else p_is.raised
  end
$$;

-- Value, principal and foreign quantity of an asset follow its cash flows.
create function private.keep_asset() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_asset public.assets;
  v_was public.cashflows;    -- what a correction replaces
  v_older public.cashflows[];  -- what was in a beginning that is deleted
  v_change private.asset_change;
  v_later_value numeric := 0;      -- what was recorded for days after a sale with a typed value
  v_later_principal numeric := 0;
  v_sold_as_of date;         -- the day for which a sale says what the asset was worth
  v_known numeric := 0;      -- what of new money is in the value already, but not in the quantity
  v_gone private.deleted_entries;  -- the entry that is typed anew
  v_again boolean;
begin
  if private.bulk() then return coalesce(new, old); end if;
  if tg_op = 'UPDATE' then
    if (new.asset_id, new.type) is distinct from (old.asset_id, old.type) then perform private.refuse('not_allowed'); end if;
    -- Nobody but the rule itself changes the quantity of a sale.
    if (new.amount, new.date, new.value_before) is not distinct from (old.amount, old.date, old.value_before)
      and (new.type = 'Out' or new.foreign_amount is not distinct from old.foreign_amount) then
      return new;
    end if;
  end if;

  select * into v_asset from public.assets where id = coalesce(new.asset_id, old.asset_id) for update;
  if not found then  -- the asset itself goes, or the foreign key will refuse
    return coalesce(new, old);
  end if;
  if v_asset.status = 'Closed' then perform private.refuse('asset_closed'); end if;
  if tg_op <> 'INSERT' then perform private.need_open(v_asset.family_id, old.date); end if;
  if tg_op <> 'DELETE' then
    perform private.need_open(v_asset.family_id, new.date);
    new.amount := private.need_amount(new.amount);
    if new.type = 'In' then
      new.value_before := null;
      v_asset.foreign_amount := coalesce(v_asset.foreign_amount, case when new.foreign_amount > 0 then 0 end);
    end if;
    if tg_op = 'INSERT' then
      if new.value_before < 0 then perform private.refuse('sale_value_negative'); end if;
      new.raised := case new.type when 'Out' then least(new.raised, 0) else 0 end;
    end if;
  end if;

  if tg_op = 'DELETE' then
    v_change := private.correct(v_asset, old, null);
    if old.is_opening or old.began is not null then
      -- Older entries, which were in it, count by themselves again: they go with what it says, and come back without.
      v_older := array(
        select flow from public.cashflows as flow join private.asset_statements as said on says = 'value' and flow.date <= said.day
        where flow.asset_id = v_asset.id and coalesce(flow.part, v_asset.id) = said.part and flow.created_at < said.at
          and said.part = coalesce(old.part, v_asset.id) and said.at = old.created_at);
      foreach v_was in array v_older loop
        v_asset := private.changed(v_asset, private.correct(v_asset, v_was, null));
        perform private.follow_reopened(v_was, -1);
      end loop;
      delete from private.asset_statements where part = coalesce(old.part, v_asset.id) and at = old.created_at;
      foreach v_was in array v_older loop
        v_asset := private.changed(v_asset, private.correct(v_asset, null, v_was));
        perform private.follow_reopened(v_was, 1);
      end loop;
    end if;
    insert into private.deleted_entries
      (place, mark, created_at, part, value_before, taken_from, principal_before, foreign_before)
    values (v_asset.id, private.entry_mark(old.type, null, old.amount, old.date), old.created_at, old.part,
      old.value_before, old.taken_from - old.raised, old.principal_before, coalesce(old.foreign_before, 0));

  elsif tg_op = 'UPDATE' then
    if new.type = 'Out' then
      new.taken_from := old.taken_from - old.raised;
      new.raised := private.raised_by_correction(v_asset, old, new);
      new.taken_from := new.taken_from + new.raised;
      new.value_before := old.value_before;
    else
      new.cost_basis_delta := new.amount;
      if new.foreign_follows then
        new.foreign_amount := greatest(old.foreign_amount * new.amount / old.amount, 0.00000001);
      end if;
    end if;
    if new.created_at = old.created_at then
      v_was := old;
    else  -- it counts as recorded anew
      v_asset := private.changed(v_asset, private.correct(v_asset, old, null));
      new.part := null;
      new.value_before := null;
      if new.type = 'Out' then new.taken_from := v_asset.current_value + new.raised; end if;
      new.principal_before := v_asset.principal;
      new.foreign_before := v_asset.foreign_amount;
    end if;
    if new.type = 'Out' then new := private.cut(new); end if;
    v_change := private.correct(v_asset, v_was, new);

  else
    -- Typed anew, it is as old as it was, unless it says something new of what the asset was worth.
    select * into v_gone from private.typed_anew(new.type, v_asset.id, null, new.amount, new.date);
    v_again := v_gone.id is not null and coalesce(new.value_before = v_gone.value_before, new.value_before is null);
    if v_again then
      new.created_at := v_gone.created_at;
      new.typed_at := now();
      new.part := v_gone.part;
    end if;
    new.foreign_amount := nullif(new.foreign_amount, 0);
    new.principal_before := v_asset.principal;
    new.foreign_before := v_asset.foreign_amount;
    if new.type = 'In' then
      new.cost_basis_delta := new.amount;
      new.realized_pnl := null;
      if private.known(new, 'value') then
        -- What is in the value already is no longer to come. Typed anew, it is to come as it was.
        new.happened := new.happened or not v_again;
        if not private.known(new, 'quantity') then v_known := new.amount; end if;
      end if;
      -- Money that came without a quantity bought it at the rate so far. Transfers within one currency bring none.
      new.foreign_follows := new.foreign_amount is null and coalesce(v_asset.foreign_amount, 0) > 0
        and v_asset.current_value > v_known and (new.kind = 'Normal' or new.foreign_follows);
      if new.foreign_follows then
        new.foreign_amount :=
          greatest(round(v_asset.foreign_amount * new.amount / (v_asset.current_value - v_known), 8), 0.00000001);
      end if;
    else
      if v_again then  -- A sale takes its part of what there was.
        new.value_before := v_gone.value_before;
        new.taken_from := v_gone.taken_from;
        new.principal_before := v_gone.principal_before;
        new.foreign_before := v_gone.foreign_before;
      else
        if new.value_before is not null then
          -- A typed value revalues the asset as of the day of the sale: what later days did to it comes on top again.
          v_sold_as_of := case when new.date < private.today() then new.date
            else greatest(new.date, private.known_until(v_asset.id)) end;
          select coalesce(sum(private.asset_effect(flow)), 0),
            coalesce(sum(cost_basis_delta) filter (where not private.known(flow, 'cost')), 0)
          into v_later_value, v_later_principal
          from public.cashflows as flow where asset_id = v_asset.id and date > v_sold_as_of;
          v_asset.current_value := new.value_before + v_later_value;
        end if;
        new.taken_from := v_asset.current_value - v_later_value;
        new.principal_before := v_asset.principal - v_later_principal;
      end if;
      new.raised := coalesce(private.raised_by_rate(new), new.raised);
      new.taken_from := new.taken_from + new.raised;
      if not v_again and new.amount > new.taken_from then
        -- A value that was typed has nothing of later days in it.
        perform private.refuse_overdraw(case when v_sold_as_of is null then v_asset.current_value - new.amount end,
          (private.ahead(v_asset.id, new.id)).value);
      end if;
      -- A quantity that nobody typed is the amount's part of it. Transfers within one currency and repayments take none.
      new.foreign_follows := new.foreign_amount is null and coalesce(new.foreign_before, 0) > 0
        and (new.kind = 'Normal' or new.foreign_follows);
      new := private.cut(new);
    end if;
    v_change := private.correct(v_asset, null, new);
  end if;

  v_asset := private.changed(v_asset, v_change);
  if v_asset.current_value < 0 then
    if -v_asset.current_value > private.lost_in_rounding(v_asset) then
      perform private.refuse_overdraw(v_asset.current_value, (private.ahead(v_asset.id, coalesce(new.id, old.id))).value);
    end if;
    v_asset.current_value := 0;
    v_asset.principal := greatest(v_asset.principal, 0);
  end if;
  -- Parts of a quantity are rounded, so that all of it may be a trifle more or less than there is.
  if abs(v_asset.foreign_amount) <= 0.000001 then v_asset.foreign_amount := 0; end if;
  if v_asset.foreign_amount < 0 then
    perform private.refuse_overdraw(v_asset.foreign_amount, (private.ahead(v_asset.id, coalesce(new.id, old.id))).quantity,
      'foreign_overdraw');
  end if;
  update public.assets set
    current_value = v_asset.current_value,
    principal = v_asset.principal,
    foreign_amount = v_asset.foreign_amount,
    revalued_at = case when v_sold_as_of is null then revalued_at else now() end,
    revalued_on = coalesce(v_sold_as_of, revalued_on)
  where id = v_asset.id;
  return coalesce(new, old);
end $$;

create trigger keep before insert or update or delete on public.cashflows
  for each row execute function private.keep_asset();

-- How often a cash flow counts in what a day had, reckoned from a figure that somebody gave for another day: one that is in
-- the figure already comes out again for the days before its own. An asset's beginning belongs to every day since.
create function private.counted(p_flow public.cashflows, p_says text, p_day date, p_known_at timestamptz) returns int
language sql stable security definer set search_path = '' as $$
  select (p_flow.date <= p_day or coalesce(p_flow.began <= p_day, p_flow.is_opening))::int
    - private.known(p_flow, p_says, p_known_at)::int
$$;

-- What a deleted closing said of an asset follows the corrections for which it was deleted, as the asset itself does.
create function private.follow_reopened(p_flow public.cashflows, p_times int) returns void
language sql security definer set search_path = '' as $$
  update public.reopened_values set
    value = value + p_times * private.asset_effect(p_flow) * private.counted(p_flow, 'value', as_of, known_at),
    principal = principal + p_times * p_flow.cost_basis_delta * private.counted(p_flow, 'cost', as_of, known_at)
  where asset_id = p_flow.asset_id
$$;

create function private.keep_reopened() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.bulk() then return null; end if;
  if tg_op <> 'INSERT' then perform private.follow_reopened(old, -1); end if;
  if tg_op <> 'DELETE' then perform private.follow_reopened(new, 1); end if;
  return null;
end $$;

create trigger keep_reopened after insert or update of amount, date, cost_basis_delta or delete on public.cashflows
  for each row execute function private.keep_reopened();

-- The app itself adds only plain cash flows, to assets of its household. Whether the amount will do, and asset and books are
-- open, is for keep_asset() to say, as for every writer.
create function private.guard_new_cashflow() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin('write');
begin
  perform private.need_asset(v_family, new.asset_id, false);
  if new.kind <> 'Normal' then
    raise exception using errcode = '23514', message = 'only plain cash flows are added directly';
  end if;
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
  if v_entry.owner_id is distinct from auth.uid() then
    perform private.entry_rule(old.created_by, coalesce(old.typed_at, old.created_at));
  end if;

  if (new.amount, new.date, new.contributor_id, new.value_before)
    is distinct from (old.amount, old.date, old.contributor_id, old.value_before) then
    perform private.need_member(v_family, new.contributor_id, 'contributor_other_family');
    if exists (select from public.assets where id = old.asset_id and status = 'Closed') then
      perform private.refuse('asset_closed');
    end if;
    perform private.need_open(v_family, old.date);
    if v_entry.owner_id <> auth.uid() then perform private.refuse('hf_withdraw_locked'); end if;
  end if;
  return new;
end $$;

create trigger guard_edit before update on public.cashflows
  for each row when (current_user = 'authenticated') execute function private.guard_cashflow_edit();

-- A withdrawal reads the same in the wallet it went to.
create function private.follow_withdrawal() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_was public.hf_transactions;
  v_is public.hf_transactions;
begin
  select * into v_was from public.hf_transactions where asset_cashflow_id = new.id;
  if not found then return null; end if;
  update public.hf_transactions set amount = new.amount, occurred_on = new.date, note = new.note,
    (created_at, typed_at) = (
      select recorded, typed from private.recorded_at(v_was.kind, v_was.wallet_id, null, new.amount, new.date, v_was))
  where id = v_was.id returning * into v_is;
  perform private.explain_gaps(v_was, v_is);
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

-- Whether a movement is in a balance already that somebody gave for a day: it was recorded before that, and had happened. One
-- that is made for an entry was recorded when the entry was.
create function private.known(p_movement public.debt_payments, p_said_at timestamptz, p_said_on date) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(p_movement.created_at < p_said_at and p_movement.date <= p_said_on, false)
$$;

-- Whether a movement that lies ahead is moved to a day that has come, and somebody has said the balance meanwhile.
create function private.comes_early(p_movement public.debt_payments, p_to date) returns boolean
language sql stable security definer set search_path = '' as $$
  select p_movement.date > private.today() and not p_movement.happened and p_to <= private.today()
    and exists (select from public.liabilities
      where id = p_movement.liability_id and revalued_at > coalesce(p_movement.put_off_at, p_movement.created_at))
$$;

-- The balance of a debt follows its movements and is never below zero. What somebody has said since of the balance stays. The
-- original amount follows the money lent.
create function private.keep_debt() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_spending constant boolean := coalesce(current_setting('ledger.space', true), '') = 'spending';
  v_closed_books constant text := case when v_spending then 'hf_debt_closed' else 'wealth_period_closed' end;
  v_debt public.liabilities;
  v_balance numeric;
  v_counts boolean;
  v_first timestamptz;  -- when it was recorded that is typed anew, and has been in the balance all along
  v_lent numeric := 0;  -- by how much more was borrowed
begin
  if tg_op <> 'DELETE' and new.direction = 'Charge' then new.interest := 0; end if;
  if private.bulk() then return coalesce(new, old); end if;
  if tg_op = 'UPDATE' then
    if new.liability_id is distinct from old.liability_id then perform private.refuse('not_allowed'); end if;
    if (new.direction, new.amount, new.interest, new.date)
      is not distinct from (old.direction, old.amount, old.interest, old.date) then return new; end if;
  end if;

  select * into v_debt from public.liabilities where id = coalesce(new.liability_id, old.liability_id) for update;
  if not found then  -- the debt itself goes, or the foreign key will refuse
    return coalesce(new, old);
  end if;
  if v_debt.status = 'Closed' then
    perform private.refuse(case when v_spending then 'hf_debt_paid_off' else 'debt_not_open' end);
  end if;
  v_balance := v_debt.current_balance;
  if tg_op <> 'INSERT' then
    perform private.need_open(v_debt.family_id, old.date, v_closed_books);
    if not private.known(old, v_debt.revalued_at, v_debt.revalued_on) then
      v_balance := v_balance - private.debt_effect(old);
    elsif tg_op = 'DELETE' then
      insert into private.deleted_entries (place, mark, created_at)
      values (v_debt.id, private.entry_mark(old.direction, null, old.amount, old.date), old.created_at);
    end if;
    if old.borrowed then v_lent := -old.amount; end if;
  end if;
  if tg_op <> 'DELETE' then
    perform private.need_open(v_debt.family_id, new.date, v_closed_books);
    new.amount := private.need_amount(new.amount);
    if tg_op = 'INSERT' then
      v_first := (private.typed_anew(new.direction, v_debt.id, null, new.amount, new.date)).created_at;
    end if;
    if v_first is not null then
      new.created_at := v_first;
      new.typed_at := now();
    end if;
    -- What is recorded now counts, even if somebody said the balance while it waited for its turn. What is typed anew does not.
    v_counts := v_first is null
      and (new.created_at = now() or not private.known(new, v_debt.revalued_at, v_debt.revalued_on));
    if v_counts then v_balance := v_balance + private.debt_effect(new); end if;
    -- A card has a limit in place of the amount.
    if tg_op = 'INSERT' or new.direction <> old.direction then
      new.borrowed := new.borrowed and new.direction = 'Charge' and v_debt.category <> 'CreditCard'
        and (v_counts or v_first is not null);
    end if;
    if new.borrowed then v_lent := v_lent + new.amount; end if;
  end if;

  if v_balance < 0 then
    perform private.refuse(case
      when v_balance >= private.balance_ahead(v_debt.id, coalesce(new.id, old.id)) then 'debt_scheduled'
      when v_spending and (tg_op = 'DELETE' or new.direction = 'Charge') then 'hf_debt_negative'
      when v_spending and exists (select from public.hf_wallets where liability_id = v_debt.id) then 'hf_card_positive'
      when v_spending then 'hf_debt_overpay'
      when tg_op = 'DELETE' then 'debt_charge_deleted'
      when new.direction = 'Charge' then 'debt_charge_lowered'
      when tg_op = 'UPDATE' then 'debt_edit_overpaid'
      else 'debt_overpaid' end);
  end if;
  update public.liabilities set current_balance = v_balance,
    original_amount = original_amount + greatest(v_lent, -original_amount)
  where id = v_debt.id;
  return coalesce(new, old);
end $$;

-- What a movement does to the balance: a charge adds, a payment takes what is not interest.
create function private.debt_effect(p_movement public.debt_payments) returns numeric
language sql immutable set search_path = '' as $$
  select case p_movement.direction when 'Charge' then p_movement.amount else p_movement.interest - p_movement.amount end
$$;

-- What movements to come, but for one, have changed already in the stored balance of a debt.
create function private.balance_ahead(p_debt uuid, p_but uuid default null) returns numeric
language sql stable security definer set search_path = '' as $$
  select coalesce(sum(private.debt_effect(movement)), 0) from public.debt_payments as movement
  where liability_id = p_debt and date > private.today() and not happened and id is distinct from p_but
$$;

create trigger keep before insert or update or delete on public.debt_payments
  for each row execute function private.keep_debt();

-- The day up to which somebody knows of a debt who says what is owed now: what has happened elsewhere is in it.
create function private.debt_known_until(p_debt uuid) returns date
language sql stable security definer set search_path = '' as $$
  select greatest(private.today(), (select max(date) from public.debt_payments where liability_id = p_debt and happened))
$$;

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
  -- What a new debt owes has been said, too, unless nothing was typed.
  if new.current_balance is distinct from coalesce(old.current_balance, 0) then
    if old.status = 'Closed' then perform private.refuse('debt_not_open'); end if;
    new.revalued_at := now();
    new.revalued_on := private.debt_known_until(new.id);
    -- A new card's is of the end of its first day, such as that of a statement: what was bought since comes on top.
    if tg_op = 'INSERT' and new.category = 'CreditCard' then
      new.revalued_on := least(new.revalued_on, new.start_date + 1);
    end if;
    new.revalued_by_card := false;
    delete from private.deleted_entries where place = new.id;  -- What is typed from now on is not in this balance.
  end if;
  -- What somebody says was borrowed has the money lent so far in it.
  if new.original_amount <> old.original_amount or old.category <> 'CreditCard' and new.category = 'CreditCard' then
    update public.debt_payments set borrowed = false
    where liability_id = new.id and borrowed and date <= private.debt_known_until(new.id);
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

-- Every deleted asset, debt and goal leaves a line in the activity log; a merge tells itself where an asset has gone.
create function private.log_deletion() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_old constant jsonb := to_jsonb(old);
begin
  if private.bulk() then return null; end if;
  perform private.log(old.family_id, 'delete', tg_table_name, case tg_table_name
    when 'assets' then jsonb_build_object('name', old.name, 'value', v_old -> 'current_value')
    when 'liabilities' then jsonb_build_object('name', old.name, 'balance', v_old -> 'current_balance')
    else jsonb_build_object('name', old.name) end);
  return null;
end $$;

create trigger log after delete on public.assets for each row execute function private.log_deletion();
create trigger log after delete on public.liabilities for each row execute function private.log_deletion();
create trigger log after delete on public.goals for each row execute function private.log_deletion();
