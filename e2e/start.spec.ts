/*
 * Browser tests of how the app starts and how it copes when something it needs is late, gone or
 * out of date: code files, the network, the session or the browser itself. Many of them put a new
 * household's session into the browser context, open the app, then hold, replace or abort requests
 * and check what the page shows. Counters, routes and waits are set up before the step they watch,
 * because a request that is already out would be missed. The fixtures supply the page, its context
 * and the backend.
 */
import { FIRST_LOAD_LIMIT, firstLoadOf } from './first-load.ts';
import { field, follow, glimpse, notice, openScreen, press, settled, signIn } from './forms.ts';
import { expect, holdRequests, newHousehold, signInBrowser, test } from './journey.ts';

test('a first visitor sees the introduction, takes the tour and comes back', async ({ page }) => {
  // Uncaught exceptions are gathered over the whole walk and compared with an empty list at the
  // end, so one that leaves the screen looking right still fails the test.
  const failures: string[] = [];
  page.on('pageerror', (error) => failures.push(error.message));
  // With 'commit' the call returns once the document starts to arrive. Waiting for the load event
  // could mean that the splash has gone before anyone looks for it.
  await page.goto('/', { waitUntil: 'commit' });
  await expect(page.locator('#splash')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Your wealth, within reach' })).toBeVisible();
  await expect(page.locator('#splash')).toHaveCount(0);

  // Arrows that are meant for a sheet turn no page below it.
  const firstPage = page.getByRole('button', { name: 'Your wealth, within reach' });
  await press(page, 'Choose language');
  // Keys go to whatever has the focus, so the arrow is pressed only after something inside the
  // sheet has it.
  await expect(page.getByRole('dialog').locator(':focus')).toHaveCount(1);
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(firstPage).toHaveAttribute('aria-current', 'step');
  // The same key now does turn the page, which shows that the arrow before was held off by the
  // sheet and not simply without effect.
  await page.keyboard.press('ArrowRight');
  await expect(firstPage).not.toHaveAttribute('aria-current', 'step');

  await press(page, 'Strong Wealth, Easy Future');
  await press(page, 'Take a look around');
  await expect(page).toHaveURL('/dashboard');
  await expect(page.getByText('You are looking at a sample family')).toBeVisible();
  // A count of 0 also holds on a page that is still empty, so the sample family's text has to be
  // seen first.
  await expect(page.getByRole('button', { name: 'Add transaction' })).toHaveCount(0);
  await page.getByRole('tab', { name: 'Goals' }).click();
  await expect(page).toHaveURL('/goals');

  await press(page, 'Leave the tour');
  await expect(page).toHaveURL('/waiting');
  await expect(page.getByText('You are looking at a sample family')).toHaveCount(0);
  expect(failures).toEqual([]);
});

test('a reloaded tour, a closed screen and an address that is none lead to the way in', async ({ page }) => {
  for (const address of ['/dashboard', '/members', '/no/such/screen']) {
    await page.goto(address);
    await expect(page).toHaveURL('/waiting');
  }
  // The terms can be read without a session, unlike the addresses above.
  await page.goto('/profile/terms');
  await expect(page.getByRole('heading', { name: 'Terms of Use' })).toBeVisible();
  await press(page, 'Back');
  await expect(page).toHaveURL('/waiting');
});

test('a screen is printed whole, and without the tabs', async ({ page, context, backend }) => {
  await page.goto('/profile/terms');
  await settled(page);
  // Read as latin1, each byte becomes one character, so the binary parts of the PDF do no harm to
  // the search. The \b keeps out /Type /Pages, the node that groups the pages. No match gives
  // null, and the comparison below then fails on undefined.
  const pages = (await page.pdf({ format: 'A4' })).toString('latin1').match(/\/Type \/Page\b/g);
  expect(pages?.length).toBeGreaterThan(2);

  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/dashboard');
  const tabs = page.getByRole('tab', { name: 'Goals' });
  // An element that is missing also counts as hidden, so the tab must be visible before the medium
  // changes.
  await expect(tabs).toBeVisible();
  await page.emulateMedia({ media: 'print' });
  await expect(tabs).toBeHidden();

  // One that the window shows whole, too.
  await page.emulateMedia({ media: null });
  await openScreen(page, '/profile/security');
  const row = page.getByText('Change password');
  await expect(row).toBeInViewport();
  // Emulating the print medium only switches the styles and fires no print events, so the event
  // that a real print begins with is sent by hand.
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  await page.emulateMedia({ media: 'print' });
  await expect(row).toBeInViewport();
});

test('the first load stays under 700 KB', async ({ page }) => {
  test.skip(Boolean(process.env.QUICK_BUILD), 'A quick build is larger than what ships.');
  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'Your wealth, within reach' })).toBeVisible();
  const bytes = await firstLoadOf(page);
  // The lower bound guards the measurement itself: a count of 0 bytes would pass the upper limit
  // without having measured anything.
  expect(bytes).toBeGreaterThan(300_000);
  expect(bytes).toBeLessThan(FIRST_LOAD_LIMIT);
});

