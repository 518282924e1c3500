-- Categories and tags. They hold no amounts, so they work without a household and while a conversion is pending.

-- A category of the caller.
create function private.own_category(p_id uuid) returns public.hf_categories
language plpgsql stable security definer set search_path = '' as $$
declare
  v_category public.hf_categories;
begin
  select * into v_category from public.hf_categories where id = p_id and owner_id = auth.uid();
  if not found then perform private.refuse('not_category_owner'); end if;
  return v_category;
end $$;

-- Gives a person the starter categories, once: deleted ones do not come back.
create function public.hf_ensure_default_categories() returns integer
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
begin
  insert into public.hf_user_settings as settings (user_id, seeded_at) values (v_user, now())
  on conflict (user_id) do update set seeded_at = now() where settings.seeded_at is null;
  if not found then return private.answered(0); end if;

  with starter as (
    select gen_random_uuid() as id, place, split_part(entry, '/', 1) as key, nullif(split_part(entry, '/', 2), '') as parent
    from unnest(array['food', 'bills', 'transport', 'shopping', 'friends', 'entertainment', 'travel', 'health', 'gifts_family',
      'housing', 'pets', 'education', 'other_expense', 'coffee/food', 'groceries/food', 'restaurant/food', 'electricity/bills',
      'water/bills', 'internet/bills', 'phone_bill/bills', 'fuel/transport', 'parking/transport', 'ride_hailing/transport',
      'clothes/shopping', 'household/shopping', 'medicine/health', 'rent/housing', 'repairs/housing'])
      with ordinality as listed (entry, place)
  )
  insert into public.hf_categories (id, owner_id, kind, default_key, sort, parent_id)
  select starter.id, v_user, 'expense', starter.key, starter.place, parent.id
  from starter left join starter as parent on parent.key = starter.parent
  order by starter.place;
  perform private.touch(null, v_user);
  return private.answered(28);
end $$;

-- Makes or edits a category of the caller. Its kind never changes, and the tree keeps two levels.
create function public.hf_save_category(p_id uuid, p_kind text, p_name text, p_icon text default null,
  p_hidden boolean default null, p_color text default null, p_parent_id uuid default null, p_parent_set boolean default false) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
  v_old public.hf_categories;
  v_parent public.hf_categories;
  v_name text;
  v_id uuid;
begin
  if p_id is not null then
    v_old := private.own_category(p_id);
    if p_kind is distinct from v_old.kind then perform private.refuse('category_kind'); end if;
  end if;
  if p_id is null or btrim(coalesce(p_name, '')) <> '' then v_name := private.need_name(p_name); end if;
  if exists (select from public.hf_categories where owner_id = v_user and kind = p_kind and lower(name) = lower(v_name)
    and id is distinct from p_id) then
    perform private.refuse('category_duplicate');
  end if;

  if p_parent_set and p_parent_id is not null then
    if p_parent_id = p_id then perform private.refuse('category_parent_self'); end if;
    select * into v_parent from public.hf_categories where id = p_parent_id and owner_id = v_user;
    if not found then perform private.refuse('category_parent_owner'); end if;
    if v_parent.kind <> p_kind then perform private.refuse('category_parent_kind'); end if;
    if v_parent.parent_id is not null then perform private.refuse('category_parent_depth'); end if;
    if exists (select from public.hf_categories where parent_id = p_id) then
      perform private.refuse('category_has_children');
    end if;
  end if;

  if p_id is null then
    insert into public.hf_categories (owner_id, kind, name, icon, color, hidden, parent_id, sort)
    select v_user, p_kind, v_name, nullif(p_icon, ''), nullif(p_color, ''), coalesce(p_hidden, false), v_parent.id,
      coalesce(max(sort), 0) + 1
    from public.hf_categories where owner_id = v_user
    returning id into v_id;
  else
    update public.hf_categories set
      name = coalesce(v_name, name),
      icon = nullif(coalesce(p_icon, icon), ''),
      color = nullif(coalesce(p_color, color), ''),
      hidden = coalesce(p_hidden, hidden),
      parent_id = case when p_parent_set then v_parent.id else parent_id end
    where id = p_id returning id into v_id;
    if v_parent.id is not null then delete from public.hf_category_wallets where category_id = p_id; end if;
  end if;
  -- Others see it on the entries of shared wallets, of which a new one has none.
  perform private.touch(case when p_id is not null then private.my_family() end, v_user);
  return private.answered(jsonb_build_object('id', v_id));
end $$;

