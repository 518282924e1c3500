-- Assets, transfers between them, and withdrawals into a wallet. The ledger triggers do the figures.

-- An asset of the household, open unless a closed one will do.
create function private.need_asset(p_family uuid, p_asset uuid, p_open boolean default true) returns public.assets
language plpgsql security definer set search_path = '' as $$
declare
  v_asset public.assets;
begin
  select * into v_asset from public.assets where id = p_asset and family_id = p_family;
  if not found then perform private.refuse('asset_not_found'); end if;
  if p_open and v_asset.status = 'Closed' then perform private.refuse('asset_closed'); end if;
  return v_asset;
end $$;

-- The owners of an asset in the order given, each once; owner_id names a sole owner.
create function private.put_owners(p_family uuid, p_asset uuid, p_owner_ids uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_owners uuid[] := coalesce((select array_agg(id order by place)
    from (select id, min(place) as place from unnest(p_owner_ids) with ordinality as given (id, place) group by id) as once), '{}');
begin
  if exists (select from unnest(v_owners) as given (id)
    where not exists (select from public.family_members as member where member.id = given.id and member.family_id = p_family)) then
    perform private.refuse('owner_other_family');
  end if;
  delete from public.asset_contributors where asset_id = p_asset;
  insert into public.asset_contributors (asset_id, member_id, place)
  select p_asset, id, place from unnest(v_owners) with ordinality as owner (id, place);
  update public.assets set owner_id = case when cardinality(v_owners) = 1 then v_owners[1] end where id = p_asset;
end $$;

-- A new asset; what it is worth at the start is its first cash flow, in open books. Entries from before, up to that day, are in it.
create function public.create_asset(p_family uuid, p_name text, p_category text, p_currency text, p_liquidity text,
  p_start_date date, p_owner_ids uuid[], p_initial_amount numeric default 0, p_brand text default null,
  p_notes text default null, p_do_not_sell boolean default false, p_avatar_url text default null,
  p_foreign_amount numeric default null, p_initial_note text default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('write');
  v_asset uuid;
  v_amount numeric := round(coalesce(p_initial_amount, 0), 2);
  v_opens date := greatest(p_start_date, private.last_closed(v_family) + 1);
begin
  if p_family is distinct from v_family then perform private.refuse('not_found'); end if;
  p_name := private.need_name(p_name, 200, 'asset_name_required');
  if v_amount < 0 then perform private.refuse('initial_value_negative'); end if;
  if p_foreign_amount < 0 then perform private.refuse('foreign_amount_negative'); end if;
  if p_start_date is null then perform private.refuse('date_required'); end if;

  insert into public.assets (family_id, name, category, currency, liquidity, start_date, brand, notes, do_not_sell,
    avatar_url, foreign_amount)
  values (v_family, p_name, p_category, p_currency, p_liquidity, p_start_date, p_brand, p_notes,
    coalesce(p_do_not_sell, false), p_avatar_url, case when v_amount = 0 then nullif(p_foreign_amount, 0) end)
  returning id into v_asset;
  perform private.put_owners(v_family, v_asset, p_owner_ids);
  if v_amount > 0 then
    insert into public.cashflows (asset_id, type, amount, foreign_amount, date, note, is_opening)
    values (v_asset, 'In', v_amount, p_foreign_amount, v_opens, p_initial_note, true);
    insert into private.asset_statements (asset_id, part, says, day)
    select v_asset, v_asset, says, v_opens from unnest(array['value', 'cost', 'quantity']) as says
    where says <> 'quantity' or p_foreign_amount > 0;
  end if;
  if p_category = 'EmergencyFund' then perform private.fund_emergency(v_family, v_asset); end if;
  return private.answered(v_asset);
end $$;

-- Replaces the owners of an asset; nobody: the household shares it.
create function public.set_asset_owners(p_asset uuid, p_owner_ids uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('write');
begin
  perform private.need_asset(v_family, p_asset, false);
  perform private.put_owners(v_family, p_asset, p_owner_ids);
end $$;

-- The value or cost to store when somebody says what an asset has today. Closed books may have put off its beginning to a day
-- ahead: what is said has that in it already, so it lies ahead no longer.
create function private.with_beginning(p_asset uuid, p_says text, p_figure numeric) returns numeric
language sql security definer set search_path = '' as $$
  with begun as (
    update public.cashflows as flow set happened = true from public.assets as asset
    where asset.id = p_asset and coalesce(began, start_date) <= private.today()
      and case p_says when 'value' then current_value else principal end <> round(p_figure, 2)
      and asset_id = p_asset and (is_opening or began is not null) and date > private.today() and not happened
      and date = private.last_closed(family_id) + 1
    returning amount
  )
  select p_figure - coalesce(sum(amount), 0) from begun
$$;

-- Money that nobody recorded came into an asset or left it, so that its new value to store says what was put in, too. Of what
-- was sold nothing stays, also if it went for less than it had cost.
create function private.count_moved(p_asset uuid, p_value numeric) returns void
language sql security definer set search_path = '' as $$
  update public.assets as asset set principal = greatest(
    case when p_value > coalesce(ahead.value, 0) then asset.principal + p_value - current_value end, ahead.principal, 0)
  from private.ahead(p_asset) as ahead where id = p_asset;
  insert into private.asset_statements (asset_id, part, says, day)
  values (p_asset, p_asset, 'cost', private.known_until(p_asset));
$$;

-- The value to store when somebody says what an asset is worth now. What was put in stays, unless the difference was put in or
-- taken out (p_moved).
create function private.said_value(p_asset uuid, p_value numeric, p_moved boolean) returns numeric
language plpgsql security definer set search_path = '' as $$
begin
  p_value := private.with_beginning(p_asset, 'value', p_value);
  if round(p_value, 2) < 0 then perform private.refuse('asset_scheduled'); end if;
  if p_moved then perform private.count_moved(p_asset, p_value); end if;
  return p_value;
end $$;

-- What the asset is worth now.
create function public.revalue_asset(p_asset uuid, p_new_value numeric, p_moved boolean default false) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.need_asset(private.begin_wealth('write'), p_asset);
  p_new_value := private.said_value(p_asset, p_new_value, p_moved);
  update public.assets set current_value = p_new_value, revalued_at = now(), revalued_on = private.known_until(id)
  where id = p_asset;
  perform private.answered(p_asset);
end $$;

-- What counts as put in from now on; later sales take their part of it.
create function public.reset_asset_cost_basis(p_asset uuid, p_principal numeric) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.need_asset(private.begin_wealth('write'), p_asset);
  p_principal := private.with_beginning(p_asset, 'cost', p_principal);
  if round(p_principal, 2) < 0 then perform private.refuse('principal_negative'); end if;
  update public.assets set principal = p_principal where id = p_asset;
  insert into private.asset_statements (asset_id, part, says, day)
  values (p_asset, p_asset, 'cost', private.known_until(p_asset));
end $$;

-- Only an asset that is empty, today and on every scheduled day, is closed.
create function public.set_asset_closed(p_asset uuid, p_closed boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_asset public.assets := private.need_asset(private.begin_wealth('write'), p_asset, false);
begin
  if p_closed then
    if v_asset.current_value <> 0 then perform private.refuse('asset_close_not_empty'); end if;
    if (private.ahead(p_asset)).value <> 0 then perform private.refuse('asset_close_pending'); end if;
  end if;
  update public.assets set status = case when p_closed then 'Closed' else 'Active' end where id = p_asset;
end $$;

-- What the sales of an asset have earned so far.
create function public.asset_realized_pnl(p_asset uuid) returns numeric
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.need_asset(private.begin_wealth('read'), p_asset, false);
  return (select coalesce(sum(realized_pnl), 0) from public.cashflows
    where asset_id = p_asset and (happened or date <= private.today()));
end $$;

-- What an asset is worth today. Its stored value has its scheduled entries in it already.
create function private.held_today(p_asset public.assets) returns numeric
language sql stable set search_path = '' as $$
  select greatest(p_asset.current_value - (private.ahead(p_asset.id)).value, 0)
$$;

-- Several records of one holding become one. Totals, closings and the money behind each goal stay the same.
create function public.merge_assets(p_target uuid, p_sources uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('manage');
  v_target public.assets;
  v_all uuid[];
  v_owners uuid[];
begin
  if coalesce(cardinality(p_sources), 0) = 0 then perform private.refuse('merge_nothing'); end if;
  if p_target = any (p_sources) then perform private.refuse('merge_itself'); end if;
  v_all := p_target || p_sources;
  if exists (select from unnest(v_all) as given (id)
    where not exists (select from public.assets as asset where asset.id = given.id and asset.family_id = v_family)) then
    perform private.refuse('merge_other_family');
  end if;
  select * into v_target from public.assets where id = p_target;
  if exists (select from public.assets where id = any (v_all) and (status <> 'Active' or currency <> v_target.currency)) then
    perform private.refuse('merge_same');
  end if;
  if v_target.category <> 'EmergencyFund' and exists (select from public.goal_allocations as share
    join public.goals as goal on goal.id = share.goal_id
    where share.asset_id = any (p_sources) and goal.type = 'EmergencyFund') then
    perform private.refuse('merge_ef_source');
  end if;

  perform set_config('ledger.bulk', 'on', true);
  if exists (select from public.assets as asset where id = any (v_all) and private.held_today(asset) > 0) then
    -- Whole percent, and no goal loses its share for being small; what is too much then comes off the largest.
    -- An empty asset has no money behind its goals, and they get none of the others'.
    delete from public.goal_allocations where asset_id = p_target and private.held_today(v_target) = 0;
    insert into public.goal_allocations (goal_id, asset_id, percentage)
    select goal_id, p_target, percentage - case when row_number() over (order by percentage desc, goal_id) = 1
      then greatest(sum(percentage) over () - 100, 0) else 0 end
    from (
      select share.goal_id, greatest(round(sum(share.percentage * private.held_today(asset))
        / (select sum(private.held_today(part)) from public.assets as part where id = any (v_all))), 1) as percentage
      from public.goal_allocations as share join public.assets as asset on asset.id = share.asset_id
      where share.asset_id = any (v_all) and private.held_today(asset) > 0 group by share.goal_id
    ) as merged
    on conflict (goal_id, asset_id) do update set percentage = excluded.percentage;
  end if;

  -- What was there when a later one began has been in the merged asset since that day.
  update public.cashflows as flow set is_opening = false, began = asset.start_date from public.assets as asset
  where asset.id = flow.asset_id and asset.id = any (v_all) and flow.is_opening
    and asset.start_date > (select min(start_date) from public.assets where id = any (v_all));
  update public.cashflows set asset_id = p_target, part = coalesce(part, asset_id) where asset_id = any (v_all);
  update private.asset_statements set asset_id = p_target where asset_id = any (p_sources);
  insert into private.asset_statements (asset_id, part, says, into_part)
  select p_target, id, 'merged', p_target from unnest(p_sources) as id;
  update private.deleted_entries set place = p_target, part = coalesce(part, place) where place = any (v_all);
  update public.debt_payments set asset_id = p_target where asset_id = any (p_sources);
  insert into public.asset_snapshots as row (snapshot_id, asset_id, value, principal, known_at)
  select snapshot_id, p_target, sum(value), sum(principal), max(known_at)
  from public.asset_snapshots where asset_id = any (p_sources) group by snapshot_id
  on conflict (snapshot_id, asset_id)
  do update set value = row.value + excluded.value, principal = row.principal + excluded.principal,
    known_at = greatest(row.known_at, excluded.known_at);
  insert into public.reopened_values as row (asset_id, as_of, value, principal, known_at)
  select p_target, as_of, sum(value), sum(principal), max(known_at)
  from public.reopened_values where asset_id = any (p_sources) group by as_of
  on conflict (asset_id, as_of)
  do update set value = row.value + excluded.value, principal = row.principal + excluded.principal,
    known_at = greatest(row.known_at, excluded.known_at);

  -- The target's owners come first, then those of the sources, the largest source first.
  select array_agg(owner.member_id order by asset.id <> p_target, asset.current_value desc, asset.id, owner.place) into v_owners
  from public.asset_contributors as owner join public.assets as asset on asset.id = owner.asset_id where asset.id = any (v_all);
  update public.assets set current_value = merged.value, principal = merged.principal,
    foreign_amount = merged.quantity, start_date = merged.start_date,
    revalued_at = merged.revalued_at, revalued_on = merged.revalued_on
  from (select sum(current_value) as value, sum(principal) as principal, sum(foreign_amount) as quantity,
    min(start_date) as start_date, max(revalued_at) as revalued_at, max(revalued_on) as revalued_on
    from public.assets where id = any (v_all)) as merged
  where id = p_target;
  perform private.put_owners(v_family, p_target, v_owners);
  perform private.log(v_family, 'delete', 'assets',
    jsonb_build_object('name', name, 'value', current_value, 'into', v_target.name))
  from public.assets where id = any (p_sources);
  delete from public.assets where id = any (p_sources);
  perform set_config('ledger.bulk', 'off', true);
end $$;

-- Transfers and withdrawals

-- When money came into an asset from a wallet or another asset: as it was recorded. But who adds what they have just bought and
-- then records what it cost means one purchase, which is in the first value already, even if a fee, a rate or the interest of a
-- renewed deposit lies between the two. A home is paid for in parts, the rest by a loan. What is more comes on top.
create function private.invested_at(p_asset uuid, p_amount numeric, p_date date, p_recorded timestamptz default now(),
  p_but uuid default null) returns timestamptz
language sql stable security definer set search_path = '' as $$
  select coalesce(min(first.created_at) - interval '1 microsecond', p_recorded) from public.cashflows as first
  join public.assets as asset on asset.id = asset_id
  cross join lateral (select coalesce(sum(amount), 0) as paid from public.cashflows
    where asset_id = p_asset and created_at < first.created_at and id is distinct from p_but) as before
  where asset_id = p_asset and part is null and is_opening and date >= p_date and first.created_at < p_recorded
    and paid + p_amount <= amount * 1.1 and (category = 'RealEstate' or paid = 0 and p_amount >= amount * 0.9)
$$;

-- One amount leaves one asset and enters another on the same day. Of two foreign currencies, `p_foreign_out` left.
-- `p_value_before` is what the asset was worth of which a part is sold.
create function public.create_transfer(p_from uuid, p_to uuid, p_amount numeric, p_date date, p_note text default null,
  p_contributor uuid default null, p_foreign_amount numeric default null, p_raised numeric default 0,
  p_foreign_out numeric default null, p_value_before numeric default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('write');
  v_transfer uuid := gen_random_uuid();
  v_from public.assets;
  v_to public.assets;
  v_to_foreign boolean;
begin
  if p_from is null or p_to is null then perform private.refuse('asset_required'); end if;
  if p_from = p_to then perform private.refuse('transfer_same_asset'); end if;
  v_from := private.need_asset(v_family, p_from);
  v_to := private.need_asset(v_family, p_to);
  v_to_foreign := v_to.currency <> (select base_currency from public.families where id = v_family);
  perform private.need_member(v_family, p_contributor, 'contributor_other_family');

  insert into public.cashflows (asset_id, type, kind, amount, foreign_amount, foreign_follows, date, note, contributor_id,
    transfer_group_id, value_before, raised)
  values (p_from, 'Out', 'Transfer', p_amount, case when v_to_foreign then p_foreign_out else p_foreign_amount end,
    v_from.currency <> v_to.currency, p_date, p_note, p_contributor, v_transfer, p_value_before, coalesce(p_raised, 0));
  insert into public.cashflows (asset_id, type, kind, amount, foreign_amount, foreign_follows, date, note, contributor_id,
    transfer_group_id, created_at, typed_at)
  values (p_to, 'In', 'Transfer', p_amount, case when v_to_foreign then p_foreign_amount end,
    v_from.currency <> v_to.currency, p_date, p_note, p_contributor, v_transfer,
    private.invested_at(p_to, p_amount, p_date), now());
  return private.answered(v_transfer);
end $$;

-- Money taken out of an asset arrives in a wallet of the caller, as one record seen from both sides.
create function public.wealth_withdraw_to_wallet(p_asset_id uuid, p_amount numeric, p_date date, p_note text,
  p_contributor uuid, p_foreign_amount numeric, p_value_before numeric, p_wallet_id uuid, p_raised numeric default 0) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('write');
  v_user uuid := private.begin_spending();
  v_wallet public.hf_wallets;
  v_flow public.cashflows;
  v_entry public.hf_transactions;
begin
  perform private.need_asset(v_family, p_asset_id);
  perform private.need_member(v_family, p_contributor, 'contributor_other_family');
  select * into v_wallet from public.hf_wallets where id = p_wallet_id and owner_id = v_user;
  if not found then perform private.refuse('hf_withdraw_not_owner'); end if;
  if v_wallet.kind = 'credit_card' then perform private.refuse('hf_withdraw_card'); end if;
  if v_wallet.archived_at is not null then perform private.refuse('wallet_archived'); end if;

  insert into public.cashflows (asset_id, type, amount, foreign_amount, date, note, contributor_id, value_before, raised)
  values (p_asset_id, 'Out', p_amount, p_foreign_amount, p_date, p_note, p_contributor, p_value_before, coalesce(p_raised, 0))
  returning * into v_flow;
  select 'income', v_flow.amount, p_wallet_id, p_date
  into v_entry.kind, v_entry.amount, v_entry.wallet_id, v_entry.occurred_on;
  insert into public.hf_transactions (owner_id, kind, amount, wallet_id, category_id, note, occurred_on, asset_cashflow_id,
    from_wealth, created_at, typed_at)
  select v_user, 'income', v_flow.amount, p_wallet_id, private.system_cat('withdraw'), p_note, p_date, v_flow.id,
    true, recorded, typed
  from private.recorded_at(v_entry)
  returning * into v_entry;
  perform private.explain_gaps(null, v_entry);
  return private.answered(v_flow.id);
end $$;

-- A cash flow goes together with everything that was recorded with it.
create function public.delete_cashflow(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('write');
  v_flow public.cashflows;
  v_movement uuid;
  v_entry public.hf_transactions;
begin
  select flow.* into v_flow from public.cashflows as flow
  join public.assets as asset on asset.id = flow.asset_id and asset.family_id = v_family where flow.id = p_id;
  if not found then perform private.refuse('not_found'); end if;
  select * into v_entry from public.hf_transactions where asset_cashflow_id = p_id;
  if not private.left_to_managers(v_entry) then
    if not v_entry.from_wealth then perform private.refuse('hf_linked_cashflow'); end if;
    if v_entry.owner_id <> auth.uid() then perform private.refuse('hf_withdraw_locked'); end if;
  end if;
  if v_entry.id is null then perform private.entry_rule(v_flow.created_by, coalesce(v_flow.typed_at, v_flow.created_at)); end if;

  select id into v_movement from public.debt_payments where cashflow_id = p_id;
  perform private.drop_wealth_entry(p_id, v_movement);
  delete from public.debt_payments where id = v_movement;
  -- The money returns before it is taken back: both legs may lie on one asset since a merge.
  delete from public.cashflows where transfer_group_id = v_flow.transfer_group_id and type = 'Out';
  delete from public.cashflows where id = p_id or transfer_group_id = v_flow.transfer_group_id;
  perform private.log(v_family, 'delete', 'cashflows', jsonb_build_object('amount', v_flow.amount, 'date', v_flow.date));
end $$;

grant execute on function public.create_asset(uuid, text, text, text, text, date, uuid[], numeric, text, text, boolean, text,
    numeric, text),
  public.set_asset_owners(uuid, uuid[]), public.revalue_asset(uuid, numeric, boolean),
  public.reset_asset_cost_basis(uuid, numeric), public.set_asset_closed(uuid, boolean), public.asset_realized_pnl(uuid),
  public.merge_assets(uuid, uuid[]),
  public.create_transfer(uuid, uuid, numeric, date, text, uuid, numeric, numeric, numeric, numeric),
  public.wealth_withdraw_to_wallet(uuid, numeric, date, text, uuid, numeric, numeric, uuid, numeric), public.delete_cashflow(uuid)
  to authenticated;
