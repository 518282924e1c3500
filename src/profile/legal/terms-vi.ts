/*
 * Builds the Vietnamese terms of use, the text that both language versions name as the legally
 * binding one. Like its English counterpart it is one constant of type LegalDoc, assembled at load
 * time from fixed prose and the operator's details in the settings. Because termsEn follows it
 * article by article and clause by clause, an article added, removed or moved here needs the same
 * step there to keep the two comparable.
 */
import { LEGAL_ENTITY } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

/**
 * Taking the details from the shared settings keeps the operator identical in the terms of both
 * languages and in the privacy policy, so a move to a new address is one edit. The values are
 * inserted unchanged, with the labels around them written in Vietnamese: with name "A", address
 * "B" and email "C", the contact clause becomes "A, địa chỉ: B, email: C.". The settings therefore
 * should hold bare values, without a label or a closing full stop, or these would appear twice.
 */
const { name, address, email } = LEGAL_ENTITY;

/**
 * Several clauses restate how the app works and have to move with it: export to CSV without a
 * limit on the number of times, no paid features, the household owner's deletion also erasing the
 * shared ledger, and a renewed question about acceptance when a new version comes out. The menu
 * path Hồ sơ › Xoá tài khoản must match the labels a Vietnamese user sees, and the quoted heading
 * “Những việc không được làm” must match the article above it. The clauses of that article
 * complete its lead, “bạn không được:”, so a clause phrased with its own negation would turn the
 * prohibition round.
 */
