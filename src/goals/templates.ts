import type { ImageRequireSource } from 'react-native';

import type { GoalType } from '@/core/records';
import type { IconName } from '@/ui/icon';
import { GOAL_IMAGES } from '@/ui/picture-sets';

import { EMERGENCY_TEMPLATE_ID } from './emergency-fund';

type GoalTemplate = { id: string; goalType: GoalType; icon: IconName };

/** In the order in which the new-goal wizard offers them. */
export const GOAL_TEMPLATES = [
  { id: 'house', goalType: 'SaveUp', icon: 'House' },
  { id: 'car', goalType: 'SaveUp', icon: 'Car' },
  { id: 'travel', goalType: 'SaveUp', icon: 'Airplane' },
  { id: 'homeBuild', goalType: 'SaveUp', icon: 'Hammer' },
  { id: 'invest', goalType: 'SaveUp', icon: 'ChartLineUp' },
  { id: 'retirement', goalType: 'Retirement', icon: 'Armchair' },
  { id: 'custom', goalType: 'SaveUp', icon: 'Target' },
] as const satisfies readonly GoalTemplate[];

function templateOf(id: string | null): (typeof GOAL_TEMPLATES)[number] | null {
  return GOAL_TEMPLATES.find((template) => template.id === id) ?? null;
}

export function goalIconOf(templateId: string | null): IconName {
  return templateId === EMERGENCY_TEMPLATE_ID ? 'ShieldCheck' : (templateOf(templateId)?.icon ?? 'Target');
}

export function goalImageOf(illustrationId: string | null): ImageRequireSource {
  return (illustrationId && GOAL_IMAGES[illustrationId]) || GOAL_IMAGES['goal:target']!;
}
