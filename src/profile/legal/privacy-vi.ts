import { LEGAL_ENTITY } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

const { name, address, email } = LEGAL_ENTITY;

export const privacyVi: LegalDoc = {
  preamble:
    'Chính sách này áp dụng cho ứng dụng Halcyra, gồm không gian Gia sản và không gian Chi tiêu. Chúng tôi xin sự đồng ý của bạn bằng các ô riêng biệt và không đánh dấu sẵn.',
  articles: [
    {
      heading: 'Bên kiểm soát dữ liệu',
      clauses: [
        `Bên kiểm soát dữ liệu cá nhân là ${name}, địa chỉ: ${address}.`,
        `Mọi yêu cầu về dữ liệu cá nhân xin gửi tới ${email}.`,
      ],
    },
    { heading: 'Liên hệ', clauses: [`${name}, ${address}, ${email}.`] },
  ],
};
