/*
 * Tests the partner directly against the accounts of a fixture, without HTTP. Every test starts
 * with a fresh pair, holding 500 dinars at the partner and 1000 at the brokerage, and moves time
 * with brokerage.wait. The money helper gives both balances and the blocked amount together, so
 * one expectation shows where the money is and that none was lost or doubled.
 */
import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { BrokerageFixture } from '../testing/brokerage-fixture';
import { Partner } from './partner';
import type { PartnerTransfer } from './partner-transfer';

const MINUTE_MS = 60_000;

describe('the payment partner', () => {
  let brokerage: BrokerageFixture;
  let partner: Partner;

  beforeEach(() => {
    brokerage = new BrokerageFixture();
    // Nothing is saved in these tests, so the notice of a change goes nowhere.
    partner = new Partner(brokerage.clock, brokerage.accounts, { changed: () => undefined });
  });

  /** Dinars here and there. */
  const money = () => [partner.money('1').balance / 1000, brokerage.cash()['balance'], brokerage.cash()['blockAmount']];
  const states = (transfer?: PartnerTransfer) => [transfer?.pravoState, transfer?.omsState];

  // Stops halfway on purpose: the partner has had its 3 seconds to take the money, but nobody has
  // claimed it for a portfolio yet.
  function deposit(amount: number): PartnerTransfer {
    const transfer = partner.start('collection', '1', `wd-${amount}`, amount);
    if (!transfer) throw new Error('Nothing began');
    partner.decide(transfer, 'confirm');
    brokerage.wait(3000);
    return transfer;
  }

  // The request id serves as the reference of the disbursement. A refused withdrawal gives an
  // empty one, for which the partner starts nothing.
  function withdraw(amount: number): string {
    const asked = { cashAccount: 'C1', amount, paymentMethod: PaymentMethod.Partner };
    const outcome = brokerage.accounts.requestWithdrawal('1', asked);
    return outcome.refused ? '' : String(outcome.value['requestId']);
  }

  const request = () => brokerage.accounts.requestHistory('1')[0];

  it('has a deposit credited once, when somebody asks about it for an account in its money', () => {
    const transfer = deposit(25);
    expect([states(transfer), money()]).toEqual([
      ['succeeded', 'created'],
      [475, 1000, 0],
    ]);
    // A claim for this portfolio is ignored and does not use up the deposit, which S1 can still
    // claim below.
    partner.claim(transfer, 'S2');
    brokerage.wait(3000);
    expect(money()).toEqual([475, 1000, 0]);
    // Only the first round finds the deposit unclaimed. If each one counted, the brokerage would
    // hold 1075 instead of 1025.
    for (let times = 0; times < 3; times++) {
      partner.claim(transfer, 'S1');
      brokerage.wait(3000);
    }
    expect([states(transfer), money()]).toEqual([
      ['succeeded', 'succeeded'],
      [475, 1025, 0],
    ]);
    // The reference alone identifies the transfer for this customer; the new amount of 99 is not
    // looked at.
    expect(partner.start('collection', '1', 'wd-25', 99)).toBe(transfer);
  });

  // 13 fails at the partner before any money moves, and 501 is more than the 500 there. 14 is
  // taken first and fails at the brokerage, so the partner's side stays succeeded while the money
  // goes back.
  it.each([
    [13, ['failed', 'failed']],
    [14, ['succeeded', 'failed']],
    [501, ['failed', 'failed']],
  ])('gives a deposit of %i back that fails', (amount, expected) => {
    const transfer = deposit(amount);
    partner.claim(transfer, 'S1');
    brokerage.wait(3000);
    expect([states(transfer), money()]).toEqual([expected, [500, 1000, 0]]);
  });

  it('gives a deposit back that nobody asks about for ten minutes', () => {
    const transfer = deposit(25);
    brokerage.wait(10 * MINUTE_MS);
    // The claim comes too late: the deposit has expired and its 25 are back, so nothing may be
    // credited any more.
    partner.claim(transfer, 'S1');
    expect([states(transfer), money()]).toEqual([
      ['expired', 'failed'],
      [500, 1000, 0],
    ]);
  });

  it('lets a deposit expire that nobody confirms for ten minutes', () => {
    const transfer = partner.start('collection', '1', 'wd-25', 25);
    brokerage.wait(10 * MINUTE_MS);
    // Confirming after the expiry must not revive the transfer, even with time enough to collect.
    if (transfer) partner.decide(transfer, 'confirm');
    brokerage.wait(3000);
    expect([states(transfer), money()]).toEqual([
      ['expired', 'failed'],
      [500, 1000, 0],
    ]);
  });

  it('pays a withdrawal out once, for whoever asked for it, and nobody can stop it then', () => {
    const reference = withdraw(25);
    // The payout must match the request in amount and customer. Both refusals leave the request
    // open for the right call that follows.
    expect(partner.start('disbursement', '1', reference, 26)).toBeUndefined();
    expect(partner.start('disbursement', '2', reference, 25)).toBeUndefined();
    const transfer = partner.start('disbursement', '1', reference, 25);
    expect(brokerage.accounts.cancelRequest('1', reference)).toMatchObject({ refused: true });
    // Starting again returns the running transfer rather than a second payout, so the balances
    // below move by 25 once.
    expect(partner.start('disbursement', '1', reference, 25)).toBe(transfer);
    brokerage.wait(10 * MINUTE_MS);
    expect([states(transfer), money()]).toEqual([
      ['succeeded', 'succeeded'],
      [525, 975, 0],
    ]);
  });

  it.each([13, 14])('leaves a withdrawal of %i that fails with the brokerage', amount => {
    const transfer = partner.start('disbursement', '1', withdraw(amount), amount);
    brokerage.wait(3000);
    expect([states(transfer), money()]).toEqual([
      ['failed', 'failed'],
      [500, 1000, 0],
    ]);
    expect(request()).toMatchObject({ status: TradeRequestStatus.REJECTED });
  });

  it('lets a withdrawal go that it was never asked to pay out, and goes on after a restart', () => {
    withdraw(25);
    // The partner was never asked to start, so here the brokerage itself rejects the request and
    // frees the blocked amount.
    brokerage.wait(5 * MINUTE_MS);
    expect([request()?.['status'], money()]).toEqual([TradeRequestStatus.REJECTED, [500, 1000, 0]]);
    partner.start('disbursement', '1', withdraw(30), 30);
    const next = new Partner(brokerage.clock, brokerage.accounts, { changed: () => undefined });
    // The snapshot is taken while the payout is still processing. Timers are not part of it, so
    // restore has to set the next step going again.
    next.restore(partner.snapshot());
    partner = next;
    brokerage.wait(3000);
    expect(request()).toMatchObject({ status: TradeRequestStatus.APPROVED });
  });
});
