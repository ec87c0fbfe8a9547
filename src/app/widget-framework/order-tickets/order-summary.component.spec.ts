import { TestBed } from '@angular/core/testing';
import { Entitlements } from '@protocol/codes/accounts';
import { ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderTypes, TifTypes } from '@protocol/codes/orders';
import { setFields } from '@app/core/live/set-fields';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderRules } from '@app/stores/trading/tickets/order-rules.service';
import { submissionOf } from '@app/stores/trading/tickets/submission-kinds';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OrderSummaryComponent } from './order-summary.component';

const waiting = {
  exchangeCode: 'GLF',
  symbolCode: '1010',
  orderType: OrderTypes.Limit,
  tifType: TifTypes.GOOD_TILL_DATE,
  goodTillDateExpDate: new Date(2030, 5, 30),
  conditionType: OrderConditionType.ADVANCED,
  condOrderField: ConditionalOrderFields.Last,
  condOrderExpDate: new Date(2030, 11, 31),
};

describe('The summary of an order', () => {
  it.each([
    [0, 'TOTAL'],
    [25, 'CHARGES'],
  ])('promises a total for metals if they are paid in full: a margin of %d', async (initialMargin, expected) => {
    const desk = new TradingDesk();
    desk.list('1010');
    const order = new OrderTicketEntity({ ...waiting, isSpotOrder: true, commission: 1, initialMargin });
    const { nativeElement } = await desk.open(OrderSummaryComponent, { order });
    expect((nativeElement as HTMLElement).querySelector('[apptotal], .total')?.textContent).toContain(expected);
  });

  it.each<[string, Partial<OrderTicketEntity>, string | undefined]>([
    ['the day of its condition', {}, '31-12-2030'],
    ['its own day where the condition names none', { condOrderExpDate: null }, '30-06-2030'],
    ['the day to which it is amended', { isAmendOrder: true }, '30-06-2030'],
    ['none once it is amended to the day', { isAmendOrder: true, tifType: TifTypes.DAY_ORDER }, undefined],
  ])('tells the last day that leaves: %s', async (_, changes, expected) => {
    const desk = new TradingDesk();
    desk.list('1010');
    TestBed.inject(TradeUserDataStore).userEntity.entitlementArray = [Entitlements.CONDITIONAL_ORDERS];
    const order = TestBed.inject(OrderRules).asSent(new OrderTicketEntity({ ...waiting, ...changes }));
    setFields(order, submissionOf(order));
    const { nativeElement } = await desk.open(OrderSummaryComponent, { order });
    expect(/EXPIRE_TIME\s*([\d-]+)/.exec((nativeElement as HTMLElement).textContent)?.[1]).toBe(expected);
    expect(order.toMessage()?.expireTime ?? undefined).toBe(
      expected && `${expected.split('-').toReversed().join('')}000000`,
    );
  });
});
