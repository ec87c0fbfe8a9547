import { Browser, Locator } from 'playwright-core';

/** How long a hand holds a button down: long enough for the page to change under it. */
const PRESS_MS = 100;
const FRAME_MS = 16;

/** From now on every click of this process lasts as long as a person's, also one that ticks a box. */
export async function pressLikeAHand(browser: Browser): Promise<void> {
  const page = await browser.newPage();
  // Playwright offers no setting for it, and no other way to what all its locators share.
  const locators = Object.getPrototypeOf(page.locator('html')) as Locator;
  const { click, dblclick } = locators;
  Object.assign(locators, {
    async click(this: Locator, options?: Parameters<Locator['click']>[0]) {
      await standsStill(this, options);
      return click.call(this, { delay: PRESS_MS, ...options });
    },
    async dblclick(this: Locator, options?: Parameters<Locator['dblclick']>[0]) {
      await standsStill(this, options);
      return dblclick.call(this, { delay: PRESS_MS, ...options });
    },
    async check(this: Locator, options?: Parameters<Locator['check']>[0]) {
      if (!(await this.isChecked())) await this.click(options);
    },
    async uncheck(this: Locator, options?: Parameters<Locator['uncheck']>[0]) {
      if (await this.isChecked()) await this.click(options);
    },
  });
  await page.close();
}

/** A window or menu that opens moves away from under the hand, and nobody presses what he doesn't see yet. */
async function standsStill(target: Locator, { timeout }: { readonly timeout?: number } = {}): Promise<void> {
  while (await target.evaluate(isOpening, undefined, { timeout })) await target.page().waitForTimeout(FRAME_MS);
}

function isOpening(target: Element): boolean {
  const pane = target.closest('.cdk-overlay-pane');
  if (pane?.querySelector('mat-dialog-container:not(.mdc-dialog--open, .mdc-dialog--closing)')) return true;
  const movements = pane?.getAnimations({ subtree: true }) ?? [];
  return movements.some(({ effect, playState }) => {
    const isAround = effect instanceof KeyframeEffect && effect.target?.contains(target);
    return isAround && playState === 'running' && effect.getKeyframes().some(frame => 'transform' in frame);
  });
}