export const termsVi: LegalDoc = {
  preamble: `Điều khoản này là thoả thuận giữa bạn và ${name} về việc sử dụng ứng dụng Halcyra, gồm không gian Gia sản và không gian Chi tiêu. Bạn chấp nhận bằng cách đánh dấu ô chấp nhận trong ứng dụng.`,
  articles: [
    {
      heading: 'Dịch vụ',
      clauses: [
        'Halcyra giúp gia đình ghi chép và theo dõi tài sản, khoản nợ, thu chi và mục tiêu, dựa trên số liệu do chính các bạn nhập.',
        'Halcyra không giữ tiền, không chuyển tiền và không kết nối với tài khoản ngân hàng. Khoản chuyển tiền hay trả nợ trong ứng dụng chỉ là ghi chép, bạn tự thực hiện ở ngân hàng.',
        'Giá thị trường, tỷ giá và kết quả AI đọc được chỉ để tham khảo. Chúng có thể chậm, thiếu hoặc sai, nên bạn hãy xem lại trước khi lưu.',
      ],
    },
    {
      heading: 'Không phải lời khuyên',
      clauses: [
        'Halcyra không tư vấn tài chính, đầu tư, pháp lý hay thuế.',
        'Điểm sức khoẻ tài chính, các dự phóng và công cụ tính toán dựa trên số bạn nhập và những giả định đơn giản. Thực tế có thể khác.',
        'Lợi nhuận, lạm phát và tỷ lệ rút trong ứng dụng là giả định, không phải lời hứa về kết quả.',
        'Bạn tự quyết định về tiền của mình. Trước một quyết định lớn, hãy hỏi người có chuyên môn.',
      ],
    },
    {
      heading: 'Tài khoản',
      clauses: [
        'Bạn cần đủ 16 tuổi để có tài khoản. Nếu chưa đủ 18 tuổi, bạn cần cha mẹ hoặc người giám hộ đồng ý.',
        'Mỗi người dùng một tài khoản, với email của chính mình. Hãy giữ kín mật khẩu và báo cho chúng tôi nếu bạn nghi có người khác dùng tài khoản của mình.',
        'Người được mời vào gia đình thấy toàn bộ sổ chung trong Gia sản, kể cả phần ghi từ trước. Dữ liệu Chi tiêu của mỗi người vẫn là của riêng họ, trừ phần họ chọn chia sẻ.',
        'Chủ gia đình mời người, đặt quyền cho từng người và có thể gỡ tài khoản khỏi gia đình. Nếu chủ gia đình xoá tài khoản của mình, sổ chung cũng bị xoá.',
      ],
    },
    {
      heading: 'Dữ liệu của bạn',
      clauses: [
        'Dữ liệu bạn nhập là của bạn. Chúng tôi chỉ dùng dữ liệu đó như đã nêu trong Chính sách quyền riêng tư.',
        'Bạn xuất dữ liệu ra tệp CSV lúc nào cũng được, không giới hạn số lần.',
        'Khi ghi thông tin của người khác, như tên hay ảnh của người thân, bạn cần được họ đồng ý.',
        'Dữ liệu đã xoá thì không lấy lại được. Hãy xuất một bản trước khi xoá điều gì quan trọng.',
      ],
    },
    {
      heading: 'Những việc không được làm',
      lead: 'Khi dùng Halcyra, bạn không được:',
      clauses: [
        'Dùng tài khoản của người khác, hoặc tìm cách xem dữ liệu không được chia sẻ với bạn.',
        'Phá hoại, làm quá tải hoặc tìm cách vượt qua lớp bảo vệ của dịch vụ.',
        'Gửi lời mời cho những người không quen biết để làm phiền họ.',
        'Dùng ứng dụng vào việc trái pháp luật, hoặc tải lên nội dung xâm phạm quyền của người khác.',
      ],
    },
    {
      heading: 'Sở hữu trí tuệ và quyền sử dụng',
      clauses: [
        'Ứng dụng, tên Halcyra và hình ảnh trong ứng dụng thuộc về chúng tôi hoặc những người đã cho phép chúng tôi dùng.',
        'Bạn được dùng Halcyra cho bản thân và gia đình. Bạn không được bán lại ứng dụng hay phát hành nó dưới tên khác.',
      ],
    },
    {
      heading: 'Phí',
      clauses: [
        'Halcyra hiện miễn phí. Không có tính năng nào phải trả tiền.',
        'Nếu sau này có phần trả phí, bạn sẽ thấy giá trước và chỉ trả tiền khi tự chọn mua.',
        'Nhà mạng có thể tính phí kết nối Internet cho bạn.',
      ],
    },
    {
      heading: 'Giới hạn trách nhiệm',
      clauses: [
        'Chúng tôi cố gắng để Halcyra chạy đúng và liên tục, nhưng không thể hứa rằng sẽ không bao giờ có lỗi hay gián đoạn.',
        'Trong phạm vi luật cho phép, chúng tôi không chịu trách nhiệm về thiệt hại do số liệu nhập sai, do quyết định tài chính của bạn, hoặc do mật khẩu hay thiết bị của bạn rơi vào tay người khác.',
        'Các thành viên trong gia đình tự chịu trách nhiệm với nhau về những gì họ ghi, sửa hoặc xoá trong sổ chung.',
        'Điều khoản này không lấy đi quyền nào mà pháp luật dành cho bạn. Chúng tôi vẫn chịu trách nhiệm về thiệt hại mình gây ra do cố ý hoặc do cẩu thả nghiêm trọng.',
      ],
    },
    {
      heading: 'Tạm ngừng và chấm dứt',
      clauses: [
        'Bạn chấm dứt thoả thuận này lúc nào cũng được bằng cách xoá tài khoản trong Hồ sơ › Xoá tài khoản.',
        'Nếu bạn làm điều nêu ở “Những việc không được làm”, chúng tôi có thể tạm ngừng hoặc đóng tài khoản của bạn. Chúng tôi báo lý do qua email và để bạn lấy dữ liệu của mình về, trừ khi pháp luật không cho phép.',
      ],
    },
    {
      heading: 'Thay đổi điều khoản',
      clauses: [
        'Mỗi bản mới có ngày hiệu lực mới, ghi ở đầu văn bản. Ứng dụng hỏi bạn có chấp nhận không trước khi bạn dùng tiếp.',
        'Nếu không chấp nhận, bạn vẫn có thể xuất dữ liệu, chuyển quyền chủ gia đình và xoá tài khoản.',
      ],
    },
    {
      heading: 'Luật áp dụng và tranh chấp',
      clauses: [
        'Điều khoản này theo pháp luật Việt Nam. Bản tiếng Việt là bản có giá trị pháp lý.',
        'Khi có tranh chấp, hai bên trao đổi với nhau trước. Nếu không đi đến thoả thuận, toà án có thẩm quyền tại Việt Nam sẽ giải quyết.',
      ],
    },
    {
      heading: 'Duy trì dịch vụ',
      clauses: [
        'Đôi khi chúng tôi phải tạm dừng Halcyra để bảo trì hoặc sửa lỗi.',
        'Nếu định ngừng hẳn dịch vụ, chúng tôi báo trước qua email của tài khoản, đủ sớm để bạn kịp xuất dữ liệu.',
        'Email đó nêu ngày hoạt động cuối cùng và cách xuất dữ liệu.',
        'Cho đến hết ngày đó, bạn vẫn xem và xuất được dữ liệu của mình.',
        'Sau ngày đó, chúng tôi xoá dữ liệu khỏi máy chủ, trừ phần pháp luật bắt buộc phải giữ.',
      ],
    },
    { heading: 'Liên hệ', clauses: [`${name}, địa chỉ: ${address}, email: ${email}.`] },
  ],
};
