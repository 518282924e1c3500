/*
 * Makes the demo's cashflows and debt payments for the twelve months up to a given day. Dates are
 * counted back from that day through dayBack, and what would fall after it is left out, so the
 * history has no future entries. The short lists hold only what differs between entries; the
 * functions that return rows fill in the remaining record fields.
 */
import type { Cashflow, DebtPayment } from '@/core/records';
import { compareCode } from '@/core/sorting';

import { type DayBack, STAMPS } from './calendar';

/** A year of months, the current one first. */
const MONTHS_BACK = Array.from({ length: 12 }, (_, month) => month);

/**
 * The optional fields get their defaults in demoCashflowRows.
 */
type Entry = Pick<Cashflow, 'id' | 'asset_id' | 'type' | 'amount' | 'date' | 'contributor_id' | 'note'> &
  Partial<Pick<Cashflow, 'kind' | 'transfer_group_id'>>;

/**
 * Ids carry the distance in months, not the date, so demo-cf-s0 belongs to the current month on
 * whatever day the demo is made. The entry for demo-a03 comes in months 0, 3, 6 and 9, which makes
 * 28 in all.
 */
function monthlyEntries(dayBack: DayBack): Entry[] {
  return MONTHS_BACK.flatMap((month): Entry[] => [
    {
      id: `demo-cf-s${month}`,
      asset_id: 'demo-a02',
      type: 'In',
      amount: 9_000_000,
      date: dayBack(month, 5),
      contributor_id: 'demo-m1',
      note: 'Gửi tiết kiệm hằng tháng',
    },
    {
      id: `demo-cf-f${month}`,
      asset_id: 'demo-a05',
      type: 'In',
      amount: 5_000_000,
      date: dayBack(month, 8),
      contributor_id: 'demo-m2',
      note: 'Góp quỹ mở định kỳ',
    },
    ...(month % 3 === 0
      ? [
          {
            id: `demo-cf-e${month}`,
            asset_id: 'demo-a03',
            type: 'In',
            amount: 4_000_000,
            date: dayBack(month, 10),
            contributor_id: null,
            note: 'Bổ sung quỹ dự phòng',
          } as const,
        ]
      : []),
  ]);
}

function singleEntries(dayBack: DayBack): Entry[] {
  // Shared by both halves of the transfer, so that they cannot differ in amount or date.
  const moved = { amount: 50_000_000, date: dayBack(3, 20), contributor_id: null } as const;
  const transfer = { kind: 'Transfer', transfer_group_id: 'demo-tg1' } as const;
  return [
    {
      id: 'demo-cf-x1',
      asset_id: 'demo-a08',
      type: 'Out',
      amount: 30_000_000,
      date: dayBack(4, 18),
      contributor_id: null,
      note: 'Bán bớt ít vàng lo việc nhà',
    },
    {
      id: 'demo-cf-x2',
      asset_id: 'demo-a04',
      type: 'In',
      amount: 25_000_000,
      date: dayBack(7, 22),
      contributor_id: 'demo-m1',
      note: 'Thưởng Tết mua thêm cổ phiếu',
    },
    {
      id: 'demo-cf-x3',
      asset_id: 'demo-a06',
      type: 'In',
      amount: 15_000_000,
      date: dayBack(2, 14),
      contributor_id: 'demo-m2',
      note: 'Mua thêm ETF',
    },
    {
      id: 'demo-cf-x4',
      asset_id: 'demo-a01',
      type: 'Out',
      amount: 6_000_000,
      date: dayBack(1, 3),
      contributor_id: null,
      note: 'Lấy tiền mặt chi tiêu',
    },
    {
      id: 'demo-cf-t1',
      asset_id: 'demo-a02',
      type: 'Out',
      ...moved,
      ...transfer,
      note: 'Chuyển sang quỹ mở',
    },
    { id: 'demo-cf-t2', asset_id: 'demo-a05', type: 'In', ...moved, ...transfer, note: 'Nhận từ tiết kiệm' },
  ];
}

/** A year of them, newest first. */
export function demoCashflowRows(dayBack: DayBack, now: string): Cashflow[] {
  // Dates are ISO strings, so comparing text compares days. Only the current month can lose
  // entries; the single ones need no filter, as each lies in an earlier month.
  const monthly = monthlyEntries(dayBack).filter(({ date }) => date <= now);
  // The entry is spread last, so a transfer's kind and group id replace the defaults. Entries of
  // the same day keep this order, because sort is stable.
  return [...monthly, ...singleEntries(dayBack)]
    .map((entry) => ({
      kind: 'Normal' as const,
      happened: entry.date <= now,
      transfer_group_id: null,
      cost_basis_delta: null,
      foreign_amount: null,
      liability_id: null,
      principal_before: null,
      realized_pnl: null,
      value_before: null,
      is_opening: false,
      ...STAMPS,
      ...entry,
    }))
    .sort((a, b) => compareCode(b.date, a.date));
}

/**
 * These ids must match the ones liabilitiesOf builds from the position in DEBTS.
 */
const INSTALMENTS = [
  { liability_id: 'demo-l1', amount: 18_500_000, interest: 11_200_000 },
  { liability_id: 'demo-l2', amount: 12_800_000, interest: 2_700_000 },
  { liability_id: 'demo-l4', amount: 2_400_000, interest: 290_000 },
  { liability_id: 'demo-l6', amount: 2_100_000, interest: 570_000 },
] as const;

/** A year of them, newest first. */
export function demoDebtPaymentRows(dayBack: DayBack, now: string): DebtPayment[] {
  // Months run backwards from the current one, so no sort is needed. Before the 15th the current
  // month drops out: 11 months of 4 instalments make 44 payments.
  return MONTHS_BACK.map((month) => ({ month, date: dayBack(month, 15) }))
    .filter(({ date }) => date <= now)
    .flatMap(({ month, date }) =>
      INSTALMENTS.map((instalment) => ({
        id: `demo-dp-${instalment.liability_id}-${month}`,
        ...instalment,
        date,
        happened: true,
        direction: 'Payment' as const,
        borrowed: false,
        asset_id: null,
        cashflow_id: null,
        contributor_id: null,
        note: null,
        ...STAMPS,
      })),
    );
}
