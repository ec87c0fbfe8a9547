/*
 * Draws the parts of an allocation as a list of bars, each with a label, a percentage and, where
 * there is one, a company logo. The entries are first put in order by allocationOrder, and
 * everything else is derived from that order. It also guarantees that a list with entries has a
 * share above 0, on which the calculation of the widths relies.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ImageSize } from '@protocol/codes/market-data';
import { percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AllocationEntry } from '@app/stores/trading/portfolio/allocation';
import { seriesColour } from '@app/widget-framework/charts/series-colour';

const PERCENTAGE_DECIMALS = 1;

/** The parts of a portfolio as bars, the largest first; what is left over comes last, however large it is. */
@Component({
  selector: 'app-portfolio-allocation-chart',
  template: `
    @for (bar of bars(); track $index) {
      <li [title]="bar.tooltip">
        <span class="name">
          @if (bar.image) {
            <img alt="" [src]="bar.image" (error)="hide($event)" />
          }
          <bdi class="cut">{{ bar.label }}</bdi>
        </span>
        <span class="bar"><i [style.width.%]="bar.width" [style.background]="bar.colour"></i></span>
        <span class="num">{{ bar.text }}</span>
      </li>
    }
  `,
  styleUrl: './portfolio-allocation-chart.component.scss',
  host: { role: 'list' },
})
export class PortfolioAllocationChartComponent {
  readonly chartData = input.required<readonly AllocationEntry[]>();

  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();

  protected readonly bars = computed(() => {
    const entries = allocationOrder(this.chartData(), this.texts.OTHER);
    // The longest bar fills the width and the others are measured against it: shares of 40, 25 and
    // 10 give widths of 100, 62.5 and 25. For an empty list this is -Infinity, but then no bar is
    // left to use it.
    const largest = Math.max(...entries.map(({ allocationPcnt }) => allocationPcnt));
    return entries.map(({ description, symbolDescription, exgSymbol = [], allocationPcnt }, index) => {
      // Entries without an exchange and symbol fall back to an empty array, so both are undefined
      // and the bar gets no image. The colour further down goes by position, so a part can change
      // colour when its rank changes.
      const [exchange, symbol] = exgSymbol;
      const text = percentText(allocationPcnt, PERCENTAGE_DECIMALS);
      return {
        label: description,
        tooltip: `${symbolDescription ?? description} : ${text}`,
        image: exchange && symbol && this.priceHelperService.getCompanyLogoUrl(ImageSize.Large, exchange, symbol),
        width: (allocationPcnt / largest) * 100,
        colour: seriesColour(index),
        text,
      };
    });
  });

  /** Not every company has a logo. */
  protected hide({ target }: Event): void {
    // An event target need not be an element, so the type is checked before the broken image is
    // hidden.
    if (target instanceof HTMLElement) target.hidden = true;
  }
}

/** Nothing where all of it is worth nothing. */
export function allocationOrder(entries: readonly AllocationEntry[], other: string): readonly AllocationEntry[] {
  // Turns the match into 0 or 1, so that the subtraction below sorts the remainder behind all else
  // before sizes are compared: Other 50, A 10 and B 30 become B, A, Other. It is recognised by its
  // description, so the caller must pass the same text that the entry carries.
  const isOther = ({ description }: AllocationEntry) => Number(description === other);
  const sorted = entries.toSorted(
    (one, another) => isOther(one) - isOther(another) || another.allocationPcnt - one.allocationPcnt,
  );
  // If no share is above 0 the list is empty, which also keeps the widths from being divided by 0.
  return sorted.some(({ allocationPcnt }) => allocationPcnt > 0) ? sorted : [];
}