test('a signed-in start asks once for the code of its screen and its language, before the app is there', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  // While the entry script is held back the app cannot start, so the files awaited below must be
  // asked for without its help.
  const letEntryCome = await holdRequests(page, '**/entry-*.js');
  let screens = 0;
  // Number(true) is 1, so each matching request adds one. The hyphen limits the match to files
  // such as dashboard-abc.js and leaves out the address /dashboard.
  page.on('request', (request) => (screens += Number(request.url().includes('/dashboard-'))));
  const asked = Promise.all(['dashboard', 'en'].map((file) => page.waitForRequest(`**/web/${file}-*.js`)));
  // The default would wait for the load event, which the held script can keep from coming, and the
  // line that releases it would never be reached.
  await page.goto('/', { waitUntil: 'commit' });
  await asked;
  letEntryCome();
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
  // Counted after the app has rendered: a second request would mean that it did not use the file
  // already fetched.
  expect(screens).toBe(1);
});

test('a page left open while a new version came out gets it by itself, once, and loses nothing typed', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/dashboard');
  await settled(page);
  let loads = 0;
  // The listener starts after the first load, so the count begins at 0 and rises only when a
  // document is requested. Moving between screens inside the app adds nothing.
  page.on('request', (request) => (loads += Number(request.isNavigationRequest())));
  // Some hosts answer with a page where a file is gone.
  const gone = { contentType: 'text/html', body: '<!doctype html><title>Halcyra</title>' };
  // At 0 loads the script is answered with the HTML page. A reload raises the count to 1 before
  // the new document asks for its script, which then gets through to the server. So the report
  // screen can appear only after a reload.
  await page.route('**/reports-*.js', (route) => (loads > 0 ? route.continue() : route.fulfill(gone)));
  await follow(page, '/reports');
  await expect(page.getByText('No close periods yet')).toBeVisible();
  expect(loads).toBe(1);

  // A file that stays away must not send the page round in a circle.
  await page.route('**/loan-guide-*.js', (route) => route.fulfill({ status: 404 }));
  await openScreen(page, '/tools/loan-guide');
  await expect(page.getByText('Halcyra has been updated')).toBeVisible();
  expect(loads).toBe(1);

  // Empties what the page has noted in session storage, so the next steps cannot rest on anything
  // remembered there.
  await page.evaluate(() => sessionStorage.clear());
  await openScreen(page, '/flow/account');
  // The save is kept on its way while a screen without its file is opened. A reload at that moment
  // could cut it off, and the count checked further down must still be 1.
  const arrive = await holdRequests(page, '**/rpc/hf_save_settings');
  await page.getByRole('switch', { name: 'Count in Wealth cash flow' }).click();
  await openScreen(page, '/tools/loan-guide');
  await expect(page.getByText('Halcyra has been updated')).toBeVisible();
  arrive();

  await openScreen(page, '/tools/loan');
  // Typed but unsaved text is the other thing a reload would lose. After the failed screen and the
  // way back, 5000 must still be there, shown as 5,000.
  await field(page, 'Loan amount').fill('5000');
  await press(page, /^Understanding your loan/);
  await expect(page.getByText('Halcyra has been updated')).toBeVisible();
  await page.goBack();
  await expect(field(page, 'Loan amount')).toHaveValue('5,000');
  expect(loads).toBe(1);

  // Nor is the form of a sheet waited for in vain.
  await page.route('**/txn-entry-*.js', (route) => route.fulfill({ status: 404 }));
  await openScreen(page, '/dashboard');
  await press(page, 'Add transaction');
  await expect(page.getByText('Halcyra has been updated').filter({ visible: true })).toBeVisible();
});

