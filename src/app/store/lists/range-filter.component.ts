/*
 * Lets both ends of a range be set by slider or by typing and tells the parent only about pairs
 * that make sense. Both ways end in take(), which stores the entry in typed and then emits it if
 * isPossible agrees. A new limits object from the parent replaces whatever was typed.
 */
import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { MatSlider, MatSliderRangeThumb } from '@angular/material/slider';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { Bounds, Limits, RangeRule, exact, isPossible } from './range-rules';

/** From where to where a figure of the products may lie: by slider, or typed. What was not touched limits nothing. */
@Component({
  selector: 'app-range-filter',
  imports: [ExplainedNameComponent, FIELD, MatSlider, MatSliderRangeThumb, TypedNumberDirective],
  templateUrl: './range-filter.component.html',
  styleUrl: './range-filter.component.scss',
})
export class RangeFilterComponent {
  readonly rule = input.required<RangeRule>();
  readonly bounds = input.required<Bounds>();
  readonly limits = input<Limits>();
  readonly limitsChange = output<Limits>();

  protected readonly texts = injectTexts();
  protected readonly ends = ['low', 'high'] as const;
  /** As it was typed, also while it makes no sense. */
  protected readonly typed = linkedSignal((): Limits => this.limits() ?? {});
  protected readonly isWrong = computed(() => !isPossible(this.typed(), this.bounds()));
  protected readonly error = computed(() => {
    const { low, high } = this.bounds();
    const text = this.texts.RANGE_ERROR.replace('|MIN|', formatQtyValue(low)).replace('|MAX|', formatQtyValue(high));
    return this.isWrong() ? text : '';
  });
  protected readonly write = formatQtyValue;

  protected slide(end: keyof Limits, value: number): void {
    // A thumb at the end of its track means no limit: with bounds from -4.3 to 24.7, sliding high
    // to 24.7 clears it. Other values lose their binary remainder, so 0.30000000000000004 becomes
    // 0.3.
    this.take(end, value === this.bounds()[end] ? undefined : exact(value));
  }

  protected type(end: keyof Limits, text: string): void {
    this.take(end, readEntry(text, true));
  }

  private take(end: keyof Limits, value: number | undefined): void {
    // Stored before the check, because isWrong reads typed. With 24.7 as the upper bound, a low of
    // 26 stays visible with the error, while the parent keeps the last limits that were possible.
    this.typed.update(limits => ({ ...limits, [end]: value }));
    if (!this.isWrong()) this.limitsChange.emit(this.typed());
  }
}
