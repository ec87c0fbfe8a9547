import { Injector } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import {
  InvestmentRequestType,
  OrderCategory,
  OrderSides,
  OrderStatus,
  OrderTypes,
  TifTypes,
} from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderRecord } from '@protocol/trade/records';
import { OrderResponseTypes, TradingInquiryResponseTypes } from '@protocol/trade/response-types';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId, LinkColour } from '@app/constants/layouts';
import { DataService } from '@app/core/connections/data.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeService } from '@app/core/trade/trade.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradingSurroundings } from '@app/stores/trading/testing';
import { readCell } from '@app/widget-framework/grid/columns';
import { MaximisedWidgetDialogComponent } from '@app/widget-framework/widget/maximised-widget-dialog.component';
import { WidgetOptionChange } from '@app/widget-framework/workspace/widget-messages';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';
import { speakEnglish } from '../../../testing/speak-english';
import { OrderListComponent } from './order-list.component';

const { CRYPTO, NORMAL, OPTION_ORDER, ETF } = OrderCategory;
const OUTLET = 'widget3';

function order(clientOrderId: string, values: Partial<OrderRecord> = {}): OrderRecord {
  return {
    clientOrderId,
    exchange: 'GLF',
    symbol: '1010',
    side: OrderSides.Buy,
    securityAccountNumber: 'S1',
    orderStatus: OrderStatus.QUEUED,
    orderCategory: NORMAL,
    orderType: OrderTypes.Limit,
    orderQuantity: 10,
    ...values,
  };
}

