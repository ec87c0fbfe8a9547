import { Injectable, inject } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderCategory, OrderSides, isSale } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { WindowSize } from '@app/core/dialogs/window-sizes';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { generateKey } from '@app/core/formatting/keys';
import { NavigationService, ViewParameters } from '@app/core/navigation/navigation.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { isBond, isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { isOptionPosition } from '@app/stores/trading/holdings/holding-kind';
import { OptionTicketOrder, contractToClose } from '@app/stores/trading/options/option-ticket-data';
import { closingSideOf, sideOnStrategy } from '@app/stores/trading/options/strategy-terms';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { orderedStrategy } from '@app/stores/trading/orders/ordered-strategy';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { freeQuantity, owedQuantity } from '@app/stores/trading/holdings/sellable-quantity';
import { sideOnHolding } from '@app/stores/trading/rules/order-permissions';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { UserState } from '@auth/user-state';
import { WidgetLibraryService } from '../workspace/widget-library.service';
import { addressOfOrder } from './order-in-address';

export interface NewOrder extends SymbolReference {
  readonly orderSide: OrderSides;
}

const { invokeFromSignals } = OrderTicketMode;

/** Cancelled orders of other categories share one screen. */
const cancelViews: Readonly<Partial<Record<OrderCategory, WidgetTypes>>> = {
  [OrderCategory.FUND_ORDER]: WidgetTypes.FundOrderCancel,
  [OrderCategory.US_Treasury]: WidgetTypes.CancelTreasuryOrder,
};

/** What a screen knows of an order before its ticket opens. With `isAmendOrder` it stands in the market already. */
export type PreparedOrder = SymbolReference & Partial<OrderTicketEntity>;

/** With the portfolio, where it is known for which one the order is. */
type OrderedSymbol = SymbolReference & { readonly securityAccountNumber?: string | undefined };

/** Which contract is held, and where. */
export interface HeldOption extends SymbolReference {
  readonly securityAccountNumber: string;
  readonly holdingType: HoldingEntity['holdingType'];
  readonly strategyId?: string | undefined;
}

/** What an order for an investment tells of the customer, and whether he was warned of its risk. */
export type RiskNote = Pick<PreparedOrder, 'storeNarration' | 'warningMode'>;

/**
 * The one door to order screens: they open beside the page, on phones as views of their own. A screen that is not there
 * yet stays closed, so menus ask `canOpen` before they offer it.
 */
@Injectable({ providedIn: 'root' })
export class OrderTickets {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly navigationService = inject(NavigationService);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userState = UserState.getInstance();
  private readonly viewAccess = inject(ViewAccess);
  private readonly widgetLibraryService = inject(WidgetLibraryService);

  canOpen(view: WidgetTypes): boolean {
    return this.viewAccess.canOpen(view);
  }

  /** Some of it is held and free. */
  canSell({ exchangeCode, symbolCode }: SymbolReference): boolean {
    const key = generateKey(exchangeCode, symbolCode, HoldingType.Long);
    return this.portfolioDataStore.getHoldingListWithSymbolKey(key).some(holding => freeQuantity(holding) > 0);
  }

  /** The one that the institution has chosen for its workstation; elsewhere the classic one, where it is there. */
  async findTicket(symbol?: OrderedSymbol): Promise<WidgetTypes | undefined> {
    const chosen = await this.widgetLibraryService.getInstEnabledOrderTicketType();
    const tickets = this.userState.enableFaceLift ? [chosen] : [WidgetTypes.OrderTicket, chosen];
    const usual = tickets.find(ticket => this.canOpen(ticket));
    const isTooSmall = usual === WidgetTypes.LiteOrderTicket && !!symbol && this.needsFullTicket(symbol);
    return isTooSmall ? WidgetTypes.AdvOrderTicket : usual;
  }

  /** The small ticket takes shares alone, the full one whatever else the customer may trade but options. */
  needsFullTicket(symbol: OrderedSymbol): boolean {
    const stock = this.exchangeDataStore.getOrAddStock([symbol.exchangeCode, symbol.symbolCode]);
    const takes = (ticket: WidgetTypes) =>
      this.widgetLibraryService.isAssetClassCompatibleforWidget(ticket, symbol) && this.canOpen(ticket);
    const isTradable = () => this.tradeHelperService.isTradeEnabledStock(stock, symbol.securityAccountNumber);
    if (!stock.isMetaLoaded || isContract(stock) || !isTradable()) return false;
    return !takes(WidgetTypes.LiteOrderTicket) && takes(WidgetTypes.AdvOrderTicket);
  }

