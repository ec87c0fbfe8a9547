import { DOCUMENT, Injectable, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { INITIAL_FOCUS } from '@app/core/dialogs/initial-focus';
import { keysOfNumber } from '@app/stores/trading/tickets/typed-number';
import { TypedAhead } from '../component-util/typed-ahead.service';

/** Such as a question before the ticket, which the keys may answer. */
const OTHER_WINDOW = '.cdk-overlay-pane:not(.order-ticket-popup)';

/**
 * Who trades fast types the quantity before its field is there. Until a number field gets the focus, the keys are kept for
 * it: the form that still has the focus may be another order.
 */
@Injectable({ providedIn: 'root' })
export class KeysForTicket {
  private readonly document = inject(DOCUMENT);
  private readonly typedAhead = inject(TypedAhead);
  private watch: AbortController | undefined;
  private patience: ReturnType<typeof setTimeout> | undefined;

  /** A ticket is on its way, or its next symbol. Who expects it already keeps what was typed so far. */
  expect(patienceMs: number = TimeIntervals.ThreeSeconds): void {
    clearTimeout(this.patience);
    this.patience = setTimeout(() => {
      this.release();
    }, patienceMs);
    if (this.watch) return;
    this.watch = new AbortController();
    const options = { capture: true, signal: this.watch.signal };
    const arrive = ({ target }: FocusEvent) => {
      if (target instanceof HTMLInputElement && target.inputMode === 'decimal') this.handTo(target);
      else if (target instanceof Element && (target.closest(OTHER_WINDOW) || target.matches(INITIAL_FOCUS)))
        this.release();
    };
    const release = () => this.release();
    this.typedAhead.listen();
    this.document.addEventListener('focusin', arrive, options);
    this.document.addEventListener('pointerdown', release, options);
  }

  /** None comes: the keys go where the focus is. Gives what was typed in vain. */
  release(): string {
    clearTimeout(this.patience);
    if (!this.watch) return '';
    this.watch.abort();
    this.watch = undefined;
    return this.typedAhead.take().text;
  }

  /** Whoever gives a field the focus selects its text right after that. */
  private handTo(field: HTMLInputElement): void {
    const number = keysOfNumber(this.release()).trim();
    if (!number) return;
    queueMicrotask(() => {
      field.value = number;
      field.dispatchEvent(new Event('input', { bubbles: true }));
    });
  }
}
