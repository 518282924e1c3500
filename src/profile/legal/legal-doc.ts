import { privacyEn } from './privacy-en';
import { privacyVi } from './privacy-vi';
import { termsEn } from './terms-en';
import { termsVi } from './terms-vi';

/** Articles and clauses are numbered by their place; texts name other articles by their heading. */
type LegalArticle = {
  heading: string;
  /** Introduces the clauses and ends in a colon. */
  lead?: string;
  clauses: readonly string[];
};

export type LegalDoc = { preamble: string; articles: readonly LegalArticle[] };

export type LegalKind = 'privacy' | 'terms';

const vietnamese: Record<LegalKind, LegalDoc> = { privacy: privacyVi, terms: termsVi };
const english: Record<LegalKind, LegalDoc> = { privacy: privacyEn, terms: termsEn };

const readsEnglish = (language: string) => language.toLowerCase().startsWith('en');

/** The binding text is Vietnamese; English readers get its rendering, all others the original. */
export function legalDoc(kind: LegalKind, language = ''): LegalDoc {
  return (readsEnglish(language) ? english : vietnamese)[kind];
}

/** Whether the reader gets a text in another language than the interface's. */
export function isForeignText(language: string): boolean {
  return language !== 'vi' && !readsEnglish(language);
}
