import { DOCUMENT, DestroyRef, Injectable, inject } from '@angular/core';
import { CLOCK } from '@app/core/platform/browser';

/** Whoever hits Enter again within this time still means the order before. */
const SERIES_MS = 1000;
/** They lead somewhere, or change nothing but the place of the cursor. */
const quietKeys = new Set([
  'Tab',
  'Shift',
  'Control',
  'Alt',
  'Meta',
  'Escape',
  'ArrowLeft',
  'ArrowRight',
  'Home',
  'End',
]);
const HOT_KEY = /^F\d/;
const FIELDS = 'label, input, [type=submit]';

/**
 * Once an order has left, Enter sends no other one until the customer has changed or chosen something himself. He may have
 * gone on pressing it, while the ticket has begun the next order, or the focus has gone back to what had opened it.
 */
@Injectable({ providedIn: 'root' })
export class EnterAfterOrder {
  private readonly clock = inject(CLOCK);
  private readonly document = inject(DOCUMENT);
  private watch: AbortController | undefined;
  private lastEnter = 0;
  /** Where he has typed since. */
  private typedIn: Element | undefined;
  /** What was sent has come back as he had typed it. */
  private isBack = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.watch?.abort());
  }

  rest(): void {
    this.watch?.abort();
    this.watch = new AbortController();
    this.typedIn = undefined;
    this.isBack = false;
    this.lastEnter = this.clock.now();
    const options = { capture: true, signal: this.watch.signal };
    this.document.addEventListener('keydown', event => this.takeKey(event), options);
    this.document.addEventListener('click', event => this.takeClick(event), options);
    this.document.addEventListener('input', event => this.takeInput(event), options);
  }

  /** The answer has come; he may be typing another order by now. */
  restUnlessBusy(): void {
    if (!this.typedIn?.contains(this.document.activeElement)) this.rest();
  }

  /** Nothing came of the order, which stands in its form again: after a pause, Enter may send it once more. */
  giveBack(): void {
    this.isBack = true;
  }

  private takeKey(event: KeyboardEvent): void {
    if (event.key === 'Enter') this.takeEnter(event);
    else if (quietKeys.has(event.key)) this.lastEnter = 0;
    else if (!isField(event) || HOT_KEY.test(event.key)) this.watch?.abort();
  }

  /** After a pause he may open something with it, but what stands in a field may still not be his. */
  private takeEnter(event: KeyboardEvent): void {
    const isSeries = event.repeat || this.clock.now() - this.lastEnter < SERIES_MS;
    this.lastEnter = this.clock.now();
    if (!isSeries && (this.isBack || !isField(event))) return;
    event.preventDefault();
    event.stopPropagation();
  }

  private takeClick(event: Event): void {
    if (!isField(event)) this.watch?.abort();
  }

  private takeInput({ target }: Event): void {
    this.watch?.abort();
    if (target instanceof Element) this.typedIn = target.closest('form') ?? target;
  }
}

function isField({ target }: Event): boolean {
  return target instanceof Element && !!target.closest(FIELDS);
}
