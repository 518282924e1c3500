import { LEGAL_ENTITY } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

const { name, address, email } = LEGAL_ENTITY;

export const termsEn: LegalDoc = {
  preamble: `These terms are an agreement between you and ${name} about using the Halcyra app with its two spaces, Wealth and Expense. You accept them by ticking the acceptance box in the app.`,
  articles: [{ heading: 'Contact', clauses: [`${name}, ${address}, ${email}.`] }],
};
