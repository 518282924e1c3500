-- The household: founding it, invitations, who belongs to it, consent, and leaving for good.

-- A person founds one household, becomes its owner, and finds an emergency goal in it.
create function public.create_family(family_name text, my_display_name text, p_base_currency text default 'VND') returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  v_user uuid := private.enter('wealth');
  v_family uuid;
  v_today date;
begin
  family_name := private.need_name(family_name);
  my_display_name := private.need_name(my_display_name);
  if private.my_family() is not null then perform private.refuse('already_in_family'); end if;

  insert into public.families (name, base_currency, created_by) values (family_name, p_base_currency, v_user)
  returning id into v_family;
  insert into public.family_members (family_id, name, family_role, user_id, account_linked_at)
  values (v_family, my_display_name, 'owner', v_user, now());
  v_today := private.today();
  insert into public.goals (family_id, name, type, template, target_date, start_date, ef_target_months, inflation)
  values (v_family, 'Quỹ dự phòng', 'EmergencyFund', 'emergency',
    make_date(extract(year from v_today)::int + 3, 12, 31), v_today, 6, 4);
  perform private.touch(v_family, v_user, 'wealth');
  return private.answered(v_family);
end $$;

-- Invitations

-- An address as it is compared.
create function private.plain_email(p_email text) returns text
language sql immutable set search_path = '' as $$ select lower(btrim(p_email)) $$;

-- The address of the signed-in person.
create function private.my_email() returns text
language sql stable security definer set search_path = '' as $$
  select private.plain_email(email) from auth.users where id = auth.uid()
$$;

-- Whom the limits of a day count, also after the account was deleted and made anew.
create function private.my_mark() returns bytea
language sql stable security definer set search_path = '' as $$ select sha256(convert_to(private.my_email(), 'utf8')) $$;

-- Whether mail can reach an address and its owner sign in with it: a copied "<me@example.com>," is none.
create function private.is_email(p_email text) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(p_email ~ '^[^][\s@<>(),;:"\\]+@([^][\s@<>(),;:"\\.]+\.)+[^][\s@<>(),;:"\\.]+$', false)
$$;

-- What is stored of an invitation's token.
create function private.token_hash(p_token text) returns bytea
language sql immutable set search_path = '' as $$ select sha256(convert_to(p_token, 'utf8')) $$;

-- Whether a household holds anything that would be lost with it.
create function private.has_ledger(p_family uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.family_members where family_id = p_family and user_id is distinct from auth.uid())
    or exists (select from public.assets where family_id = p_family)
    or exists (select from public.liabilities where family_id = p_family)
    or exists (select from public.snapshots where family_id = p_family)
    -- Every household has an emergency goal, which nobody can delete.
    or exists (select from public.goals where family_id = p_family and type <> 'EmergencyFund')
$$;

