import { createTransport } from 'nodemailer';

import { isRecord, notConfigured, reply, serving, type Host, type Settings } from '../_shared/serving.ts';
import { invitationMail } from './invitation-mail.ts';

const refusals: Record<string, number> = { limit: 429, too_soon: 429, error: 404 };

function mailServer(settings: Settings): Host['sendMail'] {
  const { SMTP_HOST: host, SMTP_USER: user, SMTP_PASS: pass, MAIL_FROM: from } = settings;
  if (!host || !from) return undefined;
  const port = Number(settings.SMTP_PORT || 465);
  const local = host === 'localhost' || host === '127.0.0.1';
  const transport = createTransport({
    host,
    port,
    // 465 and its like speak TLS from the first byte; on other ports a mail waits until TLS has begun.
    secure: String(port).endsWith('465'),
    requireTLS: !local,
    auth: user ? { user, pass } : undefined,
    connectionTimeout: 15_000,
    greetingTimeout: 15_000,
    socketTimeout: 30_000,
  });
  return async ({ to, subject, text, html }) => {
    await transport.sendMail({ from, to, subject, text, html });
  };
}

/** Mails an open invitation to the address it is for. */
export default serving(async ({ body, database, settings, host }) => {
  const sendMail = mailServer(settings) ?? host.sendMail;
  const site = settings.INVITE_WEB_BASE?.replace(/\/+$/, '');
  if (!sendMail || !site) return notConfigured(settings, ['SMTP_HOST', 'MAIL_FROM', 'INVITE_WEB_BASE']);
  const { token, lang } = body;
  if (typeof token !== 'string' || token === '') return reply({ status: 'invalid' }, 400);

  // Only the household's owner gets one, and each counts, so that nobody's mailbox is flooded.
  const { data: ticket, error } = await database.rpc('invite_mail_ticket', { p_token: token });
  if (error || !isRecord(ticket)) return reply({ status: 'error' }, 404);
  const status = String(ticket.status);
  if (status !== 'ok') return reply({ status }, refusals[status] ?? 404);
  try {
    await sendMail(
      invitationMail(String(lang), {
        who: String(ticket.inviter_name),
        family: String(ticket.family_name),
        email: String(ticket.email),
        link: `${site}/join/${encodeURIComponent(token)}`,
      }),
    );
    return reply({ status: 'sent' });
  } catch (failure) {
    // The message may quote the address.
    const code = isRecord(failure) ? failure.code : undefined;
    console.error('The invitation was not mailed:', code ?? 'the mail server refused it');
    return reply({ status: 'error' }, 502);
  }
});