-- The wallets a top-level category is offered in; none given means all.
create function public.hf_set_category_wallets(p_category uuid, p_wallets uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
  v_category constant public.hf_categories := private.own_category(p_category);
begin
  if v_category.parent_id is not null then perform private.refuse('category_scope_child'); end if;
  if exists (select from unnest(p_wallets) as wallet where coalesce(private.wallet_role(wallet), 'view') = 'view') then
    perform private.refuse('category_scope_wallet');
  end if;
  delete from public.hf_category_wallets where category_id = p_category;
  insert into public.hf_category_wallets (category_id, wallet_id)
  select distinct p_category, wallet from unnest(p_wallets) as wallet;
  perform private.touch(null, v_user);
end $$;

-- How many entries carry each category: everybody's for own ones, the caller's for the app's.
create function public.hf_category_counts() returns table (category_id uuid, n bigint)
language sql stable security definer set search_path = '' as $$
  select category_id, count(*) from public.hf_transactions
  where category_id = any (array(select id from public.hf_categories where owner_id = auth.uid())) group by category_id
  union all
  select category_id, count(*) from public.hf_transactions
  where owner_id = auth.uid() and category_id = any (array(select id from public.hf_categories where owner_id is null))
  group by category_id
$$;

-- Takes a category out of every budget; a budget without any category left goes.
create function private.leave_budgets(p_category uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_budgets constant uuid[] := array(select budget_id from public.hf_budget_categories where category_id = p_category);
begin
  delete from public.hf_budget_categories where category_id = p_category;
  delete from public.hf_budgets as budget where id = any (v_budgets)
    and not exists (select from public.hf_budget_categories where budget_id = budget.id);
  perform private.name_only_category(v_budgets);
end $$;

-- A budget of one category also carries it itself, as the app reads it.
create function private.name_only_category(p_budgets uuid[]) returns void
language sql security definer set search_path = '' as $$
  update public.hf_budgets as budget set category_id = (
    select min(category_id::text)::uuid from public.hf_budget_categories where budget_id = budget.id having count(*) = 1)
  where id = any (p_budgets)
$$;

-- Moves everything of one category into another and deletes it. Money already in Wealth is not touched.
create function public.hf_merge_category(p_from uuid, p_into uuid) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
  v_from constant public.hf_categories := private.own_category(p_from);
  v_into public.hf_categories;
  v_budgets uuid[];
  v_moved integer;
begin
  select * into v_into from public.hf_categories where id = p_into and (owner_id = v_user or owner_id is null);
  if not found then perform private.refuse('not_category_owner'); end if;
  -- An adjustment says what its wallet held, which no other entry does.
  if v_into.id = v_from.id or v_into.kind <> v_from.kind
    or v_into.system_key in ('card_payment', 'card_charge', 'adjust_in', 'adjust_out') then
    perform private.refuse('category_kind');
  end if;

  update public.hf_transactions set category_id = p_into where category_id = p_from;
  get diagnostics v_moved = row_count;
  update public.hf_subscriptions set category_id = p_into where category_id = p_from;
  -- A newer file goes on where the former ones have gone.
  update public.hf_user_settings
  set import_categories = replace(import_categories::text, p_from::text, p_into::text)::jsonb where user_id = v_user;

  -- Each category stands in one budget of a scope: where the target has its place already, the source only leaves.
  if v_into.system_key is distinct from 'invest' then
    with moved as (
      update public.hf_budget_categories as place set category_id = p_into
      from public.hf_budgets as budget
      where place.category_id = p_from and budget.id = place.budget_id and not exists (
        select from public.hf_budget_categories as taken join public.hf_budgets as other on other.id = taken.budget_id
        where taken.category_id = p_into and other.owner_id = v_user and other.wallet_id is not distinct from budget.wallet_id)
      returning place.budget_id
    )
    select array_agg(budget_id) into v_budgets from moved;
    perform private.name_only_category(v_budgets);
  end if;
  perform private.leave_budgets(p_from);
  delete from public.hf_categories where id = p_from;
  perform private.touch(private.my_family(), v_user);
  return private.answered(v_moved);
end $$;

-- Removes a category that no entry carries.
create function public.hf_delete_category(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
begin
  perform private.own_category(p_id);
  if exists (select from public.hf_transactions where category_id = p_id) then
    perform private.refuse('category_has_txns');
  end if;
  perform private.leave_budgets(p_id);
  delete from public.hf_categories where id = p_id;
  perform private.touch(private.my_family(), v_user);
end $$;

-- Tags. Entries hold names, so a changed name changes on every entry that the caller recorded.

-- Puts a new name, or none, in the place of old ones on the caller's entries; returns how many entries changed.
create function private.rename_tags(p_old text[], p_new text) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  v_old constant text[] := array(select lower(name) from unnest(p_old) as name);
  v_changed integer;
begin
  update public.hf_transactions as entry set tags = renamed.tags
  from (
    select id, private.clean_tags(array(
      select case when lower(tag) = any (v_old) then p_new else tag end
      from unnest(tags) with ordinality as given (tag, place) order by place)) as tags
    from public.hf_transactions
    where owner_id = auth.uid() and exists (select from unnest(tags) as tag where lower(tag) = any (v_old))
  ) as renamed
  where entry.id = renamed.id and entry.owner_id = auth.uid() and entry.tags <> renamed.tags;
  get diagnostics v_changed = row_count;
  return v_changed;
end $$;

-- The name of a tag, when no other tag of the caller has it.
create function private.need_tag_name(p_name text, p_ids uuid[]) returns text
language plpgsql stable security definer set search_path = '' as $$
declare
  v_name constant text := private.need_name(p_name, 60, 'tag_name_empty');
begin
  if exists (select from public.hf_tags where owner_id = auth.uid() and lower(name) = lower(v_name) and id <> all (p_ids)) then
    perform private.refuse('tag_name_taken');
  end if;
  return v_name;
end $$;

-- Makes or edits a tag of the caller.
create function public.hf_save_tag(p_id uuid, p_name text, p_color text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
  v_old public.hf_tags;
  v_tag public.hf_tags;
begin
  if p_id is null then
    insert into public.hf_tags (owner_id, name, color) values (v_user, private.need_tag_name(p_name, '{}'), p_color)
    returning * into v_tag;
  else
    select * into v_old from public.hf_tags where id = p_id and owner_id = v_user;
    if not found then perform private.refuse('not_tag_owner'); end if;
    update public.hf_tags set name = private.need_tag_name(p_name, array[p_id]), color = coalesce(p_color, color)
    where id = p_id returning * into v_tag;
    if v_tag.name <> v_old.name and private.rename_tags(array[v_old.name], v_tag.name) > 0 then
      perform private.touch(private.my_family(), v_user);
    end if;
  end if;
  perform private.touch(null, v_user);
  return private.answered(jsonb_build_object('id', v_tag.id, 'name', v_tag.name, 'color', v_tag.color));
end $$;

-- Makes one tag of several; the first keeps its row.
create function public.hf_merge_tags(p_ids uuid[], p_name text, p_color text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
  v_old constant text[] := array(select name from public.hf_tags where id = any (p_ids) and owner_id = v_user);
  v_name text;
  v_moved integer;
begin
  p_ids := array_remove(p_ids, null);
  if cardinality(v_old) < 2 then perform private.refuse('tag_merge_need_two'); end if;
  if (select count(distinct id) from unnest(p_ids) as id) <> cardinality(v_old) then
    perform private.refuse('not_tag_owner');
  end if;
  v_name := private.need_tag_name(p_name, p_ids);
  delete from public.hf_tags where id = any (p_ids) and id <> p_ids[1];
  update public.hf_tags set name = v_name, color = coalesce(p_color, color) where id = p_ids[1];
  v_moved := private.rename_tags(v_old, v_name);
  perform private.touch(private.my_family(), v_user);
  return private.answered(jsonb_build_object('moved', v_moved));
end $$;

-- Removes a tag, and its name from the caller's entries.
create function public.hf_delete_tag(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.enter('spending');
  v_name text;
begin
  delete from public.hf_tags where id = p_id and owner_id = v_user returning name into v_name;
  if not found then perform private.refuse('not_tag_owner'); end if;
  perform private.rename_tags(array[v_name], null);
  perform private.touch(private.my_family(), v_user);
end $$;

-- How many of the caller's entries carry each tag.
create function public.hf_tag_counts() returns table (name text, n bigint)
language sql stable security definer set search_path = '' as $$
  select tag, count(*) from public.hf_transactions cross join unnest(tags) as tag
  where owner_id = auth.uid() group by tag
$$;

grant execute on function public.hf_ensure_default_categories, public.hf_save_category,
  public.hf_set_category_wallets, public.hf_category_counts, public.hf_merge_category, public.hf_delete_category,
  public.hf_save_tag, public.hf_merge_tags, public.hf_delete_tag, public.hf_tag_counts
  to authenticated;
