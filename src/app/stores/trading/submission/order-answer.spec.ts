import { OrderSides, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { OrderSubmission, internalError } from '@app/core/trade/order-submission';
import { TradeResponse } from '@app/core/trade/trade-response';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { SentOrder } from './listed-order';
import { isAnswerTo } from './order-answer';

const { CANCELLED, FILLED, PARTIALLY_FILLED, PENDING_NEW, QUEUED, REJECTED } = OrderStatus;
const refused = { responseStatus: 0 };

function sent(values: object = {}, changedOrderId?: string): SentOrder {
  const submission: OrderSubmission = { clientRequestId: 'r2', changedOrderId, knownOrderIds: new Set(['17']) };
  const terms = { exchangeCode: 'GLF', symbolCode: '1010', side: OrderSides.Buy, orderQuantity: 500 };
  return Object.assign(new OrderTicketEntity({ ...terms, ...values }), { submission });
}

const order = sent();
const cancellation = sent({ isCancelOrder: true }, '17');
const change = { isAmendOrder: true, orderSubmissionType: OrderSubmissionType.AmendOrder };
const amendment = sent(change, '17');

/** Of a brokerage that leaves an amended order its number. */
const standing = { clientOrderId: '17', orderStatus: PARTIALLY_FILLED };
const terms = { orderQuantity: 500, orderPrice: 245, orderType: OrderTypes.Limit };
const amendedInPlace = Object.assign(sent({ ...terms, ...change }, '17'), {
  former: new OrderTicketEntity({ ...terms, orderQuantity: 600, orderPrice: 250 }),
});

/** Without an id it names no request, as news do. */
function status(values: object | undefined, header: TradeResponse['header'] = {}): TradeResponse {
  const orderDetail = { exchange: 'GLF', symbol: '1010', clientOrderId: '18', orderStatus: PENDING_NEW, ...values };
  return new TradeResponse({ header, data: values ? { orderDetail } : {} });
}

describe('What answers an order', () => {
  it.each([
    ['what names its request', order, status({ symbol: '1020' }, { clientRequestId: 'r2' }), true],
    ['not what names another one', order, status({}, { clientRequestId: 'r1' }), false],
    ['an order that is new', order, status({ orderQuantity: 500 }), true],
    ['not one that was there before', order, status({ clientOrderId: '17' }), false],
    ['not one that answers for another request', order, status({ clientOrderId: '19' }), false],
    ['not one that another device has sent', order, status({ orderQuantity: 600 }), false],
    ['nor its refusal', order, status({ orderQuantity: 600, orderStatus: REJECTED }), false],
    ['not one in another symbol', order, status({ symbol: '1020' }), false],
    ['its refusal without an order', order, status(undefined, { ...refused, clientRequestId: 'r2' }), true],
    ['nothing else without an order', order, status(undefined, { clientRequestId: 'r2' }), false],
    ['nor an order without a state', order, status({ orderStatus: undefined }, { clientRequestId: 'r2' }), false],
    ['that it never left', order, internalError('GLF', '1010', 'r2'), true],
    ['not that another one never left', order, internalError('GLF', '1010', 'r1'), false],
    [
      'a cancelled order for its cancellation',
      cancellation,
      status({ clientOrderId: '17', orderStatus: CANCELLED }),
      true,
    ],
    ['what replaces it for its amendment', amendment, status({ clientOrderId: '19', orgClientOrderId: '17' }), true],
    ['but no other new order', amendment, status({}), false],
    [
      'the order itself once it shows what was changed',
      amendedInPlace,
      status({ ...standing, orderQuantity: 500 }),
      true,
    ],
    [
      'but not with a part of that',
      amendedInPlace,
      status({ ...standing, orderQuantity: 500, orderPrice: 250 }),
      false,
    ],
  ])('is %s', (_case, asked, response, expected) => {
    expect(isAnswerTo(asked, response, ({ clientOrderId }) => clientOrderId === '19' && asked === order)).toBe(
      expected,
    );
  });

  it.each([QUEUED, PARTIALLY_FILLED, FILLED])('is for a change no news of the order as it stands: %s', orderStatus => {
    const news = status({ clientOrderId: '17', orderStatus });
    const refusal = status({ clientOrderId: '17', orderStatus }, refused);
    for (const asked of [cancellation, amendment]) {
      expect([news, refusal].map(response => isAnswerTo(asked, response, () => false))).toEqual([false, true]);
    }
  });
});
