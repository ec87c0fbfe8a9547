import { OrderStatus } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { OrderSubmission, internalError, isAnswerTo } from './order-submission';
import { TradeResponse, isResponse } from './trade-response';

const submission: OrderSubmission = { clientRequestId: 'r2', knownOrderIds: new Set(['17']) };
const order = { exchangeCode: 'GLF', symbolCode: '1010', submission };
const amendment = { ...order, submission: { ...submission, changedOrderId: '17' } };

function status(orderDetail: object | undefined, clientRequestId?: string): TradeResponse {
  const header = { messageGroup: TradeMetaGroups.Trading, messageType: OrderResponseTypes.NormalOrder };
  const data = orderDetail && { orderDetail: { exchange: 'GLF', symbol: '1010', ...orderDetail } };
  return new TradeResponse({ header: { ...header, clientRequestId }, data: data ?? {} });
}

describe('The answer to an order', () => {
  it.each([
    ['with the id of the request', order, status({ clientOrderId: '18' }, 'r2'), true],
    ['not with that of an older one', order, status({ clientOrderId: '18' }, 'r1'), false],
    ['not news of an order that was there before', order, status({ clientOrderId: '17' }), false],
    ['an order that is new', order, status({ clientOrderId: '18' }), true],
    ['for an amendment the order itself', amendment, status({ clientOrderId: '17' }), true],
    ['or what replaces it', amendment, status({ clientOrderId: '19', orgClientOrderId: '17' }), true],
    ['but no other new order', amendment, status({ clientOrderId: '18' }), false],
    ['not in another symbol', order, status({ symbol: '1020' }), false],
    ['under another symbol with the id of the request', order, status({ symbol: '1020' }, 'r2'), true],
    ['not without order', order, status(undefined, 'r2'), false],
    [
      'unless it is a refusal',
      order,
      new TradeResponse({ header: { clientRequestId: 'r2', errorCode: 9 }, data: {} }),
      true,
    ],
    [
      'by its status alone',
      order,
      new TradeResponse({ header: { clientRequestId: 'r2', responseStatus: 0 }, data: {} }),
      true,
    ],
    ['by ISIN or by symbol', order, status({ isin: 'XS1' }), true],
    ['by ISIN too', { ...order, symbolCode: 'XS1' }, status({ isin: 'XS1' }), true],
    [
      'under its draft and exchange for a built portfolio',
      { ...order, exchangeCode: 'ROVO', symbolCode: '4711' },
      status({ exchange: 'ROVO', symbol: '4711.ROVO', clientOrderId: '18' }),
      true,
    ],
    ['an error of the client', order, internalError('GLF', '1010', 'r2'), true],
    ['also one that names no request', order, internalError('GLF', '1010'), true],
    ['not the error of another order', order, internalError('GLF', '1010', 'r1'), false],
  ])('is %s', (_case, sent, response, expected) => {
    expect(isAnswerTo(sent, response)).toBe(expected);
  });

  it('has no status when the order never left', () => {
    const { header, data } = internalError('GLF', '1010', 'r2');
    expect(header.messageType).toBe(2000);
    expect((data['orderDetail'] as { orderStatus?: OrderStatus }).orderStatus).toBeUndefined();
  });

  it('is known by its group and its type', () => {
    const languageSaved = new TradeResponse({ header: { messageGroup: 15, messageType: 116 }, data: {} });
    expect(isResponse(languageSaved, TradeMetaGroups.Authentication, 116)).toBe(false);
    expect(isResponse(languageSaved, TradeMetaGroups.AdminService, 116)).toBe(true);
  });
});
