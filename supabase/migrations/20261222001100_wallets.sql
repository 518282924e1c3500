-- Wallets, and the cards among them that show a debt of the household.

-- No other active wallet of the caller has this name.
create function private.need_wallet_name(p_name text, p_wallet uuid default null) returns text
language plpgsql stable security definer set search_path = '' as $$
declare
  v_name constant text := private.need_name(p_name);
begin
  if exists (select from public.hf_wallets where owner_id = auth.uid() and archived_at is null
    and lower(btrim(name)) = lower(v_name) and id is distinct from p_wallet) then
    perform private.refuse('wallet_name_taken');
  end if;
  return v_name;
end $$;

-- Whether any entry before a day goes from or to the wallet, whoever recorded it. In one question with "or" Postgres may look
-- through everybody's entries for the first.
create function private.wallet_used(p_wallet uuid, p_before date default 'infinity') returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.hf_transactions where wallet_id = p_wallet and occurred_on < p_before)
    or exists (select from public.hf_transactions where to_wallet_id = p_wallet and occurred_on < p_before)
$$;

-- Remembers that somebody says what a wallet holds today, in place of a former balance: what is recorded later for days before is
-- in it. Nothing typed says nothing.
create function private.say_balance(p_wallet uuid, p_former numeric default 0) returns void
language sql security definer set search_path = '' as $$
  insert into private.explained_gaps (owner_id, kind, amount, wallet_id, occurred_on, typed_on, created_at)
  select owner_id, 'income', 0, id, private.today(), private.today(), created_at from public.hf_wallets
  where id = p_wallet and opening_balance not in (0, p_former)
$$;

-- Makes or edits a wallet of the caller. A used wallet keeps its opening balance and its side of the card border. With p_said
-- somebody says that the wallet holds it today.
create function public.hf_save_wallet(p_id uuid, p_name text, p_kind text, p_opening_balance numeric,
  p_shared boolean default false, p_icon text default null, p_avatar_url text default null, p_color text default null,
  p_exclude_from_total boolean default null, p_said boolean default false) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_shared constant boolean := coalesce(p_shared, false);
  v_old public.hf_wallets;
  v_name text;
  v_id uuid;
begin
  if p_id is not null then v_old := private.own_wallet(p_id); end if;
  v_name := case when v_old.archived_at is null then private.need_wallet_name(p_name, p_id)
    else private.need_name(p_name) end;

  if p_id is null then
    insert into public.hf_wallets
      (owner_id, name, kind, opening_balance, shared, icon, avatar_url, color, exclude_from_total)
    values (v_user, v_name, p_kind, coalesce(p_opening_balance, 0), v_shared, nullif(p_icon, ''),
      nullif(p_avatar_url, ''), nullif(p_color, ''), coalesce(p_exclude_from_total, false))
    returning id into v_id;
  else
    if p_kind <> v_old.kind and v_old.liability_id is not null then perform private.refuse('hf_card_linked'); end if;
    if (p_kind = 'credit_card') <> (v_old.kind = 'credit_card')
      and (private.wallet_used(p_id) or exists (select from public.hf_funds where wallet_id = p_id)) then
      perform private.refuse('wallet_kind_locked');
    end if;
    update public.hf_wallets set
      name = v_name,
      kind = p_kind,
      opening_balance = case when v_old.liability_id is null and not private.wallet_used(p_id)
        then coalesce(p_opening_balance, opening_balance) else opening_balance end,
      shared = v_shared,
      icon = nullif(coalesce(p_icon, icon), ''),
      avatar_url = nullif(coalesce(p_avatar_url, avatar_url), ''),
      color = nullif(coalesce(p_color, color), ''),
      exclude_from_total = coalesce(p_exclude_from_total, exclude_from_total)
    where id = p_id returning id into v_id;
    -- A balance that is typed anew is what counts, whatever was said of the wallet before.
    delete from private.explained_gaps
    where wallet_id = p_id and v_old.opening_balance <> (select opening_balance from public.hf_wallets where id = p_id);
    if not v_shared then delete from public.hf_wallet_members where wallet_id = p_id; end if;
  end if;
  if p_said then perform private.say_balance(v_id, coalesce(v_old.opening_balance, 0)); end if;
  perform private.touch(case when v_shared or v_old.shared then private.my_family() end, v_user);
  return private.answered(jsonb_build_object('id', v_id));
