/*
 * Computes the markers for a customer's position and open orders from two signals, the stock and
 * the points of its book. On one path the holding is looked up, its average cost turned into a
 * price of the book and that price placed on the scale. On the other the active orders are placed,
 * and those that stand close together are joined. What has no place on the scale gets no marker.
 * The class stores no results by hand: all of it is computed from signals, and the menus hand over
 * to the order tickets.
 */
import { Signal, computed, inject } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderSides } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { generateKey } from '@app/core/formatting/keys';
import { formatNumber, formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { holdingKind } from '@app/stores/market-data/quotes/instrument-kind';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { quantityText, sideText } from '@app/stores/trading/submission/describe-order';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { GaugeMarker } from '@app/widget-framework/charts/linear-gauge.component';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { DepthPoints, placeOf } from './depth-chart';

/**
 * The type admits undefined because an order may come without a side. Such an order isn't in the
 * set and gets the same icon as a sale.
 */
const buying: ReadonlySet<OrderSides | undefined> = new Set([OrderSides.Buy, OrderSides.BuyToCover]);

interface PlacedOrder {
  readonly order: ReportedOrderEntity;
  /**
   * The place on the scale in per cent, not the price.
   */
  readonly value: number;
}
/**
 * The type rules out an empty crowd, so orderMarker can take place and icon from the first order
 * without a check.
 */
type Crowd = readonly [PlacedOrder, ...PlacedOrder[]];

/** What the customer holds and has ordered of a symbol, under the prices of its book. To be made in a field initialiser. */
export class OwnMarkers {
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly orderTickets = inject(OrderTickets);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);

  /** Of the holding's average cost, from the left edge in per cent; undefined where it lies beside the book. */
  readonly costPlace = computed(() => {
    const [stock, holding] = [this.stock(), this.holding()?.live()];
    return stock && holding && this.placeOf(this.averagePrice(holding, stock));
  });
  /**
   * False also where nothing is held.
   */
  readonly isShort = computed(() => this.holding()?.holdingType === HoldingType.Short);
  /** The orders above the scale, the holding below it. */
  readonly markers = computed((): readonly GaugeMarker[] => {
    const [value, position] = [this.costPlace(), this.position()];
    // Compares with undefined because 0 is a valid place: a cost equal to the lowest price stands
    // on the left edge and must keep its marker.
    const held = value === undefined || !position ? [] : [{ ...position, value, isBelow: true }];
    return [...crowds(this.placedOrders()).map(orders => this.orderMarker(orders)), ...held];
  });

  /** A long position comes before a short one; after the sale of everything an empty one may be left. */
  private readonly holding = computed(() => {
    const holdings = [HoldingType.Long, HoldingType.Short].map(type => this.findHolding(AllOption.All, type));
    // A quantity of 0 is passed over, while the negative one of a short position counts. An
    // emptied long record beside a short one of -300 thus gives the short one. Reading live()
    // makes the choice follow later changes of the quantity.
    return holdings.find(holding => holding?.live().qty);
  });
  private readonly orders = computed(() => {
    const stock = this.stock();
    const { orderList } = this.orderListDataStore;
    // Read only to tie this signal to each order. Without it, a change of status or price inside
    // an order that is already listed would not lead to a new result.
    for (const order of orderList) order.live();
    return stock ? this.orderListDataStore.getActiveOrdersForStock(stock.exchangeCode, stock.symbolCode) : [];
  });
  /**
   * Kept apart from the place because it doesn't depend on the points of the book. When the book
   * moves, only the place is computed again, and name and menu stay as they are.
   */
  private readonly position = computed((): Omit<GaugeMarker, 'value'> | undefined => {
    const [stock, holding] = [this.stock()?.live(), this.holding()?.live()];
    if (!stock || !holding) return undefined;
    const price = formatPriceValue(this.averagePrice(holding, stock), stock.decimalPlaces);
    const name = `${this.texts.AVG_COST} ${price}`;
    return { name, url: 'assets/images/p-icon-us.svg', menu: this.positionMenu(holding, stock) };
  });

  constructor(
    private readonly stock: Signal<StockEntity | undefined>,
    private readonly points: Signal<DepthPoints | undefined>,
  ) {}

  /**
   * Undefined while the book has no points, and also for a price outside them; the callers treat
   * both alike and show nothing.
   */
  private placeOf(price: number): number | undefined {
    const points = this.points();
    return points && placeOf(price, points);
  }

  private findHolding(portfolio: string, type: HoldingType): HoldingEntity | undefined {
    const stock = this.stock();
    // The type is part of the key, so the long and the short position of one symbol are separate
    // entries.
    const key = stock && generateKey(stock.exchangeCode, stock.symbolCode, type);
    return key === undefined ? undefined : this.portfolioDataStore.getHoldingEntity(portfolio, key);
  }

  /** In the unit of the book: costs are kept in dinars where prices are in fils. */
  private averagePrice({ avgCost, portfolioAveragePrice }: HoldingEntity, stock: StockEntity): number {
    // For these holdings the average is taken as it is, without the factor between currency and
    // price.
    if (holdingKind(stock) === 'leveraged') return portfolioAveragePrice;
    // With a factor of 1000, a cost of 0.25 becomes 250, which can be compared with the prices of
    // the book.
    return tidyAmount(avgCost * this.priceHelperService.getPriceFactorFromSymbolCurrency(stock.currency));
  }

  private placedOrders(): readonly PlacedOrder[] {
    return this.orders().flatMap(order => {
      const value = this.placeOf(Number(order.orderPrice));
      // An order beside the scale is left out and not moved to its edge, where it would seem to
      // have another price.
      return value === undefined ? [] : [{ order, value }];
    });
  }

  /**
   * Place and icon come from the leftmost order, even if the crowd holds both sides: a buy at 0
   * and a sale at 1 share the icon of the buy at 0. Names and menus are gathered from all of them.
   */
  private orderMarker([first, ...others]: Crowd): GaugeMarker {
    const orders = [first, ...others].map(({ order }) => order);
    return {
      value: first.value,
      url: `assets/images/${buying.has(first.order.side) ? 'b' : 's'}-icon-us.svg`,
      name: orders.map(order => this.nameOf(order)).join(', '),
      menu: orders.flatMap(order => this.orderMenu(order)),
    };
  }

  private nameOf(order: ReportedOrderEntity): string {
    const price = formatPriceValue(order.orderPrice, order.stockEntity?.decimalPlaces);
    return `${sideText(order, this.texts)} ${quantityText(order)} @ ${price}`;
  }

  private orderMenu(order: ReportedOrderEntity): readonly MenuEntry[] {
    const { orderTickets, texts, tradeHelperService } = this;
    // The name is repeated in each entry because one menu may hold the entries of several orders.
    const name = this.nameOf(order);
    return [
      {
        name: `${texts.AMEND}: ${name}`,
        icon: 'uni-pencil',
        disabled: !tradeHelperService.isAmendOrderEnable(order),
        action: () => void orderTickets.openAmendment(order),
      },
      {
        name: `${texts.CANCEL_ORDER}: ${name}`,
        icon: 'circle-x',
        disabled: !tradeHelperService.isCancelOrderEnable(order),
        action: () => void orderTickets.openCancel(order),
      },
    ];
  }

  /** Says how much is held, and what it has cost in the currency in which the symbol is paid. */
  private positionMenu(holding: HoldingEntity, stock: StockEntity): readonly MenuEntry[] {
    const { orderTickets, priceHelperService, texts } = this;
    const disabled = !this.tradeHelperService.isTradeEnabledStock(stock);
    const currency = priceHelperService.getMajorCurrencyFromSymbolCurrency(stock.currency);
    const cost = holding.getCostValue(this.exchangeRateDataStore.getCurrencyRate(currency, holding.currency));
    const decimals = priceHelperService.getPortfolioDecimalPlaces(stock);
    // The first call fixes the side, and the function it returns runs when the entry is clicked.
    // Building the menu opens nothing.
    const order = (side: OrderSides) => () => void orderTickets.openOrder(holding, side);
    // For 100 shares at a cost of 0.25 the entries read 'BUY - 100' and 'SELL - 25.000': the one
    // counts shares, the other money.
    const entries: readonly MenuEntry[] = [
      {
        name: `${texts.BUY} - ${formatNumber(holding.qty, 0)}`,
        icon: 'uni-trade',
        disabled,
        action: order(OrderSides.Buy),
      },
      {
        name: `${texts.SELL} - ${formatPriceValue(cost, decimals)}`,
        icon: 'uni-trade',
        disabled,
        action: order(OrderSides.Sell),
      },
    ];
    const canProtect = this.tradeHelperService.allowBracketOrdersFromHolding(holding);
    // Both the rules for this holding and the tickets have to allow it. Otherwise the entry is
    // left out, whereas a stock that can't be traded only disables it.
    if (!canProtect || !orderTickets.canOpen(WidgetTypes.BracketOrder)) return entries;
    const protect = () => void this.protect(holding);
    return [...entries, { name: texts.BRACKET_ORDER, icon: 'uni-trade', disabled, action: protect }];
  }

  /** What all portfolios hold together belongs to none: the order goes to the account of the largest part. */
  private async protect({ securityAccountNumber, holdingType }: HoldingEntity): Promise<void> {
    // Looks for the same symbol and type under the account named in the joint holding. If there is
    // no such entry, no ticket opens.
    const own = this.findHolding(securityAccountNumber, Number(holdingType));
    if (own) await this.orderTickets.openBracketOrder(own);
  }
}

/** Markers that stand closer would hide each other: such orders share one. In per cent of the scale. */
const LEAST_DISTANCE = 4;

/**
 * Joins the orders in one pass from left to right, comparing each with the latest crowd only. An
 * empty list gives no crowds.
 */
function crowds(orders: readonly PlacedOrder[]): readonly Crowd[] {
  const found: [PlacedOrder, ...PlacedOrder[]][] = [];
  // The comparison with the latest crowd holds only for sorted places. toSorted makes a copy, so
  // the list kept by the signal isn't changed.
  for (const placed of orders.toSorted((one, other) => one.value - other.value)) {
    const last = found.at(-1);
    // The distance is measured from the first of the crowd, where its marker stands, and not from
    // the nearest neighbour, so a long row of orders can't merge into one. Places 0, 3 and 5 give
    // one crowd of 0 and 3 and another of 5. A distance of exactly 4 starts a new crowd.
    if (last && placed.value - last[0].value < LEAST_DISTANCE) last.push(placed);
    else found.push([placed]);
  }
  return found;
}
