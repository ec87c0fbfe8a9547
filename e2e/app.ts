import { Browser, BrowserContext, BrowserContextOptions, Page, Route } from 'playwright-core';
import { signIn } from '../tools/browser/sign-in';
import { moveClock } from './day';
import { PageWatch } from './page-watch';
import { Place } from './place';

const ACTION_LIMIT_MS = 45_000;
const PULSE_SECONDS = 10;
const PAUSE_MS = 15;
const TAKING_IN_MS = 100;

/** One journey's hands: a fresh browser profile in front of the application. */
export class App {
  readonly watch = new PageWatch();
  /** Parameters of the institution that differ from the shipped configuration, for every page opened from now on. */
  institutionParams: Readonly<Record<string, unknown>> = {};
  /** Names the institution whose layout of the workstation counts in every page opened from now on. */
  customisation: string | undefined;
  /** Runs in every page opened from now on, before the application does. */
  firstScript: (() => void) | undefined;
  /** Pages opened from now on have a clock of their own, which `passTime` runs ahead. */
  hasOwnClock = false;
  private readonly contexts: BrowserContext[] = [];

  constructor(
    private readonly browser: Browser,
    private readonly place: Place,
  ) {}

  /** Opens an address of the application in a profile of its own; a second call is a second visitor. */
  async open(path = '/', options: BrowserContextOptions = {}): Promise<Page> {
    const context = await this.browser.newContext({
      baseURL: this.place.address,
      viewport: { width: 1440, height: 900 },
      locale: 'en',
      serviceWorkers: 'block',
      ...options,
    });
    context.setDefaultTimeout(ACTION_LIMIT_MS);
    this.contexts.push(context);
    await this.watch.watch(context);
    const { time } = (await this.control('clock')) as { readonly time: number };
    if (this.hasOwnClock) await context.clock.install({ time });
    else await context.addInitScript(moveClock, time - Date.now());
    if (this.firstScript) await context.addInitScript(this.firstScript);
    if (this.customisation !== undefined || Object.keys(this.institutionParams).length > 0) {
      await context.route('**/app-config.json', route => this.configure(route));
    }
    const page = await context.newPage();
    await page.goto(path);
    return page;
  }

  /** Opens the application and signs a user of the simulated brokerage in. */
  async login(user: string, options?: BrowserContextOptions): Promise<Page> {
    const page = await this.open('/', options);
    await signIn(page, user);
    return page;
  }

  /** Comes from the partner bank's page. */
  async enterFromPartner(user: string, kind: 'civil' | 'sso'): Promise<Page> {
    return this.open(this.place.partnerAddress(user, kind));
  }

  /** Runs the clock of a page ahead, and lets the brokerage answer each pulse meanwhile. */
  async passTime(page: Page, seconds: number): Promise<void> {
    for (let left = seconds; left > 0; left -= PULSE_SECONDS) {
      await page.clock.fastForward(Math.min(left, PULSE_SECONDS) * 1000);
      await page.waitForTimeout(PAUSE_MS);
      await this.control('clock'); // answered after what the page has sent
      await page.waitForTimeout(PAUSE_MS);
    }
  }

  /** Answers that `delay` and its like hold back. */
  async lateAnswers(): Promise<number> {
    return ((await this.control('late')) as { answers: number }).answers;
  }

  /** Until each late answer has come and been taken in. */
  async awaitLateAnswers(page: Page): Promise<void> {
    while (await this.lateAnswers()) await page.waitForTimeout(PAUSE_MS);
    await page.waitForTimeout(TAKING_IN_MS);
  }

  control(command: string, body?: object): Promise<unknown> {
    return this.place.control(command, body);
  }

  async takePictures(name: string): Promise<void> {
    const pages = this.contexts.flatMap(context => context.pages());
    await Promise.all(pages.map((page, index) => page.screenshot({ path: `reports/${name}-${index + 1}.png` })));
  }

  async close(): Promise<void> {
    await Promise.all(this.contexts.map(context => context.close()));
  }

  private async configure(route: Route): Promise<void> {
    const response = await route.fetch();
    const config = (await response.json()) as { buildParams: object; institutionParams: object };
    const { customisation } = this;
    const buildParams = { ...config.buildParams, ...(customisation !== undefined && { customisation }) };
    const institutionParams = { ...config.institutionParams, ...this.institutionParams };
    await route.fulfill({ response, json: { ...config, buildParams, institutionParams } });
  }
}
