-- What a device holds of the entries stays current by what changed since: it reads a ledger whole only once.
--
-- Whatever changes an entry moves the pulses of all who saw it before or see it now, and notes the entry beside the count
-- that the pulse then has. A pulse stays locked until its transaction ends, so the counts are in the order of the commits:
-- whoever sees a count sees everything that was noted up to it.

create table private.entry_changes (
  pulse uuid not null references public.ledger_pulse on delete cascade,
  n bigint not null,
  entry uuid,  -- null: too many to name, or others than before are in the household
  at timestamptz not null default now(),
  unique nulls not distinct (pulse, n, entry)
);
create index on private.entry_changes (at);
alter table private.entry_changes enable row level security;

-- Notes changed entries for the pulses at the same places.
create function private.note_changes(p_pulses uuid[], p_entries uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.move_pulses(p_pulses, 'entries');
  insert into private.entry_changes (pulse, n, entry)
  select pulse.id, pulse.entries, entry
  from unnest(p_pulses, p_entries) as changed (id, entry) join public.ledger_pulse as pulse using (id)
  on conflict do nothing;
end $$;

-- Entries as they were or as they are now, for all who see them so.
create function private.note_entries() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_named constant boolean := (select count(*) <= 5000 from changed);
  v_pulses uuid[];
  v_entries uuid[];
begin
  with seen (pulse, entry) as (
    select owner_id, case when v_named then id end from changed
    union
    select wallet.owner_id, case when v_named then changed.id end
    from changed join public.hf_wallets as wallet on wallet.id in (changed.wallet_id, changed.to_wallet_id)
    union
    select member.family_id, case when v_named then changed.id end
    from changed join public.hf_wallets as wallet on wallet.id in (changed.wallet_id, changed.to_wallet_id) and wallet.shared
    join public.family_members as member on member.user_id = wallet.owner_id
  )
  select array_agg(pulse), array_agg(entry) into v_pulses, v_entries from seen;
  if v_pulses is not null then perform private.note_changes(v_pulses, v_entries); end if;
  return null;
end $$;

-- A person's category comes into the household's lists with its first entries on a shared wallet: there are no others.
create function private.note_categories() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.touch(member.family_id)
  from (select category_id, wallet_id, count(*) as n from changed group by category_id, wallet_id) as used
  join public.hf_categories as category on category.id = used.category_id
  join public.hf_wallets as wallet on wallet.id = used.wallet_id and wallet.shared
  join public.family_members as member on member.user_id = category.owner_id
  where used.n = (select count(*) from (select from public.hf_transactions as entry
    where entry.category_id = used.category_id and entry.wallet_id = used.wallet_id limit used.n + 1) as held);
  return null;
end $$;

create trigger note_new after insert on public.hf_transactions
  referencing new table as changed for each statement execute function private.note_entries();
create trigger note_former after update on public.hf_transactions
  referencing old table as changed for each statement execute function private.note_entries();
create trigger note_present after update on public.hf_transactions
  referencing new table as changed for each statement execute function private.note_entries();
create trigger note_new_categories after insert on public.hf_transactions
  referencing new table as changed for each statement execute function private.note_categories();
create trigger note_present_categories after update on public.hf_transactions
  referencing new table as changed for each statement execute function private.note_categories();
create trigger note_gone after delete on public.hf_transactions
  referencing old table as changed for each statement execute function private.note_entries();

-- A wallet that is shared, or no longer, brings the household all its entries or takes them away.
create function private.note_sharing() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_family constant uuid := (select family_id from public.family_members where user_id = new.owner_id);
  v_entries uuid[] := array(select id from public.hf_transactions where new.id in (wallet_id, to_wallet_id) limit 5001);
begin
  if v_family is null or v_entries = '{}' then return null; end if;
  if cardinality(v_entries) > 5000 then v_entries := array[null::uuid]; end if;
  perform private.note_changes(array_fill(v_family, array[cardinality(v_entries)]), v_entries);
  return null;
end $$;

create trigger note_sharing after update of shared on public.hf_wallets
  for each row when (old.shared <> new.shared) execute function private.note_sharing();

-- A linked card owes what its debt does, also when that changes without an entry: who sees the card then reads balances anew.
create function private.note_card() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.move_pulses(array[owner_id, case when shared then new.family_id end], 'entries')
  from public.hf_wallets where liability_id = new.id;
  return null;
end $$;

create trigger note_card after update of current_balance on public.liabilities
  for each row execute function private.note_card();

-- With an account its shared wallets come into a household or leave it.
create function private.note_accounts() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if (old.user_id, old.family_id) is distinct from (new.user_id, new.family_id) and coalesce(old.user_id, new.user_id) is not null then
    perform private.note_changes(array[id, old.user_id, new.user_id], array[null::uuid]) from public.families
    where id in (old.family_id, new.family_id) order by id;
  end if;
  return null;
end $$;

create trigger note_accounts after insert or delete or update of user_id, family_id on public.family_members
  for each row execute function private.note_accounts();

-- What the caller's devices hold once they have read everything: the counts of their pulses, when that was, and the day that
-- balances are of.
create function private.ledger_version(p_today date default null) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('at', extract(epoch from now())::bigint, 'today', p_today,
    'lists', jsonb_object_agg(id, coalesce(lists, 0)), 'entries', jsonb_object_agg(id, coalesce(entries, 0)))
  from unnest(array[private.my_family(), auth.uid()]) as mine (id) left join public.ledger_pulse using (id)
  where id is not null
$$;

-- The entries that changed for the caller since a version; null when it does not lead up to the present one, or when they
-- are so many that one answer might not hold them all.
create function private.changed_since(p_held jsonb, p_now jsonb) returns uuid[]
language plpgsql stable security definer set search_path = '' as $$
declare
  v_entries uuid[];
begin
  if (p_held ->> 'at')::bigint < extract(epoch from now() - interval '30 days')
    or (select array_agg(id order by id) from jsonb_object_keys(p_held -> 'entries') as id)
      is distinct from (select array_agg(id order by id) from jsonb_object_keys(p_now -> 'entries') as id)
    or exists (select from jsonb_each(p_now -> 'entries') as now where now.value < p_held -> 'entries' -> now.key) then
    return null;
  end if;
  -- One look into the index for each pulse: a plain join reads everybody's changes once the table has outgrown its statistics.
  select array_agg(distinct entry) into v_entries
  from jsonb_each_text(p_held -> 'entries') as held,
    lateral (select entry from private.entry_changes where pulse = held.key::uuid and n > held.value::bigint offset 0) as changed;
  if array_position(v_entries, null) is not null or cardinality(v_entries) > 5000 then return null; end if;
  return coalesce(v_entries, '{}');
end $$;

-- The balance of every wallet that the caller sees, as it stands on the device's today, and what later entries change in it.
create function private.wallet_figures(p_today date) returns json
language sql stable security definer set search_path = '' as $$
  select coalesce(json_object_agg(wallet_id, json_build_array(balance - scheduled, scheduled)), '{}')
  from public.hf_wallet_balances as wallet, lateral (
    select coalesce((select sum(case kind when 'income' then amount else -amount end) from public.hf_transactions as entry
        where entry.wallet_id = wallet.wallet_id and occurred_on > p_today and not happened), 0)
      + coalesce((select sum(amount) from public.hf_transactions as entry
        where entry.to_wallet_id = wallet.wallet_id and occurred_on > p_today and not happened), 0) as scheduled) as later
  where wallet.wallet_id = any (array(select private.visible_wallets()))
$$;

-- For a device that says what it holds (its 'today', and the version that it was last given): the entries of a span or, when
-- that version leads up to the present one, those that changed since, with the balances of all wallets. "changed" names the
-- entries to take out first, null for all. Without a span null stands for a version that has been lost.
create function private.read_ledger(p_device jsonb, p_from date default null, p_to date default null) returns json
language plpgsql stable security definer set search_path = '' set plan_cache_mode = 'force_custom_plan' as $$
declare
  v_user constant uuid := private.caller();
  v_wallets constant uuid[] := array(select private.visible_wallets());
  v_version constant jsonb := private.ledger_version((p_device ->> 'today')::date);
  v_changed constant uuid[] := private.changed_since(p_device, v_version);
  v_entries json;
begin
  if v_changed is null and p_from is null then return null; end if;
  -- A list a column, null where no entry has a value, and places in "ids" for what many entries share, make it a quarter of
  -- a list of objects. An array is written without the spaces that json_agg() puts between its values.
  with found as materialized (
    select * from public.hf_transactions
    where (owner_id = v_user or wallet_id = any (v_wallets) or to_wallet_id = any (v_wallets))
      and case when v_changed is null then occurred_on between p_from and p_to else id = any (v_changed) end
    order by occurred_on desc, created_at desc, id limit 20000
  ), shared as materialized (
    select array_agg(id) as ids from (select owner_id from found union select wallet_id from found
      union select to_wallet_id from found union select category_id from found) as used (id)
    where id is not null
  )
  select json_build_object('ids', (select ids from shared),
    'id', array_agg(id), 'kind', array_agg(kind), 'amount', array_agg(amount), 'in_wealth', array_agg(in_wealth),
    'wallet_id', array_agg(array_position(ids, wallet_id)), 'owner_id', array_agg(array_position(ids, owner_id)),
    'category_id', array_agg(array_position(ids, category_id)),
    'to_wallet_id', case when count(to_wallet_id) > 0 then array_agg(array_position(ids, to_wallet_id)) end,
    'note', array_agg(note), 'tags', json_agg(tags), 'occurred_on', array_agg(occurred_on),
    'happened', case when not bool_and(happened) then array_agg(nullif(happened, true)) end, 'created_at', array_agg(created_at),
    'asset_cashflow_id', case when count(asset_cashflow_id) > 0 then array_agg(asset_cashflow_id) end,
    'debt_payment_id', case when count(debt_payment_id) > 0 then array_agg(debt_payment_id) end,
    'location', case when count(location) > 0 then array_agg(location) end,
    'goal_id', case when count(goal_id) > 0 then array_agg(goal_id) end,
    'pays', case when count(pays) > 0 then array_agg(pays) end,
    'debt_interest', array_agg(debt_interest), 'parted', case when bool_or(parted) then array_agg(parted) end,
    'inherited', case when bool_or(inherited) then array_agg(inherited) end)
  into v_entries from found, shared;
  return json_build_object('version', v_version, 'changed', v_changed, 'entries', v_entries,
    'wallets', private.wallet_figures((p_device ->> 'today')::date));
end $$;

create function public.hf_entries(p_device jsonb, p_from date, p_to date) returns json
language sql stable security definer set search_path = '' as $$
  select private.read_ledger(p_device, p_from, p_to)
$$;

create function public.hf_wallet_figures(p_today date) returns json
language sql stable security definer set search_path = '' as $$
  select json_build_object('version', private.ledger_version(p_today), 'wallets', private.wallet_figures(p_today))
$$;

grant execute on function public.hf_entries, public.hf_wallet_figures to authenticated;
