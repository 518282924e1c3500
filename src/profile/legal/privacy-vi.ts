/*
 * Builds the Vietnamese privacy policy as a single LegalDoc constant: a preamble, then articles in
 * reading order, each with a heading, a list of clauses and, where the clauses need an
 * introduction, a lead. Nearly all of it is fixed text; the contact details and two provider names
 * come from the settings module and are put into the sentences once, when this module is first
 * loaded. Whoever imports the constant gets finished strings, with no function to call. Articles
 * point to one another by quoted heading and to app screens by their menu path, so wording in one
 * place depends on wording elsewhere.
 */
import { LEGAL_ENTITY, PROCESSORS } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

/**
 * These three values reach the text through template literals: name and address in the first
 * article and the contact article, email in those two and also in the articles on the user's
 * rights and on children's data. The clauses are built during module load, so a later change to
 * LEGAL_ENTITY would not alter strings already made. A template literal doesn't fail on a missing
 * value but prints the word "undefined" in the sentence, so all three fields have to be filled in
 * the settings.
 */
const { name, address, email } = LEGAL_ENTITY;
/**
 * Each provider name is inserted once, in the article on who sees the data. The article on
 * transfers abroad refers back to that article and then speaks only of the infrastructure provider
 * and the mail service by role, so a new name in the settings needs no edit there, as long as the
 * role words in both articles stay the same. The AI provider is different: its name is typed
 * directly into both articles, so replacing it means editing each of them by hand.
 */
const { hosting, mail } = PROCESSORS;

/**
 * Cross-references are plain strings that the compiler can't check. The headings “Lưu giữ và xoá”,
 * “Ai thấy dữ liệu của bạn”, “Liên hệ” and “Sự đồng ý của bạn” are quoted in other articles, so
 * rename them together with their quotes. Clause order matters too: the clause on private Expense
 * data points to the three clauses below it (shared wallets, linked transactions, monthly totals),
 * so nothing may be inserted between them. Limits such as 24 months of activity log, 60 days of AI
 * counts and 60 idle minutes in a browser are literals here, so they must be edited whenever the
 * app's behaviour changes.
 */