test('a browser too old for the code hears so, and is not sent to reload', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  // Init scripts run in every new document before the page's own, so the app meets the altered
  // constructor from its first line.
  await page.addInitScript(() => {
    window.RegExp = new Proxy(RegExp, {
      // Acts like an engine that does not know lookbehind: a pattern containing (?<= throws a
      // SyntaxError, and the others are built as usual. Only calls with new pass through here, not
      // regular expression literals.
      construct(type, given) {
        if (String(given[0]).includes('(?<=')) throw new SyntaxError('invalid group specifier name');
        return Reflect.construct(type, given);
      },
    });
  });
  // The file arrives, but its regular expression is never closed, so it cannot be parsed. That
  // differs from a 404, where the file is missing.
  await page.route('**/loan-guide-*.js', (route) => route.fulfill({ body: '/(?<=' }));
  await page.goto('/tools/loan-guide');
  await expect(page.getByText('This browser is too old')).toBeVisible();
});

test('a screen has its name before its code, and the focus goes along', async ({
  page,
  context,
  backend,
}) => {
  const household = await newHousehold(backend);
  await signInBrowser(context, household);
  await page.goto('/dashboard');
  await settled(page);
  await expect(page).toHaveTitle('Overview · Halcyra');
  const letCodeCome = await holdRequests(page, '**/_expo/**');
  const opener = page.getByRole('button', { name: 'Profile' });
  // Pressing a key focuses the button first, which gives the way back an element to return the
  // focus to.
  await opener.press('Enter');
  const heading = page.getByRole('heading', { name: 'Profile', exact: true });
  await expect(heading).toBeVisible();
  await expect(page.getByRole('progressbar', { name: 'Loading' }).filter({ visible: true })).toBeVisible();
  await expect(page).toHaveTitle('Profile · Halcyra');
  letCodeCome();
  await expect(page.getByText('Personal information')).toBeVisible();
  await expect(heading).toBeFocused();
  await page.goBack();
  await expect(opener).toBeFocused();

  // Also where the screen before is gone, with all that could have the focus.
  await openScreen(page, '/members');
  const letTermsCome = await holdRequests(page, '**/terms-*.js');
  await follow(page, '/profile/terms');
  const terms = page.getByRole('heading', { name: 'Terms of Use', exact: true });
  // Checked before and after the code arrives, since swapping the placeholder for the real screen
  // could drop the focus.
  await expect(terms).toBeFocused();
  letTermsCome();
  await settled(page);
  await expect(terms).toBeFocused();

  // A record's own name replaces the one that stood there while it was read.
  const { data } = await household.client.from('goals').select('id').single();
  await page.goto(`/goal/${data?.id}`);
  await expect(page.getByRole('heading', { name: 'Emergency fund', exact: true })).toBeFocused();
});

