import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType } from '@protocol/codes/options';
import { ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { OrderSides } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { WidgetLibraryService } from '../workspace/widget-library.service';
import { OrderTickets } from './order-tickets.service';

describe('OrderTickets', () => {
  it('tells the user when the ticket can not be loaded', async () => {
    const viewLoaders = { [WidgetTypes.OrderTicket]: () => Promise.reject(new Error('offline')) };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: LocalizationService, useValue: { language: { WIDGET_NOT_LOADED: 'Not loaded' } } },
        { provide: VIEW_LOADERS, useValue: viewLoaders },
      ],
    });
    const tickets = TestBed.inject(OrderTickets);
    vi.spyOn(tickets, 'findTicket').mockResolvedValue(WidgetTypes.OrderTicket);
    const messages: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => messages.push(message), true);
    await tickets.openOrderTicket({ exchangeCode: 'TDWL', symbolCode: '1010', orderSide: OrderSides.Buy });
    await vi.waitFor(() => {
      expect(messages).toEqual([{ data: 'Not loaded', panelClass: 'snack-fail' }]);
    });
  });

  it('hands over a holding as the order that sells it, and opens no screen that is not there', async () => {
    const windows = new FakeWindows();
    const viewLoaders = { [WidgetTypes.LiteOrderTicket]: () => Promise.resolve(OrderTickets) };
    TestBed.configureTestingModule({
      providers: [windows.provider, { provide: VIEW_LOADERS, useValue: viewLoaders }],
    });
    const tickets = TestBed.inject(OrderTickets);
    vi.spyOn(tickets, 'findTicket').mockResolvedValue(WidgetTypes.LiteOrderTicket);
    const holding = new HoldingEntity();
    holding.setValues({
      exchange: 'GLF',
      symbol: '1010',
      securityAccountNumber: 'S2',
      qty: 50,
      availableQtyForSell: 40,
    });
    await tickets.openBracketOrder(holding);
    expect([windows.opened.length, tickets.canOpen(WidgetTypes.BracketOrder)]).toEqual([0, false]);
    await tickets.openOrder(holding);
    const order = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S2', orderQuantity: 40 };
    const data = { order: expect.objectContaining({ ...order, side: OrderSides.Sell }) as object };
    expect(windows.opened).toMatchObject([{ view: WidgetTypes.LiteOrderTicket, data }]);
    await tickets.openOrder(holding, OrderSides.Buy);
    // How much more of it he wants, nobody knows.
    const purchase = { ...order, orderQuantity: undefined, side: OrderSides.Buy };
    expect(windows.opened[1]).toMatchObject({ data: { order: purchase } });
  });

  it.each([
    [{ assetClass: AssetClassTypes.Cfd }, WidgetTypes.AdvOrderTicket],
    [{ assetClass: AssetClassTypes.Equity, tcl1: 3 }, WidgetTypes.LiteOrderTicket],
    [{ assetClass: AssetClassTypes.Options }, WidgetTypes.LiteOrderTicket],
  ])('opens the full ticket for what the small one refuses: %o', async (kind, ticket) => {
    const loader = () => Promise.resolve(OrderTickets);
    const viewLoaders = { [WidgetTypes.LiteOrderTicket]: loader, [WidgetTypes.AdvOrderTicket]: loader };
    TestBed.configureTestingModule({ providers: [{ provide: VIEW_LOADERS, useValue: viewLoaders }] });
    vi.spyOn(TestBed.inject(TradeHelperService), 'isTradeEnabledStock').mockReturnValue(true);
    const library = TestBed.inject(WidgetLibraryService);
    vi.spyOn(library, 'getInstEnabledOrderTicketType').mockResolvedValue(WidgetTypes.LiteOrderTicket);
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['X', 'S1']);
    stock.setReferenceData(kind);
    expect(await TestBed.inject(OrderTickets).findTicket(stock)).toBe(ticket);
  });

  it.each([
    [AssetClassTypes.MutualFund, { isFundOrder: true, isInvestmentStrategyOrder: false }],
    [AssetClassTypes.InvestmentStrategy, { isFundOrder: false, isInvestmentStrategyOrder: true }],
  ])('has what is bought by amount ordered on the ticket for funds (class %s)', async (assetClass, kind) => {
    const windows = new FakeWindows();
    const viewLoaders = { [WidgetTypes.FundOrderTicket]: () => Promise.resolve(OrderTickets) };
    TestBed.configureTestingModule({
      providers: [windows.provider, { provide: VIEW_LOADERS, useValue: viewLoaders }],
    });
    const pair = ['CFSFUNDS', 'S1'] as const;
    TestBed.inject(ExchangeDataStore).getOrAddStock(pair).setReferenceData({ assetClass });
    const [exchangeCode, symbolCode] = pair;
    await TestBed.inject(OrderTickets).openOrderTicket({ exchangeCode, symbolCode, orderSide: OrderSides.Buy });
    const order = { exchangeCode, symbolCode, side: OrderSides.Buy, ...kind };
    expect(windows.opened).toMatchObject([{ view: WidgetTypes.FundOrderTicket, data: { order } }]);
  });

  it('amends an order for an option that waits for a price on the ticket for options, with its condition', async () => {
    const windows = new FakeWindows();
    const loader = () => Promise.resolve(OrderTickets);
    const viewLoaders = { [WidgetTypes.OptionOrderTicket]: loader, [WidgetTypes.DynamicOrderTikect]: loader };
    TestBed.configureTestingModule({
      providers: [windows.provider, { provide: VIEW_LOADERS, useValue: viewLoaders }],
    });
    const condition = { condOrderField: ConditionalOrderFields.Last, condOrderValue: 94 };
    const place = { exchangeCode: 'OPRA', symbolCode: 'ACME\\27M15\\100', clientOrderId: '7' };
    const order = new OrderTicketEntity({ ...place, ...condition, side: OrderSides.ShortSell });
    await TestBed.inject(OrderTickets).openAmendment(order);
    const amended = { ...condition, clientOrderId: '7', optionStrategy: OptionStrategyType.ShortPut };
    expect(windows.opened).toMatchObject([
      { view: WidgetTypes.DynamicOrderTikect, data: { optionOrder: { amended } } },
    ]);
  });
});
