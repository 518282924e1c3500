import {
  authenticateAsync,
  cancelAuthenticate,
  getEnrolledLevelAsync,
  hasHardwareAsync,
  isEnrolledAsync,
  SecurityLevel,
  supportedAuthenticationTypesAsync,
} from 'expo-local-authentication';
import { Platform } from 'react-native';

import {
  type BioCapability,
  bioCapability,
  type BioPlatform,
  NO_BIOMETRICS,
  type UnlockResult,
  unlockProblemOf,
} from './biometric-kinds';

export const BIO_PLATFORM: BioPlatform = Platform.OS === 'ios' ? 'ios' : 'android';

export async function readBioCapability(): Promise<BioCapability> {
  try {
    const [hasHardware, types, enrolled, level] = await Promise.all([
      hasHardwareAsync(),
      supportedAuthenticationTypesAsync(),
      isEnrolledAsync(),
      getEnrolledLevelAsync(),
    ]);
    return bioCapability({ hasHardware, types, enrolled, secured: level !== SecurityLevel.NONE });
  } catch {
    return { ...NO_BIOMETRICS, secured: true }; // A lock that is on must not fall away by a failure.
  }
}

/** Has the device check who holds it, by its passcode where the biometrics fail. Never rejects. */
export async function authenticateBio(texts: { prompt: string; cancel: string }): Promise<UnlockResult> {
  try {
    // Android never answers a check if the app was left before it showed, and refuses all others until it is called off.
    if (BIO_PLATFORM === 'android') await cancelAuthenticate();
    const answer = await authenticateAsync({
      promptMessage: texts.prompt,
      cancelLabel: texts.cancel,
      biometricsSecurityLevel: 'weak',
    });
    return answer.success ? { ok: true } : { ok: false, problem: unlockProblemOf(answer.error) };
  } catch {
    return { ok: false, problem: 'failed' };
  }
}
