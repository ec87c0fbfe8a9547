import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ConsentStatus } from '@protocol/codes/accounts';
import { Channels } from '@protocol/codes/connections';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderQuantityOption, OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { SymbolChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { UserState } from '@auth/user-state';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { LiteOrderTicketComponent } from './lite-order-ticket.component';

const SUBMIT = 'button[type=submit]';

type LiteAction = (ticket: LiteOrderTicketComponent) => void;

const orderForAmount: LiteAction = ({ entry }) => {
  entry.onSwitchToValue();
  entry.onOrderAmountChange('50');
};

describe('LiteOrderTicketComponent', () => {
  let desk: TradingDesk;
  let fixture: ComponentFixture<LiteOrderTicketComponent>;

  beforeEach(() => {
    UserState.getInstance().enableFaceLift = true;
    OrderEntityRegistry.clear();
    desk = new TradingDesk();
    desk.list('1010');
    desk.list('1011');
  });

  afterEach(() => {
    UserState.getInstance().enableFaceLift = false;
    vi.useRealTimers();
  });

  async function open(outletId = 'area1', inputs: object = {}): Promise<LiteOrderTicketComponent> {
    fixture = await desk.open(LiteOrderTicketComponent, { widgetId: 'liteOrderTicket', outletId, ...inputs });
    return fixture.componentInstance;
  }

  function field(name: 'Quantity' | 'Price' | 'Value'): HTMLInputElement {
    const element = fixture.nativeElement as HTMLElement;
    const found = element.querySelector<HTMLInputElement>(`input[id^=liteOrderTicket${name}]`);
    if (!found) throw new Error(`The ticket has no field ${name}`);
    return found;
  }

  function textOf(selector: string): string {
    return (fixture.nativeElement as HTMLElement).querySelector(selector)?.textContent.trim() ?? '';
  }

  async function type(name: 'Quantity' | 'Price' | 'Value', text: string): Promise<void> {
    field(name).value = text;
    field(name).dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  async function press(selector: string): Promise<void> {
    const find = () => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(selector);
    await vi.waitFor(() => {
      expect(find()).not.toBeNull();
    });
    find()?.click();
    await fixture.whenStable();
  }

  async function choose(symbolCode: string, event: SymbolChange = {}): Promise<void> {
    desk.bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'GLF', symbolCode, ...event });
    await fixture.whenStable();
  }

  it('proposes a price for each side until the customer types one', async () => {
    desk.quote('1010');
    const { orderEntity } = await open();
    expect([field('Price').value, field('Quantity').value]).toEqual(['251.0', '700']);
    await press('.sell');
    expect([field('Price').value, orderEntity.orderPrice]).toEqual(['250.0', 250]);
    await type('Price', '260');
    await press('.buy');
    expect([Number(field('Price').value), orderEntity.orderPrice]).toEqual([260, 260]);
  });

  it.each([
    ['nothing', '', '', '251.0', '700'],
    ['the price', '240', '', '240.0', '700'],
    ['the quantity', '', '50', '251.0', '50'],
  ])(
    'fills what is untouched when the first prices come late, after %s was typed',
    async (_, price, quantity, shownPrice, shownQuantity) => {
      await open();
      if (price) await type('Price', price);
      if (quantity) await type('Quantity', quantity);
      desk.quote('1010');
      await fixture.whenStable();
      field('Price').dispatchEvent(new Event('blur'));
      await fixture.whenStable();
      expect([field('Price').value, field('Quantity').value]).toEqual([shownPrice, shownQuantity]);
    },
  );

  it('goes on with a draft when the customer comes back to its page, but not with that of another symbol', async () => {
    desk.quote('1010');
    const spoken = () => (fixture.nativeElement as HTMLElement).querySelector('fieldset')?.getAttribute('aria-label');
    await open();
    expect(spoken()).toBe('ORD_SIDE_49 1010');
    await press('.sell');
    expect(spoken()).toBe('ORD_SIDE_50 1010');
    await type('Quantity', '12');
    fixture.destroy();
    await open('area2');
    expect(field('Quantity').value).toBe('700');
    fixture.destroy();
    const { orderEntity } = await open();
    expect(orderEntity).toMatchObject({ side: OrderSides.Sell, orderQuantity: 12, orderPrice: 250 });
    desk.list('1020');
    await choose('1020');
    fixture.destroy();
    await open();
    expect(fixture.componentInstance.orderEntity.orderQuantity).not.toBe(12);
  });

  it('keeps a limit while its customer looks at the market, and at another page', async () => {
    desk.quote('1010');
    const { entry } = await open();
    entry.onOrderPriceChange('238');
    entry.onOrderTypeChange(OrderTypes.Market);
    fixture.destroy();
    const ticket = await open();
    ticket.entry.onOrderTypeChange(OrderTypes.Limit);
    expect(ticket.orderEntity.orderPrice).toBe(238);
  });

  it('keeps its symbol in an area without a colour, unless its whole workspace gets another', async () => {
    const userState = UserState.getInstance();
    desk.list('1020');
    for (const symbolCode of ['1010', '1020']) desk.quote(symbolCode);
    const showTab = (id: string) => {
      TestBed.inject(WidgetLibraryService).setActiveWorkspaceConfig = {
        id,
        config: {},
        widgets: {},
        linkedWidgets: {},
      };
    };
    const comeBackAfter = async (sender: SymbolChange, tab = 'workspace') => {
      fixture.destroy();
      showTab(tab);
      userState.defaultSymbol = { exchangeCode: 'GLF', symbolCode: '1020' };
      desk.bus.notify(NotificationTypes.SymbolChange, { ...userState.defaultSymbol, ...sender });
      showTab('workspace');
      const { symbolCode, orderQuantity } = (await open()).orderEntity;
      return [symbolCode, orderQuantity];
    };
    showTab('workspace');
    await open();
    const watchlist = { widgetId: 'watchList', outletId: 'widget1' };
    expect(await comeBackAfter(watchlist)).toEqual(['1010', 700]);
    await type('Quantity', '12');
    expect(await comeBackAfter(watchlist)).toEqual(['1010', 12]);
    fixture.componentInstance.orderEntity.step = 'sending';
    expect(await comeBackAfter(watchlist)).toEqual(['1010', 700]);
    expect(await comeBackAfter({}, 'chart')).toEqual(['1010', 700]);
    expect(await comeBackAfter({})).toEqual(['1020', 700]);
  });

  it('goes on with an amount for parts of a share', async () => {
    const fractional = [{ securityAccountNumber: '*', enabled: true, message: '' }];
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
    desk.quote('1010');
    const { entry } = await open();
    entry.onSwitchToValue();
    entry.onOrderAmountChange('0.3');
    fixture.destroy();
    expect((await open()).orderEntity).toMatchObject({ isFractionalTrading: true, orderVal: 0.3 });
  });

  it('says its side on arrival, and buys for who has asked to buy, whatever he was about to sell before', async () => {
    desk.quote('1010');
    const spoken = () => (fixture.nativeElement as HTMLElement).querySelector('fieldset')?.getAttribute('aria-label');
    await open();
    expect(spoken()).toBe('ORD_SIDE_49 1010');
    await press('.sell');
    expect(spoken()).toBe('ORD_SIDE_50 1010');
    await type('Quantity', '12');
    fixture.destroy();
    await TestBed.inject(Router).navigate([], { queryParams: { side: OrderSides.Buy } });
    expect((await open()).orderEntity).toMatchObject({ side: OrderSides.Buy, orderQuantity: 700 });
  });

  it('leaves no draft to the next customer', async () => {
    desk.quote('1010');
    await open();
    await type('Quantity', '12');
    TestBed.inject(SessionEndService).ended.next();
    fixture.destroy();
    await open();
    expect(field('Quantity').value).toBe('700');
  });

  it('begins with the prices of now, not with those of the last visit', async () => {
    desk.quote('1010', { bestAskPrice: 199, bestAskQty: 1 });
    const { orderEntity } = await open();
    desk.quote('1010');
    expect(orderEntity).toMatchObject({ orderPrice: 251, orderQuantity: 700 });
  });

  it('proposes the price of now, until the customer sets about changing it or wants to send the order', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    desk.quote('1010');
    const { orderEntity } = await open();
    const priceAfter = async (bestAskPrice: number) => {
      desk.quote('1010', { bestAskPrice });
      await vi.advanceTimersByTimeAsync(100); // the next frame
      await vi.advanceTimersByTimeAsync(1500);
      return orderEntity.orderPrice;
    };
    fixture.componentInstance.entry.onOrderQuantityChange('20');
    expect(await priceAfter(246)).toBe(246);
    field('Price').dispatchEvent(new Event('focus'));
    expect(await priceAfter(247)).toBe(246);
    field('Price').dispatchEvent(new Event('blur'));
    expect(await priceAfter(248)).toBe(248);
    void fixture.componentInstance.onClickSubmit();
    expect(await priceAfter(249)).toBe(248);
    fixture.componentInstance.steps.back();
    expect(await priceAfter(249)).toBe(249);
    fixture.componentInstance.entry.onOrderPriceChange('240');
    expect(await priceAfter(250)).toBe(240);
    expect(orderEntity.orderQuantity).toBe(20);
  });

  it('proposes as much as is on offer now, until the customer types a quantity, and goes on saying what is wrong', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    desk.quote('1010');
    const { entry, orderEntity } = await open();
    const quantityAfter = async (bestAskQty: number) => {
      desk.quote('1010', { bestAskQty });
      await vi.advanceTimersByTimeAsync(100); // the next frame
      await vi.advanceTimersByTimeAsync(1500);
      return orderEntity.orderQuantity;
    };
    expect(await quantityAfter(300)).toBe(300);
    await type('Price', '0');
    entry.validateOrder();
    expect(await quantityAfter(90)).toBe(90);
    expect([...entry.wrongFields().keys()]).toEqual(['price']);
    entry.onOrderQuantityChange('20');
    expect(await quantityAfter(80)).toBe(20);
  });

  it('leaves a market order and an order in its confirmation alone when prices come', async () => {
    const { orderEntity } = await open();
    fixture.componentInstance.entry.onOrderTypeChange(OrderTypes.Market);
    desk.quote('1010');
    expect(orderEntity.orderPrice).toBe('--');
    fixture.destroy();
    desk.list('1020');
    await open();
    await choose('1020');
    await type('Quantity', '5');
    await type('Price', '7');
    await press(SUBMIT);
    orderEntity.isPriceDirty = false;
    desk.quote('1020');
    expect(fixture.componentInstance.orderEntity).toMatchObject({
      orderPrice: 7,
      orderQuantity: 5,
      isConfirmationMode: true,
    });
  });

  it('gives a first order only what the customer can see in the ticket', async () => {
    desk.quote('1010');
    expect((await open()).orderEntity).toMatchObject({ tifType: TifTypes.DAY_ORDER, orderType: OrderTypes.Limit });
  });

  describe('when symbols are chosen on the page', () => {
    beforeEach(async () => {
      desk.quote('1010');
      desk.quote('1011', { bestAskPrice: 90, bestAskQty: 10 });
      await open();
      await type('Quantity', '55');
      await type('Price', '240');
    });

    it.each<[string, string, SymbolChange, object]>([
      ['the same one', '1010', {}, { symbolCode: '1010', orderQuantity: 55, orderPrice: 240 }],
      [
        'the same one to sell',
        '1010',
        { orderSide: '2' },
        { symbolCode: '1010', side: OrderSides.Sell, orderPrice: 250, orderQuantity: 0 },
      ],
      ['one by a right-click', '1011', { rightClick: true }, { symbolCode: '1010', orderQuantity: 55 }],
      ['another one', '1011', {}, { symbolCode: '1011', orderQuantity: 10, orderPrice: 90, side: OrderSides.Buy }],
    ])('takes %s', async (_, symbolCode, event, expected) => {
      await choose(symbolCode, event);
      expect(fixture.componentInstance.orderEntity).toMatchObject(expected);
    });

    it('goes on by value for who has turned to it', async () => {
      await press('[id^=OrderTicketOrderBy_]');
      await choose('1011');
      expect(field('Value').value).toBe('0.900');
    });

    it('waits with the last one until the order has been confirmed or given up', async () => {
      const { orderEntity } = fixture.componentInstance;
      await press(SUBMIT);
      await choose('1020');
      await choose('1011');
      expect(orderEntity).toMatchObject({ symbolCode: '1010', orderQuantity: 55, orderPrice: 240 });
      await press('[id^=OrderEditMode_]');
      expect(orderEntity).toMatchObject({ symbolCode: '1011', orderQuantity: 10 });
    });
  });

  it('keeps every field when the customer goes back to edit, and starts anew once the order was sent', async () => {
    desk.quote('1010');
    const ticket = await open();
    await press('.sell');
    expect(ticket.orderEntity.securityAccountNumber).toBe('S1');
    ticket.entry.onSelectPortfolioChange('S2');
    await type('Quantity', '55');
    await press(SUBMIT);
    await press('[id^=OrderEditMode_]');
    expect([field('Quantity').value, field('Price').value]).toEqual(['55', '250.0']);
    await press(SUBMIT);
    ticket.orderEntity.clearEntity();
    const submitted = { type: OrderTicketCommunicationType.OrderSubmit, exgSym: ['GLF', '1010'] } as const;
    desk.bus.notify(NotificationTypes.OrderTicketCommunication, { ...submitted, invokedOutletId: 'area2' });
    expect(ticket.orderEntity.symbolCode).toBe('');
    desk.bus.notify(NotificationTypes.OrderTicketCommunication, { ...submitted, invokedOutletId: 'area1' });
    const again = { symbolCode: '1010', side: OrderSides.Sell, orderPrice: 250, securityAccountNumber: 'S2' };
    expect(ticket.orderEntity).toMatchObject(again);
    expect(ticket.offer.orderSidesList()).toEqual([OrderSides.Buy, OrderSides.Sell]);
  });

  it('takes the next order by its value too, once one was sent so', async () => {
    desk.setPreference(Preferences.OrderTicketShowQtyEmpty, 'true');
    desk.quote('1010');
    const ticket = await open();
    ticket.entry.onSwitchToValue();
    await fixture.whenStable();
    await type('Value', '50');
    await press(SUBMIT);
    ticket.orderEntity.clearEntity();
    const submitted = { type: OrderTicketCommunicationType.OrderSubmit, exgSym: ['GLF', '1010'] } as const;
    desk.bus.notify(NotificationTypes.OrderTicketCommunication, { ...submitted, invokedOutletId: 'area1' });
    await fixture.whenStable();
    await type('Value', '60');
    expect(ticket.orderEntity).toMatchObject({ byOrderQuantity: false, orderValNum: 60 });
  });

  it('takes what is typed for what its field says, however its customer has ordered elsewhere since', async () => {
    desk.quote('1010');
    const { entry } = await open('area1');
    entry.onSwitchToValue();
    entry.onOrderAmountChange('600');
    await press(SUBMIT);
    const { orderEntity } = await open('area2');
    expect(orderEntity.byOrderQuantity).toBe(false);
    await open('area3');
    await press('[id^=OrderTicketOrderByQty_]');
    await type('Quantity', '100');
    await press(SUBMIT);
    expect(orderEntity.byOrderQuantity).toBe(false);
  });

  it('takes only the charges of the latest figures', async () => {
    desk.quote('1010');
    const ticket = await open();
    await type('Quantity', '100');
    ticket.charges.calculateCommission();
    await type('Quantity', '1000');
    ticket.charges.calculateCommission();
    const [first, second] = desk.requests(TradeRequests.OrderCommision).slice(-2);
    expect(second?.value).toMatchObject({ orderQuantity: 1000, orderPrice: 0.251, orderValue: 251 });
    desk.answer(second, { commission: 10, vat: 0 });
    desk.answer(first, { commission: 1, vat: 0 });
    await vi.waitFor(() => {
      expect(ticket.orderEntity.commission).toBe(10);
    });
  });

  it('shows the charges of an order at the market until those for its new price are there', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    desk.quote('1010');
    const { entry, orderEntity } = await open();
    entry.onOrderTypeChange(OrderTypes.Market);
    entry.onOrderQuantityChange('100');
    await vi.advanceTimersByTimeAsync(600);
    const asked = () => desk.requests(TradeRequests.OrderCommision);
    desk.answer(asked().at(-1), { commission: 1 });
    const count = asked().length;
    const askedAfter = async (quote: Partial<StockEntity>) => {
      TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']).setValues(quote);
      await vi.advanceTimersByTimeAsync(1600);
      return [orderEntity.commission, asked().length - count];
    };
    expect(await askedAfter({ bestAskQty: 80 })).toEqual([1, 0]);
    expect(await askedAfter({ bestAskPrice: 260 })).toEqual([1, 1]);
    expect(await askedAfter({ bestAskPrice: 0, lastTradePrice: 0 })).toEqual([undefined, 1]);
    orderEntity.commission = 1;
    void fixture.componentInstance.onClickSubmit();
    expect(orderEntity.commission).toBeUndefined();
  });

  it.each(['form', 'confirmation'] as const)('asks for the charges again when the line is back: %s', async step => {
    desk.quote('1010');
    const { orderEntity } = await open();
    await type('Quantity', '100');
    await vi.waitFor(() => {
      expect(desk.requests(TradeRequests.OrderCommision)).not.toEqual([]);
    });
    orderEntity.step = step;
    const before = desk.requests(TradeRequests.OrderCommision).length;
    desk.logins.next(Channels.Trade);
    await vi.waitFor(() => {
      expect(desk.requests(TradeRequests.OrderCommision)).toHaveLength(before + 1);
    });
  });

  it('asks anew what can be bought on margin when another order has taken some of it', async () => {
    vi.spyOn(TestBed.inject(TradeHelperService), 'isMarginEnabled').mockReturnValue(true);
    desk.quote('1010');
    await open();
    const asked = () => desk.requests(TradeRequests.MarginableBuyingPower).length;
    const before = asked();
    const summary = { securityAccountNumber: 'S1', cashAccountNumber: 'C1', currency: 'KWD', buyingPower: 500 };
    TestBed.inject(AccountSummaryDataStore).updateAccountSummaryList([summary]);
    await vi.waitFor(() => {
      expect(asked()).toBe(before + 1);
    }, 3000);
  });

  it('tells own money apart from credit, and before it is sent how much of an order is owed', async () => {
    vi.spyOn(TestBed.inject(TradeHelperService), 'isMarginEnabled').mockReturnValue(true);
    const summary = { securityAccountNumber: 'S1', cashAccountNumber: 'C1', currency: 'KWD', buyingPower: 200 };
    TestBed.inject(AccountSummaryDataStore).updateAccountSummaryList([summary]);
    desk.quote('1010');
    const { orderEntity } = await open();
    const text = () => (fixture.nativeElement as HTMLElement).textContent.replace(/\s+/g, '');
    expect(text()).toContain('BUYING_POWER200.000');
    orderEntity.marginableBuyingPower = { overNightMarginBuyingPower: 400, currency: 'KWD' };
    await type('Quantity', '1000');
    expect(text()).toContain('MRGIN_BUYING_POWER400.000OWN_MONEY200.000');
    Object.assign(orderEntity, { commission: 1, vat: 0 });
    await press(SUBMIT);
    expect(text()).toContain('TOTAL(KWD)252.000PAID_ON_CREDIT52.000');
    await press('[id^=OrderEditMode_]');
    await type('Quantity', '2000');
    expect(text()).toContain('MORE_THAN_YOU_CAN_PAY');
    Object.assign(orderEntity, { commission: 1, vat: 0 });
    await press(SUBMIT); // the brokerage decides, and nothing is promised
    expect(text()).toContain('TOTAL(KWD)503.000ORDER_ABOVE_BUYING_POWER');
  });

  it('tells before shares are bought what their account pays in its own money', async () => {
    const summary = { securityAccountNumber: 'S1', cashAccountNumber: 'C1', currency: 'USD', buyingPower: 5000 };
    TestBed.inject(AccountSummaryDataStore).updateAccountSummaryList([summary]);
    const exchangeRateList = [{ buyCurrency: 'KWD', targetCurrency: 'USD', buyRate: 3.25, sellRate: 3.3 }];
    TestBed.inject(ExchangeRateDataStore).updateStore({ data: { exchangeRateList } });
    desk.quote('1010');
    const { orderEntity } = await open();
    await type('Quantity', '1000');
    Object.assign(orderEntity, { commission: 1, vat: 0 });
    await press(SUBMIT);
    const summaryText = (fixture.nativeElement as HTMLElement).querySelector('app-order-summary')?.textContent;
    expect(summaryText?.replace(/\s+/g, '')).toContain('TOTAL(KWD)252.000TOTAL(USD)≈831.60');
  });

  it('asks for no charges before there is a portfolio to charge', async () => {
    desk.quote('1010');
    const ticket = await open();
    await type('Quantity', '100');
    const { length } = desk.requests(TradeRequests.OrderCommision);
    ticket.entry.onSelectPortfolioChange(undefined);
    ticket.charges.calculateCommission();
    expect(desk.requests(TradeRequests.OrderCommision)).toHaveLength(length);
    ticket.entry.onSelectPortfolioChange('S2');
    ticket.charges.calculateCommission();
    const asked = desk.requests(TradeRequests.OrderCommision).at(-1)?.value;
    expect(asked).toMatchObject({ securityAccountNumber: 'S2' });
  });

  it('buys at the market for an amount, in the money and not in its hundredths', async () => {
    desk.quote('1010');
    const ticket = await open();
    ticket.entry.onOrderTypeChange(OrderTypes.Market);
    ticket.entry.onSwitchToValue();
    await fixture.whenStable();
    await type('Value', '1000');
    expect(ticket.orderEntity).toMatchObject({ orderQuantity: 3984, orderVal: 999.984, orderPrice: '--' });
    ticket.charges.calculateCommission();
    expect(desk.requests(TradeRequests.OrderCommision).at(-1)?.value).toMatchObject({ orderPrice: 0.251 });
  });

  it('confirms an order at the market with the prices of that moment', async () => {
    desk.quote('1010');
    const ticket = await open();
    ticket.entry.onOrderTypeChange(OrderTypes.Market);
    await type('Quantity', '1000');
    desk.quote('1010', { bestAskPrice: 300 });
    await press(SUBMIT);
    expect(fixture.nativeElement).toHaveProperty('textContent', expect.stringContaining('≈ 300.000'));
    expect(desk.requests(TradeRequests.OrderCommision).at(-1)?.value).toMatchObject({ orderValue: 300 });
  });

  it('opens its steps beside other blocks, and only an answer ends them', async () => {
    desk.quote('1010');
    const { orderEntity } = await open('area1', { isOneStopTrading: true });
    await press(SUBMIT);
    const page = document.querySelector('.cdk-overlay-container');
    const summary = () => page?.querySelector('app-order-summary');
    await vi.waitFor(() => {
      expect(summary()).toBeTruthy();
    });
    page?.querySelector<HTMLElement>('.cdk-overlay-backdrop')?.click(); // the second half of a double click
    await fixture.whenStable();
    expect([!!summary(), orderEntity.isOrderSubmitted]).toEqual([true, true]);
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
    await vi.waitFor(() => {
      expect([!!summary(), orderEntity.isOrderSubmitted]).toEqual([false, false]);
    });
    expect(orderEntity.orderQuantity).toBe(700);
  });

  it('leads back from its last step by Escape, beside other widgets only where it has the focus', async () => {
    desk.quote('1010');
    const { orderEntity } = await open();
    await press(SUBMIT);
    const steps: string[] = [];
    for (const target of [document.body, (fixture.nativeElement as HTMLElement).querySelector('app-last-step')]) {
      target?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      steps.push(orderEntity.step);
    }
    expect(steps).toEqual(['confirmation', 'form']);
    await fixture.whenStable();
    expect(document.activeElement).toBe(field('Quantity'));
  });

  it('has no quantity for an amount while nobody names a price', async () => {
    const ticket = await open();
    ticket.entry.onOrderTypeChange(OrderTypes.Market);
    ticket.entry.onSwitchToValue();
    await fixture.whenStable();
    await type('Value', '1000');
    expect(ticket.orderEntity.orderQuantity).toBeUndefined();
  });

  it('takes an amount with its thousands parted, key by key', async () => {
    desk.quote('1010');
    const { entry, orderEntity } = await open();
    entry.onSwitchToValue();
    await fixture.whenStable();
    await type('Value', '');
    for (const key of '1,500') await type('Value', field('Value').value + key);
    expect(orderEntity.orderValNum).toBe(1500);
  });

  it.each([
    ['0', '240', 'QTY_ZERO_MSG'],
    ['1.5', '240', 'INVALID_QUANTITY'],
    ['1,5', '240', 'INVALID_QUANTITY'],
    ['0,500', '240', 'INVALID_QUANTITY'],
    ['5', '0', 'PRICE_ZERO_MSG'],
    ['5', '', 'PRICE_ZERO_MSG'],
    ['5', '239\u060c5', 'NUMBER_UNREADABLE'],
    ['5', '+240', 'NUMBER_UNREADABLE'],
  ])('names what is wrong with %s at %s and sends nothing', async (quantity, price, message) => {
    desk.quote('1010');
    const ticket = await open();
    await type('Quantity', quantity);
    await type('Price', price);
    await press(SUBMIT);
    expect(desk.messages).toEqual([message]);
    expect(ticket.orderEntity.isOrderSubmitted).toBe(false);
  });

  it('marks what is wrong only until it is right, also by itself', async () => {
    await open();
    const marks = () => (fixture.nativeElement as HTMLElement).querySelectorAll('[aria-invalid=true]').length;
    await press(SUBMIT);
    expect(marks()).toBe(2); // the prices of the symbol have not come yet
    desk.quote('1010');
    await fixture.whenStable();
    expect(marks()).toBe(0);
  });

  it('begins with the price that the customer has chosen for new orders', async () => {
    desk.setPreference(Preferences.OrderTicketBuyOrderPriceOption, 'midPrice');
    desk.quote('1010');
    expect((await open()).orderEntity.orderPrice).toBe(250.5);
  });

  it('begins with the shares or the amount that the customer buys each time', async () => {
    desk.quote('1010');
    const { OrderTicketBuyOrderQuantityOption, OrderTicketBuyOrderShares } = Preferences;
    desk.setPreference(OrderTicketBuyOrderQuantityOption, String(OrderQuantityOption.DefinedQuantity));
    desk.setPreference(OrderTicketBuyOrderShares, '40');
    expect((await open('area1')).orderEntity.orderQuantity).toBe(40);
    desk.setPreference(OrderTicketBuyOrderQuantityOption, String(OrderQuantityOption.DefinedValue));
    desk.setPreference(Preferences.OrderTicketBuyOrderValue, '100');
    desk.setPreference(Preferences.OrderTicketBuyOrderCurrency, 'USD');
    expect((await open('area2')).orderEntity.orderValNum).not.toBe(100);
    desk.setPreference(Preferences.OrderTicketBuyOrderCurrency, 'KWD');
    const { orderEntity } = await open('area3');
    expect([orderEntity.orderValNum, orderEntity.orderQuantity]).toEqual([100, 398]);
  });

  it('proposes nothing where the usual amount is in the money of another market', async () => {
    desk.setPreference(Preferences.OrderTicketBuyOrderQuantityOption, String(OrderQuantityOption.DefinedValue));
    desk.setPreference(Preferences.OrderTicketBuyOrderValue, '100');
    desk.setPreference(Preferences.OrderTicketBuyOrderCurrency, 'USD');
    desk.quote('1010');
    await open();
    expect(field('Value').value).toBe('');
    desk.quote('1010', { bestAskQty: 900 });
    await press(SUBMIT);
    expect(desk.messages).toEqual(['AMOUNT_EMPTY']);
    await press('[id^=OrderTicketOrderByQty_]');
    await type('Quantity', '100');
    await press(SUBMIT);
    await open('area2');
    expect(field('Quantity').value).toBe('');
  });

  it('orders contracts for difference by their number, also for who has just bought shares by value', async () => {
    desk.list('1011', { isCFD: true });
    desk.quote('1010');
    desk.quote('1011');
    const { entry } = await open();
    entry.onSwitchToValue();
    await press(SUBMIT);
    await open('area2');
    await choose('1011');
    expect(field('Quantity').value).toBe('700');
  });

  it('promises no total for an order on deposit, of which only charges are paid for certain', async () => {
    desk.list('1010', { isCFD: true });
    desk.quote('1010');
    const { orderEntity } = await open();
    const text = () => (fixture.nativeElement as HTMLElement).textContent.replace(/\s+/g, '');
    await press('.sell');
    await type('Quantity', '1000');
    Object.assign(orderEntity, { commission: 2, vat: 0.1, initialMargin: -25 });
    await fixture.whenStable();
    expect(text()).toContain('COMMISSION_AND_VAT2.100VALUE(KWD)250.000INIT_MARG(KWD)−25.000');
    await press(SUBMIT);
    expect(text()).toContain('VALUE250.000COMMISSION2.000VAT0.100INIT_MARG(KWD)−25.000CHARGES(KWD)2.100');
    expect(text()).toContain('SALE_OPENS_SHORT');
    expect(text()).not.toContain('TOTAL');
  });

  it('sells by value for who has turned the empty field to it first, however he sold before', async () => {
    desk.setPreference(Preferences.OrderTicketShowQtyEmpty, 'true');
    desk.quote('1010');
    await open();
    await press('.sell');
    await type('Quantity', '5');
    await press(SUBMIT);
    await open('area2');
    await press('[id^=OrderTicketOrderBy_]');
    await press('.sell');
    expect(field('Value').value).toBe('');
  });

  it('keeps the quantity that the usual amount buys, whatever is on offer', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    desk.quote('1010');
    desk.setPreference(Preferences.OrderTicketBuyOrderQuantityOption, String(OrderQuantityOption.DefinedValue));
    desk.setPreference(Preferences.OrderTicketBuyOrderValue, '100');
    desk.setPreference(Preferences.OrderTicketBuyOrderCurrency, 'KWD');
    const { entry, orderEntity } = await open();
    entry.onSwitchToQuantity();
    desk.quote('1010', { bestAskQty: 9000 });
    await vi.advanceTimersByTimeAsync(1600);
    vi.useRealTimers();
    expect(orderEntity.orderQuantity).toBe(398);
  });

  it.each([
    [OrderQuantityOption.DefinedQuantity, { orderQuantity: 100, byOrderQuantity: true }],
    [OrderQuantityOption.DefinedValue, { orderValNum: 100, byOrderQuantity: false }],
  ])(
    'begins sales like purchases where the customer wants it, and purchases again afterwards: %s',
    async (option, start) => {
      desk.quote('1010');
      desk.setPreference(Preferences.OrderTicketBuyOrderQuantityOption, String(option));
      desk.setPreference(Preferences.OrderTicketBuyOrderShares, '100');
      desk.setPreference(Preferences.OrderTicketBuyOrderValue, '100');
      desk.setPreference(Preferences.OrderTicketBuyOrderCurrency, 'KWD');
      desk.setPreference(Preferences.OrderTicketSellOrderQuantityOption, String(OrderQuantityOption.SameAsBuyRule));
      const { orderEntity } = await open();
      for (const side of ['.buy', '.sell', '.buy']) {
        await press(side);
        expect(orderEntity).toMatchObject(start);
      }
    },
  );

  it('leaves the quantity to who always types it, whatever else he changes', async () => {
    desk.setPreference(Preferences.OrderTicketShowQtyEmpty, 'true');
    const ticket = await open();
    desk.quote('1010');
    for (const typed of ['', '12']) {
      if (typed) await type('Quantity', typed);
      await press('.sell');
      ticket.entry.onSelectPortfolioChange('S2');
      await press('.buy');
      expect(field('Quantity').value).toBe(typed);
    }
  });

  it('has an order of its own in each area, and confirms that one', async () => {
    desk.quote('1010');
    const first = await open('area1');
    await type('Quantity', '55');
    const firstFixture = fixture;
    await open('area2');
    await type('Quantity', '66');
    fixture = firstFixture;
    void first.onClickSubmit(); // its element has left the page, as the second one came
    const summary = () => (fixture.nativeElement as HTMLElement).querySelector('app-order-summary')?.textContent ?? '';
    await vi.waitFor(() => {
      expect(summary()).toContain('55');
    });
    expect(summary()).not.toContain('66');
    expect(first.orderEntity.orderQuantity).toBe(55);
  });

  it('follows the header that stands above it, and no other ticket does', async () => {
    desk.quote('1010');
    const first = await open('area1');
    const second = await open('area2');
    desk.bus.notify(NotificationTypes.OnHeaderOTActionChange, { side: OrderSides.Sell });
    expect([first, second].map(({ orderEntity }) => orderEntity.side)).toEqual([OrderSides.Buy, OrderSides.Sell]);
  });

  it('leaves no order to the header of the next page', async () => {
    desk.quote('1010');
    await open();
    let listed: unknown;
    desk.bus.listen(NotificationTypes.OTActionList, list => (listed = list));
    expect(listed).not.toBeNull();
    fixture.destroy();
    expect(listed).toBeNull();
  });

  it('starts again when the rules of the markets come, but keeps what was typed', async () => {
    const users = TestBed.inject(TradeUserDataStore);
    const { exchangeConfigMap, userEntity } = users;
    const { portfolioList } = userEntity;
    userEntity.portfolioList = [];
    desk.quote('1010');
    const { orderEntity } = await open();
    await type('Quantity', '55');
    expect(orderEntity.securityAccountNumber).toBe('');
    userEntity.portfolioList = portfolioList;
    users.exchangeConfigMap = new Map(exchangeConfigMap);
    await fixture.whenStable();
    expect(orderEntity).toMatchObject({ securityAccountNumber: 'S1', orderQuantity: 55, orderPrice: 251 });
  });

  it('trades outside regular hours for who prefers that by now, and says so before the order leaves', async () => {
    const users = TestBed.inject(TradeUserDataStore);
    const sessions = ['REG', 'ALL'].map(session => ({ session }));
    const rules = new Map<string, unknown>([[TradingRuleTypes.TradingSessionDetails, sessions]]);
    Object.assign(users, { prePostSessionEnableStatus: 1, exchangeConfigMap: new Map([['GLF', rules]]) });
    desk.quote('1010');
    const isTold = async () => {
      await press(SUBMIT);
      const summary = textOf('app-order-summary');
      await press('[id^=OrderEditMode_]');
      return [summary.includes('12'), summary.includes('OUTSIDE_RTH')];
    };
    const { entry, orderEntity, steps } = await open();
    await type('Quantity', '12');
    desk.setPreference(Preferences.OrderTicketOutsideRTHOption, '1');
    await fixture.whenStable();
    expect(await isTold()).toEqual([true, true]);
    expect(orderEntity.warningMessages).toEqual([]);
    entry.onOrderTypeChange(OrderTypes.Market); // which buys at any price, and the market is not open
    steps.validateOrder();
    expect(orderEntity.warningMessages).toEqual(['OUTSIDE_RTH_TOOLTIP']);
    fixture.destroy();
    desk.setPreference(Preferences.OrderTicketOutsideRTHOption, '0');
    await open(); // with the draft of before
    expect(await isTold()).toEqual([true, false]);
  });

  it('takes half a share in Arabic digits for what it is', async () => {
    const fractions = [{ securityAccountNumber: '*', enabled: true, message: 'Parts of shares' }];
    TestBed.inject(ExchangeDataStore).getOrAddExchange('NSDQ').fractional = fractions;
    desk.list('ACME', { decimalPlaces: 2 }, 'NSDQ');
    desk.quote('ACME', { bestAskPrice: 100, bestAskQty: 10 }, 'NSDQ');
    const ticket = await open();
    await choose('ACME', { exchangeCode: 'NSDQ' });
    await type('Quantity', '\u0660\u066b\u0665');
    expect(ticket.orderEntity).toMatchObject({ orderQuantity: 0.5, isFractionalTrading: true, orderVal: 50 });
    await type('Quantity', '0.12345'); // more than the exchange counts, and than the confirmation would show
    expect(ticket.entry.validateOrder()).toEqual(['INVALID_QUANTITY']);
    ticket.entry.onSwitchToValue();
    await fixture.whenStable();
    await type('Value', '50.129');
    expect([field('Value').value, ticket.orderEntity.orderVal]).toEqual(['50.12', 50.12]);
  });

  it.each<[string, ...LiteAction[]]>([
    ['an amount', orderForAmount, ({ entry }) => (entry.onSwitchToQuantity(), entry.onOrderQuantityChange('30'))],
    [
      'a mistyped quantity',
      ({ entry }) => entry.onOrderQuantityChange('30.5'),
      ({ entry }) => entry.onOrderQuantityChange('30'),
    ],
    ['another portfolio', orderForAmount, ({ entry }) => entry.onSelectPortfolioChange('S2')],
  ])(
    'orders parts of a share for the day, and whole ones for as long as was chosen before: %s',
    async (_, ...steps) => {
      const fractional = [{ securityAccountNumber: 'S1', enabled: true, message: '' }];
      TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
      TestBed.inject(TradeUserDataStore).fractionalAgreementStatus = ConsentStatus.AgreedWithDontShowAgain;
      desk.quote('1010');
      const ticket = await open();
      ticket.entry.onTifTypeChange(TifTypes.GOOD_TILL_CANCEL);
      const told = [];
      for (const step of steps) {
        step(ticket);
        await fixture.whenStable();
        const chosen = textOf('app-order-kind app-select-field:last-child mat-select');
        await press(SUBMIT);
        told.push([chosen, /TIF_TYPE_\d+/.exec(textOf('app-order-summary'))?.[0]]);
        await press('[id^=OrderEditMode_]');
      }
      const [day, goodTillCancel] = ['TIF_TYPE_48', 'TIF_TYPE_49'];
      expect(told).toEqual([
        [day, day],
        [goodTillCancel, goodTillCancel],
      ]);
    },
  );

  it('is the page of an order to amend on phones, whatever is chosen meanwhile', async () => {
    TestBed.inject(Router).resetConfig([{ path: 'ticket', component: LiteOrderTicketComponent }]);
    const order = { exchange: 'GLF', symbol: '1011', clientOrderId: '17', side: OrderSides.Sell, orderQuantity: 20 };
    const kind = { orderType: OrderTypes.Limit, orderPrice: 91, tifType: TifTypes.DAY_ORDER };
    const given = { ...order, ...kind, isAmendOrder: true };
    TestBed.inject(DynamicRouterDataService).routeData = { childPath: 'ticket', order: given };
    const harness = await RouterTestingHarness.create();
    const { orderEntity } = await harness.navigateByUrl('/ticket', LiteOrderTicketComponent);
    await harness.fixture.whenStable();
    desk.quote('1011');
    desk.bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'GLF', symbolCode: '1010', orderSide: '1' });
    expect(orderEntity).toMatchObject({ isAmendOrder: true, symbolCode: '1011', clientOrderId: '17', ...kind });
    expect(orderEntity).toMatchObject({ side: OrderSides.Sell, orderQuantity: 20 });
  });

  it('keeps symbol, side, portfolio and quantity of an order that another screen has prepared, for that side', async () => {
    desk.quote('1010');
    const order = { exchangeCode: 'GLF', symbolCode: '1011', side: OrderSides.Sell, securityAccountNumber: 'S2' };
    const data = { order: { ...order, orderQuantity: 33 } };
    const { componentInstance } = TestBed.inject(MatDialog).open(LiteOrderTicketComponent, { data });
    await vi.waitFor(() => {
      expect(componentInstance.isSymbolAvailable()).toBe(true);
    });
    desk.quote('1011');
    const expected = { ...order, orderQuantity: 33, orderPrice: 250, isAmendOrder: false };
    expect(componentInstance.orderEntity).toMatchObject(expected);
    componentInstance.entry.onSwitchToValue();
    componentInstance.entry.onOrderSideChange(OrderSides.Buy);
    expect(componentInstance.orderEntity.orderQuantity).not.toBe(33);
    componentInstance.entry.onOrderSideChange(OrderSides.Sell);
    expect(componentInstance.orderEntity.orderQuantity).toBe(33);
  });

  it('lets take profit and stop loss of a waiting purchase be changed with it', async () => {
    desk.quote('1010');
    const order = { exchangeCode: 'GLF', symbolCode: '1010', clientOrderId: '17', side: OrderSides.Buy };
    const levels = { orderPrice: 250, isBracketOrderSelected: true, takeProfitVal: 275, stopLossVal: 240 };
    const data = { order: { ...order, ...levels, orderType: OrderTypes.Limit, isAmendOrder: true } };
    const { componentInstance } = TestBed.inject(MatDialog).open(LiteOrderTicketComponent, { data });
    const fields = () => [...document.querySelectorAll<HTMLInputElement>('app-order-levels input')];
    await expect.poll(() => fields().map(({ value }) => value)).toEqual(['275.0', '240.0']);
    for (const input of fields()) {
      input.value = '245';
      input.dispatchEvent(new Event('input'));
    }
    expect(componentInstance.orderEntity).toMatchObject({ takeProfitVal: 245, stopLossVal: 245 });
  });

  it.each([
    [OrderCategory.CONDITIONAL, true],
    [OrderCategory.NORMAL, false],
  ])('takes what protects a holding by its quantity alone: category %s', async (orderCategory, isByQuantityOnly) => {
    desk.quote('1010');
    const order = {
      exchangeCode: 'GLF',
      symbolCode: '1010',
      clientOrderId: '17',
      side: OrderSides.Sell,
      orderCategory,
    };
    const levels = { conditionType: OrderConditionType.BRACKET, stopLossVal: 238.5, orderPrice: 251 };
    const data = {
      order: { ...order, ...levels, orderQuantity: 5000, orderType: OrderTypes.Limit, isAmendOrder: true },
    };
    const { componentInstance } = TestBed.inject(MatDialog).open(LiteOrderTicketComponent, { data });
    const byValue = () => document.querySelector<HTMLButtonElement>('[id^=OrderTicketOrderBy_]');
    await expect.poll(() => byValue()?.disabled).toBe(isByQuantityOnly);
    byValue()?.click();
    expect(componentInstance.orderEntity).toMatchObject({ byOrderQuantity: isByQuantityOnly, orderQuantity: 5000 });
    expect(componentInstance.figures.value()).toBe(isByQuantityOnly ? '--' : '1,255.000');
  });

  it('gives each dialog an order of its own, which goes with it', async () => {
    desk.quote('1010');
    const dialog = TestBed.inject(MatDialog);
    const openDialog = (orderSide: OrderSides) =>
      dialog.open(LiteOrderTicketComponent, { data: { symbol: 'GLF~1011', orderSide }, hasBackdrop: false });
    const [first, second] = [openDialog(OrderSides.Buy), openDialog(OrderSides.Sell)];
    await vi.waitFor(() => {
      expect(second.componentInstance.orderEntity.symbolCode).toBe('1011');
    });
    expect(first.componentInstance.orderEntity).not.toBe(second.componentInstance.orderEntity);
    expect(first.componentInstance.orderEntity.side).toBe(OrderSides.Buy);
    expect(second.componentInstance.orderEntity.side).toBe(OrderSides.Sell);
    const { uniqueId, orderEntity } = second.componentInstance;
    second.close();
    await vi.waitFor(() => {
      expect(OrderEntityRegistry.getInstance(uniqueId)).not.toBe(orderEntity);
    });
  });
});
