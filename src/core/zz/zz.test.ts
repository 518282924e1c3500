import { startTestBackend } from '../../../local-backend/testing';
test('x', async () => { const b = await startTestBackend(); const c = await b.signUp('x@y.z'); expect((await c.auth.getUser()).data.user?.email).toBe('x@y.z');
 await new Promise((r) => c.channel('x').subscribe((s, e) => { console.log(s, e); r(s); }));
 await c.removeAllChannels(); await b.close(); }, 30000);
