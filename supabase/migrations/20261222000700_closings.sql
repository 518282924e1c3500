-- Closing the books, and the health score that a closing stores.

-- The household's assets as they stood on a day: later cash flows taken out again, and of the closed ones those that
-- still held value then.
create function private.assets_on(p_family uuid, p_date date)
returns table (id uuid, category text, liquidity text, do_not_sell boolean, status text, value numeric, principal numeric)
language sql stable security definer set search_path = '' as $$
  select asset.id, asset.category, asset.liquidity, asset.do_not_sell, asset.status, held.value, held.principal
  from public.assets as asset
  cross join lateral (
    select asset.current_value - coalesce(sum(case type when 'In' then amount else -amount end), 0) as value,
      asset.principal - coalesce(sum(cost_basis_delta), 0) as principal
    from public.cashflows where asset_id = asset.id and date > p_date
  ) as held
  where asset.family_id = p_family and (asset.start_date is null or asset.start_date <= p_date)
    and (asset.status = 'Active' or held.value <> 0)
$$;

-- The household's debts as they stood on a day, in the same way.
create function private.debts_on(p_family uuid, p_date date)
returns table (id uuid, category text, interest_rate numeric, status text, balance numeric)
language sql stable security definer set search_path = '' as $$
  select debt.id, debt.category, debt.interest_rate, debt.status, held.balance
  from public.liabilities as debt
  cross join lateral (
    select debt.current_balance - coalesce(sum(private.debt_effect(movement)), 0) as balance
    from public.debt_payments as movement where liability_id = debt.id and date > p_date
  ) as held
  where debt.family_id = p_family and (debt.start_date is null or debt.start_date <= p_date)
    and (debt.status = 'Active' or held.balance <> 0)
$$;

-- A pillar's score held to 0 to 100, null without one.
create function private.held(p_score numeric) returns numeric
language sql immutable set search_path = '' as $$
  select case when p_score is not null then least(greatest(p_score, 0), 100) end
$$;

-- The score in words, none while some pillars are missing.
create function private.health_words(p_score int, p_available int) returns jsonb
language sql immutable set search_path = '' as $$
  select jsonb_build_object('status_label', label, 'status_description', description)
  from (values
    (80, 'Rất khoẻ mạnh', 'Nền tảng tài chính của gia đình đang vững: ít nợ, thanh khoản tốt, tài sản đa dạng.'),
    (60, 'Khoẻ mạnh', 'Tình hình tài chính ổn định, còn một vài điểm có thể cải thiện thêm.'),
    (40, 'Cần chú ý', 'Một số chỉ số đang ở mức trung bình yếu — nên theo dõi sát trong các tháng tới.'),
    (20, 'Yếu', 'Nhiều chỉ số đang ở mức thấp, tài chính gia đình khá dễ tổn thương trước biến động.'),
    (0, 'Rủi ro cao', 'Sức khoẻ tài chính đang ở mức báo động, cần quan tâm ngay.'),
    (null, 'Chưa đủ dữ liệu', 'Thêm tài sản, khoản nợ và dòng tiền để Lorimel tính được điểm sức khoẻ tài chính.'),
    (-1, null, null)
  ) as words (least_score, label, description)
  where case p_available when 5 then p_score >= least_score when 0 then least_score is null else least_score = -1 end
  order by least_score desc nulls last limit 1
$$;

-- The health score of a household on a day: five pillars of 0 to 100, weighted over those that have a figure.
create function private.health(p_family uuid, p_date date, p_with_closed boolean default false) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_family public.families;
  v_assets numeric; v_liquid numeric; v_emergency numeric; v_debts numeric; v_burden numeric;
  v_groups int; v_spread numeric; v_rate numeric;
  v_stability numeric; v_liquidity numeric; v_resilience numeric; v_diversification numeric; v_savings numeric;
  v_overall int; v_available int;
  v_previous public.snapshots;
