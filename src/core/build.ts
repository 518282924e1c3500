/*
 * Reads the build's details from the Expo config once, at load, and fills the gaps, so that the
 * stamp works on plain values.
 */
import Constants from 'expo-constants';

type BuildExtra = { variant?: string; commit?: string; commitDate?: string; dirty?: boolean };

const extra: BuildExtra = Constants.expoConfig?.extra ?? {};

export const BUILD_VARIANT = extra.variant;

export type Build = { version: string; commit: string; commitDate: string; dirty: boolean };

export function buildOf(version: string | undefined, { commit, commitDate, dirty }: BuildExtra): Build {
  // An empty commit counts as unknown too, hence || there; an empty date may stay.
  return {
    version: version ?? '0.0.0',
    commit: commit || 'unknown',
    commitDate: commitDate ?? '',
    dirty: dirty === true,
  };
}

export const BUILD = buildOf(Constants.expoConfig?.version, extra);

/** Commit and date for people who report a fault; empty when the build carries none. */
export function buildStamp({ commit, commitDate, dirty } = BUILD): string {
  if (commit === 'unknown') return '';
  // A dirty build "a1b2c3" of 2025-01-10 gives "a1b2c3* · 2025-01-10"; without a date the dot goes
  // too.
  return [commit + (dirty ? '*' : ''), commitDate].filter(Boolean).join(' · ');
}
