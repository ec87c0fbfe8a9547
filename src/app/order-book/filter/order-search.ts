/*
 * Searches former orders and holds the page that is shown. A search keeps its terms, empties the
 * page and hands over to `show`, which sends the request and puts an answer both into the shared
 * store and into the `page` signal. The properties object made for each answer serves as a token:
 * while the store holds that very object, `orders` reads the store's list, and otherwise the one
 * kept in the page.
 */
import { computed, inject, signal } from '@angular/core';
import { OrderCategory } from '@protocol/codes/orders';
import { isOrderRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { ListFilterConstant } from '@app/constants/filters';
import { plainText } from '@app/core/formatting/values';
import { OrderListDataStore, OrderSearchProperties } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { allCategories } from '@app/stores/trading/rules/request-lists';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { countedPages } from '@app/widget-framework/shared-controls/pagination';
import { OrderSelection } from '../order-list/order-selection';
import { DaySpan, wireDay } from '@app/widget-framework/shared-controls/day-span';

/** What former orders are searched by. */
export interface OrderSearchTerms extends DaySpan, OrderSelection {
  /** With it the dates don't count. */
  readonly orderNumber: string;
  readonly selectedPageSize: number;
}

/**
 * The four are replaced in one go, so that the pagination never pairs the total of one answer with
 * the page number of another.
 */
interface FoundPage {
  readonly orders: readonly ReportedOrderEntity[];
  readonly properties: OrderSearchProperties;
  readonly currentPage: number;
  readonly pageSize: number;
}

const NOTHING = { TOTAL_RECORDS: 0, isNextPageAvailable: false };

/** A search for orders, page by page. What answers an earlier question never stands under the heading of a later one. */
export class OrderSearch {
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  private readonly page = signal<FoundPage>({ orders: [], properties: NOTHING, currentPage: 1, pageSize: 1 });
  private readonly inquiry = new LatestInquiry();
  private terms: OrderSearchTerms | undefined;
  /**
   * What `show` falls back on when no page is named: the last one asked for, even if no answer
   * came for it.
   */
  private askedPage = 1;

  readonly state = this.inquiry.state;
  /** Kept current by the store until somebody else searches. */
  readonly orders = computed(() => {
    const { orders, properties } = this.page();
    const { orderSearchList, orderSearchProperties } = this.orderListDataStore;
    return orderSearchProperties === properties ? orderSearchList : orders;
  });
  /**
   * The page number changes with an answer or a new search, not with the request: while page 3 is
   * loading, this still counts from page 2.
   */
  readonly pagination = computed(() => {
    const { properties, currentPage, pageSize } = this.page();
    return countedPages(currentPage, pageSize, properties.TOTAL_RECORDS);
  });

  /** Begins anew, at the first page unless another one is named. */
  search(terms: OrderSearchTerms, currentPage = 1): Promise<void> {
    this.terms = terms;
    // The spread makes a new object, which the store can't hold yet. So `orders` turns to the
    // empty list at once, whatever the store has from before.
    this.page.set({ orders: [], properties: { ...NOTHING }, currentPage, pageSize: terms.selectedPageSize });
    return this.show(currentPage);
  }

  /**
   * Without an argument it repeats the last page with the same terms, and before the first search
   * it does nothing. The old page stands until the answer is there.
   */
  async show(currentPage = this.askedPage): Promise<void> {
    // Taken before the wait: the page size set at the end then belongs to this request, even if
    // `search` has replaced the terms meanwhile.
    const { terms } = this;
    if (!terms) return;
    this.askedPage = currentPage;
    const answer = await this.inquiry.ask(TradeRequests.OrderSearch, this.requestFor(terms, currentPage));
    if (!answer) return;
    const { orderList, totalRecords, isNextPageAvailable } = answer;
    const properties = {
      TOTAL_RECORDS: Number(totalRecords ?? 0),
      isNextPageAvailable: Boolean(isNextPageAvailable),
    };
    // Store and page have to get the same object, since `orders` compares by identity. A copy in
    // one of them would cut the list off from the store's updates.
    this.orderListDataStore.setSearchResult(recordsOf(orderList, isOrderRecord), properties);
    const orders = this.orderListDataStore.orderSearchList;
    this.page.set({ orders, properties, currentPage, pageSize: terms.selectedPageSize });
  }

  private requestFor(terms: OrderSearchTerms, currentPage: number) {
    const { selectedPortfolio, selectedOrderType, selectedPageSize: pageSize, orderNumber } = terms;
    const { All } = ListFilterConstant;
    const dates = {
      fromDate: wireDay(terms.fromDate),
      toDate: wireDay(terms.toDate),
    };
    // The sequence counts from 1: page 3 with 20 orders a page starts at (3 - 1) * 20 + 1 = 41. An
    // empty status, exchange or symbol, and a side of `All`, leave their key out altogether, so
    // nothing is narrowed by them.
    return {
      securityAccountList:
        selectedPortfolio === All ? this.tradeUserDataStore.getSecurityAccountList() : [selectedPortfolio],
      ...(orderNumber ? { orderNumber: plainText(orderNumber) } : dates),
      categoryList: this.categoriesOf(selectedOrderType),
      ...(terms.selectedOrderStatus && { orderStatus: terms.selectedOrderStatus }),
      ...(terms.selectedOrderSide !== All && { side: terms.selectedOrderSide }),
      ...(terms.selectedExchangeCode && { exchangeCode: terms.selectedExchangeCode }),
      ...(terms.selectedSymbolCode && { symbolCode: terms.selectedSymbolCode }),
      startSequence: (currentPage - 1) * pageSize + 1,
      pageSize,
    };
  }

  /**
   * A normal order stands for a whole list of categories, which the helper supplies; another type
   * is its own category.
   */
  private categoriesOf(orderType: OrderSearchTerms['selectedOrderType']): string {
    if (orderType === ListFilterConstant.All) return allCategories;
    return orderType === OrderCategory.NORMAL ? this.tradeHelperService.getEquityCategoryList() : String(orderType);
  }
}
