import { computed, inject, signal } from '@angular/core';
import { OptionStrategyType, OptionType, hasTwoLegs, readContractCode } from '@protocol/codes/options';
import { SymbolPair } from '@protocol/price/symbol-key';
import { setFields } from '@app/core/live/set-fields';
import { seriesAt } from '@app/stores/market-data/options/chain-strikes';
import { FoundContract } from '@app/stores/market-data/options/find-contract';
import { OptionExpiryEntry, rootSeriesKey, termOf } from '@app/stores/market-data/options/option-chain';
import { OptionDataStore } from '@app/stores/market-data/options/option-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import {
  Strikes,
  contractsIn,
  strategyPrice,
  strategyRow,
  strikesOfId,
} from '@app/stores/trading/options/strategy-legs';
import { StrategyHoldings } from '@app/stores/trading/options/strategy-holdings.service';
import { openingSide } from '@app/stores/trading/options/strategy-terms';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { readWallClock } from '@app/stores/trading/orders/order-records';

/** What an order begins with. */
interface Start {
  readonly contract: FoundContract;
  readonly given: OptionTicketOrder;
}

/** What the next order in the same ticket is for, too. */
type OrderedStrategy = Pick<
  OptionOrderEntity,
  'selectedExpDate' | 'selectedStrategy' | 'selectedTerm' | 'securityAccountNumber' | 'side'
> & { readonly strikes: Strikes };

/**
 * The order of one ticket, and the contracts that follow from what is chosen in it: strategy, expiry and strikes. While
 * an expiry is still awaited there are none, so that no strike ever stands under another date.
 */
export class OptionDraft {
  private readonly optionDataStore = inject(OptionDataStore);
  private readonly strategyHoldings = inject(StrategyHoldings);
  private readonly start = signal<Start | undefined>(undefined);
  private readonly current = signal(new OptionOrderEntity());
  private readonly strikes = signal<Strikes>({ [OptionType.Call]: 0, [OptionType.Put]: 0 });

  /** As it was confirmed last: once it has left, the order itself is empty. */
  private ordered: OrderedStrategy | undefined;

  readonly underlying = computed(() => this.start()?.contract.optionEntity.baseObject);
  private readonly question = computed(() => {
    const underlying = this.underlying();
    const pair: SymbolPair | undefined = underlying && [underlying.exchangeCode, underlying.symbolCode];
    return pair && { underlying: pair, expiry: this.order.selectedExpDate };
  });
  readonly chainState = computed(() => {
    const question = this.question();
    return question ? this.optionDataStore.expiries.stateOf(question) : 'awaited';
  });
  private readonly chain = computed(() => {
    const question = this.question();
    this.chainState(); // the first answer brings the chain
    const chain = question && this.optionDataStore.expiries.find(question)?.live();
    return { dataMap: chain?.dataMap ?? {}, expiries: chain?.optChainExpDatesList ?? [] };
  });
  readonly expiries = computed((): readonly OptionExpiryEntry[] => this.chain().expiries);
  readonly expiry = computed(() => {
    const { selectedExpDate, selectedTerm } = this.order;
    return this.expiries().find(entry => entry.optionDate === selectedExpDate && termOf(entry) === selectedTerm);
  });
  /** Adjusted contracts stand in a series of their own. */
  readonly rows = computed(() => {
    const [chain, start, { selectedExpDate: expiry, selectedTerm: term }] = [this.chain(), this.start(), this.order];
    if (!start || !expiry || term === undefined) return [];
    return seriesAt(chain, { expiry, term, root: rootSeriesKey(start.contract.stockEntity) })?.optionData ?? [];
  });
  readonly row = computed(() => {
    const { selectedStrategy: strategy } = this.order;
    return strategy && strategyRow(this.rows(), strategy, this.strikes());
  });
  /** In the order in which they leave. */
  readonly contracts = computed((): readonly StockEntity[] => {
    const [row, { selectedStrategy: strategy }] = [this.row(), this.order];
    return row && strategy ? contractsIn(row, strategy) : [];
  });
  /** Names what is chosen, also while the contracts are awaited. */
  readonly choice = computed(() => {
    const { selectedExpDate, selectedStrategy, selectedTerm } = this.order;
    return [selectedStrategy, selectedExpDate, selectedTerm, ...Object.values(this.strikes())].join();
  });
  readonly ask = computed(() => this.priceOf('bestAskPrice'));
  readonly bid = computed(() => this.priceOf('bestBidPrice'));

  get order(): OptionOrderEntity {
    return this.current();
  }

  /** The contract for which the ticket was opened. */
  get contract(): StockEntity | undefined {
    return this.start()?.contract.stockEntity;
  }

  /** Of the strategy in the portfolio, where the ticket was opened for a holding. */
  get heldId(): string | null | undefined {
    return this.start()?.given.strategyId;
  }

  /** As it stands in the market, while the ticket changes it. */
  get amended(): OptionOrderEntity | undefined {
    return this.start()?.given.amended;
  }

  begin(contract: FoundContract, given: OptionTicketOrder): void {
    this.start.set({ contract, given });
    this.strikes.set(this.strikesOf(contract, given));
    this.current.set(newOrder(contract, given));
    this.askForChain();
  }

