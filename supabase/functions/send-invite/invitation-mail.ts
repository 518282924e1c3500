import type { Mail } from '../_shared/serving.ts';

export type Invitation = { who: string; family: string; email: string; link: string };

type Texts = Record<
  'subject' | 'heading' | 'body' | 'button' | 'terms' | 'otherwise' | 'unknown' | 'someone' | 'someFamily',
  string
>;

export const texts: Record<string, Texts> = {
  en: {
    subject: '{{who}} invited you to {{family}} on Halcyra',
    heading: '{{who}} invited you to {{family}}',
    body: 'Halcyra keeps a family’s assets, debts and goals in one shared ledger. Open the invitation, then sign up or sign in with exactly this address: {{email}}',
    button: 'Open the invitation',
    terms: 'The invitation works once and expires 7 days after it was created.',
    otherwise: 'If the button does not work, open this link:',
    unknown: 'You do not know the sender? Simply ignore this email. Nothing will happen.',
    someone: 'A Halcyra user',
    someFamily: 'a family ledger',
  },
  vi: {
    subject: '{{who}} mời bạn tham gia {{family}} trên Halcyra',
    heading: '{{who}} mời bạn tham gia {{family}}',
    body: 'Halcyra giúp cả nhà theo dõi tài sản, khoản nợ và mục tiêu trong một cuốn sổ chung. Hãy mở lời mời, rồi đăng ký hoặc đăng nhập bằng đúng địa chỉ này: {{email}}',
    button: 'Mở lời mời',
    terms: 'Lời mời chỉ dùng được một lần và hết hạn 7 ngày sau khi được tạo.',
    otherwise: 'Nếu nút trên không hoạt động, hãy mở liên kết này:',
    unknown: 'Bạn không biết người gửi? Cứ bỏ qua thư này, sẽ không có gì xảy ra.',
    someone: 'Một người dùng Halcyra',
    someFamily: 'một sổ gia đình',
  },
  'zh-HK': {
    subject: '{{who}} 邀請你加入 Halcyra 上嘅「{{family}}」',
    heading: '{{who}} 邀請你加入「{{family}}」',
    body: 'Halcyra 幫一家人用同一本賬簿，管理資產、債務同目標。打開邀請之後，請用呢個電郵地址註冊或登入：{{email}}',
    button: '打開邀請',
    terms: '邀請只可以用一次，建立後 7 日到期。',
    otherwise: '如果撳掣冇反應，請打開呢條連結：',
    unknown: '唔識寄件人？唔使理會呢封電郵，唔會有任何影響。',
    someone: '一位 Halcyra 用戶',
    someFamily: '家庭賬簿',
  },
  'zh-CN': {
    subject: '{{who}} 邀请你加入 Halcyra 上的“{{family}}”',
    heading: '{{who}} 邀请你加入“{{family}}”',
    body: 'Halcyra 让一家人用同一本账管理资产、负债和目标。打开邀请后，请用这个邮箱注册或登录：{{email}}',
    button: '打开邀请',
    terms: '邀请只能使用一次，创建 7 天后过期。',
    otherwise: '如果按钮没有反应，请打开这个链接：',
    unknown: '不认识发件人？忽略这封邮件即可，不会有任何影响。',
    someone: '一位 Halcyra 用户',
    someFamily: '家庭账本',
  },
  ja: {
    subject: '{{who}}さんからHalcyraの「{{family}}」への招待',
    heading: '{{who}}さんが「{{family}}」に招待しています',
    body: 'Halcyraは、家族の資産・負債・目標をひとつの帳簿で管理するアプリです。招待を開き、必ずこのメールアドレスで新規登録またはログインしてください：{{email}}',
    button: '招待を開く',
    terms: '招待は1回だけ使えます。作成から7日で期限が切れます。',
    otherwise: 'ボタンが動かないときは、こちらのリンクを開いてください：',
    unknown: '送信者に心当たりがない場合は、このメールを無視してください。何も起こりません。',
    someone: 'Halcyraの利用者',
    someFamily: '家族の帳簿',
  },
  ko: {
    subject: '{{who}}님이 Halcyra의 ‘{{family}}’에 초대했어요',
    heading: '{{who}}님이 ‘{{family}}’에 초대했어요',
    body: 'Halcyra는 가족의 자산, 부채, 목표를 하나의 장부에서 함께 관리하는 앱이에요. 초대를 연 뒤 반드시 이 이메일 주소로 가입하거나 로그인하세요: {{email}}',
    button: '초대 열기',
    terms: '초대는 한 번만 쓸 수 있고, 만든 지 7일이 지나면 만료돼요.',
    otherwise: '버튼이 작동하지 않으면 이 링크를 여세요:',
    unknown: '보낸 사람을 모르시나요? 이 메일은 그냥 두셔도 돼요. 아무 일도 일어나지 않아요.',
    someone: 'Halcyra 사용자',
    someFamily: '가족 장부',
  },
};

