import { LEGAL_ENTITY } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

const { name, address, email } = LEGAL_ENTITY;

export const termsVi: LegalDoc = {
  preamble: `Điều khoản này là thoả thuận giữa bạn và ${name} về việc sử dụng ứng dụng Halcyra, gồm không gian Gia sản và không gian Chi tiêu. Bạn chấp nhận bằng cách đánh dấu ô chấp nhận trong ứng dụng.`,
  articles: [{ heading: 'Liên hệ', clauses: [`${name}, ${address}, ${email}.`] }],
};
