/*
 * Builds seven of the exported tables from the household's rows. Lookups from id to name are made
 * first and shared by the tables, so a record reads the same wherever it is mentioned. Assets and
 * liabilities are adjusted for what is planned after the given day, while flows and payments are
 * written as recorded. The order of the keys in each column object is the order of the columns in
 * the file, so moving a line there changes the file's form.
 */
import { applyPendingToAssets, applyPendingToLiabilities, pendingAdjust } from '@/core/pending';
import type {
  Asset,
  AssetContributor,
  Cashflow,
  DebtPayment,
  FamilyMember,
  Goal,
  GoalAllocation,
  Liability,
  RetirementPlan,
  Snapshot,
} from '@/core/records';

import { type ExportTable, listsIn, namesIn, tableOf, yesNo } from './export-table';

export type WealthRows = {
  assets: readonly Asset[];
  assetContributors: readonly AssetContributor[];
  liabilities: readonly Liability[];
  cashflows: readonly Cashflow[];
  debtPayments: readonly DebtPayment[];
  goals: readonly Goal[];
  retirementPlans: readonly RetirementPlan[];
  goalAllocations: readonly GoalAllocation[];
  snapshots: readonly Snapshot[];
  /**
   * The two omitted fields have no column in the export.
   */
  members: readonly Omit<FamilyMember, 'family_id' | 'avatar_url'>[];
};

