import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { EMPTY } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingRequestTypes as Message } from '@protocol/trade/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { ConnectionStatus } from '@app/constants/connections';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { CLOCK } from '@app/core/platform/browser';
import { TradeRequestPopulater } from '@app/core/trade/request-populater/trade-request-populater';
import { StoreFixedIncomeProfileDataStore } from '@app/stores/market-data/profiles/store-fixed-income-profile-data-store';
import { UNSET_TEXT } from '@app/stores/market-data/quotes/unset-values';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { holdingRecord } from '@app/stores/trading/portfolio/testing';
import { OrderListReload } from '@app/stores/trading/submission/order-list-reload.service';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { UserState } from '@auth/user-state';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { FixedIncomeOrderTicketComponent } from './fixed-income-order-ticket.component';

const { Buy, Sell } = OrderSides;
const PATIENCE_MS = 5000;
const BOND = ['BOND', 'B1'] as const;
const profile = { tcl1: 4, bondName: 'Sample 4.5 % 2031', currency: 'USD', parValue: 100, minInvest: 10_000 };

describe('FixedIncomeOrderTicketComponent', () => {
  const dialogData: { exgStock?: readonly string[]; orderSide?: OrderSides; order?: object; holdingEntity?: object } =
    {};
  const mayBuy = vi.fn();
  let desk: TradingDesk;
  let fixture: ComponentFixture<FixedIncomeOrderTicketComponent>;

  const all = <T extends Element = HTMLElement>(selector: string) => [
    ...(fixture.nativeElement as HTMLElement).querySelectorAll<T>(selector),
  ];
  /** Face amount, price and yield. */
  const values = () => all<HTMLInputElement>('input[appInput]').map(({ value }) => value);

  function tell(changes: object, symbolCode = 'B1'): void {
    TestBed.inject(StoreFixedIncomeProfileDataStore).bonds.take(`BOND~${symbolCode}`, 200, bond => {
      bond.setProfile({ ...profile, minIncrement: 1000, askPercentage: 97.66, bidPercentage: 97.5, ...changes });
    });
  }

  async function open(data: object, inputs?: { readonly isOneStopTrading: true }): Promise<void> {
    Object.assign(dialogData, { exgStock: BOND, orderSide: Buy, order: undefined, holdingEntity: undefined }, data);
    fixture = await desk.open(FixedIncomeOrderTicketComponent, inputs);
    tell({});
    await vi.waitFor(() => {
      expect(values()[1]).toBeTruthy();
    }, PATIENCE_MS);
  }

  async function type(index: number, text: string): Promise<void> {
    const input = all<HTMLInputElement>('input[appInput]')[index];
    if (!input) throw new Error('The ticket has no such field');
    input.value = text;
    input.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  /** The charges are known by then. */
  async function confirm(): Promise<void> {
    all('button[type=submit]')[0]?.click();
    fixture.componentInstance.orderEntity.commission = 1;
    await fixture.whenStable();
    all('app-last-step .actions button')[1]?.click();
    await fixture.whenStable();
  }

  /** What leaves for the brokerage. */
  async function send(): Promise<object | undefined> {
    await confirm();
    await vi.waitFor(() => {
      expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    });
    const [request] = desk.requests(TradeRequests.OrderSubmit);
    return TestBed.inject(TradeRequestPopulater).populateOrder({}, request?.value ?? {});
  }

  function hold(qty: number, values: object = {}): void {
    const place = { positionId: 'P7', isin: 'XS1' };
    const holding = holdingRecord('S4', 'BOND~B1', { ...place, qty, investmentAmount: qty, ...values });
    const data = { isFullList: 1, securityAccountList: ['S4'], holdingList: [holding] };
    desk.surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.Portfolio, data);
  }

  beforeEach(() => {
    OrderEntityRegistry.clear();
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close: vi.fn(), keydownEvents: () => EMPTY } },
        { provide: MAT_DIALOG_DATA, useValue: dialogData },
        { provide: ProductPurchases, useValue: { mayBuy } },
      ],
    });
    desk = new TradingDesk();
    UserState.getInstance().fixedIncomeExchangeList = ['BOND'];
    desk.list('B1', { assetClass: AssetClassTypes.FixedIncome, tcl1: 4, isin: 'XS1' }, 'BOND');
    const users = TestBed.inject(TradeUserDataStore);
    users.userEntity.portfolioList = [
      {
        securityAccountNumber: 'S4',
        accountCategory: AccountCategory.FIXED_INCOME,
        cashAccountCurrency: 'USD',
        isTradeEnabled: 1,
        exchanges: 'BOND',
        tradeAccountList: [{ exchange: 'BOND', tradeEnabledStatus: 1 }],
      },
    ];
    const { OrderType, Tif } = TradingRuleTypes;
    const rules = new Map([
      [OrderType, [OrderTypes.Limit, OrderTypes.Market].join()],
      [Tif, [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL].join()],
    ]);
    users.exchangeConfigMap = new Map([['BOND', rules as never]]);
    TestBed.inject(WealthPortfolioDataStore); // listens from now on
  });

  afterEach(() => {
    UserState.getInstance().fixedIncomeExchangeList = [];
  });

  it('proposes the smallest piece at the market, and keeps what is typed whatever arrives', async () => {
    await open({});
    expect(values()).toEqual(['10000', '97.66', '']);
    await type(0, '25,000');
    tell({ minInvest: 50_000, askPercentage: 99 });
    tell({ minInvest: 1 }, 'B2');
    await fixture.whenStable();
    expect(values()).toEqual(['25,000', '97.66', '']);
    tell({});
    const order = { messageType: Message.FixedIncomeOrder, investmentAmount: 25_000, orderPrice: 97.66 };
    expect(await send()).toMatchObject({ ...order, portfolioID: 'S4', principal: 24_415, expireTime: null });
  });

  it('leaves with no last day that has passed since its ticket was opened', async () => {
    const now = vi.spyOn(TestBed.inject(CLOCK), 'now').mockReturnValue(new Date(2026, 5, 30, 20).getTime());
    await open({});
    const lastDay = { tifType: TifTypes.GOOD_TILL_DATE, goodTillDateExpDate: new Date(2026, 5, 30) };
    Object.assign(fixture.componentInstance.orderEntity, lastDay);
    now.mockReturnValue(new Date(2026, 6, 1, 9).getTime());
    expect(await send()).toMatchObject({ expireTime: '20260701000000' });
  });

  it('has no price while that of a typed yield is on its way', async () => {
    await open({});
    await type(2, '6');
    expect(values()[1]).toBe('');
    all('button[type=submit]')[0]?.click();
    expect(fixture.componentInstance.orderEntity.step).toBe('form');
    const asked = { bond: 'BOND~B1' as const, ytm: 6 };
    TestBed.inject(StoreFixedIncomeProfileDataStore).priceAndYield$.next({ asked, price: 91.2345, ytm: 6 });
    await fixture.whenStable();
    await type(2, '6.0'); // is no other one, and nobody would ask for its price again
    expect(values().slice(1)).toEqual(['91.23', '6.0']);
    fixture.componentInstance.orderEntity.orderType = OrderTypes.Market; // at any price, and so at any yield
    await fixture.whenStable();
    expect(values()[2]).toBe('');
  });

  it('says of a yield that can not be read how to write it', async () => {
    await open({});
    await type(2, '8\u060c8');
    all('button[type=submit]')[0]?.click();
    await fixture.whenStable();
    expect(all('app-field').map(({ textContent }) => textContent)).toContainEqual(
      expect.stringContaining('NUMBER_UNREADABLE'),
    );
  });

  it('does not offer to send as soon as the line is back what may have arrived already', async () => {
    await open({});
    desk.line.set({ status: ConnectionStatus.Disconnected, isSilent: false });
    const notes = () => all('.ticket__end [role=status]').map(({ textContent }) => textContent.trim());
    await expect.poll(notes).toEqual(['', 'ORDER_WAITS_FOR_LINE']);
    void TestBed.inject(OrderListReload).load(); // as after an order that nobody has answered
    await expect.poll(notes).toEqual(['ORDER_LIST_AWAITED', '']);
  });

  it('sells a rest that is smaller than what can be bought, and never more than there is', async () => {
    hold(5000);
    await open({ orderSide: Sell });
    expect(values()[0]).toBe('5000');
    await type(0, '6000');
    all('button[type=submit]')[0]?.click();
    expect(desk.messages).toEqual(['UNIFIED_FI_SELL_ORD_VALIDATION_ERROR']);
    await type(0, '5000');
    expect(await send()).toMatchObject({ positionId: 'P7', investmentAmount: 5000, orderPrice: 97.5, side: Sell });
  });

  it('goes on showing the face amount that is sold when the position changes after it was confirmed', async () => {
    hold(5000);
    await open({ orderSide: Sell });
    all('button[type=submit]')[0]?.click();
    await fixture.whenStable();
    hold(0); // sold from another device, or by this order before its answer
    await fixture.whenStable();
    expect(all('app-last-step .sums')[0]?.textContent).toContain('5,000');
    expect(await send()).toMatchObject({ positionId: 'P7', investmentAmount: 5000 });
  });

  it('stands there as it was sent while nobody has answered, whatever is held and offered by then', async () => {
    hold(8000);
    await open({ orderSide: Sell });
    const settled = new Promise<undefined>(() => undefined);
    vi.spyOn(TestBed.inject(OrderSubmissions), 'send').mockResolvedValue({ kind: 'unknown', settled });
    await confirm();
    hold(20_000);
    tell({ bidPercentage: 0 });
    await fixture.whenStable();
    tell({ bidPercentage: 96 });
    await fixture.whenStable();
    expect(values()).toEqual(['8000', '97.50', '']);
  });

  it('proposes for sale what no other order sells, and of a small rest only all of it', async () => {
    hold(8000, { sellPending: 3000 });
    await open({ orderSide: Sell });
    expect(values()[0]).toBe('5000');
    await type(0, '3000');
    all('button[type=submit]')[0]?.click();
    expect(desk.messages).toEqual(['BOND_REST_ONLY']);
  });

  it.each([
    [1, '60.456', 'PRICE_TOO_FINE'],
    [0, '999999999999999999999', 'NUMBER_TOO_LARGE'],
  ])('refuses in field %i a figure that would leave as another one: %s', async (index, text, expected) => {
    await open({});
    await type(index, text);
    all('button[type=submit]')[0]?.click();
    expect(desk.messages).toEqual([expected]);
  });

  it('keeps the price that is confirmed, whoever asks for that of the same yield', async () => {
    await open({});
    await type(2, '6');
    const tellPrice = (price: number) => {
      const asked = { bond: 'BOND~B1' as const, ytm: 6 };
      TestBed.inject(StoreFixedIncomeProfileDataStore).priceAndYield$.next({ asked, price, ytm: 6 });
    };
    tellPrice(91.23);
    all('button[type=submit]')[0]?.click();
    tellPrice(95);
    expect(fixture.componentInstance.orderEntity).toMatchObject({ step: 'confirmation', orderPrice: 91.23 });
  });

  it('asks for the price of a yield below zero', async () => {
    await open({});
    const ask = vi.spyOn(TestBed.inject(StoreFixedIncomeProfileDataStore).conversions, 'ask');
    await type(2, '-3');
    await vi.waitFor(() => {
      expect(ask).toHaveBeenCalledWith({ bond: 'BOND~B1', ytm: -3 });
    });
    expect(values()[2]).toBe('-3');
  });

  it('lets change of an order in the market what the exchange lets change', async () => {
    const users = TestBed.inject(TradeUserDataStore);
    const rules = new Map(users.exchangeConfigMap.get('BOND')).set(TradingRuleTypes.AmendFields, ['orderPrice']);
    users.exchangeConfigMap = new Map([['BOND', rules]]);
    const terms = { investmentAmount: 20_000, orderPrice: 90.1, orderType: OrderTypes.Limit, tifType: 1, side: Buy };
    await open({
      order: { exchangeCode: 'BOND', symbolCode: 'B1', clientOrderId: '17', isAmendOrder: true, ...terms },
    });
    expect(all<HTMLInputElement>('input[appInput]').map(({ disabled }) => disabled)).toEqual([true, false, false]);
  });

  it('goes on selling all of a position when its order is amended while it fills', async () => {
    const place = { exchangeCode: 'BOND', symbolCode: 'B1', securityAccountNumber: 'S4', positionId: 'P7' };
    const record = { exchange: 'BOND', symbol: 'B1', clientOrderId: '17', orderCategory: OrderCategory.FIXED_INCOME };
    const amount = { investmentAmount: 10_000, orderQuantity: 10_000 };
    const order = {
      ...place,
      ...record,
      ...amount,
      side: Sell,
      orderPrice: 97,
      orderType: OrderTypes.Limit,
      tifType: 1,
    };
    hold(10_000, { sellPending: 10_000 });
    await open({ order: { ...order, isAmendOrder: true } });
    const orderDetail = { ...order, orderStatus: OrderStatus.PARTIALLY_FILLED, filledQty: 4000 };
    TestBed.inject(OrderListDataStore).updateOrder({ orderDetail });
    hold(6000, { sellPending: 6000 });
    await type(0, '3000');
    all('button[type=submit]')[0]?.click();
    expect(desk.messages).toEqual(['QTY_BELOW_FILLED']);
    await type(0, '10000');
    all('button[type=submit]')[0]?.click();
    await fixture.whenStable();
    expect(all('app-last-step .sums')[0]?.textContent).toMatch(/FILLED_QTY\s*4,000\s*OPEN_QTY\s*6,000/);
  });

  it('sells in one-stop trading what stands in the fields, not what it would propose for a sale', async () => {
    hold(5000);
    await open({}, { isOneStopTrading: true });
    expect(values()).toEqual(['10000', '97.66', '']);
    all('button[type=submit]')[1]?.click();
    await fixture.whenStable();
    expect(values()).toEqual(['10000', '97.66', '']);
    expect(desk.messages).toEqual(['UNIFIED_FI_SELL_ORD_VALIDATION_ERROR']);
  });

  it('asks about the risk once for each purchase, and only for one that could leave', async () => {
    document.elementFromPoint = () => null; // nothing is laid out here
    mayBuy.mockResolvedValue({ warningMode: false, storeNarration: '3|2|yes' });
    await open({}, { isOneStopTrading: true });
    const press = async (amount: string) => {
      await type(0, amount);
      all('button[type=submit]')[0]?.click();
      await fixture.whenStable();
      const { step } = fixture.componentInstance.orderEntity;
      fixture.componentInstance.orderEntity.step = 'form';
      return [step, mayBuy.mock.calls.length];
    };
    expect(await press('1')).toEqual(['form', 0]);
    expect(await press('20000')).toEqual(['confirmation', 1]);
    expect(await press('30000')).toEqual(['confirmation', 1]);
  });

  it('begins the next order in one-stop trading with a type and a validity too', async () => {
    await open({}, { isOneStopTrading: true });
    const { orderEntity, outletId: invokedOutletId } = fixture.componentInstance;
    orderEntity.clearEntity(); // it has left
    const type = OrderTicketCommunicationType.OrderSubmit;
    desk.bus.notify(NotificationTypes.OrderTicketCommunication, { type, invokedOutletId, exgSym: BOND });
    await fixture.whenStable();
    expect(orderEntity).toMatchObject({ orderType: OrderTypes.Limit, tifType: TifTypes.DAY_ORDER });
  });

  it('asks for the limits of large amounts as soon as the bond is known, and once', async () => {
    UserState.getInstance().fixedIncomeExchangeList = [];
    const limits = () => desk.requests(TradeRequests.FixedIncomeCutoffValue).map(({ values: sent }) => sent.slice(1));
    desk.list('B1', { assetClass: AssetClassTypes.FixedIncome, tcl1: 4, isin: UNSET_TEXT }, 'BOND');
    await open({});
    expect(limits()).toEqual([]);
    desk.list('B1', { assetClass: AssetClassTypes.FixedIncome, tcl1: 4, isin: 'XS1' }, 'BOND');
    await vi.waitFor(() => {
      expect(limits()).toEqual([['BOND', 'XS1']]);
    });
  });

  it('sells no other position than the one that was chosen, also once that is gone', async () => {
    hold(5000, { positionId: 'P8' });
    const holdingEntity = { securityAccountNumber: 'S4', positionId: 'P7' };
    await open({ orderSide: Sell, holdingEntity });
    expect([
      all('[role=status]')
        .map(({ textContent }) => textContent)
        .join(),
      values()[0],
    ]).toEqual([expect.stringContaining('BOND_POSITION_GONE'), '']);
  });

  it('sells what was typed from the position that stood there, and no other one once that is gone', async () => {
    hold(8000);
    await open({ orderSide: Sell });
    await type(0, '5000');
    hold(5000, { positionId: 'P8' });
    await expect.poll(() => all('[role=status]').map(({ textContent }) => textContent)).toContain('BOND_POSITION_GONE');
  });

  it('sells from no other position than the one that stood there once the portfolio was chosen', async () => {
    const { userEntity } = TestBed.inject(TradeUserDataStore);
    userEntity.portfolioList = userEntity.portfolioList.flatMap(own => [{ ...own, securityAccountNumber: 'S5' }, own]);
    hold(9000, { securityAccountNumber: 'S5', positionId: 'P1' });
    hold(8000);
    await open({ orderSide: Sell });
    await type(0, '5000');
    all('mat-select')[2]?.click();
    await fixture.whenStable();
    [...document.querySelectorAll<HTMLElement>('mat-option')].at(-1)?.click();
    await fixture.whenStable();
    hold(5000, { positionId: 'P8' });
    await expect.poll(() => all('[role=status]').map(({ textContent }) => textContent)).toContain('BOND_POSITION_GONE');
  });

  it('does not wait for the sale of a position that is listed although nothing is left of it', async () => {
    hold(0);
    await open({ orderSide: Sell });
    expect(all('[role=status]').map(({ textContent }) => textContent)).toContain('NO_BOND_POSITION');
  });

  it.each(['investmentAmount', 'orderVal'])('begins an amendment with the terms of its order: %s', async amount => {
    const terms = { [amount]: 20_000, orderPrice: 90.1, orderType: OrderTypes.Limit, tifType: 1 };
    const order = { exchangeCode: 'BOND', symbolCode: 'B1', clientOrderId: '17', isAmendOrder: true, side: Buy };
    await open({ order: { ...order, ...terms, securityAccountNumber: 'S4' } });
    expect(values().slice(0, 2)).toEqual(['20000', '90.10']);
    await type(1, '91');
    const amended = { messageType: Message.AmendFixedIncomeOrder, orgClientOrderId: '17', tifType: 1 };
    expect(await send()).toMatchObject({ ...amended, investmentAmount: 20_000, orderPrice: 91 });
  });
});
