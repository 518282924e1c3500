-- Spending: what every path to an entry shares. Entries are tied to wealth rows here and, on cards, in card_wallets.sql.
--
-- For the functions that record in Wealth:
--   begin_spending()                  after begin_wealth(), when money goes into a wallet: refuses while a conversion is pending
--   book_card_entry(movement, fresh)  after a movement was added or changed: keeps its entry on the card wallet that shows
--                                     the debt, does nothing without one. fresh = it is new, or carried no principal before
--   drop_wealth_entry(flow, movement) before a withdrawal or a movement is deleted: takes its entry away
--   left_to_managers(entry)           whether they delete in Wealth what is tied to it

-- The currency a person's spending is still kept in while their household, or one they may join, counts in another; null
-- when both agree.
create function private.pending_currency(p_user uuid, p_family uuid default null) returns text
language sql stable security definer set search_path = '' as $$
  select settings.data_currency
  from public.hf_user_settings as settings
  join public.families as family
    on family.id = coalesce(p_family, (select family_id from public.family_members where user_id = p_user))
  where settings.user_id = p_user and settings.data_currency <> family.base_currency
    and (exists (select from public.hf_wallets where owner_id = p_user)
      or exists (select from public.hf_budgets where owner_id = p_user)
      or exists (select from public.hf_funds where owner_id = p_user)
      or exists (select from public.hf_subscriptions where owner_id = p_user))
$$;

-- Signed in, locked, in a household, and with a ledger in the household's currency.
create function private.begin_spending() returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_user uuid := private.enter('spending');
  v_family uuid := private.my_family();
begin
  if v_family is null then perform private.refuse('no_family'); end if;
  if private.pending_currency(v_user) is not null then perform private.refuse('hf_currency_pending'); end if;
  insert into public.hf_user_settings as settings (user_id, data_currency)
  select v_user, base_currency from public.families where id = v_family
  on conflict (user_id) do update set data_currency = excluded.data_currency
    where settings.data_currency is distinct from excluded.data_currency;
  return v_user;
end $$;

-- One of the app's own categories.
create function private.system_cat(p_key text) returns uuid
language plpgsql stable security definer set search_path = '' as $$
declare
  v_id uuid;
begin
  select id into v_id from public.hf_categories where system_key = p_key;
  if not found then perform private.refuse('system_category_missing'); end if;
  return v_id;
end $$;

-- What the entries of a wallet, dated up to a day, did to its balance.
create function private.wallet_net(p_wallet uuid, p_until date default 'infinity') returns numeric
language sql stable security definer set search_path = '' as $$
  select coalesce(sum(case when wallet_id = p_wallet and kind <> 'income' then -amount else amount end), 0)
  from public.hf_transactions
  where (wallet_id = p_wallet or to_wallet_id = p_wallet)
    and (occurred_on <= p_until or happened and p_until >= (select private.today()))
$$;

-- A wallet of the caller.
create function private.own_wallet(p_id uuid) returns public.hf_wallets
language plpgsql stable security definer set search_path = '' as $$
declare
  v_wallet public.hf_wallets;
begin
  select * into v_wallet from public.hf_wallets where id = p_id and owner_id = auth.uid();
  if not found then perform private.refuse('not_wallet_owner'); end if;
  return v_wallet;
end $$;

-- A free note without outer spaces, null when blank. Longer ones would weigh on the lists of everybody who sees them.
create function private.need_note(p_note text) returns text
language plpgsql immutable security definer set search_path = '' as $$
begin
  if char_length(p_note) > 1000 then raise exception using errcode = '23514', message = 'note too long'; end if;
  return nullif(btrim(p_note, E' \t\r\n'), '');
end $$;

-- Tag names as an entry keeps them: no blanks, each name once whatever its case, in the order given.
create function private.clean_tags(p_tags text[]) returns text[]
language sql immutable security definer set search_path = '' as $$
  select coalesce(array_agg(name order by place), '{}')
  from (select distinct on (lower(tag)) tag as name, place
    from unnest(p_tags) with ordinality as given (typed, place), normalize(btrim(typed)) as tag
    where tag <> '' order by lower(tag), place) as kept
$$;

