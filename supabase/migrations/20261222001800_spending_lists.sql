-- What stands beside the entries in the caller's ledger, in one answer and all of one moment: the version among the figures
-- names it. The row rules hold here as for the tables themselves.
create function public.hf_lists(p_today date) returns json
language sql stable set search_path = '' as $$
  select json_build_object(
    'figures', public.hf_wallet_figures(p_today),
    'wallets', (select json_agg(to_jsonb(wallet) - 'linked_at' order by created_at, id) from public.hf_wallets as wallet),
    'members', (select json_agg(member) from public.hf_wallet_members as member),
    'categories', (select json_agg(category order by sort, id) from public.hf_categories as category),
    'category_wallets', (select json_agg(place order by category_id, wallet_id) from public.hf_category_wallets as place),
    'tags', (select json_agg(json_build_object('id', id, 'name', name, 'color', color) order by name, id) from public.hf_tags),
    'funds', (select json_agg(json_build_object('id', id, 'wallet_id', wallet_id, 'name', name, 'target_amount', target_amount,
      'due_on', due_on, 'icon', icon, 'color', color) order by created_at, id) from public.hf_funds),
    'budgets', (select json_agg(json_build_object('id', id, 'category_id', category_id, 'amount', amount, 'wallet_id', wallet_id,
      'name', name, 'is_total', is_total, 'icon', icon, 'color', color, 'note', note, 'hf_budget_categories',
      (select coalesce(json_agg(json_build_object('category_id', place.category_id)), '[]')
        from public.hf_budget_categories as place where budget_id = budget.id)) order by created_at, id)
      from public.hf_budgets as budget),
    'currency', public.hf_currency_status(),
    'settings', (select json_build_object('payday', payday, 'include_in_wealth', include_in_wealth)
      from public.hf_user_settings))
$$;

grant execute on function public.hf_lists to authenticated;
