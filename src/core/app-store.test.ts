import { runInThisContext } from 'node:vm';

import { createAppStore } from './app-store';
import { supabase } from './backend';
import { addressOf } from './requests';

jest.mock('./routes', () => ({ resetTo: jest.fn() }));

const NodeResponse: typeof Response = runInThisContext('Response');

test('a sign-out that loses its answer leaves whoever has signed in since alone', async () => {
  let loseAnswer = () => {};
  let signIns = 0;
  globalThis.fetch = async (input) => {
    const address = addressOf(input);
    if (address.includes('/logout'))
      return new Promise((_answer, lose) => {
        loseAnswer = () => lose(new TypeError('Network request failed'));
      });
    const session = { access_token: `token-${++signIns}`, refresh_token: 'r', expires_in: 3600 };
    const answer = address.includes('/token') ? { ...session, user: { id: 'ann' } } : [];
    return new NodeResponse(JSON.stringify(answer), { headers: { 'Content-Type': 'application/json' } });
  };
  const signIn = () => supabase.auth.signInWithPassword({ email: 'ann@example.com', password: 'secret' });
  const store = createAppStore();
  const stop = store.start();
  await signIn();

  const signedOut = store.value().signOut();
  await new Promise<void>((gone) => {
    const { subscription } = supabase.auth.onAuthStateChange((kind) => {
      if (kind !== 'SIGNED_OUT') return;
      subscription.unsubscribe();
      gone();
    }).data;
  });
  expect(store.value().session).toBeNull();
  await signIn();
  loseAnswer();
  expect(await signedOut).toBe('local');
  expect(store.value().session?.user.id).toBe('ann');
  expect((await supabase.auth.getSession()).data.session?.user.id).toBe('ann');
  stop();
  await supabase.auth.stopAutoRefresh();
});
