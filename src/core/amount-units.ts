// How people shorten large amounts, without accents: alternatives for patterns.

/** "Ngìn" and "nghàn" are common slips. */
export const THOUSANDS = 'k|nghin|ngan|ngin|nghan';
export const MILLIONS = 'trieu|tr|cu';
export const BILLIONS = 'ty|ti';
