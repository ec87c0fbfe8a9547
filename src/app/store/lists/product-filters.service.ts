/*
 * Keeps what the customer has chosen for one list in signals and derives from them the screener
 * query, the sharia and region parameters that travel beside it, and the number of active filters.
 * The list signal comes first: its type decides which filters load() fetches, its kind gives the
 * term under which bounds are looked up. Choices are replaced, never changed in place, since the
 * computed values follow only new objects. Whoever provides the service gets a state of its own.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { writeLocalDate } from '@app/core/formatting/date-pattern';
import { kindTerm } from '@app/stores/store-lists/kind-term';
import { ListFilters } from '@app/stores/store-lists/list-filters';
import { StoreMasterDataStore } from '@app/stores/store-lists/store-master-data-store';
import { FilterCategory } from '@app/stores/store-lists/store-screener-file';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { CodeColumn, FilterChoices, noChoices, startChoices } from './filter-choices';
import { ProductList, listOfView } from './product-list';
import { Limits, rangeRule } from './range-rules';
import { allOf, anyOf, choiceTerm, maturityTerm, rangeTerm, textTerm } from './screener-terms';

/** Ranges of amounts are in it. */
const AMOUNT_CURRENCY = 'USD';
/**
 * Gives the eight digits that maturityTerm keeps before it appends the time of day.
 */
const DAY = 'YYYYMMDD';
/**
 * The other categories take other ways: TCL2 through kindsTerm, TCL3 through codesOfLevelThree,
 * while SHARIA and REG stay out of the query text.
 */
const columnsOfCategories = {
  RISK: '_riskClass',
  COUPON_FREQUENCY: '_couponFrequency',
  ISSUER_TYPE: '_issuertype',
  RATING: '_rating',
} as const satisfies Partial<Record<FilterCategory, string>>;

/** The filters of one list of products, and what they mean for the screener. */
@Injectable()
export class ProductFilters {
  private readonly configService = inject(ConfigService);
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly masterDataStore = inject(StoreMasterDataStore);
  private readonly store = inject(StoreWatchListDataStore);

  readonly list = signal<ProductList>(listOfView(undefined));
  /** By what the list can be filtered: undefined until it is known. */
  readonly filters = signal<ListFilters | undefined>(undefined);
  /**
   * Moved by load() alone; restore() leaves it as it is.
   */
  readonly state = signal<'awaited' | 'there' | 'failed'>('awaited');
  readonly choices = signal(noChoices);
  /**
   * What count() compares with and reset() goes back to; it follows filters, so it is right after
   * restore() too.
   */
  private readonly start = computed(() => {
    const filters = this.filters();
    return filters ? startChoices(filters) : noChoices;
  });

  /** Finds all products of the list. */
  readonly listTerm = computed(() => {
    const { kind } = this.list();
    return kind ? this.termOfKind(kind) : '';
  });
  /**
   * Looked up by the term of the list, not by the whole query, so the ranges on offer don't shrink
   * while filters are chosen.
   */
  readonly boundsState = computed(() => this.masterDataStore.bounds.stateOf(this.listTerm()));
  readonly bounds = computed(() => {
    // Read only to depend on it: a signal doesn't notice an object that is filled in place. The
    // copy below is a new object each time, so that readers of bounds see the change.
    this.boundsState();
    return { minMaxValues: [], countValues: [], ...this.masterDataStore.bounds.find(this.listTerm()) }; // filled in place
  });

  readonly query = computed(() => {
    const { codes, days, limits } = this.choices();
    // Without a chosen currency it is USD against USD. The rate touches only columns marked
    // isAmount: 1000 typed for _minInvest at 3.75 becomes 3750.00.
    const rate = this.exchangeRateDataStore.getCurrencyRate(codes._currency ?? AMOUNT_CURRENCY, AMOUNT_CURRENCY);
    const [first, last] = [days.first, days.last].map(day => (day ? writeLocalDate(day, DAY) : ''));
    // A list of one kind uses its own term, and a TCL2 choice adds nothing there; the chosen kinds
    // count only where listTerm is empty. Terms of untouched filters are empty and drop out.
    return allOf([
      this.listTerm() || this.kindsTerm(),
      choiceTerm('_tcl3', this.codesOfLevelThree()),
      ...Object.entries(columnsOfCategories).map(([category, column]) =>
        choiceTerm(column, this.chosen(category as FilterCategory)),
      ),
      ...Object.entries(limits).map(([column, range]) => {
        const rule = rangeRule(column);
        return rule ? rangeTerm(column, range, rule, rate) : '';
      }),
      maturityTerm(first ?? '', last ?? ''),
      ...Object.entries(codes).map(([column, code]) => textTerm(column, code ?? '')),
    ]);
  });
  readonly sharia = computed(() => (this.chosen('SHARIA').length ? '1' : '0'));
  readonly regions = computed(() => this.chosen('REG'));
  /** How many of them limit the list. */
  readonly count = computed(() => {
    const { codes, days, limits } = this.choices();
    const start = this.start().options;
    // A category counts once, however many boxes differ. The ids are compared as joined text, so
    // their order matters: "1,3" and "3,1" would differ. That is why toggle() keeps the order of
    // the options.
    const options = Object.entries(this.choices().options).filter(
      ([category, ids]) => String(ids) !== String(start[category as FilterCategory] ?? []),
    );
    // A range counts once whether one end is set or both; the empty objects that reset() leaves
    // count as none.
    const isLimited = (range: object) => Object.values(range).some(limit => limit !== undefined);
    const others = [days, ...Object.values(limits)].filter(isLimited);
    return options.length + others.length + Object.values(codes).filter(Boolean).length;
  });