-- The owner invites an address; only the answer ever holds the token.
create function public.create_family_invite(p_member_id uuid, p_family_role text, p_email text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('owner');
  v_email text := private.plain_email(p_email);
  v_token text := replace(gen_random_uuid()::text || gen_random_uuid()::text, '-', '');
begin
  if p_family_role = 'owner' then perform private.refuse('invite_as_owner'); end if;
  if p_family_role is null or p_family_role not in ('full', 'basic', 'viewer') then perform private.refuse('bad_role'); end if;
  if not private.is_email(v_email) then perform private.refuse('email_invalid'); end if;
  if exists (select from public.family_members as member join auth.users as account on account.id = member.user_id
    where member.family_id = v_family and private.plain_email(account.email) = v_email) then
    perform private.refuse('invite_member');
  end if;
  if p_member_id is not null and not exists (select from public.family_members
    where id = p_member_id and family_id = v_family and user_id is null) then
    perform private.refuse('invite_profile_taken');
  end if;

  insert into public.family_invites (family_id, email, family_role, member_id, token_hash, created_by)
  values (v_family, v_email, p_family_role, p_member_id, private.token_hash(v_token), auth.uid());
  perform private.log(v_family, 'invite_create', 'family_invites', jsonb_build_object('email', v_email));
  return private.answered(v_token);
end $$;

-- An open invitation stops working; again on a revoked one nothing happens.
create function public.revoke_family_invite(p_invite_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('owner');
  v_invite public.family_invites;
begin
  select * into v_invite from public.family_invites where id = p_invite_id and family_id = v_family;
  if not found then perform private.refuse('invite_unknown'); end if;
  if v_invite.accepted_at is not null then perform private.refuse('invite_used'); end if;
  if v_invite.revoked_at is not null then return; end if;
  update public.family_invites set revoked_at = now() where id = p_invite_id;
  perform private.log(v_family, 'invite_revoke', 'family_invites', jsonb_build_object('email', v_invite.email));
end $$;

-- Leave to mail an open invitation: 3 mails for one, a minute apart, and 20 a day for the person, whatever household they
-- are in by then.
create function public.invite_mail_ticket(p_token text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('owner');
  v_invite public.family_invites;
begin
  select * into v_invite from public.family_invites
  where token_hash = private.token_hash(p_token) and family_id = v_family
    and accepted_at is null and revoked_at is null and expires_at > now();
  if not found then return jsonb_build_object('status', 'error'); end if;
  if v_invite.mail_count >= 3 or 20 <= (select count(*) from public.invite_mails
    where person = private.my_mark() and at > now() - interval '24 hours') then
    return jsonb_build_object('status', 'limit');
  end if;
  if v_invite.last_mail_at > now() - interval '60 seconds' then return jsonb_build_object('status', 'too_soon'); end if;

  update public.family_invites set mail_count = mail_count + 1, last_mail_at = now() where id = v_invite.id;
  insert into public.invite_mails (person) values (private.my_mark());
  return jsonb_build_object('status', 'ok', 'email', v_invite.email,
    'family_name', (select name from public.families where id = v_family),
    'inviter_name', (select name from public.family_members where id = private.my_member()));
end $$;

-- What an invitation offers, shown only to the person it is for and only while it can be used.
create function public.preview_family_invite(p_token text) returns table (status text, inviter_name text, family_name text,
  family_role text, expires_at timestamptz, member_name text, current_has_data boolean, family_currency text,
  pending_currency text)
language plpgsql stable security definer set search_path = '' as $$
declare
  v_invite public.family_invites;
begin
  perform private.caller();
  select * into v_invite from public.family_invites as invite where invite.token_hash = private.token_hash(p_token);
  status := case
    when v_invite.id is null then 'not_found'
    when v_invite.family_id = private.my_family() then 'already_member'
    -- Nobody need look for the address of one that ran out.
    when v_invite.expires_at <= now() and v_invite.accepted_at is null and v_invite.revoked_at is null then 'expired'
    when v_invite.email is distinct from private.my_email() then 'wrong_email'
    when v_invite.revoked_at is not null then 'revoked'
    when v_invite.accepted_at is not null then 'used'
    when v_invite.member_id is not null and not exists (select from public.family_members
      where id = v_invite.member_id and user_id is null) then 'revoked'  -- the profile is gone or taken
    else 'ok' end;
  if status = 'ok' then
    inviter_name := (select name from public.family_members where user_id = v_invite.created_by and family_id = v_invite.family_id);
    select name, base_currency into family_name, family_currency from public.families where id = v_invite.family_id;
    family_role := v_invite.family_role;
    expires_at := v_invite.expires_at;
    member_name := (select name from public.family_members where id = v_invite.member_id and family_id = v_invite.family_id);
    current_has_data := private.has_ledger(private.my_family());
    pending_currency := private.pending_currency(auth.uid(), v_invite.family_id);
  end if;
  return next;
end $$;

-- Whether this session was confirmed by a mailed code within the last 30 minutes.
create function private.fresh_code() returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from jsonb_array_elements(coalesce(auth.jwt() -> 'amr', '[]')) as entry
    where entry ->> 'method' in ('otp', 'magiclink')
      and (entry ->> 'timestamp')::numeric > extract(epoch from now()) - 1800)
$$;

-- The invited person joins. Their former household may go only when nothing would be lost with it.
create function public.accept_family_invite(p_token text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_user uuid := private.enter('wealth',
    (select family_id from public.family_invites where token_hash = private.token_hash(p_token)));
  v_invite public.family_invites;
  v_former uuid := private.my_family();
  v_profile uuid;
  v_name text;
begin
  select * into v_invite from public.family_invites where token_hash = private.token_hash(p_token);

  if v_invite.family_id = v_former then
    if v_invite.accepted_by = v_user then return; end if;
    perform private.refuse('already_member');
  end if;
  if v_invite.id is null then perform private.refuse('invite_unknown'); end if;
  if v_invite.email is distinct from private.my_email() then perform private.refuse('invite_other_address'); end if;
  if v_invite.accepted_at is not null then perform private.refuse('invite_used'); end if;
  if v_invite.revoked_at is not null then perform private.refuse('invite_revoked'); end if;
  if v_invite.expires_at <= now() then perform private.refuse('invite_expired'); end if;
  if not private.fresh_code() then perform private.refuse('invite_needs_otp'); end if;

  if v_former is not null then
    if private.has_ledger(v_former) then perform private.refuse('already_in_family'); end if;
    perform private.detach_person(v_user);
    delete from public.families where id = v_former;
    delete from public.ledger_pulse where id = v_former;
  end if;

  -- Whoever comes back to a household finds the profile that they left there, whether or not the owner thought of it.
  v_profile := coalesce(v_invite.member_id, (
    select profile.id from public.account_unlinks as unlinked
    join public.family_members as profile on profile.id = unlinked.member_id
    where unlinked.user_id = v_user and profile.family_id = v_invite.family_id and profile.user_id is null
    order by unlinked.unlinked_at desc limit 1));
  if v_profile is not null then
    update public.family_members set user_id = v_user, family_role = v_invite.family_role, account_linked_at = now()
    where id = v_profile and family_id = v_invite.family_id and user_id is null;
    if not found then perform private.refuse('invite_profile_gone'); end if;
  else
    select coalesce(nullif(btrim(raw_user_meta_data ->> 'full_name'), ''), split_part(email, '@', 1)) into v_name
    from auth.users where id = v_user;
    insert into public.family_members (family_id, name, family_role, user_id, account_linked_at)
    values (v_invite.family_id, left(v_name, 60), v_invite.family_role, v_user, now());
  end if;
  update public.family_invites set accepted_at = now(), accepted_by = v_user where id = v_invite.id;
  update public.family_invites set revoked_at = now()
  where family_id = v_invite.family_id and email = v_invite.email and accepted_at is null and revoked_at is null;
  -- What is in another currency waits until it is converted.
  if private.pending_currency(v_user) is null then perform private.tie_again(v_user, v_invite.family_id); end if;
  perform private.log(v_invite.family_id, 'invite_accept', 'family_invites', jsonb_build_object('email', v_invite.email));
  perform private.touch(v_invite.family_id, v_user, 'wealth');
end $$;

-- Accounts and ownership

-- The account leaves, the profile stays with its history. Access ends at once, and no older invitation brings it back.
create function public.unlink_member_account(p_member_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('owner');
  v_member public.family_members;
begin
  select * into v_member from public.family_members where id = p_member_id and family_id = v_family;
  if not found then perform private.refuse('not_found'); end if;
  if v_member.user_id is null then perform private.refuse('member_without_account'); end if;
  if v_member.family_role = 'owner' then perform private.refuse('unlink_owner'); end if;

  perform private.detach_person(v_member.user_id);
  update public.family_members set user_id = null, family_role = null, account_linked_at = null where id = p_member_id;
  insert into public.account_unlinks (user_id, member_id, family_name)
  select v_member.user_id, p_member_id, name from public.families where id = v_family;
  perform private.log(v_family, 'account_unlink', 'family_members', jsonb_build_object('member', v_member.name));
  perform private.touch(v_family, v_member.user_id, 'wealth');
end $$;

-- The household always has exactly one owner; the former one keeps full rights.
create function public.transfer_family_ownership(p_new_owner uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_family uuid := private.begin_wealth('owner');
  v_mine uuid := private.my_member();
  v_receiver public.family_members;
begin
  if p_new_owner = v_mine then perform private.refuse('transfer_to_self'); end if;
  select * into v_receiver from public.family_members where id = p_new_owner and family_id = v_family;
  if not found then perform private.refuse('receiver_other_family'); end if;
  if v_receiver.user_id is null then perform private.refuse('receiver_without_account'); end if;

  update public.family_members set family_role = 'full' where id = v_mine;
  update public.family_members set family_role = 'owner' where id = p_new_owner;
  perform private.log(v_family, 'transfer_owner', 'families',
    jsonb_build_object('from', (select name from public.family_members where id = v_mine), 'to', v_receiver.name));
end $$;

-- Consent

-- Choices are only ever added; the latest one counts.
create function public.record_consent(p_purpose text, p_granted boolean, p_policy_version text, p_app_version text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.consents (user_id, purpose, granted, policy_version, app_version)
  values (private.caller(), p_purpose, p_granted, p_policy_version, p_app_version);
end $$;

-- A value of the server's settings.
create function private.setting(p_key text) returns jsonb
language sql stable security definer set search_path = '' as $$ select value from public.app_settings where key = p_key $$;

-- Whether AI entry is switched on for the caller, and whether they agreed to it under the terms that the asking app shows,
-- or newer ones.
create function public.ai_status(p_policy_version text) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_user uuid := private.caller();
begin
  return jsonb_build_object(
    'enabled', coalesce((select enabled from public.ai_access where user_id = v_user),
      (private.setting('ai_enabled'))::boolean, false),
    'consented', coalesce((select granted and policy_version collate "C" >= p_policy_version
      from public.consents where user_id = v_user and purpose = 'ai_processing' order by id desc limit 1), false));
end $$;

-- Leave for one AI call, counted at once, within the person's and everybody's daily limit.
create function public.ai_ticket(p_policy_version text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  v_status jsonb := public.ai_status(p_policy_version);
  v_person constant bytea := private.my_mark();
  v_today constant date := (now() at time zone 'utc')::date;
begin
  if not (v_status ->> 'enabled')::boolean then return 'disabled'; end if;
  if not (v_status ->> 'consented')::boolean then return 'consent'; end if;
  perform pg_advisory_xact_lock(hashtextextended('ai_usage', 0));
  if (select calls from public.ai_usage where person = v_person and day = v_today)
    >= (private.setting('ai_daily_calls'))::int then return 'quota'; end if;
  if (select sum(calls) from public.ai_usage where day = v_today)
    >= (private.setting('ai_budget_calls'))::int then return 'budget'; end if;
  insert into public.ai_usage as usage (person, day, calls) values (v_person, v_today, 1)
  on conflict (person, day) do update set calls = usage.calls + 1;
  return 'ok';
end $$;

-- Everything that belongs to the person goes; a household goes with its owner, other people's spending stays theirs.
-- p_role is the role under which the person was told what will be lost, null without a household. Answers with the pictures
-- that the app may now clear away.
create function public.delete_my_account(p_role text default null) returns text[]
language plpgsql security definer set search_path = '' as $$
declare
  v_user uuid := private.enter('wealth');
  v_family uuid := private.my_family();
  v_former public.family_members;
begin
  if p_role is distinct from private.my_role() then perform private.refuse('role_changed'); end if;
  if p_role = 'owner' then
    perform private.detach_person(user_id) from public.family_members
    where family_id = v_family and user_id is not null and user_id <> v_user;
    insert into public.account_unlinks (user_id, family_name, household_deleted)
    select member.user_id, family.name, true from public.family_members as member join public.families as family on family.id = v_family
    where member.family_id = v_family and member.user_id <> v_user;
    delete from public.families where id = v_family;
    delete from public.ledger_pulse where id = v_family;
  elsif v_family is not null then
    perform private.detach_person(v_user);
    perform private.log(v_family, 'account_unlink', 'family_members',
      jsonb_build_object('member', (select name from public.family_members where user_id = v_user)));
    perform private.remember_avatar(avatar_url, family_id) from public.family_members
    where user_id = v_user and avatar_url = id || '.jpg';
    update public.family_members set user_id = null, family_role = null, account_linked_at = null,
      avatar_url = case when avatar_url not like '%.jpg' then avatar_url end
    where user_id = v_user;
    perform private.touch(v_family, null, 'wealth');
  end if;
  -- Households that had removed the person keep the profile, without its picture.
  for v_former in
    update public.family_members set avatar_url = null
    where id in (select member_id from public.account_unlinks where user_id = v_user) and user_id is null
      and avatar_url = id || '.jpg'
    returning *
  loop
    perform private.remember_avatar(v_former.id || '.jpg', v_former.family_id);
    perform private.touch(v_former.family_id, null, 'wealth');
  end loop;
  -- Households that they joined by invitation forget their address.
  with used as (
    delete from public.family_invites
    where (family_id, email) in (select family_id, email from public.family_invites where accepted_by = v_user)
    returning family_id, email
  )
  update public.activity_log as line set details = line.details || '{"email": "…"}'
  from used where line.family_id = used.family_id and line.details ->> 'email' = used.email;
  perform private.wipe_spending(v_user);
  delete from public.ledger_pulse where id = v_user;
  delete from auth.users where id = v_user;
  return private.answered(array(select path from public.deleted_avatars where user_id = v_user));
end $$;

grant execute on function public.create_family(text, text, text), public.create_family_invite(uuid, text, text),
  public.revoke_family_invite(uuid), public.invite_mail_ticket(text), public.preview_family_invite(text),
  public.accept_family_invite(text), public.unlink_member_account(uuid), public.transfer_family_ownership(uuid),
  public.record_consent(text, boolean, text, text), public.ai_status(text), public.ai_ticket(text), public.delete_my_account(text)
  to authenticated;
