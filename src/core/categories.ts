import type { Translate } from '@/i18n/text';

import type { AssetCategory, Level, LiabilityCategory } from './records';

type AssetCategoryRecord = {
  /** Vietnamese; shown when a dictionary lacks the category. */
  label: string;
  /** What a new asset of the category starts with. */
  defaultLiquidity: Level;
};

/** In the order of the asset-type picker. */
export const ASSET_CATEGORIES: Readonly<Record<AssetCategory, AssetCategoryRecord>> = {
  Cash: { label: 'Tiền mặt', defaultLiquidity: 'High' },
  Savings: { label: 'Tiết kiệm', defaultLiquidity: 'High' },
  MutualFund: { label: 'Quỹ mở', defaultLiquidity: 'Medium' },
  ETF: { label: 'Quỹ ETF', defaultLiquidity: 'Medium' },
  Stock: { label: 'Cổ phiếu', defaultLiquidity: 'Medium' },
  Gold: { label: 'Vàng', defaultLiquidity: 'High' },
  RealEstate: { label: 'Bất động sản', defaultLiquidity: 'Low' },
  Insurance: { label: 'Bảo hiểm nhân thọ', defaultLiquidity: 'Low' },
  Crypto: { label: 'Crypto', defaultLiquidity: 'High' },
  Bond: { label: 'Trái phiếu', defaultLiquidity: 'Medium' },
  ForeignCurrency: { label: 'Ngoại tệ', defaultLiquidity: 'High' },
  WeddingGold: { label: 'Vàng cưới', defaultLiquidity: 'Medium' },
  EmergencyFund: { label: 'Quỹ dự phòng', defaultLiquidity: 'High' },
  B2BLending: { label: 'Cho vay/Góp vốn', defaultLiquidity: 'Low' },
  Business: { label: 'Kinh doanh', defaultLiquidity: 'Low' },
};

export const assetCategoryList = Object.keys(ASSET_CATEGORIES) as readonly AssetCategory[];

/** The badge's background and the glyph on it. */
export const CATEGORY_COLORS: Readonly<Record<AssetCategory, { bg: string; fg: string }>> = {
  Cash: { bg: '#DFF5CE', fg: '#17803D' },
  Savings: { bg: '#D8EAF9', fg: '#175CD3' },
  MutualFund: { bg: '#E6E1F7', fg: '#6D28D9' },
  ETF: { bg: '#E4EFDC', fg: '#0F766E' },
  Stock: { bg: '#F9DEE7', fg: '#BE123C' },
  Gold: { bg: '#F9F0C8', fg: '#B45309' },
  RealEstate: { bg: '#FCE4D4', fg: '#C2410C' },
  Insurance: { bg: '#D8EAF9', fg: '#0E7490' },
  Crypto: { bg: '#E6E1F7', fg: '#7E22CE' },
  Bond: { bg: '#F0EAE0', fg: '#57534E' },
  ForeignCurrency: { bg: '#D8EAF9', fg: '#0369A1' },
  WeddingGold: { bg: '#F9DEE7', fg: '#BE185D' },
  EmergencyFund: { bg: '#FCE4D4', fg: '#B91C1C' },
  B2BLending: { bg: '#DFF5CE', fg: '#3F7A1F' },
  Business: { bg: '#F0EAE0', fg: '#334155' },
};

/** In the order of the debt-type picker. */
const LIABILITY_CATEGORIES: Readonly<Record<LiabilityCategory, { label: string }>> = {
  Mortgage: { label: 'Vay mua nhà' },
  CarLoan: { label: 'Vay mua xe' },
  BusinessLoan: { label: 'Vay kinh doanh' },
  PersonalLoan: { label: 'Vay cá nhân' },
  CreditCard: { label: 'Thẻ tín dụng' },
  Installment: { label: 'Trả góp' },
  FamilyLoan: { label: 'Vay người thân' },
  Education: { label: 'Vay học / du học' },
  Other: { label: 'Nợ khác' },
};

export const liabilityCategoryList = Object.keys(LIABILITY_CATEGORIES) as readonly LiabilityCategory[];

// Screens pass their own lookup, or a label that is already drawn would outlive a change of language.
// A key that a newer app stored shows as it is.

export function assetCatLabel(t: Translate, category: AssetCategory): string {
  return t(`catAssets.${category}`, {}, ASSET_CATEGORIES[category]?.label ?? category);
}

export function liabCatLabel(t: Translate, category: LiabilityCategory): string {
  return t(`catLiabilities.${category}`, {}, LIABILITY_CATEGORIES[category]?.label ?? category);
}