export const privacyVi: LegalDoc = {
  preamble:
    'Chính sách này áp dụng cho ứng dụng Halcyra, gồm không gian Gia sản và không gian Chi tiêu. Chính sách dựa trên Luật Bảo vệ dữ liệu cá nhân số 91/2025/QH15 và Nghị định số 356/2025/NĐ-CP. Chúng tôi xin sự đồng ý của bạn bằng các ô riêng biệt và không đánh dấu sẵn ô nào.',
  articles: [
    {
      heading: 'Bên kiểm soát dữ liệu',
      clauses: [
        `Bên kiểm soát dữ liệu cá nhân là ${name}, địa chỉ: ${address}.`,
        `Mọi yêu cầu về dữ liệu cá nhân, xin gửi đến ${email}.`,
      ],
    },
    {
      heading: 'Phạm vi áp dụng',
      clauses: [
        'Chính sách này áp dụng cho ứng dụng Halcyra trên điện thoại.',
        'Chính sách cũng áp dụng cho Halcyra trong trình duyệt, nơi bạn dùng cùng tài khoản và cùng dữ liệu.',
        'Các trang web giới thiệu Halcyra cũng theo chính sách này nếu có dẫn đến đây.',
        'Khi bạn tự gửi tệp đã xuất hay ảnh báo cáo sang ứng dụng khác, nơi nhận xử lý chúng theo chính sách của họ.',
      ],
    },
    {
      heading: 'Dữ liệu được xử lý',
      lead: 'Halcyra chỉ xử lý những gì bạn và gia đình tự nhập, cùng những gì cần để ứng dụng chạy:',
      clauses: [
        'Tài khoản: email, tên bạn đặt và mật khẩu. Mật khẩu được lưu ở dạng không ai đọc lại được.',
        'Hồ sơ gia đình: tên gia đình, cùng tên, quan hệ, quyền và ảnh đại diện của từng thành viên, và họ là người lớn hay trẻ em.',
        'Gia sản: tài sản, khoản nợ, dòng tiền, mục tiêu, tuổi trong kế hoạch nghỉ hưu, thu chi hằng tháng của gia đình, các kỳ chốt sổ và điểm sức khoẻ tài chính tính từ những số đó.',
        'Chi tiêu: ví, giao dịch, danh mục, nhãn, hạn mức, quỹ, gói đăng ký cùng tên người dùng chung, và ngày nhận lương. Địa điểm của giao dịch là chữ bạn tự gõ, ứng dụng không đọc vị trí của máy.',
        'Ảnh bạn chọn cho thành viên, tài sản, khoản nợ và ví.',
        'Lời mời và nhật ký hoạt động: email người được mời, ai đã mời, ai đã xoá mục nào trong sổ chung, cùng những lần đổi chủ gia đình và gỡ tài khoản.',
        'Những gì bạn đã đồng ý hoặc từ chối, kèm thời điểm, phiên bản chính sách và phiên bản ứng dụng.',
        'Nhật ký kỹ thuật: địa chỉ IP, thời điểm và loại thiết bị hoặc trình duyệt khi ứng dụng kết nối với máy chủ, cùng số lần bạn dùng AI mỗi ngày.',
        'Trên thiết bị của bạn: phiên đăng nhập, các cài đặt, những gì bạn đang nhập dở, danh sách thông báo, bản sao của ảnh đã xem và tệp đã xuất. Điện thoại tự lên lịch nhắc, không máy chủ nào gửi lời nhắc cho bạn.',
      ],
    },
    {
      heading: 'Mục đích sử dụng',
      lead: 'Chúng tôi dùng dữ liệu của bạn vào những việc sau:',
      clauses: [
        'Tạo tài khoản, cho bạn đăng nhập và giữ tài khoản an toàn.',
        'Lưu sổ sách, tính toán và hiện lại cho bạn.',
        'Để các thành viên cùng xem và cùng ghi sổ chung, theo quyền của từng người.',
        'Gửi những email cần thiết: mã xác nhận, lời mời và tin quan trọng về dịch vụ.',
        'Điền sẵn giao dịch và tài sản bằng trợ lý AI. Phần này là tuỳ chọn và cần bạn đồng ý riêng.',
        'Trả lời khi bạn liên hệ, tìm và sửa lỗi.',
        'Chỉ có vậy. Chúng tôi không quảng cáo, không lập hồ sơ hành vi, không bán hay cho thuê dữ liệu của bạn.',
      ],
    },
    {
      heading: 'Sự đồng ý của bạn',
      clauses: [
        'Chúng tôi xử lý dữ liệu dựa trên sự đồng ý của bạn. Mỗi mục đích được hỏi riêng. Với trợ lý AI, chúng tôi chỉ hỏi khi bạn dùng lần đầu.',
        'Mỗi lựa chọn được ghi lại cùng phiên bản chính sách lúc đó. Bạn xem lại trong Hồ sơ › Đồng ý & quyền riêng tư.',
        'Cả ứng dụng chạy trên dữ liệu bạn nhập, nên rút lại đồng ý xử lý dữ liệu cá nhân nghĩa là xoá tài khoản. Mục “Lưu giữ và xoá” nói rõ điều gì bị xoá.',
        'Bạn rút lại đồng ý dùng AI lúc nào cũng được trong Hồ sơ › Đồng ý & quyền riêng tư. Mọi phần khác vẫn dùng như thường.',
      ],
    },
    {
      heading: 'Ai thấy dữ liệu của bạn',
      clauses: [
        'Gia sản là sổ chung. Mọi thành viên có tài khoản trong gia đình đều thấy tài sản, khoản nợ, dòng tiền, mục tiêu, báo cáo, hồ sơ thành viên và nhật ký hoạt động. Quyền của mỗi người chỉ quyết định họ được ghi và sửa gì.',
        'Chi tiêu là của riêng bạn. Không ai khác trong gia đình thấy ví và giao dịch của bạn, kể cả chủ gia đình, trừ những gì bạn chọn chia sẻ theo ba khoản dưới đây.',
        'Ví bạn chia sẻ: các thành viên có tài khoản thấy số dư và mọi giao dịch của ví, kể cả giao dịch cũ. Bạn tắt chia sẻ lúc nào cũng được. Giao dịch bạn ghi vào ví người khác chia sẻ cũng được thấy như vậy.',
        'Giao dịch bạn gắn với tài sản hay khoản nợ của gia đình: số tiền, ngày và ghi chú cũng có trong sổ chung. Với thẻ tín dụng bạn gắn, sổ chung có số tiền và ngày, còn ghi chú chỉ có khi bạn chia sẻ ví thẻ.',
        'Tổng thu chi, khi bạn bật Tính vào dòng tiền Gia sản: gia đình thấy ai đã bật và mức thu chi trung bình mỗi tháng của những người đó cộng lại. Nếu chỉ mình bạn bật, đó là số của riêng bạn.',
        'Người được mời thấy tên bạn và tên gia đình trong lời mời. Khi đã vào gia đình, họ thấy toàn bộ sổ chung, kể cả phần ghi từ trước.',
        `Nhà cung cấp hạ tầng: ${hosting} vận hành cơ sở dữ liệu, phần đăng nhập và kho ảnh cho chúng tôi.`,
        `Dịch vụ gửi thư: ${mail} chuyển mã xác nhận và lời mời, nên xử lý địa chỉ nhận và nội dung thư.`,
        'Trợ lý AI: Cloudflare nhận đúng nội dung hoặc ảnh hoá đơn bạn chọn gửi, kèm ngày, ngôn ngữ, tên ví và tên danh mục. Email và số dư của bạn không được gửi kèm. Cloudflare không dùng nội dung đó để huấn luyện AI, và chúng tôi không giữ lại.',
        'Nguồn tỷ giá và giá thị trường không nhận thông tin nào về bạn. Máy chủ của chúng tôi lấy giá chung cho mọi người.',
        'Cơ quan nhà nước có thẩm quyền: chúng tôi chỉ cung cấp dữ liệu khi luật bắt buộc, và chỉ đúng phần được yêu cầu.',
      ],
    },
    {
      heading: 'Chuyển dữ liệu ra nước ngoài',
      clauses: [
        'Các nhà cung cấp nêu ở “Ai thấy dữ liệu của bạn” có thể là công ty nước ngoài hoặc đặt máy chủ ở nước ngoài. Vì vậy dữ liệu của bạn có thể được lưu và xử lý ngoài Việt Nam.',
        'Nhà cung cấp hạ tầng lưu dữ liệu tài khoản, sổ sách và ảnh.',
        'Dịch vụ gửi thư xử lý địa chỉ nhận và nội dung thư.',
        'Cloudflare có máy chủ ở nhiều nước. Nội dung của bạn chỉ được gửi đến đó khi bạn đã đồng ý dùng trợ lý AI và tự bấm gửi.',
        'Khi chuyển dữ liệu ra nước ngoài, chúng tôi làm các thủ tục mà luật Việt Nam yêu cầu và vẫn chịu trách nhiệm với bạn.',
        'Bạn có thể hỏi dữ liệu của mình đang được lưu ở nước nào, theo địa chỉ ở “Liên hệ”.',
        'Nếu không muốn gửi gì đến AI, bạn chỉ cần không dùng trợ lý AI. Những phần còn lại không chạy được nếu thiếu nhà cung cấp hạ tầng, nên chỉ dừng khi bạn xoá tài khoản.',
      ],
    },
    {
      heading: 'Lưu giữ và xoá',
      clauses: [
        'Chúng tôi giữ dữ liệu chừng nào bạn còn tài khoản. Bạn xoá tài khoản trong Hồ sơ › Xoá tài khoản.',
        'Nếu bạn là chủ gia đình, xoá tài khoản là xoá luôn sổ chung, hồ sơ và ảnh của mọi thành viên. Những người khác vẫn còn tài khoản và dữ liệu Chi tiêu của họ. Muốn để lại sổ chung, hãy chuyển quyền chủ gia đình trước.',
        'Nếu bạn là thành viên, thông tin đăng nhập, email và ảnh đại diện của bạn bị xoá. Tên, quan hệ trong gia đình và những gì bạn đã ghi vẫn ở lại trong sổ chung.',
        'Dữ liệu Chi tiêu đi theo bạn. Khi rời gia đình, bạn giữ các ví cùng mọi giao dịch trong đó, và các ví không còn được chia sẻ. Khi xoá tài khoản, dữ liệu Chi tiêu của bạn cũng bị xoá. Trong cả hai trường hợp, những gì bạn đã ghi vào ví của người khác hay vào sổ chung vẫn ở lại đó.',
        'Nhật ký hoạt động của gia đình chỉ giữ 24 tháng gần nhất. Lời mời được giữ cùng sổ chung, còn những gì bạn đã đồng ý hoặc từ chối bị xoá cùng tài khoản.',
        'Dữ liệu đã xoá có thể còn trong bản sao lưu của nhà cung cấp hạ tầng cho đến khi bản đó bị thay thế. Tệp bạn đã xuất và lưu ở nơi khác thì vẫn còn ở đó. Số lần bạn dùng AI được lưu tối đa 60 ngày dưới một mã thay cho email, để không ai lách được giới hạn mỗi ngày.',
      ],
    },
    {
      heading: 'Bảo mật',
      clauses: [
        'Dữ liệu đi giữa ứng dụng và máy chủ qua kết nối được mã hoá.',
        'Cơ sở dữ liệu kiểm tra quyền ở mỗi lần đọc và ghi. Mỗi gia đình chỉ truy cập được dữ liệu của mình.',
        'Bạn có thể khoá ứng dụng trên điện thoại bằng khuôn mặt hoặc vân tay. Thiết bị tự kiểm tra, Halcyra không nhận khuôn mặt hay vân tay của bạn. Trong trình duyệt, bạn được đăng xuất sau 60 phút không dùng.',
        'Người quản trị máy chủ của chúng tôi có thể mở dữ liệu về mặt kỹ thuật. Họ chỉ làm vậy khi cần để sửa lỗi, khi bạn nhờ hoặc khi luật bắt buộc.',
      ],
    },
    {
      heading: 'Quyền của bạn',
      lead: 'Bạn có quyền:',
      clauses: [
        'Biết dữ liệu nào của bạn được xử lý, để làm gì và ai thấy.',
        'Đồng ý, từ chối và rút lại đồng ý, như nêu ở “Sự đồng ý của bạn”.',
        'Xem và sửa dữ liệu của mình. Tên và ảnh nằm trong Hồ sơ › Thông tin cá nhân. Trong sổ chung, bạn sửa được theo quyền của mình, trừ những kỳ đã chốt sổ.',
        'Nhận một bản dữ liệu của mình trong Hồ sơ › Xuất dữ liệu.',
        'Xoá từng khoản, xoá riêng dữ liệu Chi tiêu, hoặc xoá tất cả trong Hồ sơ › Xoá tài khoản.',
        'Yêu cầu hạn chế hoặc phản đối việc xử lý dữ liệu của bạn.',
        'Khiếu nại, tố cáo, khởi kiện và yêu cầu bồi thường theo quy định của pháp luật.',
        'Đề nghị cơ quan có thẩm quyền bảo vệ dữ liệu của bạn.',
        `Nhờ chúng tôi giúp khi bạn không tự làm được trong ứng dụng. Hãy viết cho ${email}, chúng tôi trả lời trong thời hạn luật định.`,
      ],
    },
    {
      heading: 'Dữ liệu của trẻ em',
      clauses: [
        'Halcyra dành cho người từ 16 tuổi trở lên. Người dưới 18 tuổi cần cha mẹ hoặc người giám hộ đồng ý.',
        'Gia đình có thể thêm hồ sơ cho con, gồm tên, quan hệ và ảnh. Người thêm phải là cha mẹ, người giám hộ hoặc được họ đồng ý.',
        `Nếu bạn biết một em dưới 16 tuổi có tài khoản, hãy báo cho chúng tôi qua ${email} để chúng tôi xoá tài khoản đó.`,
      ],
    },
    {
      heading: 'Khi dữ liệu gặp sự cố',
      clauses: [
        'Nếu dữ liệu của bạn bị lộ, bị mất hoặc bị xem trái phép, chúng tôi báo cho bạn qua email sớm nhất có thể. Thư nói rõ chuyện gì đã xảy ra, dữ liệu nào bị ảnh hưởng và bạn nên làm gì.',
        'Chúng tôi khắc phục sự cố và báo cho cơ quan có thẩm quyền trong thời hạn luật định.',
      ],
    },
    {
      heading: 'Thay đổi chính sách',
      clauses: [
        'Mỗi bản mới có ngày hiệu lực mới, ghi ở đầu văn bản.',
        'Ứng dụng xin lại sự đồng ý của bạn trước khi bạn dùng tiếp.',
        'Nếu không đồng ý, bạn vẫn có thể xuất dữ liệu, chuyển quyền chủ gia đình và xoá tài khoản.',
      ],
    },
    { heading: 'Liên hệ', clauses: [`${name}, địa chỉ: ${address}, email: ${email}.`] },
  ],
};
