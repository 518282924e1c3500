// The brand's artwork in colours for a dark ground. White is always written as "white", which the logo replaces.
// The lettering is drawn from Be Vietnam Pro (SIL Open Font License).

/** An H whose pillars hold a calm sea and the sun above it. Empty for a fifth of the width and a sixth of the height at each side. */
export const HALCYRA_EMBLEM = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" fill="none">
<path fill="white" opacity="0.2" d="M43 80.5C60 80.5 60 68.5 77 68.5V75C60 75 60 87 43 87Z"/>
<path fill="white" opacity="0.2" d="M43 91C60 91 60 79 77 79V85.5C60 85.5 60 97.5 43 97.5Z"/>
<circle fill="white" opacity="0.2" cx="60" cy="33" r="11.5"/>
<circle fill="#9FE870" cx="60" cy="33" r="7"/>
<path fill="#9FE870" d="M42 62C60 62 60 50 78 50V65C60 65 60 77 42 77Z"/>
<path fill="white" d="M24 44C24 31 31 22.5 43 20V96a4 4 0 0 1-4 4H28a4 4 0 0 1-4-4Z"/>
<path fill="white" d="M96 76C96 89 89 97.5 77 100V24a4 4 0 0 1 4-4h11a4 4 0 0 1 4 4Z"/>
</svg>`;

export const HALCYRA_WORDMARK = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 185 34" fill="none">
<path fill="#9FE870" d="M165.8 22.83C171.95 22.83 171.95 19.76 178.1 19.76V24.35C171.95 24.35 171.95 27.43 165.8 27.43Z"/>
<path fill="white" d="M5.94 30.08L0.5 30.08L0.5 3.92L5.94 3.92L5.94 14.35L16.12 14.35L16.12 3.92L21.57 3.92L21.57 30.08L16.12 30.08L16.12 19.09L5.94 19.09L5.94 30.08"/>
<path fill="white" d="M32.35 30.08L26.62 30.08L35.53 3.92L42.78 3.92L51.69 30.08L45.96 30.08L44.3 24.95L34.05 24.95L32.35 30.08M39.17 9.29L35.57 20.22L42.78 20.22L39.17 9.29"/>
<path fill="white" d="M74.98 30.08L56.74 30.08L56.74 3.92L62.19 3.92L62.19 25.34L74.98 25.34L74.98 30.08"/>
<path fill="white" d="M91.42 30.43L91.42 30.43Q88.17 30.43 85.75 29.28Q83.33 28.14 81.7 26.21Q80.07 24.28 79.26 21.88Q78.45 19.47 78.45 16.96L78.45 16.96Q78.45 14.49 79.26 12.09Q80.07 9.68 81.7 7.76Q83.33 5.83 85.75 4.7Q88.17 3.57 91.42 3.57L91.42 3.57Q94.14 3.57 96.07 4.26Q98 4.95 99.29 6.02Q100.58 7.1 101.37 8.32Q102.17 9.54 102.56 10.62Q102.95 11.7 103.07 12.39Q103.19 13.08 103.19 13.08L103.19 13.08L97.78 13.08Q97.78 13.08 97.66 12.6Q97.54 12.12 97.18 11.43Q96.83 10.74 96.14 10.07Q95.45 9.4 94.3 8.92Q93.15 8.45 91.46 8.45L91.46 8.45Q89.02 8.45 87.37 9.7Q85.73 10.96 84.9 12.9Q84.07 14.84 84.07 16.96L84.07 16.96Q84.07 19.09 84.9 21.05Q85.73 23.01 87.37 24.26Q89.02 25.52 91.46 25.52L91.46 25.52Q93.15 25.52 94.3 25.06Q95.45 24.6 96.14 23.91Q96.83 23.22 97.18 22.53Q97.54 21.84 97.66 21.38Q97.78 20.92 97.78 20.92L97.78 20.92L103.19 20.92Q103.19 20.92 103.07 21.61Q102.95 22.3 102.56 23.38Q102.17 24.46 101.37 25.68Q100.58 26.9 99.29 27.98Q98 29.05 96.07 29.74Q94.14 30.43 91.42 30.43"/>
<path fill="white" d="M120.06 30.08L114.61 30.08L114.61 21.14L105.42 3.92L111.39 3.92L117.33 15.55L123.27 3.92L129.25 3.92L120.06 21.14L120.06 30.08"/>
<path fill="white" d="M139.46 30.08L134.02 30.08L134.02 3.92L144.62 3.92Q147.52 3.92 149.59 4.95Q151.66 5.97 152.77 7.77Q153.89 9.58 153.89 11.94L153.89 11.94Q153.89 14.53 152.58 16.45Q151.27 18.38 148.87 19.26L148.87 19.26L154.56 30.08L148.51 30.08L143.32 20L139.46 20L139.46 30.08M144.55 8.62L144.55 8.62L139.46 8.62L139.46 15.55L144.55 15.55Q146.36 15.55 147.38 14.56Q148.41 13.57 148.41 12.12L148.41 12.12Q148.41 10.64 147.38 9.63Q146.36 8.62 144.55 8.62"/>
<path fill="white" d="M159.44 30.08L168.34 3.92H175.59L184.5 30.08H178.77L171.99 9.29L165.16 30.08Z"/>
</svg>`;