end $$;

-- The debt a card wallet will show: a new one, or an open card debt of the household that no wallet shows yet.
-- Terms that were sent go to the debt.
create function private.card_debt(p_mode text, p_debt uuid, p_name text, p_balance numeric, p_limit numeric, p_rate numeric,
  p_lender text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_family constant uuid := private.my_family();
  v_debt public.liabilities;
begin
  if private.my_role() = 'viewer' then perform private.refuse('wealth_no_write'); end if;
  if p_mode = 'new' then
    -- What it owes has been said, unless nothing was typed.
    insert into public.liabilities (family_id, name, category, interest_type, current_balance, original_amount, interest_rate,
      lender, start_date, owner_id, revalued_at, revalued_on)
    values (v_family, p_name, 'CreditCard', 'Reducing', p_balance, p_limit, p_rate, private.need_note(p_lender),
      private.today(), private.my_member(), case when p_balance > 0 then now() end,
      case when p_balance > 0 then private.today() end)
    returning * into v_debt;
    return v_debt.id;
  end if;

  select * into v_debt from public.liabilities where id = p_debt and family_id = v_family and status = 'Active';
  if not found then perform private.refuse('hf_debt_missing'); end if;
  if v_debt.category <> 'CreditCard' then perform private.refuse('hf_card_not_card'); end if;
  if exists (select from public.hf_wallets where liability_id = p_debt) then perform private.refuse('hf_card_taken'); end if;
  update public.liabilities set
    original_amount = coalesce(p_limit, original_amount),
    interest_rate = coalesce(p_rate, interest_rate),
    lender = coalesce(private.need_note(p_lender), lender)
  where id = p_debt;
  return p_debt;
end $$;

-- Terms of a card as people may type them.
create function private.check_card_terms(p_limit numeric, p_rate numeric) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if p_limit < 0 then perform private.refuse('hf_card_limit'); end if;
  if p_rate not between 0 and 100 then perform private.refuse('hf_card_rate'); end if;
end $$;

-- A new card wallet, on its own or showing a new or an existing debt of the household.
create function public.hf_create_card_wallet(p_name text, p_mode text, p_liability uuid default null, p_balance numeric default 0,
  p_icon text default null, p_color text default null, p_exclude boolean default false, p_limit numeric default null,
  p_rate numeric default null, p_lender text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_name constant text := private.need_wallet_name(p_name);
  v_balance constant numeric := round(coalesce(p_balance, 0), 2);
  v_debt uuid;
  v_id uuid;
begin
  if p_mode is null or p_mode not in ('none', 'new', 'existing') then perform private.refuse('card_mode'); end if;
  if v_balance < 0 then perform private.refuse('hf_card_balance'); end if;
  perform private.check_card_terms(p_limit, p_rate);
  if p_mode <> 'none' then
    v_debt := private.card_debt(p_mode, p_liability, v_name, v_balance, p_limit, p_rate, p_lender);
  end if;
  insert into public.hf_wallets (owner_id, name, kind, opening_balance, icon, color, exclude_from_total, liability_id)
  values (v_user, v_name, 'credit_card', case when v_debt is null then -v_balance else 0 end, nullif(p_icon, ''),
    nullif(p_color, ''), coalesce(p_exclude, false), v_debt)
  returning id into v_id;
  perform private.say_balance(v_id);
  perform private.touch(null, v_user);
  return private.answered(jsonb_build_object('id', v_id));
end $$;

-- Lets a card wallet show a debt; p_keep says whose amount both take over.
create function public.hf_link_card_wallet(p_wallet uuid, p_mode text, p_keep text, p_liability uuid default null,
  p_limit numeric default null, p_rate numeric default null, p_lender text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_wallet constant public.hf_wallets := private.own_wallet(p_wallet);
begin
  if v_wallet.archived_at is not null then perform private.refuse('wallet_archived'); end if;
  if v_wallet.kind <> 'credit_card' then perform private.refuse('hf_card_wallet_only'); end if;
  if v_wallet.liability_id is not null then perform private.refuse('hf_card_already_linked'); end if;
  if p_mode is null or p_mode not in ('new', 'existing') or p_keep is null or p_keep not in ('wallet', 'wealth') then
    perform private.refuse('card_mode');
  end if;
  perform private.check_card_terms(p_limit, p_rate);
  perform private.link_card(p_wallet,
    private.card_debt(p_mode, p_liability, v_wallet.name, 0, p_limit, p_rate, p_lender),
    case p_mode when 'new' then 'wallet' else p_keep end);
  perform private.touch(private.my_family(), v_user);
end $$;

-- The wallet stands on its own again; on an unlinked one nothing happens.
create function public.hf_unlink_card_wallet(p_wallet uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.begin_spending();
  perform private.unlink_card(id) from private.own_wallet(p_wallet);
end $$;

-- Debts of the household that some wallet shows, also a wallet the caller cannot see.
create function public.hf_linked_card_liabilities() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select debt.id from public.liabilities as debt join public.hf_wallets as wallet on wallet.liability_id = debt.id
  where debt.family_id = private.my_family()
$$;

-- Puts a wallet away or brings it back with the balance it had. Its name may get a number when it is taken by then.
create function public.hf_archive_wallet(p_id uuid, p_archived boolean default true) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_wallet constant public.hf_wallets := private.own_wallet(p_id);
begin
  if p_archived then
    perform private.unlink_card(p_id);
    update public.hf_wallets set archived_at = now() where id = p_id and archived_at is null;
  else
    update public.hf_wallets set archived_at = null, name = (
      select candidate
      from generate_series(1, 1000) as place,
        lateral (select case place when 1 then '' else format(' (%s)', place) end) as numbered (suffix),
        lateral (select left(v_wallet.name, 60 - char_length(suffix)) || suffix) as named (candidate)
      where not exists (select from public.hf_wallets as other
        where other.owner_id = v_user and other.archived_at is null and lower(btrim(other.name)) = lower(btrim(candidate)))
      order by place limit 1)
    where id = p_id and archived_at is not null;
  end if;
  perform private.touch_wallets(p_id);
end $$;

-- Removes an archived wallet that no entry needs. Budgets and funds that name it stay.
create function public.hf_delete_wallet(p_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_wallet constant public.hf_wallets := private.own_wallet(p_id);
begin
  if v_wallet.archived_at is null then perform private.refuse('wallet_not_archived'); end if;
  if private.wallet_used(p_id) then perform private.refuse('wallet_has_txns'); end if;
  delete from public.hf_wallets where id = p_id;
  perform private.touch(case when v_wallet.shared then private.my_family() end, v_user);
  return private.answered(jsonb_build_object('avatar_url', v_wallet.avatar_url));
end $$;

-- What another account of the household may do on a shared wallet; 'view' is the right without a row.
create function public.hf_set_wallet_member_role(p_wallet uuid, p_user uuid, p_role text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user constant uuid := private.begin_spending();
  v_wallet constant public.hf_wallets := private.own_wallet(p_wallet);
begin
  if not v_wallet.shared then perform private.refuse('wallet_not_shared'); end if;
  if v_wallet.kind = 'credit_card' then perform private.refuse('wallet_card_role'); end if;
  if p_role is null or p_role not in ('view', 'add', 'full') then perform private.refuse('bad_role'); end if;
  if p_user = v_user
    or not exists (select from public.family_members where user_id = p_user and family_id = private.my_family()) then
    perform private.refuse('bad_contributor');
  end if;
  if p_role = 'view' then
    delete from public.hf_wallet_members where wallet_id = p_wallet and user_id = p_user;
  else
    insert into public.hf_wallet_members (wallet_id, user_id, role) values (p_wallet, p_user, p_role)
    on conflict (wallet_id, user_id) do update set role = excluded.role;
  end if;
  perform private.touch_wallets(p_wallet);
end $$;

grant execute on function public.hf_save_wallet, public.hf_create_card_wallet, public.hf_link_card_wallet,
  public.hf_unlink_card_wallet, public.hf_linked_card_liabilities, public.hf_archive_wallet, public.hf_delete_wallet,
  public.hf_set_wallet_member_role
  to authenticated;
