-- Debts follow their movements, and keep what somebody says of them. All triggers are listed in ledger_triggers.sql.

-- Whether a movement is in a balance already that somebody gave for a day: it was recorded before that, and had happened. One
-- that is made for an entry was recorded when the entry was.
create function private.known(p_movement public.debt_payments, p_said_at timestamptz, p_said_on date) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(p_movement.created_at < p_said_at and p_movement.date <= p_said_on, false)
$$;

-- Whether a movement that lies ahead is moved to a day that has come, and somebody has said the balance meanwhile.
create function private.comes_early(p_movement public.debt_payments, p_to date) returns boolean
language sql stable security definer set search_path = '' as $$
  select p_movement.date > private.today() and not p_movement.happened and p_to <= private.today()
    and exists (select from public.liabilities
      where id = p_movement.liability_id and revalued_at > coalesce(p_movement.put_off_at, p_movement.created_at))
$$;

-- What a movement does to the balance: a charge adds, a payment takes what is not interest.
create function private.debt_effect(p_movement public.debt_payments) returns numeric
language sql immutable set search_path = '' as $$
  select case p_movement.direction when 'Charge' then p_movement.amount else p_movement.interest - p_movement.amount end
$$;

-- How much more a card is said to owe with its payment than it seemed to, as long as nobody has said its balance since.
create function private.owed_more(p_payment public.debt_payments, p_said_at timestamptz) returns numeric
language sql immutable set search_path = '' as $$
  select case when p_payment.created_at = p_said_at
    then greatest(-private.debt_effect(p_payment) - p_payment.owed_before, 0) else 0 end
$$;

-- Whether a charge is just what a card was said to owe more with its payment, like the fee on its bill. Only one can be.
create function private.was_missing(p_charge public.debt_payments, p_said_at timestamptz) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.debt_payments as payment
    where liability_id = p_charge.liability_id and date >= p_charge.date
      and private.owed_more(payment, p_said_at) = p_charge.amount
      and not exists (select from public.debt_payments as charge
        where liability_id = p_charge.liability_id and (direction, amount) = ('Charge', p_charge.amount)
          and date <= payment.date and created_at = p_said_at - interval '1 microsecond'))
$$;

-- What movements to come, but for one, have changed already in the stored balance of a debt.
create function private.balance_ahead(p_debt uuid, p_but uuid default null) returns numeric
language sql stable security definer set search_path = '' as $$
  select coalesce(sum(private.debt_effect(movement)), 0) from public.debt_payments as movement
  where liability_id = p_debt and date > private.today() and not happened and id is distinct from p_but
$$;

-- The balance of a debt follows its movements and is never below zero. What somebody has said since of the balance stays. The
-- original amount follows the money lent.
create function private.keep_debt() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_spending constant boolean := coalesce(current_setting('ledger.space', true), '') = 'spending';
  v_closed_books constant text := case when v_spending then 'hf_debt_closed' else 'wealth_period_closed' end;
  v_debt public.liabilities;
  v_balance numeric;
  v_counts boolean;
  v_first timestamptz;  -- when it was recorded that is typed anew, and has been in the balance all along
  v_lent numeric := 0;  -- by how much more was borrowed
