import type { ImageRequireSource } from 'react-native';

// The pictures that screens show for fixed roles. Those that a person chooses are in picture-sets.ts.

// Keeps the keys of a table and types what `require` gives.
const pictures = <Role extends string>(table: Readonly<Record<Role, ImageRequireSource>>) => table;

const success: ImageRequireSource = require('@/pictures/system/success.webp');

export const SYSTEM = pictures({
  question: require('@/pictures/system/question.webp'),
  warning: require('@/pictures/system/warning.webp'),
  logOut: require('@/pictures/system/log_out.webp'),
  maintenance: require('@/pictures/system/maintenance.webp'),
  failed: require('@/pictures/system/failed.webp'),
  success,
  celebrate: success,
  debtClear: require('@/pictures/system/debt_clear.webp'),
  turnOnNotification: require('@/pictures/system/turn_on_notification.webp'),
  inviteMember: require('@/pictures/system/invite_member.webp'),
  inboxEmpty: require('@/pictures/system/inbox_empty.webp'),
  rating: require('@/pictures/system/rating.webp'),
  errorBoundary: require('@/pictures/system/error_boundary.webp'),
  calculating: require('@/pictures/tools/calculator.webp'),
  listEmpty: require('@/pictures/system/list_empty.webp'),
  folderEmpty: require('@/pictures/system/folder_empty.webp'),
});

/** The house ranks, lowest first. */
const RANK_IMAGES: readonly ImageRequireSource[] = [
  require('@/pictures/ranking/hut.webp'),
  require('@/pictures/ranking/level4.webp'),
  require('@/pictures/ranking/building.webp'),
  require('@/pictures/ranking/concrete.webp'),
  require('@/pictures/ranking/villa.webp'),
];

export function rankImage(rank: number): ImageRequireSource {
  return RANK_IMAGES[Math.min(Math.max(rank, 0), RANK_IMAGES.length - 1)]!;
}

export const METRIC_IMAGES = pictures({
  stability: require('@/pictures/ranking/stability.webp'),
  liquidity: require('@/pictures/ranking/liquidity.webp'),
  resilience: require('@/pictures/ranking/resilience.webp'),
  diversification: require('@/pictures/ranking/diversification.webp'),
  savings: require('@/pictures/ranking/savings.webp'),
});

export const DEBT_IMAGES = pictures({
  good: require('@/pictures/debt_report/good.webp'),
  bad: require('@/pictures/debt_report/bad.webp'),
  insight: require('@/pictures/debt_report/insight.webp'),
});

export const SECURITY_IMAGES = pictures({
  touchId: require('@/pictures/security/touch_id.webp'),
  faceId: require('@/pictures/security/face_id.webp'),
});

/** By the calculator's id. */
export const TOOL_IMAGES = pictures({
  debtPayoff: require('@/pictures/tools/debt_payoff.webp'),
  earlyPayoff: require('@/pictures/tools/early_payoff.webp'),
  loan: require('@/pictures/tools/loan.webp'),
  rentVsBuy: require('@/pictures/tools/rent_vs_buy.webp'),
  compound: require('@/pictures/tools/compound.webp'),
  market: require('@/pictures/asset_type/stock.webp'),
});

/** The pages of the introduction, in their order; the last stands over the sign-in buttons. */
export const INTRO_IMAGES = pictures({
  p1: require('@/pictures/intro/reach.webp'),
  p2: require('@/pictures/intro/family.webp'),
  p3: require('@/pictures/intro/calm.webp'),
  auth: require('@/pictures/intro/sign_in.webp'),
});
