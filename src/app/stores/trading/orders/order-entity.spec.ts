import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { OrderTicketMode, OrderTicketType } from '@app/constants/order-tickets';
import { HoldingEntity } from '../holdings/holding-entity';
import { OrderEntity } from './order-entity';
import { OrderTicketEntity } from './order-ticket-entity';

const { Buy, BuyToCover, Sell } = OrderSides;
const { CoveredCall, LongStraddle, LongStrangle } = OptionStrategyType;

describe('OrderEntity', () => {
  it.each([
    { order: { side: Buy, orderVal: 1000, commission: 2, vat: 0.1, stampDuty: 1, fixedBlockLimit: 50 }, net: 1053.1 },
    { order: { side: BuyToCover, orderVal: 0, commission: 2, fixedBlockLimit: 50 }, net: 2 },
    { order: { side: Sell, orderVal: 1000, commission: '2.5', vat: 'n/a', fixedBlockLimit: 50 }, net: 997.5 },
    { order: { side: Sell, orderVal: 0.3, commission: 0.1 }, net: 0.2 },
  ])('adds the charges to a purchase and takes them off a sale: $order', ({ order, net }) => {
    expect(new OrderEntity(order).netOrdVal).toBe(net);
  });

  it.each([
    { uniqueStrategyID: 'S1', optionStrategy: LongStraddle, side: Sell, name: 'SELL S1' },
    { uniqueStrategyID: 'S1', optionStrategy: LongStrangle, side: BuyToCover, name: 'BUY S1' },
    { uniqueStrategyID: 'S1', optionStrategy: CoveredCall, side: Sell, name: undefined },
    { uniqueStrategyID: 'NONE', optionStrategy: LongStraddle, side: Sell, name: '17' },
    { side: Sell, name: '17' },
  ])('names the strategy $uniqueStrategyID of kind $optionStrategy "$name", also in a copy', ({ name, ...record }) => {
    const order = new OrderEntity({ clientOrderId: '17', ...record });
    expect([order.uniqueStrategyID, new OrderEntity(order).uniqueStrategyID]).toEqual([name, name]);
  });
});

describe('OrderTicketEntity', () => {
  it('is made from a record, but looks for a holding of its own', () => {
    const holdingEntity = new HoldingEntity();
    const ticket = new OrderTicketEntity({ symbolCode: 'ACME', tradeSession: 'PRE', holdingEntity });
    expect(ticket).toMatchObject({ symbolCode: 'ACME', tradeSession: 'PRE', byOrderQuantity: true, side: undefined });
    expect(ticket.holdingEntity).toBeInstanceOf(HoldingEntity);
    expect(ticket.holdingEntity).not.toBe(holdingEntity);
  });

  it('forgets the order, not whose ticket it is, when it is cleared', () => {
    const kept = {
      orderTicketType: OrderTicketType.popUpOrderTicket,
      orderOperationModes: OrderTicketMode.amendOrderMode,
      isEquityOrder: true,
      positionId: 'P7',
    };
    const ticket = new OrderTicketEntity({
      ...kept,
      clientOrderId: '17',
      side: Buy,
      tradeSession: 'PRE',
      tradeSessionRawValue: 'ALL',
      tradeSessionList: [{ id: 'PRE', value: 'Early' }],
      bracketStopLoss: 4,
      bookKeeperCode: 'K1',
      isCFDOrder: true,
      step: 'confirmation',
      lotSize: 100,
      decimalPlaces: 4,
    });
    ticket.clearEntity();
    expect(ticket).toMatchObject({
      ...kept,
      clientOrderId: '',
      side: OrderSides.Default,
      orderType: null,
      orderQuantity: 0,
      tradeSession: 'REG',
      tradeSessionRawValue: undefined,
      tradeSessionList: null,
      bracketStopLoss: undefined,
      bookKeeperCode: undefined,
      isCFDOrder: false,
      isConfirmationMode: false,
      lotSize: 1,
      decimalPlaces: 2,
      formatedTrailValue: '--',
    });
  });
});