  /** A contract that the customer may order. */
  takesOption(stock: StockEntity): boolean {
    const canOpen = this.canOpen(WidgetTypes.OptionOrderTicket);
    return canOpen && isContract(stock) && this.tradeHelperService.isTradeEnabledStock(stock);
  }

  /** For products of the investment store `ProductPurchases` calls it, once nothing stands in the way. */
  async openOrderTicket({ exchangeCode, symbolCode, orderSide }: NewOrder, note?: RiskNote): Promise<void> {
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    if (isContract(stock)) {
      await this.openOptionTicket(stock, { orderSide });
      return;
    }
    if (isOrderedByAmount(stock) && this.canOpen(WidgetTypes.FundOrderTicket)) {
      const orderOperationModes = OrderTicketMode.invokeFromStore;
      await this.openFundTicket({ ...investmentIn(stock), ...note, side: orderSide, orderOperationModes });
      return;
    }
    if (isBond(stock)) {
      await this.openBondTicket(stock, orderSide);
      return;
    }
    const ticket = await this.findTicket({ exchangeCode, symbolCode });
    if (!ticket) return;
    if (this.deviceInformationService.isMobileDevice) {
      await this.navigationService.navigateToChildView(ticket, { exchangeCode, symbolCode, side: orderSide });
    } else {
      this.dialogRenderService.open(ticket, { symbol: symbolKey(exchangeCode, symbolCode), orderSide }, 'ticket');
    }
  }

  /** The ticket keeps symbol, side, portfolio and quantity. A holding is closed, unless another side is given. */
  async openOrder(
    source: PreparedOrder | HoldingEntity | OptionOrderEntity,
    side?: OrderSides,
    note?: RiskNote,
  ): Promise<void> {
    if (source instanceof OptionOrderEntity) {
      await this.openOrderedOption(source, side);
      return;
    }
    if (source instanceof HoldingEntity && isOptionPosition(source)) {
      await this.openHeldOption(source, side);
      return;
    }
    const stock = source instanceof HoldingEntity && source.stockObject;
    if (stock && isOrderedByAmount(stock)) {
      const orderOperationModes = OrderTicketMode.invokeFromWealthPortfolioOrderMode;
      const { investmentID: investmentId, securityAccountNumber } = source;
      const holding = { holdingEntity: source, investmentId, securityAccountNumber };
      await this.openFundTicket({
        ...investmentIn(stock),
        ...holding,
        ...note,
        side: side ?? OrderSides.Sell,
        orderOperationModes,
      });
      return;
    }
    if (stock && isBond(stock)) {
      await this.openBondTicket(stock, side ?? OrderSides.Sell, source);
      return;
    }
    const usual = await this.findTicket(source);
    const ticket = usual && this.needsBracketFields(source) ? WidgetTypes.AdvOrderTicket : usual;
    const order = source instanceof HoldingEntity ? this.orderOnHolding(source, side) : { ...source };
    if (ticket) await this.open(ticket, { order }, order, { address: addressOfOrder(order) });
  }

  /** Opens the ticket with an order that stands in the market, to change it. */
  openAmendment(order: PreparedOrder | ReportedOrderEntity): Promise<void> {
    const option = this.optionOrderOf(order);
    if (option) return this.openOptionTicket(order, { amended: option });
    const amendment = { ...order, isAmendOrder: true, orderOperationModes: OrderTicketMode.amendOrderMode };
    return order.orderCategory === OrderCategory.FIXED_INCOME
      ? this.open(WidgetTypes.FixedIncomeOrderTicket, { order: amendment }, order, {
          size: 'bondTicket',
          address: addressOfOrder(amendment),
        })
      : this.openOrder(amendment);
  }

  openCancel(order: ReportedOrderEntity): Promise<void> {
    return this.openOnOrder(cancelViews[order.orderCategory] ?? WidgetTypes.CancelOrder, order, 'cancellation');
  }

  openDetail(order: ReportedOrderEntity): Promise<void> {
    return this.openOnOrder(WidgetTypes.OrderDetail, order, 'orderDetails');
  }

  /** Stop loss and take profit for what is held, or for an order that will buy it. */
  openBracketOrder(source: HoldingEntity | ReportedOrderEntity): Promise<void> {
    if (source instanceof HoldingEntity) {
      const { securityAccountNumber } = source;
      const data = { data: this.ownHolding(source), invokeFromPortfolio: true, invokeFromOrderList: false };
      return this.open(WidgetTypes.BracketOrder, data, source, { address: { securityAccountNumber } });
    }
    const data = { data: source, invokeFromPortfolio: false, invokeFromOrderList: true };
    const address = addressOfOrder({ clientOrderId: source.clientOrderId, isAmendOrder: true });
    return this.open(WidgetTypes.BracketOrder, data, source, { address });
  }

