import { test } from 'vitest';
import { launchChromium } from '../tools/browser/chromium';
import { App } from './app';
import { Place } from './place';
import { pressLikeAHand } from './press';

/** Journeys before a brokerage with these further options of `simulator/main.ts`. */
const journeyBefore = (...options: readonly string[]) =>
  test
    .extend('browser', { scope: 'worker' }, async ({}, { onCleanup }) => {
      const browser = await launchChromium();
      onCleanup(() => browser.close());
      await pressLikeAHand(browser);
      return browser;
    })
    .extend('place', { scope: 'file' }, async ({}, { onCleanup }) => {
      const place = await Place.open(undefined, options);
      onCleanup(() => place.close());
      return place;
    })
    .extend('app', ({ browser, place, task }, { onCleanup }) => {
      const app = new App(browser, place);
      onCleanup(async () => {
        const { problems } = app.watch;
        if (task.result?.state === 'fail' || problems.length > 0) {
          await app.takePictures(task.name.replace(/\W+/g, '-'));
        }
        await app.close();
        if (problems.length > 0) throw new Error(`The page reported:\n${problems.join('\n')}`);
      });
      return app;
    });

/**
 * A test in the browser: `journey('places an order', async ({ app }) => { const page = await app.login('sara'); ... })`.
 * It fails on any error that a page reports, unless `app.watch.allow()` names it, and leaves a picture in `reports/`.
 */
export const journey = journeyBefore();
/** The same before a brokerage that says no more than it must. */
export const terseJourney = journeyBefore('--terse');
