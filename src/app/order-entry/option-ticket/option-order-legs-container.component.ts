import { Component, computed, inject, input, output } from '@angular/core';
import { OptionStrategyType, OptionType, strategyTerms } from '@protocol/codes/options';
import { OrderSides, isSale } from '@protocol/codes/orders';
import { NO_NUMBER, formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { contractOf } from '@app/stores/market-data/options/chain-strikes';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { strikesFor } from '@app/stores/trading/options/strategy-legs';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { OptionEntry } from './option-entry';

/** What the customer has chosen for the contracts of his order. */
export type LegChange =
  | { readonly kind: 'side'; readonly side: OrderSides }
  | { readonly kind: 'expiry'; readonly expTerm: string }
  | { readonly kind: 'strike'; readonly optionType: OptionType; readonly strike: number };

/** The contracts of an order: on which side, until when, at which strikes, and what the market says of them. */
@Component({
  selector: 'app-option-order-legs-container',
  imports: [DataStateComponent, FactComponent, SelectFieldComponent],
  templateUrl: './option-order-legs-container.component.html',
  styleUrl: './option-order-legs-container.component.scss',
})
export class OptionOrderLegsContainerComponent {
  readonly entry = input.required<OptionEntry>();
  readonly isOneStopTrading = input(false);
  readonly legEventEmitter = output<LegChange>();

  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly texts = injectTexts();
  protected readonly isSale = isSale;
  protected readonly quantityText = formatQtyValue;

  protected readonly isLocked = computed(() => this.entry().isLocked() || this.entry().draft.order.isAmendOrder);
  /** A choice of one says what the button says, except that of an amendment: there the button doesn't name the side. */
  protected readonly hasSides = computed(() => {
    const { draft, position } = this.entry();
    return position.sides().sideList.length > (position.side() && !draft.order.isAmendOrder ? 1 : 0);
  });
  protected readonly expiries = computed(() =>
    this.entry()
      .draft.expiries()
      .map(({ expTerm: value, date: viewValue, remDays, term }) => {
        const note = term === 'W' ? `${remDays} · ${this.texts.PERIODICITY_WEEK}` : remDays; // two may end on one day
        return { value, viewValue, note };
      }),
  );
  protected readonly expTerm = computed(() => this.entry().draft.expiry()?.expTerm);
  protected readonly legs = computed(() => {
    const { rows, row: shownRow, order } = this.entry().draft;
    const [row, strategy] = [shownRow(), order.selectedStrategy];
    if (!row || !strategy) return [];
    return strategyTerms[strategy].contracts.map(type => ({
      type,
      stock: contractOf(row, type),
      strikes: strikesFor(rows(), { strategy, row, type }).map(contract => ({
        value: contract.strikePrice,
        viewValue: contract.live().formattedStrikePrice,
      })),
    }));
  });
  /** Who has written contracts has the duty, not the right. */
  protected readonly heldName = computed(() => {
    const { selectedStrategy: strategy } = this.entry().draft.order;
    return strategy && strategyTerms[strategy].isWritten ? this.texts.CONTRACTS_OWED : this.texts.CONTRACTS_HELD;
  });
  /** They cover a call that is written; closing one frees them. */
  protected readonly coveringShares = computed(() => {
    const { draft, position } = this.entry();
    const isCovered = draft.order.selectedStrategy === OptionStrategyType.CoveredCall && !position.isClosing();
    return isCovered ? position.freeShares() : undefined;
  });

  protected sideText(side: OrderSides): string {
    return this.texts[`OPT_ORD_SIDE_${side}`] ?? side;
  }

  protected priceText(price: number, { exchangeCode, symbolCode }: StockEntity): string {
    return price > 0 ? this.priceHelperService.formatBidOffer(price, [exchangeCode, symbolCode]) : NO_NUMBER;
  }
}