/** The household's books as they stand on a day. A record that has not been read is named by its id. */
export function wealthTables(rows: WealthRows, baseCurrency: string, today: string) {
  const memberName = namesIn(rows.members);
  const assetName = namesIn(rows.assets);
  const debtName = namesIn(rows.liabilities);
  const goalName = namesIn(rows.goals);
  // A null id stays null and gives an empty cell; an id without a record stays visible as itself.
  const member = (id: string | null) => memberName(id) ?? id;
  const asset = (id: string | null) => assetName(id) ?? id;
  const debt = (id: string | null) => debtName(id) ?? id;

  // As on the screens, what is still to come counts on its day.
  const isAhead = ({ date, happened }: { date: string; happened: boolean }) => date > today && !happened;
  // Stored figures already contain planned flows and payments, and this gathers what has to be
  // undone. A planned outflow of 100 brings a stored 900 back to 1000.
  const pending = pendingAdjust(rows.cashflows.filter(isAhead), rows.debtPayments.filter(isAhead));

  const ownersOf = listsIn(
    rows.assetContributors,
    ({ asset_id }) => asset_id,
    ({ member_id }) => member_id,
  );
  const fundingOf = listsIn(
    rows.goalAllocations,
    ({ goal_id }) => goal_id,
    ({ asset_id, percentage }) => `${asset(asset_id)} ${percentage}%`,
  );
  // Keyed by goal, so each goal has at most one plan; of two rows for one goal the later would
  // win.
  const plans = new Map(rows.retirementPlans.map((plan) => [plan.goal_id, plan]));
  // A goal without a plan gives undefined, which the ?. in the columns turns into empty cells.
  const planOf = ({ id }: Goal) => plans.get(id);
  const isForeign = ({ currency }: Asset) => currency !== baseCurrency;

  // The owner_id counts only when there are no contributors, so an owner missing among them is not
  // listed. Contributors ann and left give "Ann; left" if left has no member record. With neither,
  // the list holds a single null and joins to an empty text.
  function holders({ id, owner_id }: Asset): string {
    const owners = ownersOf(id);
    return (owners.length > 0 ? owners : [owner_id]).map(member).join('; ');
  }

  return {
    assets: tableOf(applyPendingToAssets(rows.assets, pending), {
      id: (row) => row.id,
      // Taken from the lookup and not from row.name, so that two assets called Gold carry the
      // start of their ids here just as in the cashflows.
      ten: (row) => asset(row.id),
      loai: (row) => row.category,
      gia_tri_hien_tai: (row) => row.current_value,
      von_goc: (row) => row.principal,
      // Adjusted along with the two columns before it: 1000 in value with 990 in principal leaves
      // 10.
      lai_chua_chot: (row) => row.value_adjustment,
      tien_te: () => baseCurrency,
      tien_te_nam_giu: (row) => (isForeign(row) ? row.currency : null),
      // Filled only for an asset held in another currency than the base, like the currency column
      // before it.
      so_luong_ngoai_te: (row) => (isForeign(row) ? row.foreign_amount : null),
      nguoi_nam_giu: holders,
      ngay_bat_dau: (row) => row.start_date,
      trang_thai: (row) => row.status,
      thuong_hieu: (row) => row.brand,
      khong_ban: (row) => yesNo(row.do_not_sell),
      ghi_chu: (row) => row.notes,
    }),
    liabilities: tableOf(applyPendingToLiabilities(rows.liabilities, pending), {
      id: (row) => row.id,
      ten: (row) => debt(row.id),
      loai: (row) => row.category,
      // A stored 500 with a planned payment of 100, of which 7 is interest, gives 593: only the
      // other 93 had reduced the debt.
      du_no: (row) => row.current_balance,
      so_tien_goc: (row) => row.original_amount,
      tien_te: () => baseCurrency,
      lai_suat_nam: (row) => row.interest_rate,
      kieu_tinh_lai: (row) => row.interest_type,
      ben_cho_vay: (row) => row.lender,
      nguoi_dung_ten: (row) => member(row.owner_id),
      the_chap: (row) => yesNo(row.is_secured),
      ky_han_thang: (row) => row.term_months,
      ngay_bat_dau: (row) => row.start_date,
      trang_thai: (row) => row.status,
      ly_do_vay: (row) => row.reason,
      ghi_chu: (row) => row.notes,
    }),
    cashflows: tableOf(rows.cashflows, {
      id: (row) => row.id,
      ngay: (row) => row.date,
      tai_san: (row) => asset(row.asset_id),
      chieu: (row) => row.type,
      nghiep_vu: (row) => row.kind,
      so_tien: (row) => row.amount,
      tien_te: () => baseCurrency,
      ngoai_te: (row) => row.foreign_amount,
      von_truoc: (row) => row.principal_before,
      gia_tri_truoc: (row) => row.value_before,
      thay_doi_von_goc: (row) => row.cost_basis_delta,
      lai_da_chot: (row) => row.realized_pnl,
      thanh_vien: (row) => member(row.contributor_id),
      khoan_no: (row) => debt(row.liability_id),
      nhom_chuyen_khoan: (row) => row.transfer_group_id,
      mo_so: (row) => yesNo(row.is_opening),
      ghi_chu: (row) => row.note,
    }),
    debtPayments: tableOf(rows.debtPayments, {
      id: (row) => row.id,
      ngay: (row) => row.date,
      khoan_no: (row) => debt(row.liability_id),
      tra_tu_tai_san: (row) => asset(row.asset_id),
      so_tien: (row) => row.amount,
      // Contained in so_tien, not added on top of it.
      phan_lai: (row) => row.interest,
      chieu: (row) => row.direction,
      thanh_vien: (row) => member(row.contributor_id),
      ghi_chu: (row) => row.note,
    }),
    goals: tableOf(rows.goals, {
      id: (row) => row.id,
      ten: (row) => goalName(row.id),
      loai: (row) => row.type,
      mau: (row) => row.template,
      dich: (row) => row.target_amount,
      dich_theo_gia_hom_nay: (row) => yesNo(row.target_in_today_money),
      ngay_dich: (row) => row.target_date,
      gop_hang_thang: (row) => row.monthly_contribution,
      loi_suat_ky_vong: (row) => row.expected_return,
      lam_phat: (row) => row.inflation,
      nguoi_so_huu: (row) => member(row.owner_id),
      // Gives a text such as "Bitcoin 40%; Cash 60%", in the order in which the allocations were
      // read.
      nguon_tien: (row) => fundingOf(row.id).join('; '),
      chi_tieu_thang_du_phong: (row) => row.ef_monthly_expense,
      so_thang_du_phong: (row) => row.ef_target_months,
      tuoi_luc_lap_ke_hoach: (row) => planOf(row)?.current_age,
      tuoi_nghi_huu: (row) => planOf(row)?.retire_age,
      tuoi_tho: (row) => planOf(row)?.life_expectancy,
      chi_tieu_thang_khi_nghi: (row) => planOf(row)?.monthly_spending,
      bien_dong: (row) => planOf(row)?.volatility,
      loi_suat_khi_nghi: (row) => planOf(row)?.retirement_return,
      ty_le_rut: (row) => planOf(row)?.withdrawal_rate,
      ngay_bat_dau: (row) => row.start_date,
      // Holds the moment of archiving instead of co or khong, and is empty for a goal that is not
      // archived.
      da_luu_tru: (row) => row.archived_at,
      ghi_chu: (row) => row.note,
    }),
    snapshots: tableOf(rows.snapshots, {
      id: (row) => row.id,
      ngay_chot: (row) => row.as_of,
      tong_tai_san: (row) => row.total_assets,
      tong_no: (row) => row.total_liabilities,
      tai_san_rong: (row) => row.net_worth,
      diem_suc_khoe: (row) => row.health_overall,
      thanh_khoan: (row) => row.health_liquidity,
      tich_san: (row) => row.health_savings,
      do_vung: (row) => row.health_stability,
      chong_chiu: (row) => row.health_resilience,
      da_dang: (row) => row.health_diversification,
      phien_ban_thang_diem: (row) => row.health_scoring_version,
    }),
    members: tableOf(rows.members, {
      id: (row) => row.id,
      ten: (row) => member(row.id),
      quan_he: (row) => row.relationship,
      loai: (row) => row.type,
      bac_quyen: (row) => row.family_role,
      // Boolean turns a missing account into khong, where yesNo alone would leave the cell empty.
      // The user_id itself is not written out.
      co_tai_khoan: (row) => yesNo(Boolean(row.user_id)),
      ngay_gan_tai_khoan: (row) => row.account_linked_at,
    }),
  } satisfies Record<string, ExportTable>;
}
