import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { Entitlements } from '@protocol/codes/accounts';
import { ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { OrderSides, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { LiteOrderTicketComponent } from './lite-order-ticket.component';

const PLACE = { widgetId: 'liteOrderTicket', outletId: 'area1' };
const LISTED = { exchange: 'GLF', symbol: '1010', side: '1', orderQuantity: 20, orderStatus: '0', clientOrderId: '18' };

describe('A ticket whose order nobody has answered', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    UserState.getInstance().enableFaceLift = true;
    OrderEntityRegistry.clear();
    desk = new TradingDesk();
    desk.list('1010');
    vi.useFakeTimers({ shouldAdvanceTime: true });
  });

  afterEach(() => {
    UserState.getInstance().enableFaceLift = false;
    vi.useRealTimers();
  });

  const typeQuantity = ({ entry }: LiteOrderTicketComponent) => {
    entry.onOrderQuantityChange('20');
  };
  const typeAmount = ({ entry }: LiteOrderTicketComponent) => {
    entry.onOrderTypeChange(OrderTypes.Market);
    entry.onSwitchToValue();
    entry.onOrderAmountChange('500');
  };
  const typeBracket = ({ entry }: LiteOrderTicketComponent) => {
    const { userEntity } = TestBed.inject(TradeUserDataStore);
    userEntity.entitlementArray = [Entitlements.BRACKET_ORDERS];
    Object.assign(userEntity, { agreedToStopLossTakeProfit: 1, takeProfitLimit: 10, stopLossLimit: 5 });
    entry.onOrderTypeChange(OrderTypes.Market);
    entry.onOrderQuantityChange('20');
    entry.change(() => {
      entry.conditions.setBracket(true);
    });
  };
  const typeLastDay = (ticket: LiteOrderTicketComponent) => {
    vi.setSystemTime(new Date().setHours(23, 59, 55));
    TestBed.inject(TradeUserDataStore).userEntity.entitlementArray = [Entitlements.CONDITIONAL_ORDERS];
    typeQuantity(ticket);
    ticket.entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
    ticket.entry.conditions.onConditionValueChange('240');
    ticket.entry.conditions.onConditionDateChange(new Date());
  };

  /** Its price is the proposed one; the market moves on while the answer is awaited. */
  async function sendInVain(type = typeQuantity) {
    desk.quote('1010');
    const fixture = await desk.open(LiteOrderTicketComponent, PLACE);
    const ticket = fixture.componentInstance;
    type(ticket);
    const submit = async () => {
      void ticket.onClickSubmit();
      await vi.advanceTimersByTimeAsync(50);
      @Component({ template: '' })
      class StepComponent {
        readonly lastStep = new LastStep(() => ticket.orderEntity, {
          outletId: () => PLACE.outletId,
          submitted: step => {
            ticket.onStepSubmitted(step);
          },
        });
      }
      void (await desk.open(StepComponent)).componentInstance.lastStep.submit();
    };
    await submit();
    await vi.advanceTimersByTimeAsync(10_010);
    desk.quote('1010', { bestAskPrice: 252 });
    await vi.advanceTimersByTimeAsync(1600);
    return { fixture, ticket, submit };
  }

  async function list(orderList: readonly object[]): Promise<void> {
    desk.answer(desk.requests(TradeRequests.OrderListV3).at(-1), { orderList });
    await vi.advanceTimersByTimeAsync(100);
  }

  it('begins the next one once it is found, though the market has moved', async () => {
    const { ticket } = await sendInVain();
    await list([LISTED]);
    expect(ticket.orderEntity.orderQuantity).not.toBe(20);
  });

  it('is no draft for who leaves the page to look for it', async () => {
    const { fixture } = await sendInVain();
    fixture.destroy();
    await list([LISTED]);
    const { orderEntity } = (await desk.open(LiteOrderTicketComponent, PLACE)).componentInstance;
    expect(orderEntity.orderQuantity).not.toBe(20);
  });

  it.each([1, 2])('gives its proposed price to no other order, sent in vain %s times', async times => {
    vi.spyOn(TestBed.inject(DialogRenderService), 'ask').mockResolvedValue(true);
    const { ticket, submit } = await sendInVain();
    await list([]);
    if (times > 1) {
      await submit();
      await vi.advanceTimersByTimeAsync(10_010);
      await list([]);
    }
    expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(times);
    desk.quote('1010', { bestAskPrice: 270, bestBidPrice: 269 });
    await vi.advanceTimersByTimeAsync(1600);
    expect(ticket.orderEntity.orderPrice).toBe(251);
    ticket.entry.onOrderQuantityChange('30');
    expect(ticket.orderEntity.orderPrice).toBe(270);
    ticket.entry.onOrderSideChange(OrderSides.Sell);
    expect(ticket.orderEntity.orderPrice).toBe(269);
  });

  it('keeps it the same while it is looked at as an amount, until another amount is typed', async () => {
    const { ticket } = await sendInVain();
    ticket.entry.onSwitchToValue();
    expect(ticket.orderEntity).toMatchObject({ orderQuantity: 20, orderPrice: 251 });
    ticket.entry.onOrderAmountChange('2.52');
    expect(ticket.orderEntity).toMatchObject({ orderQuantity: 10, orderPrice: 252 });
  });

  it('keeps the price of the order that it amends', async () => {
    const terms = { side: OrderSides.Buy, orderType: OrderTypes.Limit, orderQuantity: 20, orderPrice: 240 };
    const amended = { ...terms, exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1' };
    const data = { order: { ...amended, clientOrderId: '17', isAmendOrder: true } };
    desk.quote('1010');
    const { componentInstance: ticket } = TestBed.inject(MatDialog).open(LiteOrderTicketComponent, { data });
    await vi.advanceTimersByTimeAsync(50);
    ticket.entry.keepShown(() => false);
    ticket.entry.onOrderQuantityChange('30');
    expect(ticket.orderEntity).toMatchObject({ orderQuantity: 30, orderPrice: 240 });
  });

  it('trades in the hours in which it was confirmed, whatever its customer prefers since', async () => {
    const rules = new Map([[TradingRuleTypes.TradingSessionDetails, [{ session: 'REG' }, { session: 'ALL' }]]]);
    TestBed.inject(TradeUserDataStore).exchangeConfigMap = new Map([['GLF', rules]]);
    const { ticket } = await sendInVain();
    await list([]);
    desk.setPreference(Preferences.OrderTicketOutsideRTHOption, '1');
    await vi.advanceTimersByTimeAsync(100);
    expect(ticket.orderEntity.isOutsideRTH).toBe(false);
  });

  it('is the only one that is no draft', async () => {
    const { fixture, ticket } = await sendInVain();
    ticket.entry.onOrderQuantityChange('12');
    fixture.destroy();
    const { orderEntity } = (await desk.open(LiteOrderTicketComponent, PLACE)).componentInstance;
    expect(orderEntity.orderQuantity).toBe(12);
  });

  const typeCondition = (ticket: LiteOrderTicketComponent) => {
    TestBed.inject(TradeUserDataStore).userEntity.entitlementArray = [Entitlements.CONDITIONAL_ORDERS];
    typeQuantity(ticket);
    ticket.entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
    ticket.entry.conditions.onConditionValueChange('240');
  };
  const typeAmountAtPrice = ({ entry }: LiteOrderTicketComponent) => {
    const fractional = [{ securityAccountNumber: '*', enabled: true }];
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
    entry.onSwitchToValue();
    entry.onOrderAmountChange('500');
  };

  it.each([
    ['with a condition', typeCondition, { orderQuantity: 20, condOrderValue: 240 }],
    ['for an amount in parts of a share', typeAmountAtPrice, { orderValNum: 500, orderQuantity: 1992.0318 }],
  ])('stays as it was confirmed, %s, also for who comes back to its page', async (_, type, terms) => {
    const { fixture } = await sendInVain(type);
    await list([]);
    fixture.destroy();
    const { componentInstance: ticket } = await desk.open(LiteOrderTicketComponent, PLACE);
    expect(ticket.orderEntity).toMatchObject({ orderPrice: 251, ...terms });
  });

  it.each([
    ['by its quantity', typeQuantity],
    ['at the market for an amount', typeAmount],
    ['at the market with a bracket', typeBracket],
    ['waiting until a day that has ended since', typeLastDay],
  ])('sends no second one unasked when the first, %s, arrives late', async (_, type) => {
    const { submit } = await sendInVain(type);
    await list([]);
    desk.reportOrder({ ...LISTED, orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
    await submit();
    await vi.advanceTimersByTimeAsync(100);
    expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
  });
});
