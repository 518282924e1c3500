import assert from 'node:assert/strict';
import { createServer, type AddressInfo } from 'node:net';
import { after, before, mock, test } from 'node:test';

import { startTestBackend, type TestBackend } from '../../../local-backend/testing.ts';
import { answerOf, callerOf, tokenOf } from '../_shared/testing.ts';
import handler from './handler.ts';
import { invitationMail, texts } from './invitation-mail.ts';

let backend: TestBackend;
let owner: Awaited<ReturnType<TestBackend['signUp']>>;

before(async () => {
  backend = await startTestBackend();
  owner = await backend.signUp('owner@example.com');
  const { error } = await owner.rpc('create_family', {
    family_name: '<b>Nhà & "Co"</b>',
    my_display_name: 'An {{link}}',
  });
  assert.equal(error, null);
});
after(() => backend.close());

async function invite(email: string): Promise<string> {
  const { data, error } = await owner.rpc('create_family_invite', {
    p_member_id: null,
    p_family_role: 'basic',
    p_email: email,
  });
  assert.equal(error, null);
  return data;
}

test('an invitation is mailed in the language asked for, seldom, and only for the owner', async () => {
  const send = async (client: typeof owner, body: object) => {
    const { code, status } = await answerOf(await client.functions.invoke('send-invite', { body }));
    return [code, status];
  };
  for (const lang of Object.keys(texts)) {
    const to = `${lang.toLowerCase()}@example.com`;
    const token = await invite(to);
    assert.deepEqual(await send(owner, { token, lang }), [200, 'sent']);
    const mail = (await backend.mailTo(to))!;
    const link = `${backend.address}/join/${token}`;
    assert.equal(mail.link, link);
    assert.ok(mail.html!.includes(`href="${link}"`) && mail.text!.includes(`\n${link}\n`));
    assert.ok(mail.html!.includes(texts[lang]!.terms.replaceAll("'", '&#39;')));
    assert.ok(mail.subject.includes('An {{link}}') && mail.subject.includes('<b>Nhà & "Co"</b>'));
    assert.ok(
      mail.html!.includes('&lt;b&gt;Nhà &amp; &quot;Co&quot;&lt;/b&gt;') && !mail.html!.includes('<b>'),
    );
  }

  const token = await invite('guest@example.com');
  const stranger = await backend.signUp('stranger@example.com');
  assert.deepEqual(await send(stranger, { token, lang: 'en' }), [404, 'error']);
  assert.deepEqual(await send(owner, { token: 'unknown', lang: 'en' }), [404, 'error']);
  assert.deepEqual(await send(owner, { lang: 'en' }), [400, 'invalid']);
  assert.equal(await backend.mailTo('guest@example.com'), undefined);
  assert.deepEqual(await send(owner, { token, lang: 'xx' }), [200, 'sent']);
  assert.deepEqual(await send(owner, { token, lang: 'en' }), [429, 'too_soon']);
  await backend.sql(`update family_invites set mail_count = 3 where email = 'guest@example.com'`);
  assert.deepEqual(await send(owner, { token, lang: 'en' }), [429, 'limit']);
});

test('a name that holds a web address stays out of the mail', () => {
  const subjectFor = (who: string, family: string) =>
    invitationMail('en', { who, family, email: 'guest@example.com', link: '' }).subject;
  assert.equal(subjectFor('T.Lan', 'Mr. & Mrs. Lý'), 'T.Lan invited you to Mr. & Mrs. Lý on Halcyra');
  for (const name of [
    'Win now: casino.example',
    'https://casino',
    't.me/casino',
    'ví-dụ.vn',
    'casino-7.example',
  ])
    assert.equal(subjectFor(name, name), 'A Halcyra user invited you to a family ledger on Halcyra');
});

test('a mail server takes the mail, or the owner hears that it did not', async () => {
  const lines: string[] = [];
  const server = createServer((socket) => {
    let inMail = false;
    socket.write('220 ready\r\n');
    socket.on('data', (data) => {
      for (const line of data.toString().split('\r\n').slice(0, -1)) {
        lines.push(line);
        if (inMail && line !== '.') continue;
        inMail = line === 'DATA';
        const refused = line.includes('refused@');
        socket.write(inMail ? '354 go on\r\n' : refused ? '550 nobody here\r\n' : '250 fine\r\n');
        if (line === 'QUIT') socket.end();
      }
    });
  });
  await new Promise<void>((started) => server.listen(0, '127.0.0.1', started));
  const settings = {
    SMTP_HOST: '127.0.0.1',
    SMTP_PORT: String((server.address() as AddressInfo).port),
    MAIL_FROM: 'Halcyra <hello@halcyra.example>',
    INVITE_WEB_BASE: 'https://halcyra.example/',
  };
  try {
    const send = callerOf(backend, handler, await tokenOf(owner));
    const token = await invite('mailed@example.com');
    const log = mock.method(console, 'warn', () => {});
    const halfSet = { ...settings, INVITE_WEB_BASE: '' };
    assert.deepEqual(await send({ token, lang: 'en' }, halfSet), { code: 200, status: 'not_configured' });
    assert.match(String(log.mock.calls[0]?.arguments), /: INVITE_WEB_BASE$/);
    log.mock.restore();
    assert.deepEqual(await send({ token, lang: 'en' }, settings), { code: 200, status: 'sent' });
    const recipients = lines.filter((line) => /^(MAIL|RCPT|To:|From:)/.test(line));
    assert.deepEqual(recipients, [
      'MAIL FROM:<hello@halcyra.example>',
      'RCPT TO:<mailed@example.com>',
      'From: Halcyra <hello@halcyra.example>',
      'To: mailed@example.com',
    ]);
    const refused = await invite('refused@example.com');
    assert.deepEqual(await send({ token: refused, lang: 'en' }, settings), { code: 502, status: 'error' });
  } finally {
    server.close();
  }
});
