import { inject, signal } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { HoldingRecord } from '@protocol/trade/records';
import { AllOption } from '@app/constants/filters';
import { FrameBatch } from '@app/core/live/frame-batch';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { isAll } from '../accounts/valuation';
import { HoldingEntity } from '../holdings/holding-entity';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { HeldStocks } from './held-stocks';
import { HoldingAnswerType, HoldingAnswers } from './holding-answers';
import { HoldingBooks, PortfolioMap } from './holding-books';
import { PositionIdentity } from './holding-key';

export interface RegisterOptions {
  /** Holds what is in managed portfolios, or what is in all others. */
  readonly managed: boolean;
  /** The key of a position in its portfolio. */
  readonly keyOf: (position: PositionIdentity & HoldingRecord) => string;
  /** The key under which "ALL" adds it up with those of other portfolios. */
  readonly commonKeyOf: (holding: HoldingEntity) => string;
  readonly holdingsChanged: () => void;
  /** Units, currencies and classes of held instruments are known that were not before. */
  readonly referenceDataLoaded: () => void;
  /** At most once a second. */
  readonly pricesChanged: () => void;
}

/** The holdings of a store, kept current. Computations that read them follow holdings, reference data and prices. */
export class HoldingRegister {
  private readonly answers = inject(HoldingAnswers);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly changes = signal(0);
  private readonly books: HoldingBooks;
  private readonly heldStocks: HeldStocks;

  /** To be created with the store, as its fields are. */
  constructor(private readonly options: RegisterOptions) {
    const { keyOf, commonKeyOf, referenceDataLoaded, pricesChanged } = options;
    this.books = new HoldingBooks({
      keyOf,
      commonKeyOf,
      create: record => this.createHolding(record),
      changed: holding => {
        this.frameBatch.add(holding);
      },
    });
    this.heldStocks = new HeldStocks({
      referenceDataLoaded: () => {
        this.books.mergeAll();
        this.noteChange(referenceDataLoaded);
      },
      pricesChanged: () => {
        this.noteChange(pricesChanged);
      },
    });
  }

  /** By the number of the portfolio or "ALL". */
  get portfolios(): PortfolioMap {
    this.changes();
    return this.books.portfolios;
  }

  /** In the order in which they came; none for a portfolio that isn't known. */
  holdingsOf(portfolio: string): readonly HoldingEntity[] {
    const key = isAll(portfolio) ? AllOption.All : portfolio;
    return [...(this.portfolios.get(key)?.values() ?? [])];
  }

  /** Of all portfolios that settle through the cash account. */
  holdingsOfCashAccount(cashAccountNumber: string): readonly HoldingEntity[] {
    if (isAll(cashAccountNumber)) return this.holdingsOf(AllOption.All);
    const portfolios = this.tradeUserDataStore.userEntity.getPortfoliosByCashAccount(cashAccountNumber);
    return portfolios.flatMap(portfolio => this.holdingsOf(portfolio));
  }

  /** Of all portfolios, each position for itself. */
  ownHoldings(): readonly HoldingEntity[] {
    this.changes();
    return this.books.ownHoldings();
  }

  take(data: TradeRecord, type: HoldingAnswerType): void {
    const list = this.answers.read(data, type, this.options.managed);
    if (!list || !(list.accounts.length || list.records.length)) return;
    this.books.take(list);
    this.heldStocks.follow(this.books.ownHoldings());
    this.noteChange(this.options.holdingsChanged);
  }

  clear(): void {
    this.books.clear();
    this.heldStocks.follow([]);
    this.changes.update(count => count + 1);
  }

  private noteChange(listener: () => void): void {
    this.changes.update(count => count + 1);
    listener();
  }

  private createHolding({ exchange, symbol }: HoldingRecord): HoldingEntity {
    const holding = new HoldingEntity();
    holding.stockObject = this.exchangeDataStore.getOrAddStock([exchange, symbol]);
    return holding;
  }
}
