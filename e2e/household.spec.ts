import { agree, answer, field, notice, press, register } from './forms.ts';
import { expect, holdRequests, newAddress, newHousehold, signInBrowser, test } from './journey.ts';

test('the owner invites a person by link, changes their role, hands the household over and is removed', async ({
  page,
  browser,
  backend,
  baseURL,
}) => {
  const owner = await newHousehold(backend);
  const email = newAddress('minh');
  await signInBrowser(page.context(), owner);
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  // Who wants to share a wallet looks for the others beside the wallets.
  await page.goto('/flow/account');
  await press(page, /^Household members/);

  // A profile that the invited person will take over.
  await press(page, '+ Add member');
  await press(page, 'Just add a name');
  await field(page, 'Name').fill('Minh');
  await press(page, 'Spouse');
  await press(page, 'Add member');
  await expect(page.getByRole('button', { name: /^Minh, Spouse · Adult/ })).toBeVisible();

  await press(page, '+ Add member');
  await press(page, 'Invite them in');
  await page.getByRole('radio', { name: /^Minh/ }).click();
  await field(page, 'Their email address').fill('minh@');
  await press(page, 'Create invite');
  await notice(page, "That email address isn't valid.");
  await field(page, 'Their email address').fill(email.toUpperCase());
  await press(page, 'Create invite');
  await expect(page.getByRole('heading', { name: 'Invitation sent' })).toBeVisible();
  await press(page, 'Also send by chat / text');
  await notice(page, 'Message and link copied');
  const message = await page.evaluate(() => navigator.clipboard.readText());
  expect(message).toContain(email);
  const { link = '' } = (await backend.mailTo(email)) ?? {};
  expect(link).toContain('/join/');
  expect(message).toContain(link);
  await press(page, 'Done');
  await expect(page).toHaveURL(/\/members$/);

  const guests = await browser.newContext({ baseURL });
  const guest = await guests.newPage();
  await guest.goto(link);
  await register(guest, email, 'Minh Trần');
  await agree(guest);
  await press(guest, 'Send code');
  const code = field(guest, 'Verification code');
  await expect(code).toBeFocused();
  await code.fill((await backend.mailTo(email))?.code ?? '');
  await press(guest, 'Confirm and join');
  await notice(guest, 'You have joined the family');
  await guest.goto('/members');
  await expect(guest.getByText('Only the head of the household can add or invite people.')).toBeVisible();
  await expect(guest.getByRole('button', { name: 'Edit name' })).toHaveCount(0);

  await page.goto('/members');
  await press(page, /^Minh, Can record only/);
  await page.getByRole('radio', { name: /^Full access/ }).click();
  await press(page, 'Save changes');
  await expect(page).toHaveURL('/members'); // Else its step back comes after the next page is opened.
  // It arrives by itself.
  await expect(guest.getByRole('button', { name: 'Edit name' })).toBeVisible();

  await page.goto('/family/transfer-owner');
  await page.getByRole('radio', { name: /^Minh/ }).click();
  await press(page, 'Transfer ownership');
  await answer(page, 'Transfer ownership', 'Family ownership transferred to Minh');

  await page.goto('/holdings');
  await expect(page.getByText('No assets yet')).toBeVisible();
  await press(guest, /^Lan Nguyễn, Full access/);
  await press(guest, 'Remove account from household');
  await press(guest, 'Remove account');
  await notice(guest, 'Lan Nguyễn’s profile stays.');
  await press(guest, 'Delete member');
  await press(guest, 'Delete');
  await expect(guest.getByRole('button', { name: /^Lan Nguyễn/ })).toHaveCount(0);

  // Without a household the tabs lead to the way in, by themselves.
  await expect(page).toHaveURL('/dashboard');
  await expect(page.getByText('You are no longer in the “Gia đình Nguyễn” household')).toBeVisible();
  await guests.close();
});

test('saving a member leaves alone what somebody else changed meanwhile', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  await signInBrowser(page.context(), owner);
  await page.goto(`/member/${owner.memberId}`);
  await expect(field(page, 'Name')).toHaveValue('Lan Nguyễn');
  const member = () => owner.client.from('family_members').select('name, type, avatar_url').single();
  await owner.client
    .from('family_members')
    .update({ name: 'Lan Trần', avatar_url: 'avatar_animals:cat' })
    .eq('id', owner.memberId);
  await page.getByRole('group', { name: 'Type' }).getByRole('button', { name: 'Child' }).click();
  await press(page, 'Save changes');
  await notice(page, 'Changes saved');
  expect((await member()).data).toMatchObject({
    name: 'Lan Trần',
    type: 'Child',
    avatar_url: 'avatar_animals:cat',
  });
});

test('an invitation is mailed although its form was left meanwhile, and listed until the owner takes it back', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  const email = newAddress('hoa');
  await signInBrowser(page.context(), owner);
  await page.goto('/family/invites');
  await press(page, 'Invite a family member');
  await field(page, 'Their email address').fill(email);
  await page.getByRole('radio', { name: /^View only/ }).click();
  const letThrough = await holdRequests(page, '**/rpc/create_family_invite');
  await press(page, 'Create invite');
  await page.goBack();
  await expect(page.getByText('Nobody invited yet')).toBeVisible();
  letThrough();
  await expect(page.getByText(email)).toBeVisible();
  await expect.poll(async () => (await backend.mailTo(email))?.link).toContain('/join/');
  await press(page, `Revoke: ${email}`);
  await answer(page, 'Revoke');
  await expect(page.getByText('Nobody invited yet')).toBeVisible();
});