test('the app opens in the space that was used last', async ({ page, context, backend }) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/');
  await expect(page).toHaveURL('/dashboard');
  await press(page, 'Wealth, Switch between Wealth and Expense');
  // Started before the click and awaited after it, because the welcome soon goes. Awaiting it here
  // would block the click that brings it up.
  const shown = glimpse(page, 'progressbar', 'Welcome to Expense');
  await page.getByRole('radio', { name: /^Expense/ }).click();
  await shown;
  await expect(page).toHaveURL('/overview');
  await expect(page.getByRole('progressbar', { name: 'Welcome to Expense' })).toHaveCount(0);
  await page.goto('/');
  await expect(page).toHaveURL('/overview');
});

test('an hour without activity signs out, an hour of work does not', async ({ page, context, backend }) => {
  await signInBrowser(context, await newHousehold(backend));
  // The clock is replaced before the page opens, so the app's timers and dates follow it from the
  // start.
  await page.clock.install();
  await page.goto('/dashboard');
  await page.clock.runFor('01:00');
  // Four jumps of 20 minutes make 80, more than the allowed 60, but with a mouse move after each
  // one no idle stretch exceeds 20.
  for (let minutes = 0; minutes < 80; minutes += 20) {
    await page.clock.fastForward('20:00');
    await page.mouse.move(minutes, 200);
  }
  await expect(page).toHaveURL('/dashboard');
  await page.clock.fastForward('01:01:00');
  await expect(page).toHaveURL('/waiting');
  await notice(page, 'Signed out after 60 minutes of inactivity');
});

test('whoever comes back after an hour signs in at once, while the old session still ends', async ({
  page,
  context,
  backend,
}) => {
  const person = await newHousehold(backend);
  await signInBrowser(context, person);
  await page.goto('/dashboard');
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
  // Both values of 1 lie at the start of 1970, so the token has run out and the last activity is
  // far more than an hour ago.
  await page.evaluate(() => {
    const session = JSON.parse(localStorage.getItem('lorimel.session') ?? '');
    localStorage.setItem('lorimel.session', JSON.stringify({ ...session, expires_at: 1 }));
    localStorage.setItem('lorimel.web.lastActive.v1', '1');
  });
  // The handler neither answers, continues nor aborts, so a refresh of the old session hangs and
  // signing in must manage without it.
  await page.route(/grant_type=refresh_token/, () => {}); // A slow line.
  await page.goto('/');
  await expect(page).toHaveURL('/waiting');
  await press(page, 'Sign in');
  await signIn(page, person.email);
  await expect(page).toHaveURL('/dashboard');
  await page.reload();
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
});

test('a screen that is first opened without a connection comes once there is one', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/dashboard');
  await settled(page);
  await context.setOffline(true);
  await follow(page, '/tools/loan');
  await expect(page.getByText('This screen opens by itself once you are back online')).toBeVisible();
  // There is still no connection, so the dashboard must come from the page already open.
  await page.goBack();
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
  await follow(page, '/tools/loan');
  await context.setOffline(false);
  await expect(page.getByText('Loan amount')).toBeVisible();
});

test('a start without a connection, on a token that has run out, says so and goes on once there is one', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/dashboard');
  await settled(page);
  // Only the token is aged here. The time of the last activity stays recent, so the sign-out for
  // inactivity plays no part.
  await page.evaluate(() => {
    const session = JSON.parse(localStorage.getItem('lorimel.session') ?? '');
    localStorage.setItem('lorimel.session', JSON.stringify({ ...session, expires_at: 1 }));
  });
  // Only calls to the backend fail. The app's own files still load, which a context set offline
  // would prevent.
  await page.route(/\/(auth|rest)\/v1\//, (route) => route.abort());
  await page.goto('/');
  const offline = page.getByText('No connection. Check your network and try again.').first();
  await expect(offline).toBeVisible({ timeout: 15_000 });
  await expect(page).toHaveURL('/dashboard');
  // The routes go first, or whatever the event below sets off would be aborted again. The event is
  // sent by hand because the browser itself was never offline.
  await page.unrouteAll();
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible({ timeout: 15_000 });
});
