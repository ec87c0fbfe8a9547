/*
 * Goes one long way through the application in WebKit and in Firefox: sign in, trade, read a
 * report. Each browser has its own `launch`, and `Visitor` works on whatever that returns, so the
 * steps are written once for both. The visits share the customer and his workspace; each one
 * therefore cancels its order and returns to the tab where the next begins.
 */
import { writeFileSync } from 'node:fs';
import { expect } from 'vitest';
import { LOGIN_PASSWORD, TRADING_PASSWORD } from '../tools/browser/development-users';
import { journey } from './journey';
import { Firefox, isFirefoxInstalled } from './other-browsers/firefox';
import { Visitor } from './other-browsers/visitor';
import { isWebKitInstalled, WebKit } from './other-browsers/webkit';

/**
 * The number of the right mouse button in pointer actions, given to `click` to open a row's
 * context menu.
 */
const RIGHT = 2;
const PATIENCE_MS = 300_000;
const ORDERS = 'app-order-list .ag-row';
/** Each visit has an order that no other one is taken for. */
let quantity = 37;

/**
 * `launch` is passed on without its class, so it must not rely on `this`.
 */
const browsers = [
  { name: 'WebKit', isInstalled: isWebKitInstalled, launch: WebKit.launch },
  { name: 'Firefox', isInstalled: isFirefoxInstalled, launch: Firefox.launch },
];

async function trade(visitor: Visitor): Promise<void> {
  // Takes two numbers, one for the order and one for its amendment: 37 and 38 on the first visit,
  // 39 and 40 on the next. The rows are found by these quantities.
  const [first, amended] = [String(quantity++), String(quantity++)];
  await visitor.fill('input[name=username]', 'sara');
  await visitor.fill('input[name=password]', LOGIN_PASSWORD);
  await visitor.pressEnter();

  await visitor.fill('app-chart-layout app-widget-symbol-search input', 'ACME');
  await visitor.click('mat-option', 'ACME');
  await visitor.see('.one-stop button[type=submit]', 'Buy ACME');
  await visitor.fill('.one-stop input[id^=liteOrderTicketQuantity_]', first);
  await visitor.fill('.one-stop input[id^=liteOrderTicketPrice_]', '80');
  await visitor.click('.one-stop button[type=submit]');
  await visitor.fill('app-adv-order-confirmation input[type=password]', TRADING_PASSWORD);
  await visitor.click('app-adv-order-confirmation button', 'Buy @');

  await visitor.click(`${ORDERS} [col-id=orderQuantity]`, first, RIGHT);
  await visitor.click('[role=menuitem]', 'Amend order');
  await visitor.fill('.popup-window input[id^=liteOrderTicketQuantity_]', amended);
  await visitor.click('.popup-window button[type=submit]');
  await visitor.click('app-adv-order-confirmation button', 'Amend @');

  // Looks for the amended quantity, so the cancellation cannot begin before the list shows the
  // amendment.
  await visitor.click(`${ORDERS} [col-id=orderQuantity]`, amended, RIGHT);
  await visitor.click('[role=menuitem]', 'Cancel order');
  await visitor.click('app-order-cancellation button', 'Cancel order');
  await visitor.see(`${ORDERS} [col-id=orderStatus]`, 'Cancelled');
}

async function readReport(visitor: Visitor): Promise<void> {
  await visitor.click('.ribbon-tabs button', 'Research');
  await visitor.click('.ribbon button', 'Research reports');
  await visitor.see('app-report-view .textLayer span');
  await visitor.click('app-workspace-tabs button', 'Day trading'); // the next visit begins where this one ends
  await visitor.see('app-chart-layout');
}

for (const { name, isInstalled, launch } of browsers) {
  if (!isInstalled) console.log(`${name} is not installed here: its journey is left out. .ci/run installs it.`);
  journey.skipIf(!isInstalled)(
    `a symbol is found, an order sent, amended and cancelled, and a report read, in ${name}`,
    { timeout: PATIENCE_MS },
    async ({ place, onTestFinished }) => {
      const browser = await launch();
      // Registered right after the launch, so the browser is closed even if a later step fails.
      // The picture has to be taken before closing, as the running browser draws it.
      onTestFinished(async ({ task }) => {
        if (task.result?.state === 'fail') writeFileSync(`reports/${name}.png`, await browser.picture(), 'base64');
        await browser.close();
      });
      const visitor = new Visitor(browser);
      await visitor.open(place.address);
      await trade(visitor);
      await readReport(visitor);
      expect(await visitor.problems()).toEqual([]);
    },
  );
}
