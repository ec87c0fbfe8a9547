import { Component, computed, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { formatNumber, percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';

/** A ratio, or why there is none: nobody has worked it out, or it means nothing since the company makes losses. */
@Component({
  selector: 'app-ratio-value-cell',
  imports: [IconComponent, MatTooltip],
  template: `
    @if (missing(); as text) {
      {{ text }}
      <button
        #tooltip="matTooltip"
        type="button"
        class="icon-btn"
        [attr.aria-label]="texts.NM_DETAILS_TOOLTIP"
        [matTooltip]="texts.NM_DETAILS_TOOLTIP"
        (click)="tooltip.toggle()"
      >
        <app-icon name="uni-info icon--small" />
      </button>
    } @else {
      <span class="num">{{ text() }}</span>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      justify-content: flex-end;
      gap: var(--sp-1);
    }
    .icon-btn {
      width: 16px;
      height: 16px;
    }
  `,
})
export class RatioValueCellComponent {
  readonly value = input.required<number | null | undefined>();
  readonly isPercentage = input(false);
  /** It has no meaning unless it is above 0. */
  readonly isPrice = input(false);

  protected readonly texts = injectTexts();
  protected readonly missing = computed(() => {
    const value = this.value();
    if (value === null || value === undefined) return this.texts.NA;
    return value <= 0 && this.isPrice() ? this.texts.NM : undefined;
  });
  protected readonly text = computed(() => {
    const value = this.value() ?? NaN;
    // no dividend and an unknown one both come as 0
    return this.isPercentage() ? percentText(value || NaN) : formatNumber(value, 2);
  });
}
