import type { Href } from 'expo-router';

import type { TOOL_IMAGES } from '@/ui/illustrations';

export type ToolEntry = {
  /** Names the card's texts and its picture. */
  id: keyof typeof TOOL_IMAGES;
  /** Null while the tool is only announced. */
  route: Href | null;
};

/** In the order of their cards. */
export const TOOLS: readonly ToolEntry[] = [
  { id: 'debtPayoff', route: '/tools/debt-payoff' },
  { id: 'earlyPayoff', route: '/tools/early-payoff' },
  { id: 'loan', route: '/tools/loan' },
  { id: 'rentVsBuy', route: '/tools/rent-vs-buy' },
  { id: 'compound', route: '/tools/compound' },
  { id: 'market', route: '/tools/market' },
];
