-- What a household and its members keep. All triggers are listed in ledger_triggers.sql.

-- A household keeps a name, and the age of its declared figures moves only with the figures.
create function private.keep_family() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.bulk() then return new; end if;
  new.name := private.need_name(new.name);
  if (new.monthly_income, new.monthly_expense) is distinct from (old.monthly_income, old.monthly_expense) then
    new.financials_updated_at := now();
  end if;
  return new;
end $$;

create trigger keep before update on public.families for each row execute function private.keep_family();

-- A member keeps a name.
create function private.keep_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.name := private.need_name(new.name);
  return new;
end $$;

create trigger keep before insert or update of name on public.family_members
  for each row execute function private.keep_member();

-- Accounts join only by invitation, and roles change only by the owner's hand, never from or to the owner's.
create function private.guard_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' then
    if new.user_id is not null then perform private.refuse('member_insert_guarded'); end if;
  elsif new.family_role is distinct from old.family_role and (private.my_role() <> 'owner' or old.user_id is null
    or old.family_role = 'owner' or new.family_role is null or new.family_role = 'owner') then
    perform private.refuse('owner_role_guarded');
  end if;
  return new;
end $$;

create trigger guard before insert or update on public.family_members
  for each row when (current_user = 'authenticated') execute function private.guard_member();

-- Only a profile without account and without contributions in closed books goes; what it owned stays with the others.
create function private.release_member() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_closed date := private.last_closed(old.family_id);
begin
  if not exists (select from public.families where id = old.family_id) then return old; end if;  -- the household itself goes
  if old.family_role = 'owner' then perform private.refuse('member_is_owner'); end if;
  if old.user_id is not null then perform private.refuse('member_has_account'); end if;
  if exists (select from public.cashflows where contributor_id = old.id and date <= v_closed)
    or exists (select from public.debt_payments where contributor_id = old.id and date <= v_closed) then
    perform private.refuse('member_in_closed_books');
  end if;

  update public.assets as asset set owner_id = left_over.member_id
  from (select asset_id, min(member_id::text)::uuid as member_id from public.asset_contributors
    where member_id <> old.id
      and asset_id in (select asset_id from public.asset_contributors where member_id = old.id)
    group by asset_id having count(*) = 1) as left_over
  where asset.id = left_over.asset_id;
  return old;
end $$;

create trigger release before delete on public.family_members for each row execute function private.release_member();
