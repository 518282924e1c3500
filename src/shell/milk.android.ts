/** Android does not blur what lies behind: without more white its texts would be read through the glass. */
export const MILK = 'rgba(255,255,255,0.93)';
