-- Reconciling: somebody says what a wallet held at the end of a day. From then on it does, whatever changes or goes of the time
-- before. An adjustment stands for that, an entry like others: it makes up for what was missing, and is explained by what is
-- recorded later.

-- The adjustments that are no entries: nothing was missing, or all of it has been explained. One without a category leaves it to
-- the opening balance to make up for what was before, as long as no earlier day was said; if it is parted, so neither income nor
-- spending, as long as none was said since. Its amount tells by how much. A column that entries get comes here, too.
create table private.explained_gaps (
  like public.hf_transactions including defaults, primary key (id),
  foreign key (wallet_id) references public.hf_wallets on delete cascade
);
create index on private.explained_gaps (wallet_id);
alter table private.explained_gaps enable row level security;

-- The adjustments that stand for what somebody said a wallet held, for some day or a later one, since an entry was recorded:
-- they make up for whatever becomes of the entry.
create function private.gaps_since(p_wallet uuid, p_recorded timestamptz default '-infinity', p_day date default '-infinity')
returns setof public.hf_transactions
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

-- The day on which an entry was typed, at a moment, for whoever typed it; at the latest today.
create function private.day_typed(p_entry public.hf_transactions, p_at timestamptz) returns date
language sql stable security definer set search_path = '' as $$
  select least(private.today(), coalesce(p_entry.typed_on, private.home_day(p_at)))
$$;

-- The last day that is wholly in what somebody said a wallet held: the day they said it for, if that was over by then.
create function private.said_until(p_wallet uuid) returns date
language sql stable security definer set search_path = '' as $$
  select max(occurred_on - (private.day_typed(gap, created_at) <= occurred_on)::int)
  from private.gaps_since(p_wallet) as gap
$$;

-- Whether an entry stands for what somebody said a wallet held.
create function private.is_adjustment(p_entry public.hf_transactions) returns boolean
language sql stable security definer set search_path = '' as $$
  select p_entry.debt_payment_id is null
    and coalesce(p_entry.category_id in (private.system_cat('adjust_in'), private.system_cat('adjust_out')), false)
$$;

-- What income or spending does to the balance of its wallet.
create function private.signed(p_kind text, p_amount numeric) returns numeric
language sql immutable set search_path = '' as $$
  select case p_kind when 'income' then p_amount else -p_amount end
$$;

-- What an entry does to the balance of a wallet, null when it does nothing there.
create function private.entry_effect(p_wallet uuid, p_entry public.hf_transactions) returns numeric
language sql immutable set search_path = '' as $$
  select case p_wallet when p_entry.to_wallet_id then p_entry.amount
    when p_entry.wallet_id then private.signed(p_entry.kind, p_entry.amount) end
$$;

-- When entries count as recorded

-- Whether an entry that lies ahead is moved to a day that has come, and somebody has said something meanwhile of what it touches.
create function private.comes_early(p_entry public.hf_transactions, p_to date) returns boolean
language sql stable security definer set search_path = '' as $$
  select p_entry.occurred_on > private.today() and not p_entry.happened and p_to <= private.today() and (
    exists (select from unnest(array[p_entry.wallet_id, p_entry.to_wallet_id]) as wallet,
      private.gaps_since(wallet, coalesce(p_entry.put_off_at, p_entry.created_at), p_to))
    or exists (select from public.cashflows as flow where id = p_entry.asset_cashflow_id and private.comes_early(flow, p_to))
    or exists (select from public.debt_payments as movement
      where id = p_entry.debt_payment_id and private.comes_early(movement, p_to)))
$$;

create function private.entry_mark(p_kind text, p_to uuid, p_amount numeric, p_day date) returns bytea
language sql stable set search_path = '' as $$
  select sha256(concat_ws(' ', p_kind, p_to, round(p_amount, 2), p_day)::bytea)
$$;

-- The deleted entry that is typed anew, else null. One of today is another one if nothing is missing without it, or too little
-- was when somebody said after the deletion what the wallet held.
create function private.typed_anew(p_kind text, p_place uuid, p_to uuid, p_amount numeric, p_day date)
returns private.deleted_entries
language sql security definer set search_path = '' as $$
  delete from private.deleted_entries where id = (
    select id from private.deleted_entries
    where place = p_place and mark = private.entry_mark(p_kind, p_to, p_amount, p_day)
      and (p_day < private.today() or (
        select gap.amount <> 0 and (gap.created_at < at
          or private.signed(gap.kind, gap.amount) / private.signed(p_kind, p_amount) >= 1)
        from private.gaps_since(p_place, deleted_entries.created_at, p_day) as gap
        order by gap.occurred_on, gap.created_at limit 1) is not false)
    order by at desc limit 1)
  returning *
