-- What becomes of a person's ledger when they leave their household, come back, or delete it.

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