begin
  select * into v_family from public.families where id = p_family;
  select coalesce(sum(value), 0),
    coalesce(sum(value) filter (where liquidity = 'High' and not do_not_sell and category <> 'EmergencyFund'), 0),
    coalesce(sum(value) filter (where category = 'EmergencyFund'), 0)
  into v_assets, v_liquid, v_emergency
  from private.assets_on(p_family, p_date) where status = 'Active' or p_with_closed;
  -- Debts that buy a home, a business, learning or family help weigh half, dear ones up to twice.
  select coalesce(sum(balance), 0), coalesce(sum(balance
    * case when category in ('Mortgage', 'BusinessLoan', 'Education', 'FamilyLoan') then 0.5 else 1 end
    * least(greatest(coalesce(interest_rate, 10) / 10, 0.5), 2)), 0)
  into v_debts, v_burden
  from private.debts_on(p_family, p_date) where status = 'Active' or p_with_closed;
  select count(*), 1 / nullif(sum((value / total) ^ 2), 0) into v_groups, v_spread
  from (
    select sum(value) as value, sum(sum(value)) over () as total
    from private.assets_on(p_family, p_date) where value > 0 and (status = 'Active' or p_with_closed)
    group by case
      when category in ('Savings', 'EmergencyFund') then 'Cash'
      when category = 'WeddingGold' then 'Gold'
      when category in ('Stock', 'MutualFund', 'ETF') then 'Equity'
      when category in ('Bond', 'B2BLending') then 'FixedIncome'
      else category end
  ) as risk_groups;

  if v_assets > 0 then v_stability := 100 - v_burden / v_assets * 100; end if;
  if v_family.monthly_expense > 0 then
    v_liquidity := v_liquid / (12 * v_family.monthly_expense) * 100;
    v_resilience := v_emergency / (6 * v_family.monthly_expense) * 100;
  end if;
  v_diversification := (v_spread - 1) / 4 * 100;
  if v_family.monthly_income > 0 and v_family.monthly_expense is not null then
    v_rate := least(greatest((v_family.monthly_income - v_family.monthly_expense) / v_family.monthly_income * 100, -999), 100);
    v_savings := v_rate / 40 * 100;
  end if;
  v_stability := private.held(v_stability); v_liquidity := private.held(v_liquidity);
  v_resilience := private.held(v_resilience); v_diversification := private.held(v_diversification);
  v_savings := private.held(v_savings);

  select round(sum(score * weight) / sum(weight)), count(*) into v_overall, v_available
  from (values (v_stability, 24), (v_liquidity, 16), (v_resilience, 24), (v_diversification, 16), (v_savings, 20))
    as pillars (score, weight) where score is not null;
  select * into v_previous from public.snapshots
  where family_id = p_family and as_of < p_date and health_scoring_version = 3 and health_overall is not null
  order by as_of desc limit 1;

  return jsonb_build_object(
    'as_of', p_date, 'overall_score', v_overall, 'is_complete', v_available = 5, 'is_provisional', v_available between 1 and 4,
    'metrics_available', v_available, 'metrics_total', 5,
    'previous_score', v_previous.health_overall, 'previous_as_of', v_previous.as_of,
    'delta', v_overall - v_previous.health_overall,
    'sub_scores', jsonb_build_object(
      'stability', jsonb_build_object('score', v_stability, 'total_assets', v_assets, 'total_liabilities', v_debts),
      'liquidity', jsonb_build_object('score', v_liquidity, 'high_liquidity_assets', v_liquid, 'total_assets', v_assets),
      'resilience', jsonb_build_object('score', v_resilience, 'emergency_fund', v_emergency,
        'avg_monthly_expense', v_family.monthly_expense, 'months_with_expense_data', 0, 'target_months', 6,
        'expense_source', case when v_family.monthly_expense > 0 then 'declared' else 'none' end),
      'diversification', jsonb_build_object('score', v_diversification, 'distinct_categories', v_groups, 'target_categories', 5),
      'savings', jsonb_build_object('score', v_savings, 'savings_rate', v_rate, 'target_rate', 40)),
    'savings', jsonb_build_object('monthly_income', v_family.monthly_income, 'monthly_expense', v_family.monthly_expense,
      'savings_rate', v_rate))
    || private.health_words(v_overall, v_available);
end $$;

-- The score of the household's open assets and debts, for any member.
create function public.get_health_score(p_family uuid, p_as_of date) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if p_family is distinct from private.begin('read') then perform private.refuse('not_found'); end if;
  if p_as_of is null then perform private.refuse('date_required'); end if;
  return private.health(p_family, p_as_of);
