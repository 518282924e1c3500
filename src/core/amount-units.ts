// How people shorten large amounts, without accents: alternatives for patterns.

/** "Ngìn" and "nghàn" are common slips, "ngan hang" is a bank. */
export const THOUSANDS = 'k|nghin|ngan(?! hang)|ngin|nghan';
/** "Mil" is English, as in "1.2 mil". */
export const MILLIONS = 'trieu|tr|cu|mil';
export const BILLIONS = 'ty|ti';
