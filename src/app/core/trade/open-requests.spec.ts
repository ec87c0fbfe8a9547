import { TestBed } from '@angular/core/testing';
import { OrderStatus } from '@protocol/codes/orders';
import { OpenRequests } from './open-requests';
import { TradeResponse } from './trade-response';

const idOf = (requests: OpenRequests, header: object) =>
  requests.identify(new TradeResponse({ header, data: {} })).header.clientRequestId;

describe('OpenRequests', () => {
  it('gives answers without an id to the oldest request of their group and type', () => {
    const requests = TestBed.inject(OpenRequests);
    for (const clientRequestId of ['a', 'b']) requests.note({ messageGroup: 5, messageType: 1, clientRequestId });
    const answer = { messageGroup: 5, messageType: 101 };
    expect([idOf(requests, { messageGroup: 4, messageType: 101 }), idOf(requests, answer)]).toEqual([undefined, 'a']);
    const withdrawals = ['c', 'd'].map(clientRequestId => ({ messageGroup: 4, messageType: 2, clientRequestId }));
    for (const request of withdrawals) requests.note(request);
    expect(idOf(requests, { messageGroup: 4, messageType: 102 })).toBeUndefined(); // money is no matter of luck
    expect(idOf(requests, { ...answer, clientRequestId: 'b' })).toBe('b');
    expect(idOf(requests, answer)).toBeUndefined();
    requests.clear(); // another back end may repeat none
    requests.note({ messageGroup: 5, messageType: 1, clientRequestId: 'e' });
    expect(idOf(requests, answer)).toBe('e');
  });

  it('gives a refusal that names no order to the only order that waits, whatever others have ids', () => {
    const requests = TestBed.inject(OpenRequests);
    const refusal = { messageGroup: 1, messageType: 146, responseStatus: 0 };
    idOf(requests, { messageGroup: 5, messageType: 1, clientRequestId: 'a' });
    for (const clientRequestId of ['b', 'c']) requests.note({ messageGroup: 1, messageType: 46, clientRequestId });
    expect(idOf(requests, refusal)).toBeUndefined();
    requests.forget('b');
    expect([idOf(requests, { ...refusal, responseStatus: 1 }), idOf(requests, refusal)]).toEqual([undefined, 'c']);
    const amendment = { exchangeCode: 'GLF', symbolCode: '1010', orgClientOrderId: '7' };
    requests.note({ messageGroup: 1, messageType: 2, clientRequestId: 'd', ...amendment });
    const [other, own] = ['1020', '1010'].map(symbol => {
      const orderDetail = { symbol, orderStatus: OrderStatus.REJECTED }; // without a number
      const rejected = new TradeResponse({ header: { messageGroup: 1, messageType: 101 }, data: { orderDetail } });
      return requests.identify(rejected).header.clientRequestId;
    });
    expect([other, own]).toEqual([undefined, 'd']);
  });
});
