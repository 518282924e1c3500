-- Entries from another app's file, a batch at a time.

-- Wallets that take imported entries: the caller's own, active, and no linked card.
create function private.import_wallets() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select id from public.hf_wallets where owner_id = auth.uid() and archived_at is null and liability_id is null
$$;

-- Adds the rows, or none when one is refused, without any tie to Wealth, and marks them so that people can find the batch
-- again. "copy" tells which of several equal entries a row is: with so many in the ledger it is there already, perhaps from
-- another window that imports the same file, or corrected since it was imported. The wallets in p_unchanged hold today what
-- they did before: what comes in is their past. So is what later imports bring them from days before that.
create function public.hf_import_txns(p_rows jsonb, p_unchanged uuid[] default '{}') returns integer
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_refusal text;
  v_count integer;
begin
  if jsonb_array_length(p_rows) > 1000 then perform private.refuse('import_batch_size'); end if;
  if exists (select unnest(p_unchanged) except select private.import_wallets()) then
    perform private.refuse('import_bad_wallet');
  end if;

  select problem into v_refusal from (
    select case
      when row.wallet_id is null or row.wallet_id not in (select private.import_wallets())
        or row.to_wallet_id not in (select private.import_wallets()) then 'import_bad_wallet'
      when (round(row.amount, 2) > 0) is not true then 'amount_positive'
      when row.occurred_on is null then 'date_required'
      when row.kind = 'transfer' and row.to_wallet_id is null then 'import_bad_wallet'
      when row.kind = 'transfer' and row.to_wallet_id = row.wallet_id then 'transfer_same_wallet'
      when row.kind = 'transfer' and row.category_id is not null then 'transfer_category'
      when row.kind = 'transfer' then null
      when row.to_wallet_id is not null then 'transfer_target_only'
      when category.id is null then 'bad_category'
      when category.system_key in ('card_payment', 'card_charge') then 'hf_card_category'
    end as problem
    from jsonb_to_recordset(p_rows) as row (wallet_id uuid, to_wallet_id uuid, kind text, amount numeric, category_id uuid,
      occurred_on date)
    left join public.hf_categories as category on category.id = row.category_id and category.kind = row.kind
      and (category.owner_id is null or category.owner_id = v_user)
  ) as checked
  where problem is not null limit 1;
  if found then perform private.refuse(v_refusal); end if;
  perform private.make_tags(array(
    select distinct tag from jsonb_to_recordset(p_rows) as row (tags text[]), unnest(tags || '{MoneyLover}'::text[]) as tag));

  update public.hf_wallets set kept_on = private.today() where id = any (p_unchanged) and kept_on is null;
  update public.hf_wallets set opening_balance = opening_balance
    + private.wallet_net(id, case when id = any (p_unchanged) then private.today() else kept_on - 1 end)
  where id in (select private.import_wallets()) and kept_on is not null;
  insert into public.hf_transactions (owner_id, kind, amount, wallet_id, to_wallet_id, category_id, note, tags, occurred_on,
    imported_as)
  select v_user, kind, amount, wallet_id, to_wallet_id, category_id, said, private.clean_tags(tags || '{MoneyLover}'::text[]),
    occurred_on, line
  from jsonb_to_recordset(p_rows) as row (wallet_id uuid, to_wallet_id uuid, kind text, amount numeric, category_id uuid,
    note text, tags text[], occurred_on date, copy int)
  cross join lateral (select private.need_note(left(row.note, 1000)) as said) as noted
  cross join lateral (
    select md5(jsonb_build_array(wallet_id, to_wallet_id, kind, round(amount, 2), occurred_on, said)::text)::uuid as line
  ) as marked
  where copy is null or copy > (
    select count(*) from public.hf_transactions as entry
    where (entry.wallet_id = row.wallet_id and entry.occurred_on = row.occurred_on and entry.kind = row.kind
        and entry.amount = round(row.amount, 2) and entry.to_wallet_id is not distinct from row.to_wallet_id
        and entry.note is not distinct from said)
      -- The caller has matched those whose note alone was changed.
      or (entry.imported_as = line and (entry.wallet_id, entry.occurred_on, entry.kind, entry.amount, entry.to_wallet_id)
        is distinct from (row.wallet_id, row.occurred_on, row.kind, round(row.amount, 2), row.to_wallet_id)));
  get diagnostics v_count = row_count;
  update public.hf_wallets set opening_balance = opening_balance
    - private.wallet_net(id, case when id = any (p_unchanged) then private.today() else kept_on - 1 end)
  where id in (select private.import_wallets()) and kept_on is not null;
  return private.answered(v_count);
end $$;

-- Remembers which wallet took each one of a file, so that a newer file finds it under another name too.
create function public.hf_import_names(p_names jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
begin
  update public.hf_user_settings set import_names = import_names || (
    select coalesce(jsonb_object_agg(id, left(p_names ->> id::text, 60)), '{}')
    from private.import_wallets() as id where p_names ->> id::text <> '')
  where user_id = v_user;
end $$;

-- Sets the balance at the end of a day; entries after it stay as they are.
create function public.hf_import_set_opening(p_wallet uuid, p_balance numeric, p_on date) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.begin_spending();
  if p_wallet is null or p_wallet not in (select private.import_wallets()) then
    perform private.refuse('import_bad_wallet');
  end if;
  if p_on is null then perform private.refuse('date_required'); end if;
  update public.hf_wallets set opening_balance = p_balance - private.wallet_net(p_wallet, p_on), kept_on = null
  where id = p_wallet;
  perform private.touch_wallets(p_wallet);
end $$;

grant execute on function public.hf_import_txns, public.hf_import_names, public.hf_import_set_opening to authenticated;
