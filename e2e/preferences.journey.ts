/*
 * Plays two journeys on how changed preferences reach the server, with WireLog as witness of what
 * the page sent. The app runs on a clock of its own, so saves are counted after exact spans of
 * passed time, not after real waiting. The first journey loses one answer and counts the
 * repetitions; the second refuses the preferences at login and checks that nothing is saved in
 * their place.
 */
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';
import { WireLog } from './wire-log';

const READY = '[data-ready=true]';
const FLUSH_SECONDS = 30;
const ANSWER_LIMIT_SECONDS = 10;

/** Saves of preferences, on the socket and over HTTP. */
const savesIn = (wire: WireLog) =>
  wire.sent.filter(text => /"MT":61|\/preferences/.test(text) && text.includes('"UPDATE"'));

journey('a save of preferences whose answer got lost is repeated until the server has it', async ({ app }) => {
  app.hasOwnClock = true;
  const page = await app.open();
  const wire = new WireLog(page);
  await signIn(page, 'sara');
  await page.locator(READY).waitFor();
  // The count taken next is the baseline, so these first saves have to be over: 90 seconds leave
  // room for three flushes.
  await app.passTime(page, 3 * FLUSH_SECONDS); // the widgets of a first login save what they begin with
  const before = savesIn(wire).length;

  await app.control('lose', { type: '61', times: 1 });
  await page.getByRole('button', { name: 'Theme' }).click();
  await page.getByRole('menuitemradio', { name: 'Light' }).click();
  await app.passTime(page, FLUSH_SECONDS);
  expect(savesIn(wire)).toHaveLength(before + 1);
  // 40 seconds: 10 until the missing answer is given up, then up to 30 until the next flush sends
  // the save again.
  await app.passTime(page, ANSWER_LIMIT_SECONDS + FLUSH_SECONDS);
  expect(savesIn(wire)).toHaveLength(before + 2);
  // Three more flushes must add nothing, as the second save was answered.
  await app.passTime(page, 3 * FLUSH_SECONDS);
  expect(savesIn(wire)).toHaveLength(before + 2);
});

for (const { user, source, refused, newProfileServiceEnabled } of [
  { user: 'nina', source: 'the price side', refused: '1', newProfileServiceEnabled: false },
  { user: 'omar', source: 'the profile service', refused: '/search/preferences', newProfileServiceEnabled: true },
]) {
  journey(`preferences that ${source} does not give are not replaced by defaults`, async ({ app }) => {
    app.watch.allow(/503|Login refused/);
    app.institutionParams = { newProfileServiceEnabled };
    app.hasOwnClock = true;
    const page = await app.open();
    const wire = new WireLog(page);
    // Set before the login, so that the very first request for preferences is already refused.
    await app.control('refuse', { type: refused, times: 4 });
    await signIn(page, user);
    await app.passTime(page, FLUSH_SECONDS);
    expect(savesIn(wire)).toEqual([]);
    await app.passTime(page, 2 * FLUSH_SECONDS);
    await page.locator(READY).waitFor();
    expect(savesIn(wire)).not.toEqual([]);
  });
}