  /** To be called when the order is confirmed. Nothing is left to close after one that closes all: the next one opens. */
  noteOrdered({ closesAll }: { readonly closesAll: boolean }): void {
    const { selectedExpDate, selectedStrategy, selectedTerm, securityAccountNumber, side } = this.order;
    const place = { selectedExpDate, selectedTerm, strikes: this.strikes(), selectedStrategy, securityAccountNumber };
    this.ordered = { ...place, side: closesAll && selectedStrategy ? openingSide(selectedStrategy) : side };
  }

  /** A window has ordered what stood in this ticket. */
  goOnFrom({ ordered }: OptionDraft): void {
    this.ordered = ordered;
  }

  /**
   * The next order, for what was just ordered. One that was amended is not amended again, and what was just bought is not
   * offered for sale: one more Enter must not undo it.
   */
  beginAgain(): void {
    const { contract, given } = this.start() ?? {};
    if (!contract || !given) return;
    const ordered: Partial<OrderedStrategy> = this.ordered ?? {};
    const { strikes, side, selectedExpDate, selectedTerm, ...place } = ordered;
    const { selectedStrategy = given.selectedStrategy ?? contract.selectedStrategy } = place;
    const orderSide = side ?? given.orderSide ?? openingSide(selectedStrategy);
    this.begin(contract, { ...given, ...place, selectedStrategy, orderSide, amended: undefined });
    if (!strikes) return;
    this.strikes.set(strikes);
    setFields(this.order, { selectedExpDate, selectedTerm });
    this.askForChain();
  }

  takeOver(other: OptionDraft): void {
    this.start.set(other.start());
    this.strikes.set(other.strikes());
    this.current.set(other.order.copy());
  }

  /** What becomes of the order that has left from here no longer concerns this one. */
  beginOther(): void {
    this.current.set(this.order.copy());
  }

  changeStrategy(strategy: OptionStrategyType): void {
    setFields(this.order, { selectedStrategy: strategy, side: openingSide(strategy) });
  }

  changeStrike(type: OptionType, strike: number): void {
    const row = this.row();
    const shown = row && { [OptionType.Call]: row.callObject.strikePrice, [OptionType.Put]: row.putObject.strikePrice };
    const isStrangle = this.order.selectedStrategy === OptionStrategyType.LongStrangle;
    this.strikes.set(
      isStrangle && shown ? { ...shown, [type]: strike } : { [OptionType.Call]: strike, [OptionType.Put]: strike },
    );
  }

  changeExpiry(expTerm: string): void {
    const expiry = this.expiries().find(entry => entry.expTerm === expTerm);
    if (!expiry) return;
    const { order } = this;
    const lastDay = readWallClock(expiry.optionDate);
    setFields(order, { selectedExpDate: expiry.optionDate, selectedTerm: termOf(expiry) });
    order.goodTillDateExpDate = notAfter(lastDay, order.goodTillDateExpDate);
    order.condOrderExpDate = notAfter(lastDay, order.condOrderExpDate);
    this.askForChain();
  }

  askForChain(): void {
    const question = this.question();
    if (question) this.optionDataStore.expiries.get(question);
  }

  /** Brokerages name what is held together in forms of their own: then the holdings tell the strikes. */
  private strikesOf({ stockEntity: { strikePrice } }: FoundContract, given: OptionTicketOrder): Strikes {
    const { amended, strategyId = amended?.strategyId } = given;
    const { selectedStrategy = amended?.optionStrategy, securityAccountNumber = amended?.securityAccountNumber } =
      given;
    const isHeldTogether = !!strategyId && hasTwoLegs(selectedStrategy);
    const held = isHeldTogether ? this.strategyHoldings.strikesOf(securityAccountNumber ?? '', strategyId) : undefined;
    return strikesOfId(strategyId) ?? held ?? { [OptionType.Call]: strikePrice, [OptionType.Put]: strikePrice };
  }

  private priceOf(name: 'bestAskPrice' | 'bestBidPrice'): number {
    return strategyPrice(
      this.contracts().map(contract => contract.live()),
      name,
    );
  }
}

/** No order outlives its contract. */
function notAfter<Day extends Date | null | undefined>(lastDay: Date | null, day: Day): Day | Date {
  return day && lastDay && day > lastDay ? lastDay : day;
}

function newOrder(contract: FoundContract, given: OptionTicketOrder): OptionOrderEntity {
  const { amended, orderSide, securityAccountNumber, selectedStrategy } = given;
  const { exchangeCode, symbolCode, optionDate } = contract.stockEntity;
  const order = new OptionOrderEntity(amended);
  const strategy = amended?.optionStrategy ?? selectedStrategy ?? contract.selectedStrategy;
  const place = { exchangeCode, symbolCode, stockEntity: contract.stockEntity, optionType: contract.optionType };
  return setFields(order, place, {
    // What the market tells counts: a contract that was adjusted may end on another day than its code says
    selectedExpDate: isKnownText(optionDate) ? optionDate : (readContractCode(symbolCode)?.expiry ?? optionDate),
    selectedTerm: contract.selectedTerm,
    selectedStrategy: strategy,
    optionStrategy: strategy,
    isAmendOrder: !!amended,
    step: 'form' as const,
    ...(!amended && { side: orderSide, securityAccountNumber: securityAccountNumber ?? '' }),
  });
}
