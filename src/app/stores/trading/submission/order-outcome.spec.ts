import { OrderStatus } from '@protocol/codes/orders';
import { internalError } from '@app/core/trade/order-submission';
import { outcomeOf } from './order-outcome';

const { QUEUED, REJECTED } = OrderStatus;
const order = (orderStatus?: OrderStatus, responseText?: string) => ({ orderDetail: { orderStatus, responseText } });
const refusal = { errorCode: 9, rejectReason: 'Too late' };

describe('The outcome of an order', () => {
  it.each([
    ['accepted by its state', {}, order(QUEUED), { kind: 'accepted' }],
    ['accepted by a status in the place of the error code', { errorCode: 1 }, order(QUEUED), { kind: 'accepted' }],
    ['refused by its state', {}, order(REJECTED, 'No cash'), { kind: 'refused', reason: 'No cash' }],
    ['refused without a reason', {}, order(REJECTED), { kind: 'refused', reason: '' }],
    ['refused without an order', refusal, {}, { kind: 'refused', reason: 'Too late' }],
    ['refused by an error code, whatever its state', refusal, order(QUEUED), { kind: 'refused', reason: 'Too late' }],
    ['refused by a failed status', { responseStatus: -1 }, order(QUEUED), { kind: 'refused', reason: '' }],
  ])('is %s', (_, header, data, outcome) => {
    expect(outcomeOf({ header, data })).toEqual(outcome);
  });

  it.each([
    ['there already', order(QUEUED), { kind: 'accepted' }],
    ['refused', order(), { kind: 'refused', reason: 'Too late' }],
  ])('is that of the first one where its repetition is refused: %s', (_, data, outcome) => {
    expect(outcomeOf({ header: refusal, data }, true)).toEqual(outcome);
  });

  it('is no refusal where it never left', () => {
    expect(outcomeOf(internalError('GLF', '1010', 'r1', 'No line'))).toEqual({ kind: 'notSent', reason: 'No line' });
  });
});
