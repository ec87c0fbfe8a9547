import { BrowserContext, Page } from 'playwright-core';

const REPORTER = 'reportPolicyViolation';

/** Collects everything that a page should never do: errors, console errors, violations of the security policy. */
export class PageWatch {
  private readonly found: string[] = [];
  /** From the start what the browser says of a customer who has saved no chart yet. */
  private readonly allowed: RegExp[] = [/404 .*\/profile\/chart-layouts$/];

  /** Lets a journey that provokes a problem pass. */
  allow(...expected: readonly RegExp[]): void {
    this.allowed.push(...expected);
  }

  get problems(): readonly string[] {
    return this.found.filter(problem => !this.allowed.some(expected => expected.test(problem)));
  }

  async watch(context: BrowserContext): Promise<void> {
    context.on('page', page => this.listen(page));
    await context.exposeBinding(REPORTER, (_source, violation: string) => this.found.push(`policy: ${violation}`));
    await context.addInitScript(reporter => {
      document.addEventListener('securitypolicyviolation', event => {
        const report = Reflect.get(window, reporter) as (text: string) => void;
        report(`${event.effectiveDirective} ${event.blockedURI} ${event.sourceFile} ${event.sample}`);
      });
    }, REPORTER);
  }

  private listen(page: Page): void {
    page.on('pageerror', error => this.found.push(`page error: ${error.stack ?? error.message}`));
    page.on('console', message => {
      if (message.type() === 'error') this.found.push(`console: ${message.text()} ${message.location().url}`);
    });
  }
}
