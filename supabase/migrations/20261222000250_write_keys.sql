-- Writes that the app sends again, because the answer got lost on the way, are stored once.
--
-- Each write carries a random key in a header, and a repeat the same key. The key is noted in the transaction of its write:
-- a refused write takes its key along, and a repeat that comes while the first still runs waits for it. What is stored
-- already is refused, and the app reads the first answer back. Direct writes keep theirs by themselves; a function that
-- writes and gives something ends with private.answered().
--
-- Who changes a new record after its answer got lost, and saves again, would have it twice. Such a write names the keys of the
-- tries before it: it is refused when what one of them stored is there, and otherwise none of them can be stored any more.

-- An answer may hold a secret, such as the token of an invitation: only the key opens it, which stays with the app, and
-- only for the person who wrote.
create table private.write_keys (
  key_hash bytea primary key,
  user_id uuid default auth.uid(),
  at timestamptz not null default now(),
  answer bytea
);
create index on private.write_keys (at);
alter table private.write_keys enable row level security;

create function private.key_hash(p_key text) returns bytea
language sql immutable set search_path = '' as $$ select sha256(convert_to(p_key, 'utf8')) $$;

-- Runs before every request to a table or function.
create function private.note_write() returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_key constant text := private.header('x-write-key');
  v_corrected constant text[] := string_to_array(private.header('x-corrected-keys'), ',');
  v_stored boolean;
begin
  perform private.let_in();
  if v_key is null or current_setting('transaction_read_only') = 'on' then return; end if;
  insert into private.write_keys (key_hash) values (private.key_hash(v_key)) on conflict do nothing;
  if not found then
    raise exception using errcode = 'PT409', message = 'This write is stored already.', hint = 'write_stored';
  end if;
  with taken as (
    insert into private.write_keys (key_hash) select private.key_hash(key) from unnest(v_corrected) as key
    on conflict do nothing returning key_hash
  ) select bool_or(not private.is_gone(private.answer_to(key))) into v_stored from unnest(v_corrected) as key
  where private.key_hash(key) not in (select key_hash from taken);
  if v_stored then perform private.refuse('earlier_try_stored'); end if;
end $$;

-- Gives the answer back as it is, and keeps it for a repeat of the running write.
create function private.answered(p_answer anyelement) returns anyelement
language plpgsql security definer set search_path = '' as $$
declare
  v_key constant text := private.header('x-write-key');
begin
  if v_key is not null then
    update private.write_keys set answer = extensions.pgp_sym_encrypt(to_jsonb(p_answer)::text, v_key, 's2k-mode=1')
    where key_hash = private.key_hash(v_key);
  end if;
  return p_answer;
end $$;

-- Whether any table has a record of this id. Both sides of a transfer share one.
create function private.is_there(p_id uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  v_place record;
  v_found boolean;
begin
  for v_place in
    select table_name, column_name from information_schema.columns
    where table_schema = 'public' and column_name in ('id', 'transfer_group_id') and data_type = 'uuid'
  loop
    execute format('select exists (select from public.%I where %I = $1)', v_place.table_name, v_place.column_name)
    into v_found using p_id;
    if v_found then return true; end if;
  end loop;
  return false;
end $$;

create function private.answer_to(p_key text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select extensions.pgp_sym_decrypt(answer, p_key)::jsonb from private.write_keys
  where key_hash = private.key_hash(p_key) and user_id = auth.uid()
$$;

-- Whether somebody has deleted the record that an answer names.
create function private.is_gone(p_answer jsonb) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  v_id constant text := coalesce(jsonb_path_query_first(p_answer, '$.id'), p_answer -> 'txn_id', p_answer) #>> '{}';
begin
  if v_id ~ '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' then return not private.is_there(v_id::uuid); end if;
  return false;
end $$;

-- What a write answered that is stored already: for direct writes the ids of the rows they reached. With p_left it has left a
-- record behind, and is refused when somebody has deleted that since.
create function public.stored_answer(p_key text, p_left boolean default false) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_answer constant jsonb := private.answer_to(p_key);
begin
  if p_left and private.is_gone(v_answer) then perform private.refuse('deleted_since'); end if;
  return v_answer;
end $$;

create function private.answer_rows() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.answered((select coalesce(jsonb_agg(jsonb_build_object('id', id)), '[]') from reached));
  return null;
end $$;

do $$
declare
  v_write record;
begin
  for v_write in
    select relname as place, event, case event when 'delete' then 'old' else 'new' end as side
    from pg_class, unnest(array['insert', 'update', 'delete']) as event
    where relnamespace = 'public'::regnamespace and relkind = 'r'
      and (has_table_privilege('authenticated', pg_class.oid, event)
        or event <> 'delete' and has_any_column_privilege('authenticated', pg_class.oid, event))
  loop
    execute format('create trigger answer_%s after %1$s on public.%I referencing %s table as reached
      for each statement when (current_user = ''authenticated'') execute function private.answer_rows()',
      v_write.event, v_write.place, v_write.side);
  end loop;
end $$;

-- Amounts are in the household's base currency. Whoever still saw a former one would store them in the wrong one.
create function private.need_shown_currency(p_family uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.header('x-base-currency') <> (select base_currency from public.families where id = p_family) then
    perform private.refuse('base_currency_changed');
  end if;
end $$;

grant usage on schema private to anon, service_role;
grant execute on function private.note_write() to anon, authenticated, service_role;
grant execute on function public.stored_answer to authenticated;

alter role authenticator set pgrst.db_pre_request = 'private.note_write';
notify pgrst, 'reload config';
