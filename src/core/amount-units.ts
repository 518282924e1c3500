// How people shorten large amounts, without accents: alternatives for patterns.

export const THOUSANDS = 'k|nghin|ngan';
export const MILLIONS = 'trieu|tr|cu';
export const BILLIONS = 'ty|ti';
