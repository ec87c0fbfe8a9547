import { computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { OptionStrategyType } from '@protocol/codes/options';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { OptionChain, OptionExpiryEntry, termOf } from '@app/stores/market-data/options/option-chain';
import { ExpiryQuestion, OptionDataStore } from '@app/stores/market-data/options/option-data-store';
import { chainSymbolOf } from '@app/stores/market-data/options/underlying';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { FollowedSymbol } from '@app/widget-framework/widget/follow-symbol';
import { UserState } from '@auth/user-state';
import { ChainField } from './chain-columns';
import { LeftChains } from './left-chains';
import { StrikeLimit } from './near-money';
import { moneyPrice } from './strategy-rows';

/** The strikes of one root symbol. */
export interface ChainTable {
  readonly symbolCode: string;
  readonly rowData: readonly OptionChainRowEntity[];
}

const FIRST_LIMIT = 10;

/**
 * What a screen shows of the options on a symbol, and how: to be made in a field initialiser, and handed to the parts of
 * the screen. The chain of a contract is that of its underlying.
 */
export class OptionChainState {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly leftChains = inject(LeftChains);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly store = inject(OptionDataStore);
  private readonly userState = UserState.getInstance();

  readonly selectedStrike = signal<StrikeLimit>(FIRST_LIMIT);
  readonly visibleColumns = linkedSignal(() => this.firstColumns);

  /** The underlying; undefined until it is known what kind of symbol there is. */
  readonly selectedSymbol = computed(
    () => {
      const stock = this.stock()?.live();
      return stock && (stock.isMetaLoaded || stock.isUnknown) ? chainSymbolOf(stock) : undefined;
    },
    { equal: isSameSymbol },
  );
  readonly selectedStrategy = linkedSignal<SymbolPair | undefined, OptionStrategyType>({
    source: this.selectedSymbol,
    // Who goes on to another symbol keeps it, also where he has left that one otherwise.
    computation: (underlying, previous) => {
      const left = this.hasStrategies && !previous?.source ? this.leftChains.find(underlying)?.strategy : undefined;
      return left ?? previous?.value ?? OptionStrategyType.LongCall;
    },
  });
  readonly baseObj = computed(() => {
    const pair = this.selectedSymbol();
    return pair && this.exchangeDataStore.getOrAddStock(pair);
  });

  readonly expiries = computed((): readonly OptionExpiryEntry[] => this.chain()?.optChainExpDatesList ?? []);
  /** Until the customer chooses, the next one; of two on that day the weekly one. */
  readonly selectedDateObj = computed(() => {
    const entries = this.expiries();
    const next = entries.filter(({ optionDate }) => optionDate === entries[0]?.optionDate);
    return (
      entries.find(({ expTerm }) => expTerm === this.chosenExpiry()) ?? next.find(({ term }) => term === 'W') ?? next[0]
    );
  });
  /** All contracts of that day. */
  readonly selectedExpiry = computed(() => this.chain()?.dataMap[this.selectedDateObj()?.optionDate ?? '']);
  readonly tables = computed((): readonly ChainTable[] => {
    const entry = this.selectedDateObj();
    const series = entry && this.selectedExpiry()?.[termOf(entry)];
    return Object.values(series ?? {}).map(({ optionData: rowData }) => {
      return { symbolCode: rowData[0]?.callObject.rootSymbol ?? '', rowData };
    });
  });
  /** Of the chosen expiry; of all of them as long as none is known. */
  readonly state = computed((): AnswerState => {
    const question = this.question();
    if (!this.hasOptions() || this.isClosed()) return 'none';
    const state = question ? this.store.expiries.stateOf(question) : 'awaited';
    return state === 'there' && !this.tables().length ? 'none' : state;
  });

  /** The customer neither receives the market of the contracts nor may trade there. */
  readonly isClosed = computed(() => {
    const [row] = this.selectedExpiry()?.optionDataObj ?? [];
    const { exchangeList, tradableExchangeList } = this.userState;
    return !!row && ![...exchangeList, ...tradableExchangeList].includes(row.callObject.exchangeCode);
  });

  readonly isWithoutOptions = computed(() => this.state() === 'none' && !this.expiries().length);

  /** Moves with each trade. */
  readonly price = computed(() => {
    const stock = this.baseObj()?.live();
    return stock && moneyPrice(stock);
  });
  /** The tables are cut around it. It rests as long as they stay the same, or strikes would slide below the pointer. */
  readonly cutPrice = linkedSignal<{ readonly of: string; readonly price: number | undefined }, number | undefined>({
    source: () => ({ of: this.tableName(), price: this.price() }),
    computation: ({ of, price }, previous) => (previous?.source.of === of ? (previous.value ?? price) : price),
  });

  private readonly chosenExpiry = linkedSignal(() => this.leftChains.find(this.selectedSymbol())?.expiry);
  private readonly question = computed((): ExpiryQuestion | undefined => {
    const underlying = this.selectedSymbol();
    const expiry = this.selectedDateObj()?.optionDate;
    return underlying && { underlying, ...(expiry && { expiry }) };
  });
  private readonly hasOptions = computed(() => {
    const [exchange] = this.selectedSymbol() ?? [];
    return !exchange || this.priceHelperService.isFeatureEnabledForExchange(exchange, ExchangeFeature.OptionChain);
  });
  private readonly tableName = computed(() =>
    [this.selectedSymbol(), this.selectedDateObj()?.expTerm, this.selectedStrike()].join(),
  );

  constructor(
    private readonly stock: FollowedSymbol,
    private readonly firstColumns: readonly ChainField[],
    /** The customer can choose a strategy there, and so leave the one that he has left there. */
    private readonly hasStrategies = false,
  ) {
    effect(() => {
      const question = this.question();
      if (!question || !this.hasOptions()) return;
      if (this.store.expiries.stateOf(question) === 'awaited') this.reloadOptionChain();
      else this.store.expiries.renew(question, TimeIntervals.OneMinute);
    });
    effect(() => {
      const underlying = this.selectedSymbol();
      const [expiry, strategy] = [this.chosenExpiry(), this.selectedStrategy()];
      if (underlying) this.leftChains.leave(underlying, { expiry, ...(this.hasStrategies && { strategy }) });
    });
  }

  onDateSelect({ expTerm }: OptionExpiryEntry): void {
    this.chosenExpiry.set(expTerm);
  }

  reloadOptionChain(): void {
    const question = this.question();
    if (question) this.store.expiries.get(question);
  }

  private chain(): OptionChain | undefined {
    const underlying = this.selectedSymbol();
    if (!underlying) return undefined;
    this.store.expiries.stateOf({ underlying }); // there is a chain as soon as somebody has asked for it
    return this.store.expiries.find({ underlying })?.live();
  }
}