$$;

-- When an entry counts as recorded that was typed after somebody had said what one of its wallets held: right before that, if it is
-- of a day that was over by then. On the day itself it may have come later, so there it is a part of the gap found then only if it
-- fits into it, and today only if it is just what was missing. Money that was moved into the wallet fits by half: some of it was
-- spent by then. What is older than a wallet and all that was said of it, and explains no adjustment, is its history, which only
-- the opening balance knows of. Null where nothing was said, or only of a linked card, which follows its debt instead.
create function private.part_of_gap(p_entry public.hf_transactions, p_typed timestamptz) returns timestamptz
language sql stable security definer set search_path = '' as $$
  select case when bool_or(wallet.liability_id is null)
    then min(case when is_history then wallet.created_at else gap.created_at end) - interval '1 microsecond' end
  from public.hf_wallets as wallet
  cross join lateral (
    select created_at, is_old and (category_id is null or share < 1) as is_history from (
      select *, p_entry.occurred_on < least(private.home_day(wallet.created_at), min(occurred_on) over ()) as is_old,
        p_entry.occurred_on < private.day_typed(gap, created_at) as was_over,
        private.signed(kind, amount) / private.entry_effect(wallet.id, p_entry) as share
      from private.gaps_since(wallet.id) as gap
    ) as said
    where occurred_on >= p_entry.occurred_on and created_at < p_typed
      and (was_over or share >= case wallet.id when p_entry.to_wallet_id then 0.5 else 1 end
        and (p_entry.occurred_on < private.today() or amount = p_entry.amount))
    order by is_old and (category_id is null or amount = 0), occurred_on, created_at limit 1
  ) as gap
  where wallet.id in (p_entry.wallet_id, p_entry.to_wallet_id)
$$;

-- Who makes a wallet with the money in it and then records on that day how it came there from an older one means the same money:
-- it is in the first balance. Null for any other transfer.
create function private.filled_at(p_transfer public.hf_transactions) returns timestamptz
language sql stable security definer set search_path = '' as $$
  select wallet.created_at - interval '1 microsecond'
  from public.hf_wallets as wallet join private.explained_gaps as said
    on said.wallet_id = wallet.id and said.created_at = wallet.created_at
  join public.hf_wallets as older
    on older.id = p_transfer.wallet_id and private.home_day(older.created_at) < said.occurred_on
  where wallet.id = p_transfer.to_wallet_id and wallet.owner_id = auth.uid()
    and (wallet.opening_balance, said.occurred_on) = (p_transfer.amount, p_transfer.occurred_on)
    and not exists (select from public.hf_transactions where to_wallet_id = p_transfer.to_wallet_id)
$$;

-- When an entry counts as recorded that is new, comes early or has changed, and when it was typed: corrected, it is taken as if
-- it had been typed like that at once.
create function private.recorded_at(p_is public.hf_transactions, p_was public.hf_transactions default null,
  out recorded timestamptz, out typed timestamptz)
language plpgsql security definer set search_path = '' as $$
begin
  typed := now();
  if p_was.id is null then
    recorded := (private.typed_anew(p_is.kind, p_is.wallet_id, p_is.to_wallet_id, p_is.amount, p_is.occurred_on)).created_at;
    typed := coalesce(recorded, typed);
    recorded := coalesce(recorded, private.filled_at(p_is));
  elsif not private.comes_early(p_was, p_is.occurred_on) then
    typed := greatest(p_was.typed_at, p_was.created_at);
    if (p_is.kind, p_is.wallet_id, p_is.to_wallet_id, p_is.amount, p_is.occurred_on)
        is not distinct from (p_was.kind, p_was.wallet_id, p_was.to_wallet_id, p_was.amount, p_was.occurred_on)
      or private.is_adjustment(p_was)
      or exists (select from public.hf_wallets where liability_id is not null
        and id in (p_is.wallet_id, p_is.to_wallet_id, p_was.wallet_id, p_was.to_wallet_id)) then
      recorded := p_was.created_at;
    elsif p_is.occurred_on >= private.day_typed(p_was, typed) then
      -- Typed on that day or before it, it was a new one; today it may be just what was missing.
      recorded := case when p_is.occurred_on < private.today() then typed end;
    elsif exists (select from unnest(array[p_is.wallet_id, p_is.to_wallet_id]) as wallet,
        private.gaps_since(wallet, p_was.created_at, p_is.occurred_on) as gap
      where gap.created_at = p_was.created_at + interval '1 microsecond') then
      recorded := p_was.created_at;  -- it is in that gap already
    end if;
  end if;
  recorded := coalesce(recorded, private.part_of_gap(p_is, typed), typed);
