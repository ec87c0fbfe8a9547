import { TradeRequestStatus } from '@protocol/codes/cash';
import { BrokerageFixture, SHARE } from '../testing/brokerage-fixture';

const WRONG_PARAMETERS = { refused: true, errorCode: 9 };

describe('accounts', () => {
  let brokerage: BrokerageFixture;

  beforeEach(() => {
    brokerage = new BrokerageFixture();
  });

  function buyAndSell(): void {
    brokerage.prices.offer(SHARE, 'asks', [250, 1000]);
    brokerage.buy();
    brokerage.wait();
    brokerage.prices.offer(SHARE, 'bids', [250, 1000]);
    brokerage.buy({ side: '2' });
    brokerage.wait();
  }

  it('keep ledgers that sum to their balances', () => {
    brokerage.prices.offer(SHARE, 'asks', [250, 333], [250.5, 5000]);
    brokerage.buy({ orderPrice: 251 });
    brokerage.wait();
    brokerage.prices.offer(SHARE, 'bids', [249.5, 5000]);
    brokerage.buy({ side: '2', orderQuantity: 700, orderPrice: 249.5 });
    brokerage.accounts.transfer('1', { fromCashAccount: 'C1', toCashAccount: 'C2', amount: 12.345 });
    brokerage.accounts.books.payDividend(SHARE, 5, '2025-06-01');
    brokerage.wait();
    for (const account of ['C1', 'C2']) {
      const entries = brokerage.accounts.ledger(account);
      const total = entries.reduce((sum, entry) => sum + entry.amount, 0);
      expect(entries.at(-1)?.balance).toBe(total);
      expect(brokerage.accounts.books.data().cash[account]?.balance).toBe(total);
    }
  });

  it('hold the proceeds of a sale back from withdrawals for two trading days', () => {
    buyAndSell();
    expect(brokerage.cash()).toMatchObject({
      balance: 999,
      unrealizedSales: 249.5,
      cashForWithdraw: 749.5,
      buyingPower: 999,
    });
    // The fourth of June is a Wednesday; the exchange rests on Friday and Saturday.
    brokerage.wait(3 * 86_400_000);
    expect(brokerage.cash()).toMatchObject({ unrealizedSales: 249.5 });
    brokerage.wait(86_400_000);
    expect(brokerage.cash()).toMatchObject({ unrealizedSales: 0, cashForWithdraw: 999 });
  });

  it('move a transfer in both accounts or in none', () => {
    const transfer = (amount: number, toCashAccount = 'C2') =>
      brokerage.accounts.transfer('1', { fromCashAccount: 'C1', toCashAccount, amount });
    expect(transfer(100)).toMatchObject({ refused: false, value: { status: TradeRequestStatus.APPROVED } });
    expect([brokerage.cash('S1')['balance'], brokerage.cash('S2')['balance']]).toEqual([900, 20_325]);
    expect(transfer(901)).toMatchObject({ refused: true, reason: 'Not enough cash for this transfer' });
    expect(transfer(-5)).toMatchObject({ refused: true });
    expect(transfer(0.0001)).toMatchObject({ refused: true });
    expect(transfer(10, 'C9')).toMatchObject(WRONG_PARAMETERS);
    expect([brokerage.cash('S1')['balance'], brokerage.cash('S2')['balance']]).toEqual([900, 20_325]);
  });

  it('move unsettled sales only where the customer may, and leave them unsettled', () => {
    buyAndSell();
    const transfer = () =>
      brokerage.accounts.transfer('1', { fromCashAccount: 'C1', toCashAccount: 'C2', amount: 849.5 });
    expect(transfer()).toMatchObject({ refused: true });
    brokerage.accounts.changeSettings('1', { alowPendingSales: 1 });
    expect(transfer()).toMatchObject({ refused: false });
    // 100 of the 249.5 dinars from the sale went along, at 3.25 dollars each.
    expect(brokerage.cash('S1')).toMatchObject({ balance: 149.5, unrealizedSales: 149.5, cashForWithdraw: 0 });
    expect(brokerage.cash('S2')).toMatchObject({ unrealizedSales: 325, cashForWithdraw: 22_435.88 });
  });

  it('block a withdrawal until the back office approves it', () => {
    brokerage.accounts.requestWithdrawal('1', { cashAccount: 'C1', amount: 400 });
    expect(brokerage.cash()).toMatchObject({ balance: 1000, blockAmount: 400 });
    brokerage.wait(20_000);
    expect(brokerage.cash()).toMatchObject({ balance: 600, blockAmount: 0 });
    expect(brokerage.accounts.requestWithdrawal('1', { cashAccount: 'C1', amount: 601 })).toMatchObject({
      refused: true,
    });
  });

  it('let a large deposit wait for a decision, which only comes once', () => {
    const outcome = brokerage.accounts.requestDeposit('1', { cashAccount: 'C1', amount: 10_001 });
    const requestId = outcome.refused ? '' : String(outcome.value['requestId']);
    brokerage.wait(60_000);
    expect(brokerage.cash()).toMatchObject({ balance: 1000 });
    expect(brokerage.accounts.cancelRequest('2', requestId)).toMatchObject(WRONG_PARAMETERS);
    brokerage.accounts.approve(requestId, TradeRequestStatus.APPROVED);
    expect(brokerage.accounts.approve(requestId, TradeRequestStatus.APPROVED)).toMatchObject({ refused: true });
    expect(brokerage.cash()).toMatchObject({ balance: 11_001 });
    expect(brokerage.accounts.requestHistory('1')).toMatchObject([{ requestId, status: TradeRequestStatus.APPROVED }]);
  });

  it('tell of changed holdings and cash after the answer, a closed position with quantity 0', () => {
    const told: unknown[] = [];
    brokerage.accounts.on('holdings', ({ holdings }) => told.push(holdings.map(record => record['qty'])));
    brokerage.prices.offer(SHARE, 'asks', [250, 1000]);
    brokerage.buy();
    expect(told).toEqual([]);
    brokerage.wait();
    brokerage.prices.offer(SHARE, 'bids', [250, 1000]);
    brokerage.buy({ side: '2' });
    brokerage.wait();
    expect(told.at(-1)).toEqual([0]);
  });

  it('call for margin, then close the positions', () => {
    const notices: string[] = [];
    brokerage.accounts.on('notice', ({ kind }) => notices.push(kind));
    brokerage.prices.offer('STCFD~XAU', 'asks', [2000, 50]);
    const data = {
      securityAccountNumber: 'S2',
      exchangeCode: 'STCFD',
      symbolCode: 'XAU',
      orderQuantity: 9,
      orderPrice: 2000,
    };
    brokerage.buy(data);
    brokerage.wait();
    brokerage.prices.trade('STCFD~XAU', 1860);
    brokerage.wait(10_000);
    expect(notices).toEqual(['marginCall']);
    brokerage.prices.offer('STCFD~XAU', 'bids', [1810, 50]);
    brokerage.prices.trade('STCFD~XAU', 1810);
    brokerage.wait(10_000);
    expect(notices).toEqual(['marginCall', 'positionsClosed']);
    expect(brokerage.holding('STCFD~XAU', 'S2')).toBeUndefined();
  });
});
