-- Settings, erasing, the household's shared averages, and what the wealth screens ask about entries.

-- Keeps the payday and whether the person's monthly totals count for the household, whose devices then hear of it.
create function public.hf_save_settings(p_payday integer default null, p_include_in_wealth boolean default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
begin
  if p_payday not between 1 and 31 then perform private.refuse('payday_range'); end if;
  insert into public.hf_user_settings as settings (user_id, payday, include_in_wealth)
  values (v_user, coalesce(p_payday, 1), coalesce(p_include_in_wealth, false))
  on conflict (user_id) do update set
    payday = coalesce(p_payday, settings.payday),
    include_in_wealth = coalesce(p_include_in_wealth, settings.include_in_wealth);
  perform private.touch(case when p_include_in_wealth is not null then private.my_family() end, v_user);
end $$;

-- Erases the caller's spending. What it put into Wealth stays there as plain records.
create function public.hf_delete_my_data() returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.wipe_spending(private.enter('spending'));
end $$;

-- The accounts of the household that share their totals, with a ledger in its currency.
create function private.flow_sharers() returns table (member_id uuid, user_id uuid)
language sql stable rows 10 security definer set search_path = '' as $$
  select member.id, member.user_id
  from public.family_members as member
  join public.families as family on family.id = member.family_id
  join public.hf_user_settings as settings on settings.user_id = member.user_id
  where family.id = private.my_family() and settings.include_in_wealth and settings.data_currency = family.base_currency
$$;

-- Average income and spending of a month, over the latest complete months in which the books were kept throughout: not those
-- that ended before the last week, nor the month after an empty one, whose adjustments make up for that, too. Each person
-- counts from the first month on that they began in its first week, and not after its salary had come: the next one then comes
-- before a month has passed, and is their first but for small change. Money that only changes its place does not count; of a
-- repaid debt only the interest does.
create function public.hf_family_flow_avg(p_months integer default 3)
returns table (members integer, opted_in integer, months integer, avg_income numeric, avg_expense numeric)
language sql stable security definer set search_path = '' as $$
  with this_month as (
    select date_trunc('month', private.today())::date as start
  ), entries as (
    select entry.owner_id, entry.occurred_on as day, date_trunc('month', entry.occurred_on) as month, entry.kind,
      case
        when category.system_key in ('borrow', 'collect_debt', 'withdraw', 'card_payment', 'invest', 'lend') then 0
        when category.system_key = 'debt_repay' then entry.debt_interest
        else entry.amount
      end as amount
    from this_month, public.hf_transactions as entry
    -- Only the app's own have a system key. Unsaid, this reads the categories of everybody there is.
    left join public.hf_categories as category on category.id = entry.category_id and category.owner_id is null
    where entry.owner_id = any (array(select user_id from private.flow_sharers())) and entry.in_wealth and not entry.parted
      and entry.kind <> 'transfer'
      and entry.occurred_on >= start - interval '24 months' and entry.occurred_on <= private.today()
  ), first_days as (
    select owner_id, began, 0 < sum(case
      when kind = 'expense' or day > began + interval '1 month' then 0
      when month > began then amount
      else -5 * amount end) as after_salary
    from (select *, min(day) over (partition by owner_id) as began from entries) as entry group by owner_id, began
  ), past as (
    select entries.*, date_trunc('month', case when after_salary then began else began - 7 end) as before
    from entries join first_days using (owner_id) where month < (select start from this_month)
  ), sums as (
    select month, max(day) as ended, sum(amount) filter (where month > before) as moved,
      lag(month) over (order by month) as earlier, lead(month, 1, (select start from this_month)) over (order by month) as later
    from past group by month
  ), latest as (
    select month from sums
    where moved > 0 and coalesce(earlier = month - interval '1 month', true)
      and (later = month + interval '1 month' or ended >= month + interval '1 month' - interval '7 days')
    order by month desc limit greatest(p_months, 0)
  ), shares as (
    select sum(amount) filter (where kind = 'income') as income, sum(amount) filter (where kind = 'expense') as expense,
      (select count(*) from latest where month > before) as known
    from past join latest using (month) where month > before group by owner_id, before
  )
  select
    (select count(*)::int from public.family_members where family_id = private.my_family() and user_id is not null),
    (select count(*)::int from private.flow_sharers()),
    (select count(*)::int from latest),
    coalesce(round(sum(income / known), 2), 0),
    coalesce(round(sum(expense / known), 2), 0)
  from shares
$$;

-- The members behind the averages.
create function public.hf_family_flow_sharers() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select member_id from private.flow_sharers()
$$;

-- What the wealth screens ask: which of their records have an entry, and where it is changed. Records of another household
-- give nothing.

-- An entry as another record links to it; its id only for those who can see it.
create function private.entry_link(p_entry public.hf_transactions, p_dir text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'txn_id', case when p_entry.owner_id = auth.uid() or p_entry.wallet_id in (select private.visible_wallets())
      or p_entry.to_wallet_id in (select private.visible_wallets()) then p_entry.id end,
    'mine', p_entry.owner_id = auth.uid(),
    'dir', p_dir)
$$;

-- Cash flows of an asset that a wallet knows too.
create function public.hf_asset_flow_ids(p_asset uuid) returns table (cashflow_id uuid, dir text)
language sql stable security definer set search_path = '' as $$
  select flow.id, case flow.type when 'Out' then 'withdraw' else 'invest' end
  from public.cashflows as flow
  join public.assets as asset on asset.id = flow.asset_id and asset.family_id = private.my_family()
  join public.hf_transactions as entry on entry.asset_cashflow_id = flow.id
  where flow.asset_id = p_asset
$$;

-- The entry of a cash flow, null without one.
create function public.hf_cashflow_link(p_cashflow uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.entry_link(entry, case flow.type when 'Out' then 'withdraw' else 'invest' end)
  from public.hf_transactions as entry
  join public.cashflows as flow on flow.id = entry.asset_cashflow_id
  join public.assets as asset on asset.id = flow.asset_id and asset.family_id = private.my_family()
  where flow.id = p_cashflow
$$;

-- The entry of a movement, null without one.
create function public.hf_debt_payment_link(p_dp uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.entry_link(entry, case when entry.from_wealth then 'wealth' else 'flow' end)
  from public.hf_transactions as entry
  join public.debt_payments as movement on movement.id = entry.debt_payment_id
  join public.liabilities as debt on debt.id = movement.liability_id and debt.family_id = private.my_family()
  where movement.id = p_dp
$$;

-- Movements of a debt that were recorded in Spending and are changed there.
create function public.hf_debt_payment_flow_ids(p_liability uuid) returns setof uuid
language sql stable security definer set search_path = '' as $$
  select movement.id
  from public.debt_payments as movement
  join public.liabilities as debt on debt.id = movement.liability_id and debt.family_id = private.my_family()
  join public.hf_transactions as entry on entry.debt_payment_id = movement.id and not entry.from_wealth
  where movement.liability_id = p_liability
$$;

grant execute on function public.hf_save_settings, public.hf_delete_my_data, public.hf_family_flow_avg,
  public.hf_family_flow_sharers, public.hf_asset_flow_ids, public.hf_cashflow_link, public.hf_debt_payment_link,
  public.hf_debt_payment_flow_ids
  to authenticated;
