import { agree, notice, press, register, signIn, skipIntro } from './forms.ts';
import {
  addAsset,
  call,
  expect,
  invite,
  join,
  newAddress,
  newHousehold,
  newPartner,
  newPerson,
  signInBrowser,
  test,
} from './journey.ts';

test('an invitation opened while signed out survives registration and consent', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  const email = newAddress('guest');
  await skipIntro(page);
  await page.goto(`/join/${await invite(owner, email)}).`); // Mail programs add what follows the link.
  await expect(page.getByText('You have been invited to a household')).toBeVisible();

  await register(page, email, 'Minh Trần');
  await agree(page);
  await expect(page.getByText('Lan Nguyễn invited you to Gia đình Nguyễn')).toBeVisible();
  await press(page, 'Send code');
  const code = page.getByLabel('Verification code');
  const join = page.getByRole('button', { name: 'Confirm and join' });
  await code.fill('00000000');
  await join.click();
  await notice(page, 'That code is wrong or has expired');
  // The phone has dropped the page while the person looked into the inbox.
  await page.reload();
  const mailed = (await backend.mailTo(email))?.code ?? '';
  await code.fill(mailed.replace(/\d/g, (digit) => String.fromCharCode(0xff10 + Number(digit))));
  await join.click();

  await notice(page, 'You have joined the family');
  await page.goto('/members');
  await expect(page.getByText('Minh Trần')).toBeVisible();
  await expect(page.getByText('View only')).toBeVisible();
});

test('a person who has not agreed yet is led back to the invitation, and past it', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  const email = newAddress('guest');
  const client = await backend.signUp(email);
  const token = await invite(owner, email);
  await signInBrowser(page.context(), { client });
  await page.goto(`/join/${token}`);
  await expect(page).toHaveURL('/consent');

  // The consent is recorded, but its state cannot be read: neither the way on nor the invitation is given away.
  await page.route('**/my_consent_status*', (route) => route.abort());
  await page.reload();
  await agree(page);
  await notice(page, 'Could not load your data');
  await page.unroute('**/my_consent_status*');
  await press(page, 'I agree, continue');
  await expect(page).toHaveURL(`/join/${token}`);
  await press(page, 'Not now');
  await expect(page).toHaveURL('/dashboard');
});

test('says why an invitation cannot be used', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  const guest = await newPerson(backend);
  const revoked = await invite(owner, guest.email);
  const { data } = await owner.client.from('family_invites').select('id').single();
  await call(owner.client, 'revoke_family_invite', { p_invite_id: data?.id });
  const forOther = await invite(owner, newAddress('other'));
  await signInBrowser(page.context(), guest);

  const reasons = {
    [revoked]: 'Invite revoked',
    [forOther]: 'This invite is not for this account',
    'no%2Finvitation%3F': 'Invite not found',
  };
  for (const [token, reason] of Object.entries(reasons)) {
    await page.goto(`/join/${token}`);
    await expect(page.getByText(reason)).toBeVisible();
  }
  await press(page, 'Back to Home');
  await expect(page).toHaveURL('/dashboard');
});

test('an invitation opened with another address waits for the right person, also when they began a household', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  const guest = await newHousehold(backend, { name: 'Empty', person: 'Minh' });
  const token = await invite(owner, guest.email);
  const other = await newPerson(backend);
  await signInBrowser(page.context(), other);
  await page.goto(`/join/${token}`);
  await expect(page.getByText(`You are signed in as ${other.email}.`)).toBeVisible();
  await press(page, 'Use another address');
  await expect(page.getByText('You have been invited to a household')).toBeVisible();
  await press(page, 'Sign in');
  await signIn(page, guest.email);
  await expect(page).toHaveURL(`/join/${token}`);
  await expect(page.getByRole('button', { name: 'Send code' })).toBeVisible();
});

test('whoever has assets of their own reads that it is easier to invite the other one, who can then join', async ({
  page,
  backend,
}) => {
  const inviter = await newHousehold(backend, { name: 'Minh’s', person: 'Minh' });
  const guest = await newHousehold(backend);
  await addAsset(guest, 'Gold', 'Gold', 75_000_000);
  await signInBrowser(page.context(), guest);
  await page.goto(`/join/${await invite(inviter, guest.email)}`);
  await expect(page.getByText('If Minh is the only one in Minh’s')).toContainText('invite them into your');
  await expect(page.getByRole('button', { name: 'Send code' })).toHaveCount(0);

  await join(backend, inviter, await invite(guest, inviter.email));
  const { data } = await inviter.client.from('assets').select('name').throwOnError();
  expect(data).toEqual([{ name: 'Gold' }]);
});

test('whoever has no household reads why, and can leave with their data', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  const partner = await newPartner(backend, owner);
  await call(owner.client, 'delete_my_account', { p_role: 'owner' });
  await signInBrowser(page.context(), partner);
  await page.goto('/dashboard');
  await expect(page.getByText('The “Gia đình Nguyễn” household no longer exists')).toBeVisible();
  await press(page, 'Profile');
  await expect(page.getByRole('button', { name: 'Sign out', exact: true })).toBeVisible();
  await press(page, 'Delete account');
  await press(page, 'Export data to a file');
  await expect(page).toHaveURL('/profile/export');
});

test('who shared the account of the one who invited them goes on with their own', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  const partner = await newPerson(backend, 'Hùng');
  const token = await invite(owner, partner.email);
  await signInBrowser(page.context(), owner);
  await page.goto(`/join/${token}`);
  await expect(page.getByText(`You are signed in as ${owner.email}.`)).toBeVisible();
  await press(page, 'Use another address');
  await press(page, 'Sign in');
  await signIn(page, partner.email);
  await expect(page).toHaveURL(`/join/${token}`);
  await expect(page.getByRole('button', { name: 'Send code' })).toBeVisible();
});
