/*
 * Lists the top holdings of a product with their code, description and share, straight from the
 * live profile. Rows are tracked by position, so holdings with equal or missing codes don't clash.
 */
import { Component, input } from '@angular/core';
import { PercentTextPipe } from '@app/core/formatting/number-pipes';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';

/**
 * Percentages are on a scale to 100. A holding of 99.5 shows its figure; one of exactly 100
 * doesn't, nor does one without a percentage, as undefined is not below 100.
 */
const WHOLE = 100;

/** In what most of the money of a product is invested. */
@Component({
  selector: 'app-store-profile-holdings',
  imports: [PercentTextPipe],
  template: `
    <h3>{{ texts.TOP_HOLDINGS }}</h3>
    <ul>
      @for (holding of storeObj().live().topHoldings; track $index) {
        <li>
          @if (holding.dispCode) {
            <b class="sym">{{ holding.dispCode }}</b>
          }
          <span class="cut grow" [title]="holding.description">{{ holding.description }}</span>
          @if (holding.percentage < whole) {
            <span class="num">{{ holding.percentage | percentText }}</span>
          }
        </li>
      }
    </ul>
  `,
  styles: `
    h3 {
      margin: 0 0 var(--sp-2);
      font-weight: var(--fw-strong);
    }
    li {
      display: flex;
      gap: var(--sp-2);
      line-height: 20px;
    }
  `,
})
export class StoreProfileHoldingsComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  protected readonly texts = injectTexts();
  /**
   * A template sees only members of its class, not constants of the module.
   */
  protected readonly whole = WHOLE;
}
