/** How long the launch splash grows, and then fades, in milliseconds. */
export const SPLASH_HOLD_MS = 2200;
export const SPLASH_FADE_MS = 450;
