-- Clearing away what has had its time. Nothing in the app waits for it.

-- Drops old log lines, changes that devices were to hear of, paths of removed pictures, counts of AI calls and mails,
-- market prices and keys of writes.
create function private.clear_old_rows() returns void
language sql security definer set search_path = '' as $$
  delete from public.activity_log where at < now() - interval '24 months';
  delete from private.entry_changes where at < now() - interval '32 days';  -- a version counts for 30
  delete from private.deleted_entries where at < now() - interval '32 days';
  delete from public.deleted_avatars where at < now() - interval '30 days'
    and not exists (select from storage.objects where bucket_id = 'avatars' and name = path);
  delete from public.ai_usage where day < (now() at time zone 'utc')::date - 60;
  delete from public.invite_mails where at < now() - interval '1 day';
  delete from public.market_closes where day < (now() at time zone 'utc')::date - 420;
  delete from private.write_keys where at < now() - interval '32 days';  -- a form may stay open that long
$$;

-- Where the scheduler is installed but not loaded, no job can be made.
do $$
begin
  if current_setting('cron.database_name', true) = current_database() then
    create extension if not exists pg_cron with schema pg_catalog;
    perform cron.schedule('clear old rows', '17 3 * * *', 'select private.clear_old_rows()');
  end if;
end $$;