const marks: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };
const escape = (text: string) => text.replace(/[&<>"']/g, (mark) => marks[mark] ?? mark);

const fill = (text: string, values: Record<string, string>) =>
  text.replace(/\{\{(\w+)\}\}/g, (whole, name: string) => values[name] ?? whole);

const sans = "'Be Vietnam Pro',-apple-system,'Segoe UI',Roboto,'Noto Sans',Arial,sans-serif";
const serif = "'Noto Serif Display',Georgia,'Times New Roman',serif";

/** Mail programs make a link of it; the operator's mail must not carry anybody's advertising. */
const holdsAddress = (name: string) => /:\/\/|[\p{L}\p{N}-]{2}\.\p{L}{2}|\.\p{L}{2,}\//u.test(name);

/** The mail in the asked language, English when there is none. */
export function invitationMail(lang: string, named: Invitation): Mail {
  const language = Object.hasOwn(texts, lang) ? lang : 'en';
  const text = texts[language]!;
  const invitation = {
    ...named,
    who: holdsAddress(named.who) ? text.someone : named.who,
    family: holdsAddress(named.family) ? text.someFamily : named.family,
  };
  const { email, link } = invitation;
  const plain = (key: keyof Texts) => fill(text[key], invitation);
  const safe = Object.fromEntries(Object.entries(invitation).map(([name, value]) => [name, escape(value)]));
  const rich = (key: keyof Texts) => fill(escape(text[key]), safe);
  const html = `<!doctype html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta name="color-scheme" content="light">
<title>${rich('subject')}</title>
</head>
<body style="margin:0;padding:0;background:#F7F7F5">
<table role="presentation" width="100%" cellpadding="0" cellspacing="0" style="background:#F7F7F5">
<tr><td align="center" style="padding:32px 16px">
<table role="presentation" width="100%" cellpadding="0" cellspacing="0" style="max-width:520px;background:#FFFFFF;border-radius:24px;overflow:hidden;font-family:${sans};color:#0E0F0C">
<tr><td style="background:#163300;padding:24px 32px;font-family:${serif};font-size:26px;line-height:32px;color:#9FE870">Halcyra</td></tr>
<tr><td style="padding:32px">
<h1 style="margin:0 0 16px;font-family:${serif};font-weight:400;font-size:28px;line-height:36px">${rich('heading')}</h1>
<p style="margin:0 0 24px;font-size:16px;line-height:25px;color:#454745">${rich('body')}</p>
<a href="${safe.link}" style="display:inline-block;background:#9FE870;color:#163300;font-size:16px;line-height:24px;font-weight:600;text-decoration:none;padding:14px 28px;border-radius:999px">${rich('button')}</a>
<p style="margin:24px 0 0;font-size:14px;line-height:22px;color:#454745">${rich('terms')}</p>
<p style="margin:24px 0 0;padding-top:24px;border-top:1px solid #DDDDDA;font-size:13px;line-height:20px;color:#6A6C6A">${rich('otherwise')}<br><a href="${safe.link}" style="color:#163300;word-break:break-all">${safe.link}</a></p>
<p style="margin:16px 0 0;font-size:13px;line-height:20px;color:#6A6C6A">${rich('unknown')}</p>
</td></tr>
</table>
</td></tr>
</table>
</body>
</html>
`;
  const paragraphs = [plain('heading'), plain('body'), link, plain('terms'), plain('unknown')];
  return { to: email, subject: plain('subject'), text: `${paragraphs.join('\n\n')}\n`, html, link };
}
