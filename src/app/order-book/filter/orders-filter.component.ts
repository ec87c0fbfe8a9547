/*
 * Offers the fields of an order filter and keeps what is chosen in them. Choices gather in
 * `chosen`, a writable copy of the `terms` input, and leave through `searchOrdersEmitter`: at once
 * if the list is live, otherwise not before a search is asked for. The inputs for mode, window and
 * mini size decide which fields there are and where their entries come from.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { codeText } from '@app/core/formatting/code-text';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { PAGE_SIZES } from '@app/widget-framework/shared-controls/pagination';
import { SearchFormComponent } from '@app/widget-framework/shared-controls/search-form.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { UserState } from '@auth/user-state';
import { orderCaption } from '../order-list/order-caption';
import { orderOptions } from '../order-list/order-options';
import { OrderSearchTerms } from './order-search';
import { searchedStatuses } from './search-terms';

/**
 * These have to match the `name` of the entries from `orderOptions`, or the small header stays
 * without fields.
 */
const miniOptions: ReadonlySet<string> = new Set(['selectedOrderType', 'selectedOrderSide']);

/** The fields that narrow the orders of today, or search for former ones. */
@Component({
  selector: 'app-orders-filter',
  imports: [FIELD, SearchFormComponent, SelectFieldComponent],
  templateUrl: './orders-filter.component.html',
  host: { '[class.is-mini]': 'miniFilter()' },
  styles: `
    :host(.is-mini) {
      display: flex;
      gap: var(--sp-1);
    }
  `,
})
export class OrdersFilterComponent {
  readonly terms = input.required<OrderSearchTerms>();
  /** Today's orders, which are all there: each choice counts at once. */
  readonly orderListMode = input(false);
  /** In a window for the list of an area, whose bar has the other fields. */
  readonly isInWindow = input(false);
  /** Only type and side, without captions, for the header of a small list. */
  readonly miniFilter = input(false);
  readonly searchOrdersEmitter = output<OrderSearchTerms>();
  readonly cleared = output();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly userState = UserState.getInstance();
  protected readonly texts = injectTexts();
  private readonly allOptions = orderOptions();
  /**
   * In a window there are none, even if `miniFilter` is set, because that case is decided first.
   */
  protected readonly options = computed(() => {
    if (this.isInWindow()) return [];
    return this.miniFilter() ? this.allOptions().filter(({ name }) => miniOptions.has(name)) : this.allOptions();
  });
  /**
   * Built from all options, not from those shown, so the caption is complete in a window too. An
   * empty part is dropped before joining, which leaves no stray dot.
   */
  protected readonly summary = computed(() => {
    const { orders, conditions } = orderCaption(this.terms(), this.allOptions(), this.texts, this.orderListMode());
    return [orders, conditions].filter(Boolean).join(' · ');
  });
  /**
   * A window for today's orders isn't live: its choices wait until they are sent together.
   */
  protected readonly isLive = computed(() => this.orderListMode() && !this.isInWindow());
  /**
   * Takes local changes until the parent hands in another terms object; then it starts from that
   * one and unsent choices are gone.
   */
  readonly chosen = linkedSignal(this.terms);
  private readonly all = computed(() => ({ value: '', viewValue: this.texts.ALL }));
  /**
   * The empty value gets the text for all instead of a status name. As a computed, the list is
   * built from the texts of the page.
   */
  protected readonly statuses = computed(() =>
    searchedStatuses.map(value => ({
      value,
      viewValue: value ? codeText(LocalizationKeyPrefix.OrderStatus, value, this.texts) : this.texts.ALL,
    })),
  );
  /**
   * For today's orders these are the exchanges which the order list itself supplies, for former
   * ones those of the user.
   */
  protected readonly exchanges = computed(() => [
    this.all(),
    ...(this.orderListMode() ? this.orderListDataStore.getOrderListExchangeSet() : this.ownExchanges()),
  ]);
  protected readonly symbols = computed(() => [this.all(), ...this.orderListDataStore.getOrderListSymbolSet()]);
  /** Former orders may be on any of them. */
  private readonly ownExchanges = computed(() =>
    this.userState.nonVirtualExchangeList.map(value => ({
      value,
      viewValue: this.exchangeDataStore.getOrAddExchange(value).live().dispExgCode,
    })),
  );
  protected readonly pageSizes = PAGE_SIZES.map(value => ({ value, viewValue: String(value) }));

  /**
   * The change is merged first, so that a live list gets the complete new terms and not only the
   * field that changed. Choosing `{ selectedOrderSide }` leaves the portfolio, the dates and the
   * rest as they were.
   */
  protected choose(change: Partial<OrderSearchTerms>): void {
    this.chosen.update(terms => ({ ...terms, ...change }));
    if (this.isLive()) this.searchOrdersEmitter.emit(this.chosen());
  }

  /** Of the portfolio, the side and the type, which the options of the list have too. */
  protected chooseOption(name: string, value: unknown): void {
    // The name becomes the key of the change, so it must be one of `OrderSearchTerms`; as a plain
    // string it isn't checked by the compiler.
    this.choose({ [name]: value });
  }

  /**
   * The reading side of `chooseOption`, with the same demand on the name.
   */
  protected valueOf(name: string): unknown {
    return this.chosen()[name as keyof OrderSearchTerms];
  }
}