  /** Others may have asked for another list meanwhile: the answer is that of this list. */
  async load(): Promise<void> {
    const { type } = this.list();
    this.state.set('awaited');
    const filters = await this.store.getWatchlistFilterList(type);
    // Comes before state is touched, so that a late answer for the former list can't mark the
    // present one as there or failed.
    if (type !== this.list().type) return;
    this.state.set(filters ? 'there' : 'failed');
    // Filters that are there already, for instance from restore(), stay, and so do the choices
    // that belong to them.
    if (!filters || this.filters()) return;
    this.filters.set(filters);
    // Needs filters to be set first, as start() derives from it. Categories that already have an
    // entry win over the start options.
    this.choices.update(({ options, ...others }) => ({ ...others, options: { ...this.start().options, ...options } }));
  }

  /** As they were when the customer left the list. */
  restore(filters: ListFilters | undefined, choices: FilterChoices): void {
    this.filters.set(filters);
    this.choices.set(choices);
  }

  askForBounds(): void {
    this.masterDataStore.bounds.get(this.listTerm());
  }

  /**
   * Builds the choice anew from the offered options instead of appending: with 1, 2, 3 on offer
   * and 3 chosen, toggling 1 gives 1, 3. An id that isn't offered drops out.
   */
  toggle(category: FilterCategory, id: string): void {
    const chosen = this.choices().options[category] ?? [];
    const offered = this.filters()?.[category].options.map(({ ID }) => ID) ?? [];
    const isChosen = (other: string) => (other === id ? !chosen.includes(id) : chosen.includes(other));
    this.change({ options: { ...this.choices().options, [category]: offered.filter(isChosen) } });
  }

  limit(column: string, limits: Limits): void {
    this.change({ limits: { ...this.choices().limits, [column]: limits } });
  }

  /**
   * Merges by end: passing only first keeps last, while passing first as undefined opens that end.
   */
  limitDays(days: FilterChoices['days']): void {
    this.change({ days: { ...this.choices().days, ...days } });
  }

  /**
   * The empty code has to become undefined, because ?? in query falls back to USD for undefined
   * but not for an empty text.
   */
  choose(column: CodeColumn, code: string): void {
    this.change({ codes: { ...this.choices().codes, [column]: code === '' ? undefined : code } });
  }

  /** New limits for every range, so that what was typed wrongly goes too. */
  reset(): void {
    // RangeFilterComponent keeps a wrong entry to itself and doesn't emit it, so the limits here
    // may look unchanged. Only a new object bound to its input makes it start over.
    const columns = Object.keys(this.filters()?.MORE_FILTERS ?? {});
    this.choices.set({ ...this.start(), limits: Object.fromEntries(columns.map(column => [column, {}])) });
  }

  /**
   * The merge is shallow: a part that is given replaces the former one whole, so callers spread
   * what should stay.
   */
  private change(choices: Partial<FilterChoices>): void {
    this.choices.update(former => ({ ...former, ...choices }));
  }

  private chosen(category: FilterCategory): readonly string[] {
    return this.choices().options[category] ?? [];
  }

  /** None when all kinds are wanted. */
  private kindsTerm(): string {
    const kinds = this.configService.configObj.storeConfig ?? [];
    // No box ticked means every kind on offer. A configured kind that the filters don't offer is
    // then still left out by the term.
    const chosen = this.chosen('TCL2').length
      ? this.chosen('TCL2')
      : (this.filters()?.TCL2.options.map(({ ID }) => ID) ?? []);
    const wanted = kinds.filter(({ category }) => chosen.some(id => id === category));
    return wanted.length < kinds.length ? anyOf(wanted.map(kindTerm)) : '';
  }

  private termOfKind(kind: string): string {
    // A kind that isn't configured gives an empty term, and query falls back to kindsTerm.
    const config = this.configService.configObj.storeConfig?.find(({ category }) => category === kind);
    return config ? kindTerm(config) : '';
  }

  /** An option may stand for several codes. */
  private codesOfLevelThree(): readonly string[] {
    const options = this.filters()?.TCL3.options ?? [];
    // Boxes hold the ID, the screener compares the value: an object with the keys 12 and 15 gives
    // both codes, a plain value gives one.
    return options
      .filter(({ ID }) => this.chosen('TCL3').includes(ID))
      .flatMap(({ value }) => (typeof value === 'object' ? Object.keys(value) : String(value)));
  }
}
