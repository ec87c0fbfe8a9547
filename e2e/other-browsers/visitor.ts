import { vi } from 'vitest';
import { InputSource, OtherBrowser } from './other-browser';

/** WebKit draws without a graphics card here, and waits for its database first: on a busy machine that takes a minute. */
const LIMIT = { timeout: 120_000, interval: 100 };
const PRESS_MS = 100;
const ENTER = '\uE007';

interface Spot {
  readonly x: number;
  readonly y: number;
}

/** Somebody at a browser: sees what stands in the page, and uses mouse and keys. */
export class Visitor {
  constructor(private readonly browser: OtherBrowser) {}

  async open(address: string): Promise<void> {
    await this.browser.open(address);
    await this.run(collectProblems);
  }

  /** Errors that the page has reported. */
  async problems(): Promise<unknown> {
    return this.run(() => Reflect.get(window, 'problems') as unknown);
  }

  /** Resolves when a part of the page with this text is to be seen. */
  async see(selector: string, text = ''): Promise<void> {
    await this.find(selector, text);
  }

  async click(selector: string, text = '', button = 0): Promise<void> {
    const spot = await this.find(selector, text);
    const press = [
      { type: 'pointerDown', button },
      { type: 'pause', duration: PRESS_MS },
      { type: 'pointerUp', button },
    ];
    await this.browser.perform({ type: 'pointer', id: 'mouse', actions: [{ type: 'pointerMove', ...spot }, ...press] });
  }

  /** Types over what stands in a field. */
  async fill(selector: string, text: string): Promise<void> {
    await vi.waitFor(async () => {
      await this.click(selector);
      // On a busy machine a window that opens seems to stand still, and the press misses the field.
      if (!(await this.run(selectText, selector))) throw new Error(`The press has missed ${selector}`);
    }, LIMIT);
    await this.browser.perform(keys(text));
    const typed = await this.run(correct, text);
    if (typed !== text) throw new Error(`${selector} has lost what was typed: ${String(typed)}`);
  }

  async pressEnter(): Promise<void> {
    await this.browser.perform(keys(ENTER));
  }

  /** Where a press hits it, once it stands still. */
  private async find(selector: string, text: string): Promise<Spot> {
    let last = '';
    return vi.waitFor(async () => {
      const spot = (await this.run(spotOf, selector, text)) as Spot | null;
      const isStill = JSON.stringify(spot) === last;
      last = JSON.stringify(spot);
      if (!spot || !isStill) throw new Error(`Not to be seen: ${selector} ${text}`);
      return spot;
    }, LIMIT);
  }

  private run<T extends readonly string[]>(script: (...values: T) => unknown, ...values: T): Promise<unknown> {
    return this.browser.evaluate(`(${String(script)})(...${JSON.stringify(values)})`);
  }
}

function keys(text: string): InputSource {
  const actions = [...text].flatMap(value => [
    { type: 'keyDown', value },
    { type: 'keyUp', value },
  ]);
  return { type: 'key', id: 'keyboard', actions };
}

function collectProblems(): void {
  const problems: string[] = [];
  Object.assign(window, { problems });
  addEventListener('error', ({ message }) => problems.push(message));
  addEventListener('unhandledrejection', ({ reason }) => problems.push(String(reason)));
  console.error = (...values: readonly unknown[]) => problems.push(values.map(String).join(' '));
}

function spotOf(selector: string, text: string): Spot | null {
  for (const element of document.querySelectorAll(selector)) {
    const { x, y, width, height } = element.getBoundingClientRect();
    const spot = { x: Math.round(x + width / 2), y: Math.round(y + height / 2) };
    const hit = document.elementFromPoint(spot.x, spot.y);
    if (width > 0 && element.textContent.includes(text) && element.contains(hit)) return spot;
  }
  return null;
}

/** Tells whether the field has the focus. */
function selectText(selector: string): boolean {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement) || !field.matches(selector)) return false;
  field.select();
  return true;
}

/** WebKit's driver sometimes types small letters for capitals. Returns what the field holds. */
function correct(text: string): string {
  const field = document.activeElement as HTMLInputElement;
  if (field.value.toLowerCase() === text.toLowerCase() && field.value !== text) {
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
  return field.value;
}
