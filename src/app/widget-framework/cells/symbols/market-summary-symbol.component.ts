/*
 * Shows a market symbol with flags or a picture, its text and its icons. Both `countries` and
 * `image` derive from the live row of the item, and `countries` also asks `image`, so that a
 * picture takes the place of the country's flag. Currency pairs are the exception: their flags
 * come from the text.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { removeSpecialChars } from '@app/core/formatting/text-display';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { FlagComponent } from '../images/flag.component';
import { liveRow } from '../live-row';
import { SymbolIconsComponent } from './symbol-icons.component';
import { SymbolRow } from './symbol-row';

const CURRENCY_LENGTH = 3;

/** A symbol in the overview of the world's markets, with the picture of its kind. */
@Component({
  selector: 'app-market-summary-symbol',
  imports: [FlagComponent, SymbolIconsComponent],
  template: `
    @for (country of countries(); track $index) {
      <app-flag [code]="country" />
    }
    @if (image(); as image) {
      <img class="asset-icon-small" [src]="'assets/images/' + image + '.svg'" alt="" />
    }
    <span class="strong cut">{{ text() }}</span>
    <app-symbol-icons [item]="item()" [showsSharia]="false" />
  `,
  styles: ':host { display: flex; align-items: center; gap: 6px; height: 100% }',
})
export class MarketSummarySymbolComponent {
  private readonly priceHelperService = inject(PriceHelperService);

  readonly item = input.required<SymbolRow>();
  /**
   * For a currency pair this is more than a label: it must begin with the two currency codes.
   */
  readonly text = input<string | null>();

  /** One flag for a market, two for a pair of currencies. */
  protected readonly countries = computed((): readonly string[] => {
    const { assetClass, countryCode } = liveRow(this.item());
    if (assetClass === Number(AssetClassTypes.Forex)) {
      const pair = (this.text() ?? '').replace('/', '');
      // 'EUR/USD' has become 'EURUSD' by now and is cut into 'EUR' and 'USD'.
      const currencies = [pair.slice(0, CURRENCY_LENGTH), pair.slice(CURRENCY_LENGTH, 2 * CURRENCY_LENGTH)];
      // A currency whose country code is empty is dropped, so a pair may show fewer than two
      // flags.
      return currencies.map(currency => this.priceHelperService.getCountryCode(currency).toLowerCase()).filter(Boolean);
    }
    // A picture or an unknown country leaves the list empty.
    return this.image() || !isKnownText(countryCode) ? [] : [countryCode];
  });

  protected readonly image = computed((): string => {
    const { assetClass, symbolCode = '', classification = '' } = liveRow(this.item());
    switch (assetClass as AssetClassTypes | undefined) {
      case AssetClassTypes.TradermadeCrypto:
        // The template adds the folder in front and `.svg` behind.
        return `crypto/${removeSpecialChars(symbolCode).toLowerCase()}`;
      case AssetClassTypes.Commodity:
        return `commodities/${classification}`;
      default:
        // An empty name draws no picture and leaves room for the flag.
        return '';
    }
  });
}