end $$;

-- Whether a day lies in a year that is over everywhere.
create function private.past_year(p_date date) returns boolean
language sql stable set search_path = '' as $$
  select extract(year from p_date) < extract(year from private.earliest_today())
$$;

-- Fixes what the household has and owes at the end of a day. From then on nothing dated up to it changes.
create function public.close_month(p_family uuid, p_as_of date, p_values jsonb) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin('manage');
  v_closing uuid;
  v_health jsonb;
  v_assets numeric;
  v_debts numeric;
begin
  if p_family is null or p_as_of is null then perform private.refuse('close_missing'); end if;
  if p_family <> v_family then perform private.refuse('not_found'); end if;
  if p_as_of > private.latest_today() then perform private.refuse('close_future'); end if;
  if private.past_year(p_as_of) and exists (select from public.snapshots where family_id = v_family and as_of = p_as_of) then
    perform private.refuse('closed_year_locked');
  end if;

  if exists (select from jsonb_to_recordset(coalesce(p_values, '[]')) as typed (asset_id uuid, value numeric)
    where not exists (select from public.assets as asset
      where asset.id = typed.asset_id and asset.family_id = v_family and asset.status = 'Active')) then
    perform private.refuse('close_value_asset');
  end if;
  if exists (select from jsonb_to_recordset(coalesce(p_values, '[]')) as typed (value numeric) where round(value, 2) < 0) then
    perform private.refuse('asset_value_negative');
  end if;
  update public.assets as asset set current_value = typed.value
  from jsonb_to_recordset(coalesce(p_values, '[]')) as typed (asset_id uuid, value numeric) where asset.id = typed.asset_id;

  select coalesce(sum(value), 0) into v_assets from private.assets_on(v_family, p_as_of);
  select coalesce(sum(balance), 0) into v_debts from private.debts_on(v_family, p_as_of);
  v_health := private.health(v_family, p_as_of, true);
  insert into public.snapshots (family_id, as_of, total_assets, total_liabilities, net_worth, health_overall, health_stability,
    health_liquidity, health_resilience, health_diversification, health_savings, health_is_complete, health_scoring_version)
  values (v_family, p_as_of, v_assets, v_debts, v_assets - v_debts, (v_health ->> 'overall_score')::smallint,
    (v_health #>> '{sub_scores,stability,score}')::numeric, (v_health #>> '{sub_scores,liquidity,score}')::numeric,
    (v_health #>> '{sub_scores,resilience,score}')::numeric, (v_health #>> '{sub_scores,diversification,score}')::numeric,
    (v_health #>> '{sub_scores,savings,score}')::numeric, (v_health ->> 'is_complete')::boolean, 3)
  on conflict (family_id, as_of) do update set
    total_assets = excluded.total_assets, total_liabilities = excluded.total_liabilities, net_worth = excluded.net_worth,
    health_overall = excluded.health_overall, health_stability = excluded.health_stability,
    health_liquidity = excluded.health_liquidity, health_resilience = excluded.health_resilience,
    health_diversification = excluded.health_diversification, health_savings = excluded.health_savings,
    health_is_complete = excluded.health_is_complete, health_scoring_version = excluded.health_scoring_version
  returning id into v_closing;
  delete from public.asset_snapshots where snapshot_id = v_closing;
  insert into public.asset_snapshots (snapshot_id, asset_id, value, principal)
  select v_closing, id, value, principal from private.assets_on(v_family, p_as_of);
  return private.answered(v_closing);
end $$;

-- Opens a closing of this year again; assets and debts stay as they are.
create function public.delete_snapshot(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin('manage');
  v_as_of date;
begin
  select as_of into v_as_of from public.snapshots where id = p_id and family_id = v_family;
  if not found then perform private.refuse('not_found'); end if;
  if private.past_year(v_as_of) then perform private.refuse('closed_year_locked'); end if;
  delete from public.snapshots where id = p_id;
  perform private.log(v_family, 'delete', 'snapshots', jsonb_build_object('as_of', v_as_of));
end $$;

grant execute on function public.get_health_score(uuid, date), public.close_month(uuid, date, jsonb),
  public.delete_snapshot(uuid) to authenticated;
