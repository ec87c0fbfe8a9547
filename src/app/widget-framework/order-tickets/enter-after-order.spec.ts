/*
 * Checks when Enter gets through to the page after an order has left. Real events are sent to a
 * small page, where the listeners that the service puts on the document catch them first, and a
 * clock that the test moves by hand decides what counts as a pause.
 */
import { TestBed } from '@angular/core/testing';
import { CLOCK } from '@app/core/platform/browser';
import { EnterAfterOrder } from './enter-after-order.service';

/**
 * Two tickets, and a button outside both. `side` is a plain button, so clicking it counts as a
 * choice, while `send` counts as part of the fields.
 */
const page = `
  <form id="ticket"><input id="quantity" /><button type="button" id="side"></button><button type="submit" id="send"></button></form>
  <form><input id="other" /></form>
  <button type="button" id="buy"></button>`;

describe('EnterAfterOrder', () => {
  let now: number;
  let enter: EnterAfterOrder;

  beforeEach(() => {
    now = 10_000;
    document.body.innerHTML = page;
    TestBed.configureTestingModule({ providers: [{ provide: CLOCK, useValue: { now: () => now } }] });
    enter = TestBed.inject(EnterAfterOrder);
  });

  afterEach(() => {
    document.body.innerHTML = '';
  });

  const element = (id: string) => document.querySelector<HTMLElement>(`#${id}`) ?? document.body;
  // `dispatchEvent` gives false once a listener has called `preventDefault`, so true means that
  // the key got through. Without `cancelable` it would be true in each case.
  const press = (id: string, key: string) =>
    element(id).dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  const type = (id: string) => element(id).dispatchEvent(new Event('input', { bubbles: true }));
  const works = (id: string) => press(id, 'Enter');

  it('leaves Enter alone before the first order', () => {
    expect(works('quantity')).toBe(true);
  });

  it.each([
    ['nothing', () => undefined, false],
    ['a pause', () => (now += 60_000), false],
    ['a walk through the fields', () => press('quantity', 'Tab'), false],
    ['a click into a field', () => element('quantity').click(), false],
    ['a key that the field refuses', () => press('quantity', 'x'), false],
    ['another quantity', () => type('quantity'), true],
    ['the other side', () => element('side').click(), true],
    ['a hot key', () => press('quantity', 'F3'), true],
    ['another row', () => press('buy', 'ArrowDown'), true],
  ])('after an order and %s, Enter sends what is in the ticket: %s', (_, act, isSent) => {
    enter.rest();
    act();
    expect([works('quantity'), works('send')]).toEqual([isSent, isSent]);
  });

  it('opens nothing for who goes on pressing, and everything after a pause', () => {
    enter.rest();
    // A blocked Enter also starts the second anew: the third comes 1200 ms after the order, but
    // only 400 ms after the one before. The last, 1500 ms later, is no longer part of the series.
    const answers = [400, 400, 400, 1500].map(pause => {
      now += pause;
      return works('buy');
    });
    expect(answers).toEqual([false, false, false, true]);
  });

  it('sends an order that was refused once more, though not to who goes on pressing', () => {
    enter.rest();
    enter.giveBack();
    const answers = [400, 400, 1500].map(pause => {
      now += pause;
      return works('quantity');
    });
    expect(answers).toEqual([false, false, true]);
  });

  it.each([
    ['quantity', false],
    ['other', true],
  ])('when the answer comes while the customer is at %s, having typed in another ticket: %s', (place, isSent) => {
    enter.rest();
    // Typing ends the first rest and marks the second form as busy. The answer then starts a new
    // rest only if the focus is outside that form, as it is at `quantity`.
    type('other');
    element(place).focus();
    enter.restUnlessBusy();
    expect(works(place)).toBe(isSent);
  });
});
