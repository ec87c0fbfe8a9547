import { Injectable, WritableSignal, inject, signal } from '@angular/core';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { MAX_SYMBOLS_PER_REQUEST, SymbolKey, SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { FrameBatch } from '@app/core/live/frame-batch';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { AskedOnce } from '@app/stores/market-data/asked-once';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { FIXED_INCOME_TOKEN, StoreWatchListDataStore } from './store-watch-list-data-store';
import { StoreWatchListEntity } from './store-watch-list-entity';

/** The symbol keys of a list, or all bonds that there are. */
export type BondTopic = readonly SymbolKey[] | 'all';

interface BondList {
  readonly topic: BondTopic;
  /** Page by page. */
  readonly found: WritableSignal<readonly SymbolPair[]>;
  /** The page that was asked for last, from 0 on: not every answer tells which one it holds, and some call each one 0. */
  page: number;
}

const { StoreScreener } = CommonDataRequestKind;
const PAGE_SIZE = 100;

/** What quotes don't say of bonds in watchlists: their yield, coupon and maturity. Each list is asked for once. */
@Injectable({ providedIn: 'root' })
export class WatchedBonds {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly masterDataStore = inject(PriceMasterDataStore);
  private readonly priceService = inject(PriceService);
  /** Takes up the answers first. */
  private readonly storeWatchListDataStore = inject(StoreWatchListDataStore);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();
  private readonly tokens = new Map<string, string>();

  readonly lists = new AskedOnce({
    key: (topic: BondTopic) => this.tokenOf(topic),
    create: (topic): BondList => ({ topic, found: signal([]), page: 0 }),
    ask: (topic, token) => {
      this.request(topic, token, 0);
    },
  });

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(StoreScreener, answer => {
      this.takePage(answer);
    });
  }

  /** All bonds, once a list of them has been asked for. */
  get all(): readonly SymbolPair[] {
    return this.lists.stateOf('all') === 'awaited' ? [] : (this.lists.find('all')?.found() ?? []);
  }

  termsOf(key: SymbolKey): StoreWatchListEntity | undefined {
    return this.storeWatchListDataStore.find(key);
  }

  private request(topic: BondTopic, token: string, pgi: number): void {
    const list = this.lists.find(topic);
    if (list) list.page = pgi;
    // a list that is too long for one request gets its terms from all that there are
    const keys = topic === 'all' || topic.length > MAX_SYMBOLS_PER_REQUEST ? [] : topic;
    const codes = keys.flatMap(key => readSymbolKey(key)?.[1] ?? []);
    const criteria = this.masterDataStore.getDefinedFixedIncomeExchanges(codes);
    if (!criteria || !topic.length) {
      this.lists.take(token, PriceAnswerStatus.NoData, () => undefined);
      return;
    }
    this.priceService.ask(StoreScreener, {
      pgi,
      pgs: PAGE_SIZE,
      token,
      exgs: this.userState.exchangeList,
      ...(keys.length && { exgStocks: keys }),
      apm: { ...criteria, INST: this.tradeUserDataStore.getInstitutionID() },
    });
  }

  private takePage({ TKN, STC, PGI = 0, NOR = 0, WATCHLIST = [] }: CommonDataAnswer<typeof StoreScreener>): void {
    const [token = ''] = TKN ?? [];
    const page = WATCHLIST.map(({ _exchange, _symbol }): SymbolPair => [_exchange, _symbol]);
    this.lists.take(token, STC, list => {
      // whoever shows the quotes draws the terms beside them
      for (const pair of page) this.frameBatch.add(this.exchangeDataStore.getOrAddStock(pair));
      const pgi = PGI > 0 ? PGI : list.page;
      list.found.update(pairs => withoutRepeats([...(pgi ? pairs : []), ...page]));
      if (page.length && list.found().length < NOR) this.request(list.topic, token, pgi + 1);
    });
  }

  /** Short, however many bonds a list holds. */
  private tokenOf(topic: BondTopic): string {
    const text = String(topic);
    const token = this.tokens.get(text) ?? `${FIXED_INCOME_TOKEN}~${this.tokens.size}`;
    this.tokens.set(text, token);
    return token;
  }
}

function withoutRepeats(pairs: readonly SymbolPair[]): readonly SymbolPair[] {
  return [...new Map(pairs.map(pair => [symbolKey(...pair), pair])).values()];
}
