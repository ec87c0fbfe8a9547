import { OrderStatus } from '@protocol/codes/orders';
import { internalError } from '@app/core/trade/order-submission';
import { outcomeOf } from './order-outcome';

const { QUEUED, REJECTED } = OrderStatus;
const order = (orderStatus?: OrderStatus, responseText?: string) => ({ orderDetail: { orderStatus, responseText } });
const refusal = { errorCode: 9, rejectReason: 'Too late' };

describe('The outcome of an order', () => {
  it.each([
    ['accepted by its status', {}, order(QUEUED), { kind: 'accepted' }],
    ['refused by its status', {}, order(REJECTED, 'No cash'), { kind: 'refused', reason: 'No cash' }],
    ['refused without a reason', {}, order(REJECTED), { kind: 'refused', reason: REJECTED }],
    ['refused without an order', refusal, {}, { kind: 'refused', reason: 'Too late' }],
    ['refused by its header alone', { responseStatus: 0 }, order(), { kind: 'refused', reason: '' }],
    ['there already, as who repeats it reads', refusal, order(QUEUED), { kind: 'accepted' }],
    ['not known without a status', {}, order(), { kind: 'notSent', reason: undefined }],
  ])('is %s', (_, header, data, outcome) => {
    expect(outcomeOf({ header, data })).toEqual(outcome);
  });

  it.each([
    ['a good answer', { responseStatus: 1 }, { kind: 'accepted' }],
    ['a status in the place of the error code', { errorCode: 1 }, { kind: 'accepted' }],
    ['an error code', refusal, { kind: 'refused', reason: 'Too late' }],
    ['a failed status', { responseStatus: -1 }, { kind: 'refused', reason: '' }],
  ])('is that of a change, told with the order as it stands, by %s', (_, header, outcome) => {
    expect(outcomeOf({ header, data: order(QUEUED) }, true)).toEqual(outcome);
  });

  it('is no refusal where it never left', () => {
    expect(outcomeOf(internalError('GLF', '1010', 'r1', 'No line'), true)).toEqual({
      kind: 'notSent',
      reason: 'No line',
    });
  });
});