-- Makes the caller's tags of these names that there are not yet. Without a colour they show the one that goes with their name.
create function private.make_tags(p_tags text[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.hf_tags (owner_id, name, color)
  select auth.uid(), name, '' from unnest(private.clean_tags(p_tags)) as name where char_length(name) <= 60
  on conflict (owner_id, lower(name)) do nothing;
  if found then perform private.touch(null, auth.uid()); end if;
end $$;

-- Tells the caller's devices, and the household's when one of the wallets is shared.
create function private.touch_wallets(variadic p_wallets uuid[]) returns void
language sql security definer set search_path = '' as $$
  select private.touch(case when exists (select from public.hf_wallets where id = any (p_wallets) and shared)
    then private.my_family() end, auth.uid())
$$;

-- Ties between entries and wealth rows. The triggers of the ledger do the figures and guard closed books.

-- The cash flow behind an entry: made, changed, moved to another asset or, without one, taken out with its effect.
-- It keeps its id while the asset stays, and is as old as the entry, also once a corrected day makes that older or younger, so
-- that it does not change what somebody has said since; corrected to what the asset was bought for, it is made anew and comes
-- into the first value. Who has recorded the same money in Wealth already means that cash flow.
-- Without a foreign amount the one that it has stays, too; 0 takes back what somebody has said, and the rate so far counts.
create function private.tie_asset(p_flow uuid, p_asset uuid default null, p_entry public.hf_transactions default null,
  p_foreign_amount numeric default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_flow public.cashflows;
begin
  select * into v_flow from public.cashflows where id = p_flow;
  if v_flow.id is null and p_asset is null then return null; end if;
  if v_flow.foreign_follows or v_flow.foreign_amount is null then p_foreign_amount := nullif(p_foreign_amount, 0); end if;
  if (v_flow.asset_id, v_flow.amount, v_flow.date, v_flow.foreign_amount)
      is distinct from (p_asset, p_entry.amount, p_entry.occurred_on, coalesce(p_foreign_amount, v_flow.foreign_amount))
    and private.my_role() = 'viewer' then
    perform private.refuse('wealth_no_write');
  end if;

  if v_flow.asset_id = p_asset and p_foreign_amount is distinct from 0
    and private.invested_at(p_asset, p_entry.amount, p_entry.occurred_on, v_flow.created_at) = v_flow.created_at then
    update public.cashflows set amount = p_entry.amount, date = p_entry.occurred_on, note = p_entry.note,
      foreign_amount = coalesce(p_foreign_amount, foreign_amount),
      foreign_follows = foreign_follows and p_foreign_amount is null,
      created_at = case when private.comes_early(v_flow, p_entry.occurred_on)
          or date <> p_entry.occurred_on and exists (select from public.hf_transactions
            where (asset_cashflow_id, created_at) = (p_flow, v_flow.created_at))
        then private.invested_at(p_asset, p_entry.amount, p_entry.occurred_on, p_entry.created_at, p_flow)
        else created_at end
    where id = p_flow;
    return p_flow;
  end if;
  delete from public.cashflows where id = p_flow;
  if p_asset is null then
    perform private.log(private.my_family(), 'delete', 'cashflows',
      jsonb_build_object('amount', v_flow.amount, 'date', v_flow.date));
    return null;
  end if;
  select * into v_flow from public.cashflows as flow
  where asset_id = p_asset and type = 'In' and kind = 'Normal' and (amount, date) = (p_entry.amount, p_entry.occurred_on)
    and not is_opening and began is null and liability_id is null
    and created_by = auth.uid() and coalesce(contributor_id = private.my_member(), true)
    and private.invested_at(p_asset, amount, date, created_at) = created_at
    and not exists (select from public.hf_transactions where asset_cashflow_id = flow.id)
  order by created_at limit 1;
  if found then
    p_entry.note := coalesce(p_entry.note, v_flow.note);
    return private.tie_asset(v_flow.id, p_asset, p_entry, p_foreign_amount);
  end if;
  insert into public.cashflows (asset_id, type, amount, foreign_amount, date, note, contributor_id, created_at)
  values (p_asset, 'In', p_entry.amount, p_foreign_amount, p_entry.occurred_on, p_entry.note, private.my_member(),
    private.invested_at(p_asset, p_entry.amount, p_entry.occurred_on, p_entry.created_at))
  returning * into v_flow;
  return v_flow.id;
end $$;

-- What an entry does to the debt of a card that it touches.
create function private.card_direction(p_entry public.hf_transactions, p_card uuid) returns text
language sql immutable set search_path = '' as $$
  select case when p_entry.kind = 'income' or p_entry.to_wallet_id = p_card then 'Payment' else 'Charge' end
$$;

-- The movement behind an entry, in the same way. What it adds to a loan is money lent.
create function private.tie_debt(p_movement uuid, p_debt uuid default null, p_entry public.hf_transactions default null,
  p_direction text default null, p_interest numeric default 0, p_was_owed boolean default false) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_movement public.debt_payments;
begin
  select * into v_movement from public.debt_payments where id = p_movement;
  if v_movement.id is null and p_debt is null then return null; end if;
  if (v_movement.liability_id, v_movement.direction, v_movement.amount, v_movement.interest, v_movement.date)
      is distinct from (p_debt, p_direction, p_entry.amount, p_interest, p_entry.occurred_on)
    and private.my_role() = 'viewer' then
    perform private.refuse('hf_debt_no_write');
  end if;
  -- The household sees what a card owes, not what somebody buys with one of their own.
  if exists (select from public.hf_wallets
    where id in (p_entry.wallet_id, p_entry.to_wallet_id) and liability_id = p_debt and not shared) then
    p_entry.note := null;
  end if;

  if v_movement.liability_id = p_debt then
    update public.debt_payments
    set direction = p_direction, borrowed = borrowed or direction <> p_direction,
      amount = p_entry.amount, interest = p_interest, date = p_entry.occurred_on, note = p_entry.note,
      created_at = case
        when private.comes_early(v_movement, p_entry.occurred_on)
          or date <> p_entry.occurred_on and exists (select from public.hf_wallets where liability_id = p_debt)
          then private.recorded_for(p_debt, p_entry)
        when date <> p_entry.occurred_on and exists (select from public.hf_transactions
          where (debt_payment_id, created_at) = (p_movement, v_movement.created_at)) then p_entry.created_at
        else created_at end
    where id = p_movement;
    return p_movement;
  end if;
  delete from public.debt_payments where id = p_movement;
  if p_debt is null then
    perform private.log(private.my_family(), 'delete', 'debt_payments',
      jsonb_build_object('amount', v_movement.amount, 'date', v_movement.date));
    return null;
  end if;
  insert into public.debt_payments
    (liability_id, direction, amount, interest, borrowed, date, note, contributor_id, created_at, owed_before)
  values (p_debt, p_direction, p_entry.amount, p_interest, true, p_entry.occurred_on, p_entry.note, private.my_member(),
    private.recorded_for(p_debt, p_entry), case when p_was_owed then 0 end)
  returning * into v_movement;
  return v_movement.id;
end $$;

-- A movement recorded in Wealth on a linked card stands in the card's wallet too, without its interest.
create function private.book_card_entry(p_movement uuid, p_fresh boolean default true) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_movement public.debt_payments;
  v_wallet public.hf_wallets;
begin
  select * into strict v_movement from public.debt_payments where id = p_movement;
  select * into v_wallet from public.hf_wallets where liability_id = v_movement.liability_id;
  if not found then return; end if;

  if v_movement.amount = v_movement.interest then
    delete from public.hf_transactions where debt_payment_id = p_movement;
  else
    update public.hf_transactions
    set amount = v_movement.amount - v_movement.interest, occurred_on = v_movement.date, note = v_movement.note
    where debt_payment_id = p_movement;
    if not found and p_fresh then
      insert into public.hf_transactions
        (owner_id, kind, amount, wallet_id, category_id, note, occurred_on, debt_payment_id, from_wealth)
      select v_wallet.owner_id, kind, v_movement.amount - v_movement.interest, v_wallet.id,
        private.system_cat(category), v_movement.note, v_movement.date, p_movement, true
      from (values ('Charge', 'expense', 'card_charge'), ('Payment', 'income', 'card_payment'))
        as booked (direction, kind, category)
      where direction = v_movement.direction;
    end if;
  end if;
end $$;

-- The entry of a withdrawal or of a card movement goes with what was recorded in Wealth.
create function private.drop_wealth_entry(p_flow uuid, p_movement uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_entry public.hf_transactions;
begin
  delete from public.hf_transactions
  where from_wealth and (asset_cashflow_id = p_flow or debt_payment_id = p_movement) returning * into v_entry;
  perform private.explain_gaps(v_entry);
end $$;

-- Whoever may by now only look at Wealth changes nothing there that their entries are tied to: managers delete it for them. An
-- entry that was recorded in Spending stays in its wallet.
create function private.left_to_managers(p_entry public.hf_transactions) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.my_role() in ('owner', 'full')
    and exists (select from public.family_members where user_id = p_entry.owner_id and family_role = 'viewer')
$$;
