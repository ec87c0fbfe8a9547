import { Directive, ElementRef, inject, output } from '@angular/core';
import { CLOCK } from '@app/core/platform/browser';

const TIME_TO_READ_MS = 500;
/** Phones count no taps, and fingers are slower. */
const TIME_TO_READ_BY_TOUCH_MS = 1000;

/**
 * Tells of clicks on a button of a step, but not of the second half of a double click or tap: that one was meant for the
 * button of the step before, and would send an order that nobody has read. The same goes for a key that is held or hit
 * twice.
 */
@Directive({
  selector: 'button[appSingleClick]',
  host: {
    class: 'needs-reader',
    '(click)': 'take($event)',
    '(keydown.enter)': 'waitForReader($event)',
    '(keydown.space)': 'waitForReader($event)',
  },
})
export class SingleClickDirective {
  readonly appSingleClick = output();

  private readonly clock = inject(CLOCK);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly shownSince = this.clock.now();
  private start = this.shownSince;
  /** Told by what comes before a click: not every browser has the click itself say it. */
  private isTouched = false;

  constructor() {
    // Nothing is to be drawn anew for it, while the press goes on.
    this.element.addEventListener('pointerdown', ({ pointerType }) => {
      this.isTouched = pointerType !== 'mouse';
    });
  }

  /** Leads the keyboard here, from where the same key may be on its way once more. */
  focus(): void {
    this.start = this.clock.now();
    this.element.focus();
  }

  protected take({ detail }: MouseEvent): void {
    const isRead = this.clock.now() - this.shownSince >= TIME_TO_READ_BY_TOUCH_MS;
    if (this.isTouched ? isRead : detail < 2) this.appSingleClick.emit();
  }

  protected waitForReader(event: Event): void {
    const isHeld = event instanceof KeyboardEvent && event.repeat;
    if (isHeld || this.clock.now() - this.start < TIME_TO_READ_MS) event.preventDefault();
  }
}