end $$;

-- What makes up for changes

-- What comes in, changes or goes of the time before a day for which somebody said what a wallet held is made up for, and the
-- wallet still holds what was said. The adjustment of that day gives way; the opening balance does where it was put right
-- itself, and for all that counts as recorded before the wallet was made. Takes changes of the balance, each from a day on, to
-- what was recorded at some moment. An adjustment says itself what the wallet held on its day: what was said of later ones stays
-- also where that was said first.
create function private.explain_gap(p_wallet uuid, p_recorded timestamptz, p_days date[], p_changes numeric[],
  p_adjusts boolean default false) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_made constant timestamptz := (select created_at from public.hf_wallets where id = p_wallet);
  v_from constant date := (select min(day) from unnest(p_days) as day);
  v_entry public.hf_transactions;
  v_change numeric;
  v_explained numeric := 0;  -- for earlier days
  v_gap numeric;
  v_by_opening boolean;
begin
  for v_entry in
    select * from private.gaps_since(p_wallet, p_day => v_from)
    where created_at > p_recorded or p_adjusts and occurred_on > v_from and created_at < p_recorded  -- not the adjustment itself
    order by occurred_on, created_at
  loop
    select coalesce(sum(change), 0) - v_explained into v_change
    from unnest(p_days, p_changes) as given (day, change) where day <= v_entry.occurred_on;
    continue when v_change = 0;
    v_explained := v_explained + v_change;
    v_by_opening := p_recorded < v_made or v_entry.category_id is null and not exists (
      select from private.gaps_since(p_wallet, case when v_entry.parted then v_entry.created_at else '-infinity' end)
      where occurred_on < v_entry.occurred_on);
    v_gap := case when v_entry.category_id is not null or v_by_opening
      then private.signed(v_entry.kind, v_entry.amount) else 0 end - v_change;
    v_entry.amount := abs(v_gap);
    v_entry.kind := case when v_gap > 0 then 'income' else 'expense' end;
    if v_by_opening then
      update public.hf_wallets set opening_balance = opening_balance - v_change where id = p_wallet;
      -- What is typed anew after it was deleted fits in here.
      update private.explained_gaps set amount = v_entry.amount, kind = v_entry.kind
      where id = v_entry.id and p_recorded >= v_made;
      perform private.touch_wallets(p_wallet);
      continue;
    end if;
    v_entry.category_id := private.system_cat(case when v_gap > 0 then 'adjust_in' else 'adjust_out' end);
    v_entry.parted := false;
    delete from private.explained_gaps where id = v_entry.id;
    if v_gap = 0 then
      -- Its recorder and the goal it was for may be gone when it comes back.
      select owner_id, null into v_entry.owner_id, v_entry.goal_id from public.hf_wallets where id = p_wallet;
      delete from public.hf_transactions where id = v_entry.id;
      insert into private.explained_gaps values (v_entry.*);
    else
      insert into public.hf_transactions values (v_entry.*) on conflict (id) do update
      set amount = excluded.amount, kind = excluded.kind, category_id = excluded.category_id;
    end if;
  end loop;
end $$;

-- explain_gap() for an entry that is new, has changed, or has gone. One that by now counts as recorded at another time has gone
-- from the gaps it was in, and comes into others.
create function private.explain_gaps(p_was public.hf_transactions, p_is public.hf_transactions default null) returns void
language sql security definer set search_path = '' as $$
  select private.explain_gap(wallet, recorded, array_agg(day), array_agg(change),
    private.is_adjustment(p_was) or private.is_adjustment(p_is))
  from (select distinct id from unnest(array[p_was.wallet_id, p_was.to_wallet_id, p_is.wallet_id, p_is.to_wallet_id]) as id
    where id is not null) as touched (wallet),
    lateral (values
      (p_was.created_at, p_was.occurred_on, -private.entry_effect(wallet, p_was)),
      (p_is.created_at, p_is.occurred_on, private.entry_effect(wallet, p_is))) as side (recorded, day, change)
  where recorded is not null group by wallet, recorded;
  -- What was bought by card before the card was linked leaves the debt as it is.
  insert into private.deleted_entries (place, mark, created_at)
  select place, private.entry_mark(kind, target, p_was.amount, p_was.occurred_on), p_was.created_at
  from (
    select p_was.wallet_id, p_was.kind, p_was.to_wallet_id
    union all
    select liability_id, private.card_direction(p_was, id), null from public.hf_wallets
    where id in (p_was.wallet_id, p_was.to_wallet_id) and liability_id is not null and p_was.debt_payment_id is null
      and private.counts_in(id, p_was)
  ) as gone (place, kind, target)
  where p_was.id is not null and p_is.id is null
