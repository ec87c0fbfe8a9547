import { Component, computed, inject, input, viewChild } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { InvestmentKind } from '@app/constants/investment-store';
import { CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { percentText, signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { yieldName } from '@app/stores/market-data/profiles/yield-name';
import { productKind } from '@app/stores/store-lists/product-kind';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { PartsMarkComponent } from '@app/widget-framework/small-screens/parts-mark.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { ProductActions } from '../actions/product-actions';
import { ProductMenuComponent } from '../actions/product-menu.component';
import { OwnListEntries } from './own-list-entries.service';
import { ProductTexts } from './product-texts.service';
import { RiskStepsComponent } from './risk-steps.component';

/**
 * A product of any kind: what it has returned or yields, its risk, and what it takes to buy it. A click opens its profile,
 * "..." and a right click what can be done with it.
 */
@Component({
  selector: 'app-store-item-card',
  imports: [DelayedChipComponent, FactComponent, PartsMarkComponent, ProductMenuComponent, RiskStepsComponent],
  templateUrl: './store-item-card.component.html',
  styleUrl: './store-item-card.component.scss',
  host: { '(contextmenu)': 'menu().open($event)', '(keydown)': 'takeFunctionKey($event.key)' },
})
export class StoreItemCardComponent {
  readonly stockEntity = input.required<StoreWatchListEntity>();
  /** Shorter, where several stand in a row. */
  readonly displayHalfCard = input(false);
  /** In a list sorted by returns a bond leads with its own too, or their order would look wrong. */
  readonly isSortedByReturn = input(false);
  /** In the customer's own list: products can be taken out of it. */
  readonly invokeFromWatchlist = input(false);

  protected readonly actions = inject(ProductActions);
  private readonly frame = inject(CentralizedConfigDataService);
  private readonly ownListEntries = inject(OwnListEntries);
  private readonly productTexts = inject(ProductTexts);
  protected readonly texts = injectTexts();
  protected readonly menu = viewChild.required(ProductMenuComponent);

  protected readonly pair = computed((): SymbolPair => [this.stockEntity().exchange, this.stockEntity().symbol]);
  protected readonly isETF = computed(() => productKind(this.stockEntity()) === InvestmentKind.ETF);
  protected readonly isBond = computed(() => productKind(this.stockEntity()) === InvestmentKind.FIXED_INCOME);
  /** Only returns have a colour: a yield is no gain yet. */
  protected readonly figure = computed(() => {
    const { nextCallDate, return1Y, ytm } = this.stockEntity().live();
    if (this.isBond() && !this.isSortedByReturn()) {
      return { name: this.texts[yieldName({ nextCallDate })], value: percentText(ytm), colour: '' };
    }
    const value = return1Y === undefined ? undefined : return1Y * 100;
    const colour = conditionalClasses(value, 'green-text', 'red-text');
    return { name: this.texts.TOTAL_RETURN_1Y, value: signedPercentText(value), colour };
  });
  protected readonly facts = computed(() => {
    const facts = this.productTexts.factsOf(this.stockEntity().live());
    return this.displayHalfCard() ? facts.slice(0, 2) : facts;
  });

  protected readonly ownEntries = computed(() =>
    this.invokeFromWatchlist() ? this.ownListEntries.entriesFor(this.stockEntity()) : [],
  );

  constructor() {
    followSymbols(() => (this.isETF() ? [this.pair()] : []));
  }

  /** These act on what has the focus; passing by with Tab chooses nothing. */
  protected takeFunctionKey(key: string): void {
    if (!/^F\d/.test(key)) return;
    const [exchangeCode, symbolCode] = this.pair();
    this.frame.activeStockEntity = { exchangeCode, symbolCode };
  }
}