  /** For funds and investment strategies, which are ordered by amount. */
  openFundTicket(order: PreparedOrder): Promise<void> {
    const { isInvestmentStrategyOrder = false, orderOperationModes, investmentId } = order;
    const address = { ...addressOfOrder(order), isInvestmentStrategyOrder, orderOperationModes, investmentId };
    return this.open(WidgetTypes.FundOrderTicket, { order: { ...order } }, order, { address });
  }

  /** Of a position in a bond, that one is sold, or its portfolio buys more. */
  openBondTicket(bond: SymbolReference, orderSide: OrderSides, holdingEntity?: HoldingEntity): Promise<void> {
    const exgStock: SymbolPair = [bond.exchangeCode, bond.symbolCode];
    const { positionId, securityAccountNumber } = holdingEntity ?? {};
    const data = { exgStock, orderSide, ...(holdingEntity ? { holdingEntity, invokeFromPortfolio: true } : {}) };
    const address = { ...addressOfOrder({ side: orderSide, securityAccountNumber }), positionId };
    return this.open(WidgetTypes.FixedIncomeOrderTicket, data, bond, { size: 'bondTicket', address });
  }

  /** What opens looks the contract up in the chain of its underlying and hands it to the ticket. */
  async openOptionTicket(contract: SymbolReference, optionOrder: OptionTicketOrder): Promise<void> {
    if (!this.canOpen(WidgetTypes.OptionOrderTicket)) return; // what opens shows nothing without it
    const { exchangeCode, symbolCode } = contract;
    const data = { exchangeCode, symbolCode, optionOrder, invokeFromProfile: true };
    const { amended, orderSide: side, securityAccountNumber, selectedStrategy, strategyId } = optionOrder;
    const address = amended
      ? addressOfOrder({ clientOrderId: amended.clientOrderId, isAmendOrder: true })
      : { ...addressOfOrder({ side, securityAccountNumber }), selectedStrategy, strategyId: strategyId ?? undefined };
    await this.open(WidgetTypes.DynamicOrderTikect, data, contract, { size: 'optionTicket', address });
  }

  openExercise(holding: HoldingEntity): Promise<void> {
    return this.openOnOption(WidgetTypes.OptionExercise, holding, 'exercise');
  }

  openExerciseRequests(holding: HoldingEntity): Promise<void> {
    return this.openOnOption(WidgetTypes.OptionExerciseRequests, holding, 'depth');
  }

  /** The small ticket doesn't show take profit and stop loss, which the order of a signal brings along. */
  private needsBracketFields(source: PreparedOrder | HoldingEntity): boolean {
    const isFromSignals = source instanceof HoldingEntity ? false : source.orderOperationModes === invokeFromSignals;
    return isFromSignals && this.canOpen(WidgetTypes.AdvOrderTicket);
  }

  /** A position in contracts is closed, unless another side is given. */
  private async openHeldOption(holding: HoldingEntity, orderSide?: OrderSides): Promise<void> {
    const { securityAccountNumber, uniqueStrategyID: strategyId, optionStrategyType: selectedStrategy } = holding;
    const contract = contractToClose(holding, this.portfolioDataStore.getHoldingList(securityAccountNumber));
    if (!contract) return;
    const closing = selectedStrategy && closingSideOf(selectedStrategy);
    const wanted = selectedStrategy && orderSide && sideOnStrategy(selectedStrategy, orderSide);
    const place = { securityAccountNumber, strategyId, selectedStrategy };
    await this.openOptionTicket(contract, { ...place, orderSide: wanted ?? closing });
  }

  /** One that waits for a price is told like that of a share. */
  private optionOrderOf(order: PreparedOrder | ReportedOrderEntity): OptionOrderEntity | undefined {
    if (order instanceof OptionOrderEntity) return order;
    const optionStrategy = orderedStrategy(order);
    return optionStrategy && new OptionOrderEntity({ ...order, optionStrategy });
  }

  /** A new order for the same strategy. */
  private async openOrderedOption(order: OptionOrderEntity, side = order.side): Promise<void> {
    const { optionStrategy: selectedStrategy, securityAccountNumber, strategyId } = order;
    const orderSide = selectedStrategy && side ? sideOnStrategy(selectedStrategy, side) : side;
    await this.openOptionTicket(order, { selectedStrategy, securityAccountNumber, strategyId, orderSide });
  }

