import { LEGAL_ENTITY } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

const { name, address, email } = LEGAL_ENTITY;

export const privacyEn: LegalDoc = {
  preamble:
    'This policy covers the Halcyra app with its two spaces, Wealth and Expense. We ask for your consent with separate boxes that are not ticked in advance.',
  articles: [
    {
      heading: 'The data controller',
      clauses: [
        `The controller of the personal data is ${name}, address: ${address}.`,
        `Please send every request about personal data to ${email}.`,
      ],
    },
    { heading: 'Contact', clauses: [`${name}, ${address}, ${email}.`] },
  ],
};
