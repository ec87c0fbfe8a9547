import { Component, booleanAttribute, computed, input } from '@angular/core';
import { UserState } from '@auth/user-state';
import { UserSettings } from '@app/config/user-settings';
import { SliderMode } from '@app/constants/controls';
import { NO_NUMBER, NumberInput } from '@app/core/formatting/number-text';
import { RangeBarComponent } from './range-bar.component';
import { calculatePercentage, withinBar } from './range-values';

/**
 * Shows where a value lies between two others:
 * `<app-range-slider [mode]="SliderMode.RangeSliderMode" showNewRangeSlider [lowVal]="quote.lowPrice" … />`.
 */
@Component({
  selector: 'app-range-slider',
  imports: [RangeBarComponent],
  templateUrl: './range-slider.component.html',
  styleUrl: './range-slider.component.scss',
  host: { '[class.is-watchlist]': 'isWatchList()' },
})
export class RangeSliderComponent {
  private readonly userState = UserState.getInstance();

  readonly mode = input<SliderMode>();
  readonly title = input('');
  /** Caption of the reference value in the relative mode. */
  readonly refTitle = input('');
  readonly lowVal = input<NumberInput>();
  readonly highVal = input<NumberInput>();
  /** The value to place; in the percentage mode the percentage, in the relative mode what `relativeVal` is held against. */
  readonly refVal = input<NumberInput>();
  readonly openVal = input<NumberInput>();
  /** Given along with `openVal`; nothing is drawn of it. */
  readonly closeVal = input<NumberInput>();
  readonly relativeVal = input<NumberInput>();
  readonly decimalPlaces = input(UserSettings.marketData.defaultDecimalPlaces as number);
  readonly showPercentage = input(true, { transform: booleanAttribute });
  /** In the workstation: the way from the opening to the last price. */
  readonly showNewRangeSlider = input(false, { transform: booleanAttribute });
  readonly isWatchList = input(false, { transform: booleanAttribute });

  protected readonly SliderMode = SliderMode;
  protected readonly within = withinBar;
  protected readonly noNumber = NO_NUMBER;
  protected readonly values = computed(() =>
    calculatePercentage({
      mode: this.mode(),
      lowVal: this.lowVal(),
      highVal: this.highVal(),
      refVal: this.refVal(),
      openVal: this.openVal(),
      relativeVal: this.relativeVal(),
      decimalPlaces: this.decimalPlaces(),
    }),
  );
  protected readonly isOpenToLast = computed(() => this.showNewRangeSlider() && this.userState.enableFaceLift);
  /** In whatever decimals: what has not been traded has no range. */
  protected readonly hasNoBounds = computed(() =>
    [this.values().dispalyLowVal, this.values().displayHighVal].every(text => Number(text) === 0),
  );
  protected readonly isBelowReference = computed(() => Number(this.relativeVal()) < Number(this.refVal()));
  protected readonly isAboveReference = computed(() => Number(this.relativeVal()) > Number(this.refVal()));
  protected readonly hasReference = computed(() => Number(this.refVal() ?? 0) !== 0);
}
