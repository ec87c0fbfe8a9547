import { Directive, output } from '@angular/core';

/**
 * Tells of clicks on a button of a step, but not of the second half of a double click: that one was meant for the button
 * of the step before, and would send an order that nobody has read.
 */
@Directive({
  selector: 'button[appSingleClick]',
  host: { '(click)': 'take($event)' },
})
export class SingleClickDirective {
  readonly appSingleClick = output();

  protected take({ detail }: MouseEvent): void {
    if (detail < 2) this.appSingleClick.emit();
  }
}
