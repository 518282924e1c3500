-- All that the wealth space holds of the caller's household, in one answer and of one moment: "pulse" says which changes are in
-- it. The row rules hold here as for the tables themselves. Of cash flows and movements of debts only those still to come.
create function public.household_lists(p_today date) returns json
language sql stable set search_path = '' as $$
  select json_build_object(
    'pulse', array(select json_build_object('id', id, 'wealth', wealth, 'lists', lists, 'entries', entries)
      from public.ledger_pulse),
    'families', array(select family from public.families as family),
    'members', array(select member from public.family_members as member order by created_at, id),
    'assets', array(select asset from public.assets as asset order by current_value desc, id),
    'contributors', array(select json_build_object('asset_id', asset_id, 'member_id', member_id)
      from public.asset_contributors order by place, member_id),
    'liabilities', array(select debt from (select *, (select max(date) from public.debt_payments
      where liability_id = liabilities.id and direction = 'Payment' and date <= p_today) as paid_on
      from public.liabilities) as debt order by created_at, id),
    'snapshots', array(select closing from public.snapshots as closing order by as_of),
    'cashflows', array(select json_build_object('asset_id', asset_id, 'type', type, 'amount', amount,
      'raised', raised, 'cost_basis_delta', cost_basis_delta, 'foreign_amount', foreign_amount)
      from public.cashflows where date > p_today and not happened),
    'debt_payments', array(select json_build_object('liability_id', liability_id, 'amount', amount, 'interest', interest,
      'direction', direction, 'borrowed', borrowed) from public.debt_payments where date > p_today and not happened),
    'goals', array(select goal from public.goals as goal order by created_at, id),
    'plans', array(select plan from public.retirement_plans as plan order by goal_id),
    'allocations', array(select share from public.goal_allocations as share order by created_at, asset_id),
    -- A picture is replaced under its old name.
    'photos', (select max(updated_at) from storage.objects where bucket_id = 'avatars'))
$$;

grant execute on function public.household_lists to authenticated;
