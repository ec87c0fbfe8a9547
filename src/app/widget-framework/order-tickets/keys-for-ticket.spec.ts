/*
 * Checks where keys go between the call of `expect` and the arrival of a ticket. The page holds a
 * number field below, a ticket with a number, one without, and another window; moving the focus
 * among them plays the opening.
 */
import { TestBed } from '@angular/core/testing';
import { KeysForTicket } from './keys-for-ticket.service';

describe('What is typed while a ticket opens', () => {
  let page: HTMLElement;
  let keys: KeysForTicket;

  beforeEach(() => {
    page = document.createElement('div');
    page.innerHTML = `
      <input id="below" inputmode="decimal" />
      <div class="cdk-overlay-pane order-ticket-popup"><button></button><input id="quantity" inputmode="decimal" /></div>
      <div class="cdk-overlay-pane order-ticket-popup"><button id="first" cdkFocusInitial></button></div>
      <div class="cdk-overlay-pane"><button id="answer"></button></div>`;
    document.body.append(page);
    keys = TestBed.inject(KeysForTicket);
    // Before `expect` is called, or this number field would itself be taken for the one awaited.
    find('#below').focus();
  });

  afterEach(() => {
    // The service would otherwise keep its timer and its listeners on the document.
    keys.release();
    page.remove();
  });

  function find(selector: string): HTMLInputElement {
    const found = page.querySelector<HTMLInputElement>(selector);
    if (!found) throw new Error(`The page has no ${selector}`);
    return found;
  }

  /** Whether the form below gets the key. */
  const press = (key: string) =>
    document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));

  it('goes into its first number, and nowhere else', async () => {
    keys.expect();
    expect([...'x12', 'Enter'].map(press)).not.toContain(true);
    find('.order-ticket-popup button').focus();
    // The second call keeps the 12 typed so far and only starts the patience again.
    keys.expect();
    press('3');
    find('#quantity').focus();
    find('#quantity').select();
    // The number is written in a microtask, after the text was selected; without this wait the
    // field would still be empty.
    await Promise.resolve();
    // `x` and Enter leave nothing in the number, so 12 and 3 make 123. The 4 gets through, as the
    // keys are no longer kept.
    expect([find('#quantity').value, press('4')]).toEqual(['123', true]);
  });

  it.each([
    ['a question that comes before it', '#answer'],
    ['a ticket that begins with no number', '#first'],
  ])('ends with %s, which gets the next key', (_, control) => {
    keys.expect();
    find(control).focus();
    expect(press('Enter')).toBe(true);
  });
});
