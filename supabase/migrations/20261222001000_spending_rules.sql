-- Spending: what every path to an entry shares. Entries are tied to wealth rows here and nowhere else.
--
-- For the functions that record in Wealth:
--   begin_spending()                  after begin(), when money goes into a wallet: refuses while a conversion is pending
--   book_card_entry(movement, fresh)  after a movement was added or changed: keeps its entry on the card wallet that shows
--                                     the debt, does nothing without one. fresh = it is new, or carried no principal before
--   drop_wealth_entry(flow, movement) before a withdrawal or a movement is deleted: takes its entry away
--   left_to_managers(entry)           whether they delete in Wealth what is tied to it

-- The currency a person's spending is still kept in while their household counts in another, null when both agree.
create function private.pending_currency(p_user uuid) returns text
language sql stable security definer set search_path = '' as $$
  select settings.data_currency
  from public.hf_user_settings as settings
  join public.family_members as member on member.user_id = settings.user_id
  join public.families as family on family.id = member.family_id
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
-- It keeps its id while the asset stays, and is as old as the entry, so that it does not change what somebody has said since.
create function private.tie_asset(p_flow uuid, p_asset uuid default null, p_amount numeric default null,
  p_date date default null, p_note text default null, p_recorded timestamptz default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_flow public.cashflows;
begin
  select * into v_flow from public.cashflows where id = p_flow;
  if v_flow.id is null and p_asset is null then return null; end if;
  if (v_flow.asset_id, v_flow.amount, v_flow.date) is distinct from (p_asset, p_amount, p_date)
    and private.my_role() = 'viewer' then
    perform private.refuse('wealth_no_write');
  end if;

  if v_flow.asset_id = p_asset then
    update public.cashflows set amount = p_amount, date = p_date, note = p_note,
      created_at = case when private.comes_early(v_flow, p_date) then p_recorded else created_at end
    where id = p_flow;
    return p_flow;
  end if;
  delete from public.cashflows where id = p_flow;
  if p_asset is null then
    perform private.log(private.my_family(), 'delete', 'cashflows',
      jsonb_build_object('amount', v_flow.amount, 'date', v_flow.date));
    return null;
  end if;
  insert into public.cashflows (asset_id, type, amount, date, note, contributor_id, created_at)
  values (p_asset, 'In', p_amount, p_date, p_note, private.my_member(), coalesce(p_recorded, now())) returning * into v_flow;
  return v_flow.id;
end $$;

-- When the movement of an entry was recorded: with the entry, so that it does not change a balance which somebody has said
-- since. A balance that a card wallet gave follows each entry that comes onto the card or leaves it.
create function private.recorded_for(p_debt uuid, p_entry_at timestamptz) returns timestamptz
language sql stable security definer set search_path = '' as $$
  select case when exists (select from public.liabilities where id = p_debt and revalued_by_card) then now()
    else coalesce(p_entry_at, now()) end
$$;

-- The note of an entry as its movement has it: the household sees what a card owes, not what somebody buys with one of their
-- own.
create function private.told_note(p_note text, p_debt uuid, variadic p_wallets uuid[]) returns text
language sql stable security definer set search_path = '' as $$
  select case when not exists (select from public.hf_wallets
    where id = any (p_wallets) and liability_id = p_debt and not shared) then p_note end
$$;

-- The movement behind an entry, in the same way. What it adds to a loan is money lent.
create function private.tie_debt(p_movement uuid, p_debt uuid default null, p_direction text default null,
  p_amount numeric default null, p_interest numeric default 0, p_date date default null, p_note text default null,
  p_recorded timestamptz default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_movement public.debt_payments;
begin
  select * into v_movement from public.debt_payments where id = p_movement;
  if v_movement.id is null and p_debt is null then return null; end if;
  if (v_movement.liability_id, v_movement.direction, v_movement.amount, v_movement.interest, v_movement.date)
      is distinct from (p_debt, p_direction, p_amount, p_interest, p_date)
    and private.my_role() = 'viewer' then
    perform private.refuse('hf_debt_no_write');
  end if;

  if v_movement.liability_id = p_debt then
    update public.debt_payments
    set direction = p_direction, borrowed = borrowed or direction <> p_direction,
      amount = p_amount, interest = p_interest, date = p_date, note = p_note,
      created_at = case when private.comes_early(v_movement, p_date) then private.recorded_for(p_debt, p_recorded)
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
    (liability_id, direction, amount, interest, borrowed, date, note, contributor_id, created_at)
  values (p_debt, p_direction, p_amount, p_interest, true, p_date, p_note, private.my_member(),
    private.recorded_for(p_debt, p_recorded))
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

-- Card wallets that show a debt

-- What an entry does to the debt of a card that it touches.
create function private.card_direction(p_entry public.hf_transactions, p_card uuid) returns text
language sql immutable set search_path = '' as $$
  select case when p_entry.kind = 'income' or p_entry.to_wallet_id = p_card then 'Payment' else 'Charge' end
$$;

-- Notes come with the card that is shared, and go when it no longer is.
create function private.share_card_notes() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.debt_payments as movement set note = case when new.shared then entry.note end
  from public.hf_transactions as entry
  where entry.debt_payment_id = movement.id and not entry.from_wealth and movement.liability_id = new.liability_id
    and new.id in (entry.wallet_id, entry.to_wallet_id);
  return null;
end $$;

create trigger share_notes after update of shared on public.hf_wallets
  for each row when (old.shared <> new.shared and new.liability_id is not null) execute function private.share_card_notes();

-- From now on the wallet shows the debt. With p_keep 'wallet' the debt takes over what the wallet owes today.
create function private.link_card(p_wallet uuid, p_debt uuid, p_keep text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_today constant date := private.today();
  v_owed numeric;
  v_entry public.hf_transactions;
  v_direction text;
  v_booked uuid;
begin
  select -opening_balance - private.wallet_net(id, v_today) into v_owed from public.hf_wallets where id = p_wallet;
  if v_owed < 0 then perform private.refuse('hf_card_positive'); end if;
  if p_keep = 'wallet' then
    v_owed := v_owed + private.balance_ahead(p_debt);
    if v_owed < 0 then perform private.refuse('debt_scheduled'); end if;
    update public.liabilities
    set current_balance = v_owed, revalued_at = now(), revalued_on = private.debt_known_until(id), revalued_by_card = true
    where id = p_debt;
  end if;

  update public.hf_wallets set liability_id = p_debt, linked_at = now() where id = p_wallet;

  -- Entries that lie ahead move the debt as if they were recorded now, charges first: no payment may come too early.
  for v_entry in
    select * from public.hf_transactions as entry
    where (wallet_id = p_wallet or to_wallet_id = p_wallet) and occurred_on > v_today and not happened
    order by private.card_direction(entry, p_wallet), occurred_on, created_at
  loop
    if exists (select from public.hf_wallets where id in (v_entry.wallet_id, v_entry.to_wallet_id) and id <> p_wallet
      and liability_id is not null) then
      perform private.refuse('hf_card_to_card');
    end if;
    v_direction := private.card_direction(v_entry, p_wallet);
    v_entry.from_wealth := v_entry.category_id is not distinct from
      private.system_cat(case v_direction when 'Charge' then 'card_charge' else 'card_payment' end);
    -- What stayed on the debt from when the two were linked before is not booked again.
    select id into v_booked from public.debt_payments as movement
    where (liability_id, direction, date, amount - interest) = (p_debt, v_direction, v_entry.occurred_on, v_entry.amount)
      and coalesce(note, v_entry.note) is not distinct from v_entry.note
      and (v_entry.from_wealth or cashflow_id is null)
      and not exists (select from public.hf_transactions where debt_payment_id = movement.id)
    order by created_at limit 1;
    if not found then
      v_entry.from_wealth := false;
      v_booked := private.tie_debt(v_entry.debt_payment_id, p_debt, v_direction, v_entry.amount, 0, v_entry.occurred_on,
        private.told_note(v_entry.note, p_debt, p_wallet), v_entry.created_at);
    end if;
    update public.hf_transactions set debt_payment_id = v_booked, from_wealth = v_entry.from_wealth where id = v_entry.id;
  end loop;
end $$;

-- Somebody said what a wallet held at the end of a day: from then on it does, whatever changes or goes of the time before. An
-- adjustment stands for that, an entry like others. This table has those that are none: nothing was missing, or all of it has been
-- explained. One without a category leaves it to the opening balance to make up for what was before, as long as no earlier day
-- was said, and its amount tells by how much. A column that entries get comes here, too.
create table private.explained_gaps (
  like public.hf_transactions including defaults, primary key (id),
  foreign key (wallet_id) references public.hf_wallets on delete cascade
);
create index on private.explained_gaps (wallet_id);
alter table private.explained_gaps enable row level security;

-- The adjustments that stand for what somebody said a wallet held, for some day or a later one, since an entry was recorded:
-- they make up for whatever becomes of the entry.
create function private.gaps_since(p_wallet uuid, p_recorded timestamptz, p_day date) returns setof public.hf_transactions
language sql stable security definer set search_path = '' as $$
  select * from public.hf_transactions
  where wallet_id = p_wallet and created_at > p_recorded and occurred_on >= p_day and debt_payment_id is null
    and category_id in (private.system_cat('adjust_in'), private.system_cat('adjust_out'))
  union all
  select * from private.explained_gaps where wallet_id = p_wallet and created_at > p_recorded and occurred_on >= p_day
$$;

-- Whether what a wallet holds now depends on an entry.
create function private.counts_in(p_wallet uuid, p_entry public.hf_transactions) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(p_wallet in (p_entry.wallet_id, p_entry.to_wallet_id), false)
    and not exists (select from private.gaps_since(p_wallet, p_entry.created_at, p_entry.occurred_on))
$$;

-- The debt of a linked card that follows an entry of some day: not one that contains it since before the link, nor one whose
-- wallet was reconciled since.
create function private.card_of(p_wallet public.hf_wallets, p_old public.hf_transactions, p_followed uuid, p_day date)
returns uuid
language sql stable security definer set search_path = '' as $$
  select p_wallet.liability_id
  where p_wallet.liability_id is not null
    and (p_followed = p_wallet.liability_id or not private.counts_in(p_wallet.id, p_old))
    and not exists (select from private.gaps_since(p_wallet.id, p_old.created_at, p_day))
$$;

-- A purchase from before the link has no movement of its own, yet the debt contains it: it leaves the card with its amount.
-- That of a later one was deleted in Wealth.
create function private.leave_card(p_entry public.hf_transactions, p_wallet uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_debt constant uuid := (select liability_id from public.hf_wallets where id = p_wallet and linked_at >= p_entry.created_at);
  v_movement uuid;
begin
  if v_debt is null or not private.counts_in(p_wallet, p_entry) or exists (select from public.debt_payments
    where id = p_entry.debt_payment_id and liability_id = v_debt) then return; end if;
  if private.my_role() = 'viewer' then perform private.refuse('hf_debt_no_write'); end if;
  perform set_config('ledger.bulk', 'on', true);
  insert into public.debt_payments (liability_id, direction, amount, date, created_at)
  values (v_debt, private.card_direction(p_entry, p_wallet), p_entry.amount, p_entry.occurred_on,
    private.recorded_for(v_debt, p_entry.created_at))
  returning id into v_movement;
  perform set_config('ledger.bulk', 'off', true);
  delete from public.debt_payments where id = v_movement;
end $$;

-- The wallet stands on its own again, with the balance it showed. The debt stays, and its movements, but for those of
-- entries still to come: from now on they are the wallet's alone.
create function private.unlink_card(p_wallet uuid, p_debt_stays boolean default true) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_wallet public.hf_wallets;
  v_ahead uuid[];     -- movements of entries still to come
  v_change numeric;   -- what they do to the debt
begin
  select * into v_wallet from public.hf_wallets where id = p_wallet and liability_id is not null;
  if not found then return; end if;
  update public.hf_wallets set liability_id = null, opening_balance =
    (select balance from public.hf_wallet_balances where wallet_id = p_wallet) - private.wallet_net(p_wallet)
  where id = p_wallet;
  select array_agg(movement.id), sum(private.debt_effect(movement)) into v_ahead, v_change
  from public.debt_payments as movement join public.hf_transactions as entry on entry.debt_payment_id = movement.id
  where movement.liability_id = v_wallet.liability_id and movement.date > private.today() and not movement.happened
    and p_wallet in (entry.wallet_id, entry.to_wallet_id) and not entry.from_wealth;
  -- The household reads the notes of a shared card in its wallet: left here, they would outlast the sharing.
  update public.debt_payments as movement set note = null from public.hf_transactions as entry
  where p_debt_stays and entry.debt_payment_id = movement.id and not entry.from_wealth and movement.note is not null
    and movement.liability_id = v_wallet.liability_id and p_wallet in (entry.wallet_id, entry.to_wallet_id);
  update public.hf_transactions set debt_payment_id = null, from_wealth = false
  where (wallet_id = p_wallet or to_wallet_id = p_wallet)
    and debt_payment_id in (select id from public.debt_payments where liability_id = v_wallet.liability_id);
  if p_debt_stays then
    -- They stay where a repayment that is scheduled in Wealth needs them.
    update public.liabilities set current_balance = current_balance - v_change
    where id = v_wallet.liability_id and current_balance >= v_change;
    if found then
      perform set_config('ledger.bulk', 'on', true);
      delete from public.debt_payments where id = any (v_ahead);
      perform set_config('ledger.bulk', 'off', true);
    end if;
  end if;
  perform private.touch(private.my_family(), v_wallet.owner_id);
end $$;

-- Leaving

-- The category of a person that another's counts as in their sums: of the same starter key or name, else as its parent.
create function private.alike_category(p_category uuid, p_owner uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select own.id
  from public.hf_categories as category
  join public.hf_categories as wanted on wanted.id in (category.id, category.parent_id)
  join public.hf_categories as own on own.owner_id = p_owner and own.kind = wanted.kind
    and (own.default_key = wanted.default_key or lower(own.name) = lower(wanted.name))
  where category.id = p_category
  order by wanted.id = category.id desc, own.default_key = wanted.default_key desc nulls last, own.sort, own.id
  limit 1
$$;

-- What a ledger was tied to in a household that its owner left, for the day they come back.
create table private.former_ties (
  entry_id uuid not null references public.hf_transactions on delete cascade,
  family_id uuid not null references public.families on delete cascade,
  category_id uuid,
  goal_id uuid references public.goals on delete set null,
  asset_cashflow_id uuid references public.cashflows on delete set null,
  debt_payment_id uuid references public.debt_payments on delete set null,
  from_wealth boolean not null
);
create index on private.former_ties (entry_id);
create index on private.former_ties (family_id);
create index on private.former_ties (goal_id);
create index on private.former_ties (asset_cashflow_id);
create index on private.former_ties (debt_payment_id);
alter table private.former_ties enable row level security;

-- The debts that their cards showed.
create table private.former_cards (
  wallet_id uuid references public.hf_wallets on delete cascade,
  liability_id uuid references public.liabilities on delete cascade,
  primary key (wallet_id, liability_id)
);
create index on private.former_cards (liability_id);
alter table private.former_cards enable row level security;

-- A person's ledger without any thread to Wealth or to other people's wallets. Nobody's balance changes.
create function private.part_ledger(p_user uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_wallets constant uuid[] := array(select id from public.hf_wallets where owner_id = p_user);
  v_categories constant uuid[] := array(select id from public.hf_categories where owner_id = p_user);
begin
  insert into private.former_cards (wallet_id, liability_id)
  select id, liability_id from public.hf_wallets where owner_id = p_user and liability_id is not null
  on conflict do nothing;
  insert into private.former_ties (entry_id, family_id, category_id, goal_id, asset_cashflow_id, debt_payment_id, from_wealth)
  select entry.id, family_id, category_id, goal_id, asset_cashflow_id, debt_payment_id, from_wealth
  from public.hf_transactions as entry join public.family_members on user_id = p_user
  where wallet_id = any (v_wallets) and num_nonnulls(goal_id, asset_cashflow_id, debt_payment_id) > 0;
  perform private.unlink_card(id) from public.hf_wallets where owner_id = p_user and liability_id is not null;

  -- A transfer across becomes an entry on either side, and stays neither income nor spending. On somebody else's linked
  -- card the entry keeps the movement that the card shows.
  with crossing as materialized (
    select entry.*, source.liability_id as source_debt, target.owner_id as target_owner, target.liability_id as target_debt
    from public.hf_transactions as entry
    join public.hf_wallets as source on source.id = entry.wallet_id
    join public.hf_wallets as target on target.id = entry.to_wallet_id
    where (entry.wallet_id = any (v_wallets) or entry.to_wallet_id = any (v_wallets)) and source.owner_id <> target.owner_id
  ), sources as (
    update public.hf_transactions as entry
    set kind = 'expense', category_id = private.system_cat('other_transfer'), to_wallet_id = null, in_wealth = false,
      parted = true, debt_payment_id = case when source_debt is not null then entry.debt_payment_id end
    from crossing where crossing.id = entry.id
    returning entry.id
  )
  insert into public.hf_transactions
    (owner_id, kind, amount, wallet_id, category_id, note, tags, occurred_on, happened, location, in_wealth, parted, inherited,
      debt_payment_id, created_at)
  select target_owner, 'income', amount, to_wallet_id, private.system_cat('other_income'), note, tags, occurred_on, happened, location,
    false, true, inherited or owner_id <> target_owner, case when target_debt is not null then debt_payment_id end, created_at
  from crossing join sources using (id);

  -- Nobody keeps another person's category: the like one of their own takes its place, so that the sums of past months stay.
  -- Who has none gets the one that it stood under.
  insert into public.hf_categories (owner_id, kind, default_key, name, icon, color, sort)
  select distinct on (used.owner_id, root.kind, root.default_key, lower(root.name))
    used.owner_id, root.kind, root.default_key, root.name, root.icon, root.color, root.sort
  from (
    select distinct wallet.owner_id, category.id, coalesce(category.parent_id, category.id) as root_id
    from public.hf_transactions as entry
    join public.hf_wallets as wallet on wallet.id = entry.wallet_id
    join public.hf_categories as category on category.id = entry.category_id and category.owner_id <> wallet.owner_id
    where entry.wallet_id = any (v_wallets) or entry.category_id = any (v_categories)
  ) as used
  join public.hf_categories as root on root.id = used.root_id
  where private.alike_category(used.id, used.owner_id) is null;

  -- Entries belong to the owner of their wallet, whose shared averages and budgets they do not change.
  update public.hf_transactions as entry
  set owner_id = departed.wallet_owner, inherited = inherited or owner_id <> departed.wallet_owner,
    goal_id = null, asset_cashflow_id = null,
    debt_payment_id = case when departed.keeps_movement then debt_payment_id end,
    from_wealth = from_wealth and departed.keeps_movement,
    in_wealth = in_wealth and owner_id = departed.wallet_owner,
    category_id = case when departed.foreign_category then private.alike_category(category_id, departed.wallet_owner)
      else category_id end
  from (
    select recorded.id, wallet.owner_id as wallet_owner, wallet.liability_id is not null as keeps_movement,
      category.owner_id is not null and category.owner_id <> wallet.owner_id as foreign_category
    from public.hf_transactions as recorded
    join public.hf_wallets as wallet on wallet.id = recorded.wallet_id
    left join public.hf_categories as category on category.id = recorded.category_id
    where recorded.owner_id = p_user or recorded.wallet_id = any (v_wallets)
  ) as departed
  where entry.id = departed.id and (entry.owner_id <> departed.wallet_owner or departed.foreign_category
    or num_nonnulls(entry.goal_id, entry.asset_cashflow_id, entry.debt_payment_id) > 0);
  update public.hf_transactions as entry set category_id = private.alike_category(category_id, wallet.owner_id)
  from public.hf_wallets as wallet
  where wallet.id = entry.wallet_id and wallet.owner_id <> p_user and category_id = any (v_categories);
end $$;

-- Whoever may no longer record in somebody's wallet has no category that is limited to it: it would be offered nowhere.
create function private.free_categories() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.hf_category_wallets
  where wallet_id = old.wallet_id and category_id in (select id from public.hf_categories where owner_id = old.user_id);
  return null;
end $$;

create trigger free_categories after delete on public.hf_wallet_members
  for each row execute function private.free_categories();

-- The account goes out of its household: its wallets are its own, and everybody else's are theirs. Whoever it joins next
-- sees its income only once it says so again. No open invitation, to its address or by its own hand, brings it back.
create function private.detach_person(p_user uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update public.family_invites set revoked_at = now()
  where family_id = (select family_id from public.family_members where user_id = p_user)
    and accepted_at is null and revoked_at is null
    and (created_by = p_user or email = (select private.plain_email(email) from auth.users where id = p_user));
  perform private.part_ledger(p_user);
  delete from public.hf_wallet_members
  where user_id = p_user or wallet_id in (select id from public.hf_wallets where owner_id = p_user);
  update public.hf_wallets set shared = false where owner_id = p_user and shared;
  update public.hf_user_settings set include_in_wealth = false where user_id = p_user;
  perform private.touch((select family_id from public.family_members where user_id = p_user), p_user);
end $$;

-- Whoever comes back finds their ledger tied to what is still in the household's: left loose, it would be tied anew and counted
-- twice. What was changed on one side meanwhile stays apart, where the currencies let one tell. So does a card that owes
-- something else than its debt by now: whoever links it says which is right.
create function private.tie_again(p_user uuid, p_family uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_foreign constant boolean := private.pending_currency(p_user) is not null;
  v_card record;
begin
  for v_card in
    delete from private.former_cards as former using public.hf_wallets as card, public.liabilities as debt
    where card.id = former.wallet_id and card.owner_id = p_user and debt.id = former.liability_id and debt.family_id = p_family
    returning card.id as wallet, debt.id as debt, not v_foreign and private.my_role() <> 'viewer'
      and card.liability_id is null and card.archived_at is null
      and debt.status = 'Active' and debt.category = 'CreditCard'
      and not exists (select from public.hf_wallets where liability_id = debt.id)
      and -card.opening_balance - private.wallet_net(card.id, private.today())
        = debt.current_balance - private.balance_ahead(debt.id) as agrees
  loop
    begin
      if v_card.agrees then perform private.link_card(v_card.wallet, v_card.debt, 'wealth'); end if;
    exception when raise_exception then
      null;  -- what is scheduled on it does not fit the debt, and linking it by hand says why
    end;
  end loop;

  with former as (
    delete from private.former_ties using public.hf_transactions as entry
    where entry.id = entry_id and owner_id = p_user and family_id = p_family
    returning former_ties.*
  )
  update public.hf_transactions as entry set goal_id = former.goal_id, asset_cashflow_id = flow.id,
    debt_payment_id = coalesce(entry.debt_payment_id, movement.id), from_wealth = former.from_wealth
  from former
  join public.hf_transactions as present on present.id = entry_id
  left join public.cashflows as flow on flow.id = former.asset_cashflow_id
  -- A loan is repaid by an expense and raised by an income; all others are those of a card, if it shows its debt again.
  left join public.debt_payments as movement on movement.id = former.debt_payment_id
    and not exists (select from public.hf_transactions where debt_payment_id = movement.id)
    and (movement.direction = case present.kind when 'expense' then 'Payment' when 'income' then 'Charge' end
      or exists (select from public.hf_wallets
        where id in (present.wallet_id, present.to_wallet_id) and liability_id = movement.liability_id))
  where entry.id = present.id and num_nonnulls(flow.id, movement.id, former.goal_id) > 0
    and present.category_id is not distinct from former.category_id
    and present.occurred_on = coalesce(flow.date, movement.date, present.occurred_on)
    and (v_foreign or present.amount = coalesce(flow.amount,
      movement.amount - case when former.from_wealth then movement.interest else 0 end, present.amount));
end $$;

-- Nothing of a person's spending is left; other people's balances and Wealth stay as they are.
create function private.wipe_spending(p_user uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.part_ledger(p_user);
  delete from public.hf_transactions where wallet_id in (select id from public.hf_wallets where owner_id = p_user);
  delete from public.hf_budgets where owner_id = p_user;
  delete from public.hf_funds where owner_id = p_user;
  delete from public.hf_subscriptions where owner_id = p_user;
  delete from public.hf_tags where owner_id = p_user;
  delete from public.hf_categories where owner_id = p_user;
  delete from public.hf_wallets where owner_id = p_user;
  delete from public.hf_user_settings where user_id = p_user;
  perform private.touch((select family_id from public.family_members where user_id = p_user), p_user);
end $$;