  /** A phone's view reads the order itself, by the id in its address: it may be opened again later. */
  private async openOnOrder(view: WidgetTypes, order: ReportedOrderEntity, size: WindowSize): Promise<void> {
    const { clientOrderId, displaySymbol } = order;
    await this.openWithTitle(view, { clientOrderId }, { order, secondaryTitle: displaySymbol }, size);
  }

  /** It is found by its symbol, so that it stays live and a phone can open it again. */
  private async openOnOption(view: WidgetTypes, holding: HoldingEntity, size: WindowSize): Promise<void> {
    const { displaySymbol, holdingType, securityAccountNumber, uniqueStrategyID: strategyId } = holding;
    const { exchange: exchangeCode, symbol: symbolCode } = holding;
    const held = { exchangeCode, symbolCode, securityAccountNumber, holdingType, strategyId } satisfies HeldOption;
    await this.openWithTitle(view, held, { ...held, secondaryTitle: displaySymbol }, size);
  }

  private async openWithTitle(
    view: WidgetTypes,
    address: ViewParameters,
    data: object,
    size: WindowSize,
  ): Promise<void> {
    if (!this.canOpen(view)) return;
    if (this.deviceInformationService.isMobileDevice) await this.navigationService.navigateToChildView(view, address);
    else this.dialogRenderService.open(view, { ...data, mainTitle: viewList[view].tooltip }, size);
  }

  /** A phone's view finds the data among its own fields, and in its address the symbol and what else it needs without them. */
  private async open(
    view: WidgetTypes,
    data: object,
    { exchangeCode, symbolCode }: SymbolReference,
    { size = 'ticket', address }: { readonly size?: WindowSize; readonly address?: ViewParameters } = {},
  ): Promise<void> {
    if (!this.canOpen(view)) return;
    if (!this.deviceInformationService.isMobileDevice) {
      this.dialogRenderService.open(view, data, size);
      return;
    }
    const childPath = viewList[view].url?.replace('secure/', '');
    this.dynamicRouterDataService.routeData = { ...data, childPath };
    await this.navigationService.navigateToChildView(view, { ...address, exchangeCode, symbolCode });
  }

  /** Lists of all portfolios add up what several hold: an order is for one of them. */
  private ownHolding(holding: HoldingEntity): HoldingEntity {
    const key = this.portfolioDataStore.generateandGetPortfolioKey(holding);
    return this.portfolioDataStore.getHoldingEntity(holding.securityAccountNumber, key) ?? holding;
  }

  /** What closes it is for what is free there. Who buys more of it says how much, as with any purchase. */
  private orderOnHolding(holding: HoldingEntity, side?: OrderSides): PreparedOrder {
    const { exchangeCode, symbolCode, securityAccountNumber, bookKeeperCode, holdingType } = holding;
    const own = this.ownHolding(holding);
    const { qty } = own;
    const wanted = this.sideOn({ exchangeCode, holdingType, qty }, side);
    const orderOperationModes = OrderTicketMode.invokeFromPortfolioOrderMode;
    const place = { exchangeCode, symbolCode, securityAccountNumber, bookKeeperCode };
    const closing = isSale(wanted) ? freeQuantity(own) : owedQuantity(own);
    const orderQuantity = qty > 0 === isSale(wanted) ? closing : undefined;
    return { ...place, side: wanted, orderQuantity, orderOperationModes };
  }

  /** The one that closes the position, unless another one is given. */
  private sideOn(
    { exchangeCode, holdingType = HoldingType.Long, qty }: Pick<HoldingEntity, 'exchangeCode' | 'holdingType' | 'qty'>,
    side?: OrderSides,
  ): OrderSides {
    if (!side) return this.tradeHelperService.getExchangeAllowedOrderSides(exchangeCode, holdingType, qty);
    const sides = this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.OrderSide);
    return sideOnHolding(side, Number(holdingType) === Number(HoldingType.Long), sides);
  }
}

function isContract({ assetClass }: StockEntity): boolean {
  return assetClass === Number(AssetClassTypes.Options);
}

function investmentIn({ exchangeCode, symbolCode, assetClass, currency }: StockEntity): PreparedOrder {
  const isFundOrder = assetClass === Number(AssetClassTypes.MutualFund);
  return { exchangeCode, symbolCode, currency, isFundOrder, isInvestmentStrategyOrder: !isFundOrder };
}
