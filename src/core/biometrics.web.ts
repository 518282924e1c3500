/*
 * Answers for the web without asking any device: no biometrics, no screen lock, and a check that
 * fails as unavailable.
 */
import { type BioCapability, type BioPlatform, NO_BIOMETRICS, type UnlockResult } from './biometric-kinds';

export const BIO_PLATFORM: BioPlatform = 'web';

export const readBioCapability = async (): Promise<BioCapability> => NO_BIOMETRICS;

export const authenticateBio = async (): Promise<UnlockResult> => ({ ok: false, problem: 'unavailable' });
