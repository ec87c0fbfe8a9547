import { Component, computed, inject, input } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatPriceValue, formatSigned, signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { HoldingTotal, HoldingWorth } from '@app/stores/trading/portfolio/holding-rows.service';
import { heldAnswer } from '../shares/held-state';

/** Whoever holds nothing has 0; until that is known it is no number. */
export function worthOfNothing(isKnown: boolean): HoldingWorth {
  const value = isKnown ? 0 : NaN;
  return { costValue: value, marketValue: value, gainLoss: value, gainLossPercentage: value };
}

/** What the positions of a list have cost and are worth together. */
@Component({
  selector: 'app-holdings-total',
  template: `
    @let sum = total() ?? nothing();
    <dl>
      <div>
        <dt>{{ texts.COST_VALUE }}</dt>
        <dd>{{ textOf(sum.costValue) }}</dd>
      </div>
      <div>
        <dt>{{ texts.MARKET_VALUE }}</dt>
        <dd class="strong">{{ textOf(sum.marketValue) }}</dd>
      </div>
      <div>
        <dt>{{ texts.GAIN_LOSS }}</dt>
        <dd [class]="colourOf(sum)">{{ gainOf(sum) }}</dd>
      </div>
      <div>
        <dt>{{ texts.CURRENCY }}</dt>
        <dd>{{ currency() }}</dd>
      </div>
    </dl>
    @if (total()?.hasLeveraged) {
      <p>{{ texts.LEVERAGED_AT_CONTRACT_VALUE }}</p>
    }
  `,
  styleUrl: './holdings-total.component.scss',
  host: { '[class.is-phone]': 'isPhone' },
})
export class HoldingsTotalComponent {
  readonly total = input.required<(HoldingWorth & Pick<HoldingTotal, 'hasLeveraged'>) | undefined>();
  readonly currency = input.required<string>();
  readonly decimals = input.required<number>();

  protected readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  private readonly answer = heldAnswer();
  protected readonly nothing = computed(() => worthOfNothing(this.answer() === 'there'));
  protected readonly texts = injectTexts();

  protected textOf(amount: number): string {
    return formatPriceValue(amount, this.decimals());
  }

  protected gainOf({ gainLoss, gainLossPercentage }: HoldingWorth): string {
    return `${formatSigned(gainLoss, this.decimals())} (${signedPercentText(gainLossPercentage)})`;
  }

  protected colourOf({ gainLoss }: HoldingWorth): string {
    return conditionalClasses(gainLoss, 'green-text', 'red-text', 'blue-text', this.decimals());
  }
}
