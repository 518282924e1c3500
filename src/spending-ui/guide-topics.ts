export const FLOW_GUIDE_TOPICS = ['totals', 'invest', 'debt', 'recurring', 'budget', 'subs'] as const;

export type GuideTopic = (typeof FLOW_GUIDE_TOPICS)[number];

/** The topic that somebody came for, then the others. */
export function flowGuideOrder(topic?: GuideTopic): readonly GuideTopic[] {
  return topic ? [topic, ...FLOW_GUIDE_TOPICS.filter((other) => other !== topic)] : FLOW_GUIDE_TOPICS;
}