begin
  if tg_op <> 'DELETE' and new.direction = 'Charge' then new.interest := 0; end if;
  if private.bulk() then return coalesce(new, old); end if;
  if tg_op = 'UPDATE' then
    if new.liability_id is distinct from old.liability_id then perform private.refuse('not_allowed'); end if;
    if (new.direction, new.amount, new.interest, new.date)
      is not distinct from (old.direction, old.amount, old.interest, old.date) then return new; end if;
  end if;

  select * into v_debt from public.liabilities where id = coalesce(new.liability_id, old.liability_id) for update;
  if not found then  -- the debt itself goes, or the foreign key will refuse
    return coalesce(new, old);
  end if;
  if v_debt.status = 'Closed' then
    perform private.refuse(case when v_spending then 'hf_debt_paid_off' else 'debt_not_open' end);
  end if;
  v_balance := v_debt.current_balance;
  if tg_op <> 'INSERT' then
    perform private.need_open(v_debt.family_id, old.date, v_closed_books);
    if not private.known(old, v_debt.revalued_at, v_debt.revalued_on) then
      v_balance := v_balance - private.debt_effect(old) - private.owed_more(old, v_debt.revalued_at);
    elsif tg_op = 'DELETE' then
      insert into private.deleted_entries (place, mark, created_at)
      values (v_debt.id, private.entry_mark(old.direction, null, old.amount, old.date), old.created_at);
    end if;
    if old.borrowed then v_lent := -old.amount; end if;
  end if;
  if tg_op <> 'DELETE' then
    perform private.need_open(v_debt.family_id, new.date, v_closed_books);
    new.amount := private.need_amount(new.amount);
    if tg_op = 'INSERT' then
      v_first := (private.typed_anew(new.direction, v_debt.id, null, new.amount, new.date)).created_at;
    end if;
    if v_first is not null then
      new.created_at := v_first;
      new.typed_at := now();
    elsif tg_op = 'INSERT' and new.direction = 'Charge' and private.was_missing(new, v_debt.revalued_at) then
      new.created_at := v_debt.revalued_at - interval '1 microsecond';
    end if;
    if tg_op = 'UPDATE' and old.owed_before is not null and old.created_at = v_debt.revalued_at then
      new.created_at := old.created_at;  -- The balance was said with it, whatever its day.
    end if;
    -- What is recorded now counts, even if somebody said the balance while it waited for its turn. What is typed anew does not.
    v_counts := v_first is null
      and (new.created_at = now() or not private.known(new, v_debt.revalued_at, v_debt.revalued_on));
    if v_counts then v_balance := v_balance + private.debt_effect(new); end if;
    if tg_op = 'INSERT' then
      if v_balance >= 0 or v_debt.category <> 'CreditCard' then new.owed_before := null; end if;
      if new.owed_before is not null then
        -- The balance is said with it, of its day, unless it was of a later one already. What was bought after the payment is still
        -- to be paid.
        select greatest(v_debt.current_balance - greatest(sum(private.debt_effect(movement)), 0), 0) into new.owed_before
        from public.debt_payments as movement where liability_id = v_debt.id and date > new.date;
        new.created_at := now();
        update public.liabilities
        set revalued_at = now(), revalued_by_card = false, revalued_on = least(private.debt_known_until(id),
          greatest(new.date, case when not revalued_by_card then revalued_on end))
        where id = v_debt.id returning * into v_debt;
        delete from private.deleted_entries where place = v_debt.id;
      end if;
    end if;
    if v_counts then v_balance := v_balance + private.owed_more(new, v_debt.revalued_at); end if;
    -- A card has a limit in place of the amount.
    if tg_op = 'INSERT' or new.direction <> old.direction then
      new.borrowed := new.borrowed and new.direction = 'Charge' and v_debt.category <> 'CreditCard'
        and (v_counts or v_first is not null);
    end if;
    if new.borrowed then v_lent := v_lent + new.amount; end if;
  end if;

  if v_balance < 0 then
    perform private.refuse(case
      when v_balance >= private.balance_ahead(v_debt.id, coalesce(new.id, old.id)) then 'debt_scheduled'
      when v_spending and (tg_op = 'DELETE' or new.direction = 'Charge') then 'hf_debt_negative'
      when v_spending and exists (select from public.hf_wallets where liability_id = v_debt.id) then 'hf_card_positive'
      when v_spending then 'hf_debt_overpay'
      when tg_op = 'DELETE' then 'debt_charge_deleted'
      when new.direction = 'Charge' then 'debt_charge_lowered'
      when tg_op = 'UPDATE' then 'debt_edit_overpaid'
      else 'debt_overpaid' end);
  end if;
  update public.liabilities set current_balance = v_balance,
    original_amount = original_amount + greatest(v_lent, -original_amount)
  where id = v_debt.id;
  return coalesce(new, old);
end $$;

create trigger keep before insert or update or delete on public.debt_payments
  for each row execute function private.keep_debt();

-- The day up to which somebody knows of a debt who says what is owed now: what has happened elsewhere is in it.
create function private.debt_known_until(p_debt uuid) returns date
language sql stable security definer set search_path = '' as $$
  select greatest(private.today(), (select max(date) from public.debt_payments where liability_id = p_debt and happened))
$$;

-- A debt keeps a name and an owner of the household; while a card wallet shows it, it stays a card. A closed one owes
-- nothing until it is open again.
create function private.guard_debt() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.name := private.need_name(new.name, 200);
  perform private.need_member(private.my_family(), new.owner_id, 'owner_other_family');
  if new.category <> 'CreditCard' and exists (select from public.hf_wallets where liability_id = new.id) then
    perform private.refuse('hf_card_linked');
  end if;
  -- What a new debt owes has been said, too, unless nothing was typed.
  if new.current_balance is distinct from coalesce(old.current_balance, 0) then
    if old.status = 'Closed' then perform private.refuse('debt_not_open'); end if;
    new.revalued_at := now();
    new.revalued_on := private.debt_known_until(new.id);
    -- A new card's is of the end of its first day, such as that of a statement: what was bought since comes on top.
    if tg_op = 'INSERT' and new.category = 'CreditCard' then
      new.revalued_on := least(new.revalued_on, new.start_date + 1);
    end if;
    new.revalued_by_card := false;
    delete from private.deleted_entries where place = new.id;  -- What is typed from now on is not in this balance.
  end if;
  -- What somebody says was borrowed has the money lent so far in it.
  if new.original_amount <> old.original_amount or old.category <> 'CreditCard' and new.category = 'CreditCard' then
    update public.debt_payments set borrowed = false
    where liability_id = new.id and borrowed and date <= private.debt_known_until(new.id);
  end if;
  return new;
end $$;

create trigger guard before insert or update on public.liabilities
  for each row when (current_user = 'authenticated') execute function private.guard_debt();

-- A debt with records in closed books cannot be deleted.
create function private.guard_debt_delete() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_closed date := private.last_closed(old.family_id);
begin
  if exists (select from public.debt_payments where liability_id = old.id and date <= v_closed)
    or exists (select from public.cashflows where liability_id = old.id and date <= v_closed) then
    perform private.refuse('wealth_period_closed');
  end if;
  return old;
end $$;

create trigger guard_delete before delete on public.liabilities
  for each row when (current_user = 'authenticated') execute function private.guard_debt_delete();

-- The wallet of a card keeps its balance when the card's debt goes.
create function private.release_card() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.unlink_card(id, false) from public.hf_wallets where liability_id = old.id;
  return old;
end $$;

create trigger release before delete on public.liabilities for each row execute function private.release_card();