describe('OrderListComponent', () => {
  let surroundings: TradingSurroundings;
  const sendToTrade = vi.fn();
  let fixture: ComponentFixture<OrderListComponent>;

  const listed = () => fixture.componentInstance.orderList().map(({ clientOrderId }) => clientOrderId);
  const columns = () => fixture.componentInstance.orderListColDefs().map(({ lanKey }) => lanKey);
  const text = () => (fixture.nativeElement as HTMLElement).textContent;
  const receiveList = (...orderList: readonly OrderRecord[]) => {
    surroundings.answers.receive(TradeMetaGroups.TradingInquiry, TradingInquiryResponseTypes.OrderList, { orderList });
  };
  const notify = (change: Partial<WidgetOptionChange>) => {
    const place = { widgetId: WidgetTypes.OrderList, outletId: OUTLET };
    TestBed.inject(NotificationService).notify(NotificationTypes.onWidgetOptionChange, { ...place, ...change });
  };

  beforeEach(async () => {
    surroundings = new TradingSurroundings();
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.providers,
        provideRouter([]),
        { provide: DataService, useValue: { connection: () => undefined } },
        { provide: TradeService, useValue: { sendToTrade } },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        {
          provide: VIEW_LOADERS,
          useValue: { maximisedWidget: () => Promise.resolve(MaximisedWidgetDialogComponent) },
        },
      ],
    });
    speakEnglish();
    UserState.getInstance().enableFaceLift = true;
    fixture = TestBed.createComponent(OrderListComponent);
    fixture.componentRef.setInput('widgetId', WidgetTypes.OrderList);
    fixture.componentRef.setInput('outletId', OUTLET);
    await fixture.whenStable();
  });

  afterEach(() => {
    UserState.getInstance().clearInstance(true);
  });

  it('starts with all orders, and takes the options of its own area', async () => {
    receiveList(
      order('share'),
      order('fund', { orderCategory: ETF, side: OrderSides.Sell, securityAccountNumber: 'S2' }),
      order('option', { orderCategory: OPTION_ORDER }),
    );
    expect(listed()).toEqual(['share', 'fund', 'option']);
    notify({ selectedOptionItem: { selectedOrderType: NORMAL } });
    expect(listed()).toEqual(['share', 'fund']);
    await fixture.whenStable();
    expect(text()).toContain('All equity orders for all portfolios');

    notify({ selectedOptionItem: { selectedOrderSide: OrderSides.Sell, selectedPortfolio: 'S2' } });
    await fixture.whenStable();
    expect(listed()).toEqual(['fund']);
    expect(text()).toContain('Sell equity orders for portfolio - S2');
    notify({ outletId: 'widget1', selectedOptionItem: { selectedOrderSide: OrderSides.Buy } });
    expect(listed()).toEqual(['fund']);
    notify({ selectedOptionItem: { selectedOrderSide: '*', selectedPortfolio: '*', selectedOrderType: OPTION_ORDER } });
    expect(listed()).toEqual(['option']);
  });

  it('follows each order, and forgets them with the session', async () => {
    receiveList(order('1'));
    const filled = order('1', { orderStatus: OrderStatus.FILLED });
    surroundings.answers.receive(TradeMetaGroups.Trading, OrderResponseTypes.NormalOrder, { orderDetail: filled });
    expect(fixture.componentInstance.orderList()[0]?.orderStatus).toBe(OrderStatus.FILLED);
    await TestBed.inject(SessionEndService).endSession();
    expect(listed()).toEqual([]);
  });

  it('shows the newest five on a dashboard, counted after the choice', () => {
    fixture.componentRef.setInput('isDashboard', true);
    notify({ selectedOptionItem: { selectedOrderType: NORMAL } });
    const options = ['a', 'b', 'c'].map(id => order(id, { orderCategory: OPTION_ORDER }));
    receiveList(...options, ...['1', '2', '3', '4', '5', '6'].map(id => order(id)));
    expect(listed()).toEqual(['1', '2', '3', '4', '5']);
  });

  it('has the columns of trailing stops from the first such order on, and all others in full screen', async () => {
    expect(columns()).not.toContain('TRAILING_BY');
    receiveList(order('1', { orderType: OrderTypes.TrailingStop }));
    expect(columns().slice(-2)).toEqual(['TRAILING_BY', 'ESTIMATED_PRICE']);
    await TestBed.inject(SessionEndService).endSession();
    expect(columns().slice(-2)).toEqual(['TRAILING_BY', 'ESTIMATED_PRICE']);
    expect(columns()).not.toContain('STMP_DUTY');
    notify({ isMaximised: true });
    await fixture.whenStable();
    expect(columns()).toContain('STMP_DUTY');
    fixture.componentInstance.maximisedDialogRef?.close();
  });

  it('has room for whole sides once a contract is among the symbols, also with a condition', async () => {
    const sideWidth = () => fixture.componentInstance.orderListColDefs().find(({ lanKey }) => lanKey === 'SIDE')?.width;
    receiveList(order('1', { exchange: 'OPRA', symbol: 'ACME1', orderCategory: OrderCategory.CONDITIONAL }));
    const width = sideWidth();
    const contract = TestBed.inject(ExchangeDataStore).getOrAddStock(['OPRA', 'ACME1']);
    contract.setReferenceData({ assetClass: AssetClassTypes.Options });
    await vi.waitFor(() => {
      expect(sideWidth()).toBeGreaterThan(Number(width));
    });
  });

  it('tells the price that counts, how long an order stays, and what is asked of a fund', async () => {
    const { CONDITIONAL, FUND_ORDER } = OrderCategory;
    const bracket = { orderCategory: CONDITIONAL, conditionType: OrderConditionType.BRACKET, orderPrice: 103.6 };
    const protective = { ...bracket, orderType: OrderTypes.StopLimit, tifType: TifTypes.GOOD_TILL_DATE };
    receiveList(
      order('limit', { orderPrice: 99.5, averagePrice: 99.4, filledQty: 10 }),
      order('market', { orderType: OrderTypes.Market, averagePrice: 100.366666667, filledQty: 10 }),
      order('waiting', { ...protective, bracketStopLoss: 95 }),
      order('sold', { ...protective, bracketStopLoss: 95, averagePrice: 94.9, filledQty: 10 }),
      order('fund', { orderCategory: FUND_ORDER, investmentRequestType: InvestmentRequestType.TOPUP }),
    );
    await fixture.whenStable();
    const injector = TestBed.inject(Injector);
    const read = (lanKey: string) => {
      const column = fixture.componentInstance.orderListColDefs().find(entry => entry.lanKey === lanKey);
      if (!column) throw new Error(`There is no column ${lanKey}`);
      return fixture.componentInstance.orderList().map(entry => readCell(column, entry, injector).text);
    };
    expect(read('PRICE').map(Number)).toEqual([99.5, 100.37, 95, 94.9, NaN]);
    expect(read('GOOD_TILL').slice(2, 4)).toEqual(['GTC', 'GTC']);
    expect([read('SIDE')[0], read('SIDE')[4]]).toEqual(['Buy', 'Buy more']);
  });

  it('narrows to the symbol of its colour, and then shows again what was chosen before', () => {
    const library = TestBed.inject(WidgetLibraryService);
    const workspace = { id: 'w', layout: LayoutId.LayoutNine, config: {}, widgets: {}, linkedWidgets: {} };
    library.setActiveWorkspaceConfig = workspace;
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['COIN', 'XBT']);
    stock.setReferenceData({ assetClass: AssetClassTypes.Crypto });
    const coins = order('coins', { exchange: 'COIN', symbol: 'XBT', orderCategory: CRYPTO });
    receiveList(order('1'), order('2', { symbol: '1020' }), coins);
    fixture.componentInstance.changeSymbol(['COIN', 'XBT']);
    expect(listed()).toEqual(['1', '2', 'coins']);
    fixture.componentInstance.searchOrders({ selectedExchangeCode: 'GLF', selectedSymbolCode: '1020' });
    TestBed.inject(NotificationService).notify(NotificationTypes.LinkedColourChanged, LinkColour.Purple);
    expect(listed()).toEqual(['2']);

    library.updateLinkedWidgets(LinkColour.Yellow, WidgetTypes.OrderList, OUTLET);
    fixture.componentInstance.changeSymbol(['COIN', 'XBT']);
    expect(listed()).toEqual(['coins']);
    library.updateLinkedWidgets(LinkColour.Off, WidgetTypes.OrderList, OUTLET);
    TestBed.inject(NotificationService).notify(NotificationTypes.LinkedColourChanged, LinkColour.Off);
    expect(listed()).toEqual(['2']);
  });
});
