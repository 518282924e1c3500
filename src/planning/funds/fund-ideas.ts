/** Costs that many people see coming, each with its illustration. */
export const FUND_IDEAS = [
  { key: 'travel', art: 'plane' },
  { key: 'insurance', art: 'lock' },
  { key: 'tuition', art: 'school_bag' },
  { key: 'tet', art: 'money' },
  { key: 'car', art: 'car' },
  { key: 'yearly', art: 'satellite' },
  { key: 'gadget', art: 'television' },
  { key: 'home', art: 'hammer' },
  { key: 'birthday', art: 'cake' },
] as const;
