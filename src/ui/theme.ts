import { Platform, StyleSheet, type ViewStyle } from 'react-native';

export const colors = {
  brightGreen: '#9FE870',
  forest: '#163300',
  forestDeep: '#081500',
  night: '#0F1609',
  green: '#163300',
  green600: '#3F7A1F',
  ink: '#0E0F0C',
  slate: '#454745',
  tertiary: '#6A6C6A',
  link: '#163300',
  cloud: '#F7F7F5',
  white: '#FFFFFF',
  neutral: '#ECECEA',
  grey200: '#DDDDDA',
  grey400: '#A8A8A3',
  mint: '#DFF5CE',
  border: '#DDDDDA',
  inputBorder: '#868685',
  sage: '#DCF5C8',
  positive: '#17803D',
  positiveSoft: '#E8F6EC',
  danger: '#D92D20',
  dangerSoft: '#FDEBE9',
  warning: '#B54708',
  warningSoft: '#FEF2E1',
  info: '#175CD3',
  infoSoft: '#E8F0FC',
  gold: '#B54708',
  sky: '#D8EAF9',
  lavender: '#E6E1F7',
  peach: '#FCE4D4',
  lemon: '#F9F0C8',
} as const;

export const tint = {
  green50: '#F7FAF4',
  green100: '#F0F5EC',
  green200: '#E4EDDD',
  green300: '#D6E3CC',
} as const;

export const chart = { netWorth: '#163300', asset: '#10B981', debt: '#F43F5E' } as const;

/** Taken in this order for the first, second, … slice or series. */
export const chartCategorical = [
  '#163300',
  '#22CCBC',
  '#CE5D21',
  '#1BA5FB',
  '#E74791',
  '#7A8FF4',
  '#C27D14',
  '#E96EF4',
  '#6ACB20',
] as const;

/** The slice that gathers what the palette has no colour for. */
export const chartOther = '#A8A8A8';

export const chartOnForest = { netWorth: colors.brightGreen } as const;

export const netWorthHero = [colors.forest, colors.forestDeep] as const;

export const onForest = {
  text: colors.white,
  muted: colors.sage,
  faint: 'rgba(220,245,200,0.65)',
  positive: colors.brightGreen,
  danger: '#F995A6',
  cta: colors.brightGreen,
} as const;

export const health = {
  neutral: '#454459',
  heroGradient: ['#E6F2FE', '#E6F6E4'],
  scoreGradient: ['#8F7BE0', '#CF85DB', '#EB8497'],
} as const;

/** High contrast drops all grounds and draws every line in a colour of its own, also one that is not seen elsewhere. */
export const edgeInHighContrast: ViewStyle = {
  outlineWidth: 1,
  outlineStyle: 'solid',
  outlineColor: 'transparent',
  outlineOffset: -1,
};

const cardShadow: ViewStyle = Platform.select<ViewStyle>({
  web: { boxShadow: '0px 2px 6px rgba(0,0,0,0.15)' },
  default: {
    shadowColor: '#000000',
    shadowOffset: { width: 0, height: 2 },
    shadowRadius: 6,
    shadowOpacity: 0.15,
    elevation: 3,
  },
});

export const shadow = { card: cardShadow } as const;

export const spacing = { xs: 4, sm: 8, md: 16, lg: 24, xl: 32, xxl: 48 } as const;

/** Between buttons stacked in a column. */
export const buttonGap = spacing.md;

export const radius = { sm: 10, md: 16, lg: 24, xl: 32, xxl: 48, pill: 999 } as const;

/** Around a white card. */
export const cardFrame = {
  borderWidth: 1,
  borderColor: colors.border,
  borderRadius: radius.lg,
  backgroundColor: colors.white,
} as const;

export const font = {
  display: 40,
  hero: 44,
  h1: 32,
  h2: 26,
  h3: 21,
  h4: 18,
  bodyL: 17,
  body: 16,
  small: 14,
  tiny: 13,
} as const;

/** The names under which the font files are registered; a style picks a face, never a numeric weight. */
export const fontFamily = {
  regular: 'BeVietnamPro_400Regular',
  medium: 'BeVietnamPro_500Medium',
  semibold: 'BeVietnamPro_500Medium',
  bold: 'BeVietnamPro_500Medium',
  extrabold: 'BeVietnamPro_600SemiBold',
  displaySemibold: 'NotoSerifDisplay_400Regular',
  displayBold: 'NotoSerifDisplay_400Regular',
  displayExtrabold: 'NotoSerifDisplay_400Regular',
} as const;

/** Durations in milliseconds. */
export const motion = {
  fast: 120,
  base: 200,
  slow: 320,
  spring: { damping: 14, stiffness: 220, mass: 0.6 },
  /** As fast as it gets without overshooting, which would bare what lies below the sheet. */
  sheet: { damping: 28, stiffness: 240, mass: 0.8 },
} as const;

export const text = StyleSheet.create({
  display: { fontSize: font.display, fontFamily: fontFamily.extrabold, color: colors.ink, letterSpacing: -1 },
  pageTitle: { fontSize: 32, lineHeight: 38, fontFamily: fontFamily.displaySemibold, color: colors.ink },
  h1: { fontSize: font.h1, fontFamily: fontFamily.bold, color: colors.ink, letterSpacing: -0.5 },
  h2: { fontSize: font.h2, fontFamily: fontFamily.bold, color: colors.ink, letterSpacing: -0.3 },
  h3: { fontSize: font.h3, fontFamily: fontFamily.semibold, color: colors.ink },
  body: { fontSize: font.body, fontFamily: fontFamily.regular, color: colors.ink },
  /** Of a card; what stands above cards of its own is an `h3`. */
  h4: { fontSize: font.h4, fontFamily: fontFamily.semibold, color: colors.ink },
  /** The one that a page is about. */
  figure: {
    fontSize: font.display,
    lineHeight: 48,
    fontFamily: fontFamily.displaySemibold,
    color: colors.ink,
  },
  /** Of a row or a small card. */
  title: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink },
  muted: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.slate },
  /** The same in several lines. */
  paragraph: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.regular, color: colors.slate },
  /** One that has to be read. */
  note: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.regular, color: colors.ink },
  /** The second line of a row, and notes below things. */
  fine: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: colors.slate },
  /** Hints and disclaimers, which step back behind what they explain. */
  smallPrint: { fontSize: font.tiny, lineHeight: 17, fontFamily: fontFamily.regular, color: colors.tertiary },
  num: { fontVariant: ['tabular-nums'] },
});