$$;

-- Brings the balance at the end of a day to the real one: by the opening balance when nothing was recorded before or the caller
-- says that it is what is wrong, else by an entry. One that is right already is remembered. What later days were said to hold
-- stays. An adjustment by mistake goes first, with all that was said on top of it.
create function public.hf_rebalance_wallet(p_wallet uuid, p_actual numeric, p_on date, p_note text default null,
  p_opening boolean default false, p_slip uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_wallet constant public.hf_wallets := private.own_wallet(p_wallet);
  v_slip public.hf_transactions;
  v_currency text;
  v_diff numeric;
  v_entry uuid;
  v_mode text := 'none';
begin
  if v_wallet.archived_at is not null then perform private.refuse('wallet_archived'); end if;
  if v_wallet.liability_id is not null then perform private.refuse('rebalance_card_linked'); end if;
  if p_actual is null then perform private.refuse('rebalance_no_amount'); end if;
  if (p_on >= '0001-01-01') is not true then perform private.refuse('date_required'); end if;
  if p_on > private.latest_today() then perform private.refuse('rebalance_future'); end if;

  if p_slip is not null then
    delete from public.hf_transactions as entry
    where id = p_slip and wallet_id = p_wallet and owner_id = v_user and occurred_on <= p_on and private.is_adjustment(entry)
    returning * into v_slip;
    if not found then perform private.refuse('entry_changed'); end if;
    delete from private.explained_gaps
    where wallet_id = p_wallet and created_at > v_slip.created_at and occurred_on between v_slip.occurred_on and p_on;
  end if;

  select base_currency into v_currency from public.families where id = private.my_family();
  v_diff := private.round_to(private.round_to(p_actual, v_currency)
    - v_wallet.opening_balance - private.wallet_net(p_wallet, p_on), v_currency);
  if v_diff <> 0 and p_opening is not true and private.wallet_used(p_wallet, p_on) then
    v_mode := 'txn';
    insert into public.hf_transactions (owner_id, kind, amount, wallet_id, category_id, note, occurred_on)
    values (v_user, case when v_diff > 0 then 'income' else 'expense' end, abs(v_diff), p_wallet,
      private.system_cat(case when v_diff > 0 then 'adjust_in' else 'adjust_out' end), private.need_note(p_note), p_on)
    returning id into v_entry;
  else
    if v_diff <> 0 then v_mode := 'opening'; end if;
    update public.hf_wallets set opening_balance = opening_balance + v_diff where id = p_wallet;
    -- What was missing may be remembered, and what was deleted typed anew, unless the caller says where the difference comes from.
    -- The balance that the wallet was made with is put right also from an earlier day.
    with former as (
      delete from private.explained_gaps
      where wallet_id = p_wallet and category_id is null and (occurred_on <= p_on or created_at = v_wallet.created_at)
        and (v_diff <> 0 or amount = 0)
      returning private.signed(kind, amount) as gap, parted
    ), present as (
      select case when p_opening then 0 else v_diff + coalesce(sum(gap), 0) end as gap,
        coalesce(p_opening or bool_or(parted), false) as parted
      from former
    )
    insert into private.explained_gaps (owner_id, kind, amount, wallet_id, note, occurred_on, typed_on, parted)
    select v_user, case when gap > 0 then 'income' else 'expense' end, abs(gap), p_wallet, private.need_note(p_note), p_on,
      private.today(), parted
    from present;
    perform private.touch_wallets(p_wallet);
  end if;
  perform private.explain_gap(p_wallet, now(), array[p_on],
    array[v_diff - coalesce(private.signed(v_slip.kind, v_slip.amount), 0)], true);
  return private.answered(jsonb_build_object('mode', v_mode, 'diff', v_diff, 'txn_id', v_entry));
end $$;

grant execute on function public.hf_rebalance_wallet to authenticated;