/** The wealth space. */
export const APP_ICON_HFW = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 700 700" fill="none">
<defs>
<linearGradient id="wealth" gradientUnits="userSpaceOnUse" x1="490.4" y1="609.2" x2="490.4" y2="166.4">
<stop stop-color="#0A1602"/>
<stop offset="1" stop-color="#9FE870"/>
</linearGradient>
</defs>
<rect width="700" height="700" rx="160" fill="#0F1609"/>
<path fill="url(#wealth)" d="M544.4 436.4C544.4 506.6 506.6 552.5 441.8 566V155.6a21.6 21.6 0 0 1 21.6 -21.6H522.8a21.6 21.6 0 0 1 21.6 21.6Z"/>
<path fill="#9FE870" d="M155.6 263.6C155.6 193.4 193.4 147.5 258.2 134V360.8C350 360.8 350 296 441.8 296V377C350 377 350 441.8 258.2 441.8V544.4a21.6 21.6 0 0 1 -21.6 21.6H177.2a21.6 21.6 0 0 1 -21.6 -21.6Z"/>
</svg>`;

/** The spending space. */
export const APP_ICON_HF = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 700 700" fill="none">
<defs>
<linearGradient id="spending" gradientUnits="userSpaceOnUse" x1="555.2" y1="350" x2="101.6" y2="566">
<stop stop-color="#9FE870"/>
<stop offset="1" stop-color="#0A1602"/>
</linearGradient>
</defs>
<rect width="700" height="700" rx="160" fill="#0F1609"/>
<path fill="url(#spending)" d="M198.8 425.6C350 425.6 350 317.6 555.2 317.6V404C555.2 431 528.2 458 501.2 458C350 458 350 566 144.8 566V479.6C144.8 452.6 171.8 425.6 198.8 425.6Z"/>
<path fill="#9FE870" d="M198.8 263.6C350 263.6 350 155.6 555.2 155.6V242C555.2 269 528.2 296 501.2 296C350 296 350 404 144.8 404V317.6C144.8 290.6 171.8 263.6 198.8 263.6Z"/>
</svg>`;

export const LOGO_SIZE = {
  HALCYRA_EMBLEM: { w: 120, h: 120 },
  HALCYRA_WORDMARK: { w: 185, h: 34 },
  HALCYRA_TAGLINE: { w: 212, h: 11 },
  APP_ICON_HFW: { w: 700, h: 700 },
  APP_ICON_HF: { w: 700, h: 700 },
} as const;
