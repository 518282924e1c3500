import type { TextKey } from '@/i18n/text';

const KINDS = ['face', 'fingerprint', 'iris'] as const;

export type BioKind = (typeof KINDS)[number];
export type BioPlatform = 'android' | 'ios' | 'web';

/** What the device can check a person by; `kinds` in a fixed order. */
export type BioCapability = {
  status: 'ready' | 'notEnrolled' | 'notAllowed' | 'unsupported';
  kinds: readonly BioKind[];
  /** It has a screen lock, whose code stands in for biometrics. */
  secured: boolean;
};

export type UnlockProblem = 'cancel' | 'lockout' | 'unavailable' | 'failed';
export type UnlockResult = { ok: true } | { ok: false; problem: UnlockProblem };

export const NO_BIOMETRICS: BioCapability = { status: 'unsupported', kinds: [], secured: false };

/** The numbers by which the device service names the kinds. */
const AUTH_TYPE: Record<BioKind, number> = { fingerprint: 1, face: 2, iris: 3 };

type DeviceAnswers = { hasHardware: boolean; enrolled: boolean; types: readonly number[]; secured: boolean };

export function bioCapability({ hasHardware, enrolled, types, secured }: DeviceAnswers): BioCapability {
  const kinds = KINDS.filter((kind) => types.includes(AUTH_TYPE[kind]));
  if (kinds.length === 0) return { ...NO_BIOMETRICS, secured };
  // An iPhone without the right to its sensor names the kind, but says that there is none.
  if (!hasHardware) return { status: 'notAllowed', kinds, secured };
  return { status: enrolled ? 'ready' : 'notEnrolled', kinds, secured };
}

const problems: Readonly<Record<string, UnlockProblem>> = {
  user_cancel: 'cancel',
  system_cancel: 'cancel',
  app_cancel: 'cancel',
  user_fallback: 'cancel',
  lockout: 'lockout',
  not_enrolled: 'unavailable',
  not_available: 'unavailable',
  passcode_not_set: 'unavailable',
};

/** Why a check did not succeed, by the device service's error code. */
export const unlockProblemOf = (code: string): UnlockProblem => problems[code] ?? 'failed';

const LABEL_IDS = [
  'faceId',
  'touchId',
  'face',
  'fingerprint',
  'iris',
  'faceFingerprint',
  'faceIris',
  'fingerprintIris',
  'faceFingerprintIris',
] as const;

export type BioLabelId = (typeof LABEL_IDS)[number];

/** What people call the kinds together; null without any. */
export function bioLabelId(kinds: readonly BioKind[], platform: BioPlatform): BioLabelId | null {
  const id = KINDS.filter((kind) => kinds.includes(kind))
    .map((kind, place) => (place === 0 ? kind : kind[0]!.toUpperCase() + kind.slice(1)))
    .join('');
  if (platform === 'ios' && id === 'face') return 'faceId';
  if (platform === 'ios' && id === 'fingerprint') return 'touchId';
  return LABEL_IDS.find((label) => label === id) ?? null;
}

export const bioTitleKey = (id: BioLabelId): TextKey => `security.bio.${id}`;
/** The same inside a sentence. */
export const bioInlineKey = (id: BioLabelId): TextKey => `security.bioInline.${id}`;

/** The kind that chooses pictures and icons. */
export function primaryKind(kinds: readonly BioKind[]): BioKind | null {
  return KINDS.find((kind) => kinds.includes(kind)) ?? null;
}
