-- Budgets, funds and subscriptions: private to the person who made them.

-- Makes or edits a budget. Within a scope, one wallet or all, there is one total budget and each category stands in one.
create function public.hf_save_budget(p_category_id uuid default null, p_amount numeric default null, p_icon text default null,
  p_color text default null, p_note text default null, p_id uuid default null, p_wallet_id uuid default null,
  p_categories uuid[] default '{}', p_name text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_amount constant numeric := private.need_amount(p_amount);
  v_name constant text := nullif(btrim(p_name), '');
  v_categories constant uuid[] := array(
    select distinct id from unnest(case when coalesce(cardinality(p_categories), 0) = 0 then array[p_category_id]
      else p_categories end) as id where id is not null);
  v_total constant boolean := cardinality(v_categories) = 0;
  v_old public.hf_budgets;
  v_id uuid;
begin
  if p_id is not null then
    select * into v_old from public.hf_budgets where id = p_id and owner_id = v_user;
    if not found then perform private.refuse('budget_not_found'); end if;
  end if;
  if char_length(v_name) > 60 then perform private.refuse('budget_name_too_long'); end if;
  if v_name is null and cardinality(v_categories) > 1 then perform private.refuse('budget_name_required'); end if;
  if cardinality(v_categories) > 40 then perform private.refuse('budget_too_many'); end if;
  if char_length(p_note) > 300 then perform private.refuse('note_too_long'); end if;
  if (select count(*) from public.hf_categories where id = any (v_categories) and kind = 'expense'
      and (owner_id = v_user or owner_id is null and system_key <> 'invest')) <> cardinality(v_categories) then
    perform private.refuse('bad_category');
  end if;
  if p_wallet_id is distinct from v_old.wallet_id and p_wallet_id is not null and private.wallet_role(p_wallet_id) is null then
    perform private.refuse('bad_wallet');
  end if;
  if v_total and exists (select from public.hf_budgets
    where owner_id = v_user and is_total and wallet_id is not distinct from p_wallet_id and id is distinct from p_id) then
    perform private.refuse('budget_total_taken');
  end if;
  if exists (select from public.hf_budget_categories as place join public.hf_budgets as budget on budget.id = place.budget_id
    where place.category_id = any (v_categories) and budget.owner_id = v_user
      and budget.wallet_id is not distinct from p_wallet_id and budget.id is distinct from p_id) then
    perform private.refuse('budget_category_taken');
  end if;

  if p_id is null then
    insert into public.hf_budgets (owner_id, wallet_id, is_total, name, amount, icon, color, note)
    values (v_user, p_wallet_id, v_total, v_name, v_amount, nullif(p_icon, ''), nullif(p_color, ''), private.need_note(p_note))
    returning id into v_id;
  else
    update public.hf_budgets set
      wallet_id = p_wallet_id, is_total = v_total, name = v_name, amount = v_amount, note = private.need_note(p_note),
      icon = nullif(coalesce(p_icon, icon), ''), color = nullif(coalesce(p_color, color), '')
    where id = p_id returning id into v_id;
    delete from public.hf_budget_categories where budget_id = p_id;
  end if;
  insert into public.hf_budget_categories (budget_id, category_id) select v_id, id from unnest(v_categories) as id;
  perform private.name_only_category(array[v_id]);
  perform private.touch(null, v_user);
  perform private.answered(v_id);
end $$;

-- Removes a budget of the caller.
create function public.hf_delete_budget(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
begin
  delete from public.hf_budgets where id = p_id and owner_id = v_user;
  if not found then perform private.refuse('budget_not_found'); end if;
  perform private.touch(null, v_user);
end $$;

-- Makes or edits a fund. Its money is the balance of one wallet of the caller, which no other fund has.
create function public.hf_save_fund(p_id uuid, p_name text, p_wallet_id uuid, p_target numeric, p_due_on date default null,
  p_icon text default null, p_color text default null, p_exclude_from_total boolean default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_name constant text := btrim(coalesce(p_name, ''));
  v_target constant numeric := round(p_target, 2);
  v_old public.hf_funds;
  v_id uuid;
begin
  if p_id is not null then
    select * into v_old from public.hf_funds where id = p_id and owner_id = v_user;
    if not found then perform private.refuse('fund_not_found'); end if;
  end if;
  if v_name = '' then perform private.refuse('fund_name_required'); end if;
  if char_length(v_name) > 60 then perform private.refuse('fund_name_too_long'); end if;
  if (v_target > 0) is not true then perform private.refuse('fund_target_invalid'); end if;
  if p_wallet_id is null or p_wallet_id is distinct from v_old.wallet_id and not exists (select from public.hf_wallets
    where id = p_wallet_id and owner_id = v_user and kind <> 'credit_card' and archived_at is null) then
    perform private.refuse('fund_wallet_invalid');
  end if;
  if exists (select from public.hf_funds where wallet_id = p_wallet_id and id is distinct from p_id) then
    perform private.refuse('fund_wallet_taken');
  end if;

  if p_id is null then
    insert into public.hf_funds (owner_id, wallet_id, name, target_amount, due_on, icon, color)
    values (v_user, p_wallet_id, v_name, v_target, p_due_on, nullif(p_icon, ''), nullif(p_color, ''))
    returning id into v_id;
  else
    update public.hf_funds set
      wallet_id = p_wallet_id, name = v_name, target_amount = v_target, due_on = p_due_on,
      icon = nullif(coalesce(p_icon, icon), ''), color = nullif(coalesce(p_color, color), '')
    where id = p_id returning id into v_id;
  end if;
  update public.hf_wallets set exclude_from_total = p_exclude_from_total
  where id = p_wallet_id and owner_id = v_user and p_exclude_from_total is not null;
  perform private.touch_wallets(p_wallet_id);
  return private.answered(v_id);
end $$;

-- Removes a fund of the caller; its wallet and the money stay.
create function public.hf_delete_fund(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
begin
  delete from public.hf_funds where id = p_id and owner_id = v_user;
  if not found then perform private.refuse('fund_not_found'); end if;
  perform private.touch(null, v_user);
end $$;

-- Makes or edits a subscription. A price that counts from a date leaves the payments before it at their price; dated on or
-- before the first one, it corrects that one. Another date or cycle counts from the next payment on: those made so far keep
-- their dates and prices. Without a due date an edit keeps the stored one.
create function public.hf_save_subscription(p_id uuid, p_name text, p_amount numeric, p_cycle text,
  p_next_due date default null, p_category_id uuid default null, p_wallet_id uuid default null, p_note text default null,
  p_price_from date default null, p_icon text default null, p_color text default null, p_share_kind text default null,
  p_shared_with text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_old public.hf_subscriptions;
  v_name text;
  v_amount numeric;
  v_id uuid;
  v_since date;
begin
  if p_id is not null then
    select * into v_old from public.hf_subscriptions where id = p_id and owner_id = v_user;
    if not found then perform private.refuse('not_owner'); end if;
  end if;
  v_name := private.need_name(p_name);
  v_amount := private.need_amount(p_amount);
  if p_cycle is null or p_cycle not in ('monthly', 'yearly', 'quarterly', 'weekly') then
    perform private.refuse('bad_cycle');
  end if;
  p_next_due := coalesce(p_next_due, v_old.next_due);
  if p_next_due is null then perform private.refuse('due_required'); end if;
  if p_share_kind not in ('personal', 'family', 'shared') then perform private.refuse('bad_share_kind'); end if;
  if char_length(p_shared_with) > 200 then perform private.refuse('shared_with_too_long'); end if;
  if p_category_id is distinct from v_old.category_id and p_category_id is not null and not exists (
    select from public.hf_categories where id = p_category_id and kind = 'expense' and (owner_id is null or owner_id = v_user)) then
    perform private.refuse('bad_category');
  end if;
  if p_wallet_id is distinct from v_old.wallet_id and p_wallet_id is not null and private.wallet_role(p_wallet_id) is null then
    perform private.refuse('bad_wallet');
  end if;

  if p_id is null then
    insert into public.hf_subscriptions
      (owner_id, name, amount, cycle, next_due, category_id, wallet_id, note, icon, color, share_kind, shared_with)
    values (v_user, v_name, v_amount, p_cycle, p_next_due, p_category_id, p_wallet_id, private.need_note(p_note),
      nullif(p_icon, ''), nullif(p_color, ''), coalesce(p_share_kind, 'personal'), nullif(btrim(p_shared_with), ''))
    returning id into v_id;
    insert into public.hf_subscription_prices (subscription_id, amount, effective_from)
    values (v_id, v_amount, least(p_next_due, private.today()));
  else
    -- Dates by which nobody has paid yet are only corrected.
    if (p_next_due, p_cycle) <> (v_old.next_due, v_old.cycle) and v_old.next_due < private.today() then
      v_old.earlier := v_old.earlier || jsonb_build_object(
        'next_due', v_old.next_due, 'cycle', v_old.cycle, 'until', least(p_next_due, private.today()));
    end if;
    update public.hf_subscriptions set
      name = v_name, amount = v_amount, cycle = p_cycle, next_due = p_next_due, earlier = v_old.earlier,
      category_id = p_category_id, wallet_id = p_wallet_id, note = private.need_note(p_note),
      icon = nullif(coalesce(p_icon, icon), ''), color = nullif(coalesce(p_color, color), ''),
      share_kind = coalesce(p_share_kind, share_kind), shared_with = nullif(btrim(coalesce(p_shared_with, shared_with)), '')
    where id = p_id;
    if p_price_from is not null or p_cycle <> v_old.cycle then
      -- The prices of another cycle end where the present one began, and a changed one has none yet.
      select max(until) into v_since from jsonb_to_recordset(v_old.earlier) as schedule (cycle text, until date)
      where p_cycle <> v_old.cycle or cycle <> p_cycle;
      if p_cycle <> v_old.cycle then
        p_price_from := coalesce(v_since,
          (select min(effective_from) from public.hf_subscription_prices where subscription_id = p_id));
      end if;
      p_price_from := greatest(p_price_from, v_since);
      delete from public.hf_subscription_prices where subscription_id = p_id and effective_from >= p_price_from;
      insert into public.hf_subscription_prices (subscription_id, amount, effective_from)
      values (p_id, v_amount, p_price_from);
    end if;
  end if;
  perform private.touch(null, v_user);
  perform private.answered(v_id);
end $$;

-- Ends a subscription today, or lets it run on; the time between stays without payments.
create function public.hf_cancel_subscription(p_id uuid, p_cancelled boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
begin
  update public.hf_subscriptions set
    pauses = case when p_cancelled or cancelled_on is null then pauses
      else pauses || jsonb_build_object('from', cancelled_on, 'to', private.today()) end,
    cancelled_on = case when p_cancelled then coalesce(cancelled_on, private.today()) end
  where id = p_id and owner_id = v_user;
  if not found then perform private.refuse('not_owner'); end if;
  perform private.touch(null, v_user);
end $$;

-- Removes a subscription with its prices; entries stay.
create function public.hf_delete_subscription(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
begin
  delete from public.hf_subscriptions where id = p_id and owner_id = v_user;
  if not found then perform private.refuse('not_owner'); end if;
  perform private.touch(null, v_user);
end $$;

grant execute on function public.hf_save_budget, public.hf_delete_budget, public.hf_save_fund, public.hf_delete_fund,
  public.hf_save_subscription, public.hf_cancel_subscription, public.hf_delete_subscription
  to authenticated;
