/*
 * Tests the dialog for partner transfers with a partner that writes down what he is asked and a
 * brokerage whose answers the tests give by hand. Each test begins with open, directly or through
 * withdraw, which resets the recorded calls and the transfer under way. The withdrawal tests then
 * call answer, which needs the request that withdraw has sent, and look at whether a payout was
 * recorded.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { Preferences } from '@app/core/preferences/preferences';
import { CashCustomer } from '../form/testing';
import { PravoTradeKind } from './partner-transfer';
import { PravoApiService } from './pravo-api.service';
import { PravoTradeComponent } from './pravo-trade.component';

/**
 * What the partner must receive in both directions; the customer number is the preference that
 * open sets.
 */
const ORDER = { customerId: 'cus-9', amount: 25.125, portfolio: 'S1' };

describe('PravoTradeComponent', () => {
  let customer: CashCustomer;
  /** What the partner is asked for. */
  let calls: unknown[][];
  // Created once for all the tests, so open has to reset it.
  const underWay = signal<PravoTradeKind | undefined>(undefined);

  async function open(): Promise<PravoTradeComponent> {
    calls = [];
    underWay.set(undefined);
    // push returns the new length, which void discards: the promise resolves with undefined.
    const note =
      (name: string) =>
      (...values: unknown[]) =>
        Promise.resolve(void calls.push([name, ...values]));
    const partner = {
      // The first call makes the list one long, and 1 > 1 is false: not begun. The second gives 2
      // > 1, so that transfer counts as begun.
      collect: (order: unknown) => Promise.resolve(calls.push(['collect', order]) > 1),
      payOut: note('payOut'),
      followStoredTransfers: () => undefined,
      isUnderWay: (kind: PravoTradeKind) => underWay() === kind,
      statusOf: () => undefined,
    };
    // Must come before the component is opened, or it would get the real service.
    TestBed.configureTestingModule({ providers: [{ provide: PravoApiService, useValue: partner }] });
    customer = new CashCustomer();
    customer.userEntity.institutionalData = { currency: 'KWD' };
    customer.desk.setPreference(Preferences.PravoCustomerId, 'cus-9');
    return (await customer.desk.open(PravoTradeComponent)).componentInstance;
  }

  // The timeout lets waiting promise callbacks run first, so a payout that follows the answer is
  // already recorded.
  const answer = async (data: object) => {
    customer.desk.answer(customer.desk.requests(TradeRequests.Withdraw)[0], { ...data });
    await new Promise(resolve => setTimeout(resolve));
  };

  async function withdraw(): Promise<void> {
    const window = await open();
    window.onTransactionSelected('Withdraw');
    window.form.type('25.125');
    // Two clicks without waiting in between; the list of requests below must still hold exactly
    // one.
    void window.onSubmitClick();
    void window.onSubmitClick();
    // The date depends on the day of the run, so its eight digits are checked and not its value.
    const day = expect.stringMatching(/^\d{8}$/);
    expect(await customer.sent(TradeRequests.Withdraw)).toEqual([
      {
        userId: '700123',
        paymentMethod: '3',
        portfolioID: 'S1',
        currency: 'KWD',
        amount: 25.125,
        withdrawType: '',
        bankCode: '',
        bankAccountNumber: '',
        withdrawDate: day,
      },
    ]);
    // The brokerage has not answered yet, so the partner must not have been asked.
    expect(calls).toEqual([]);
  }

  it('offers the money that the partner knows, and leads a deposit to his page', async () => {
    const window = await open();
    expect(window.portfolioList().map(({ value }) => value)).toEqual(['S1']);
    for (const amount of ['0', '1,50']) {
      window.form.type(amount);
      await window.onSubmitClick();
    }
    expect(customer.desk.messages).toEqual(['PRAVO_DEPOSIT_AMT_VALIDATION 0', 'NUMBER_UNREADABLE']);
    window.form.type('25.125');
    await window.onSubmitClick();
    // The partner did not begin, so the amount is still in the form.
    expect([calls, window.form.amount()]).toEqual([[['collect', ORDER]], 25.125]);
    await window.onSubmitClick();
    // The second try began, and the form is empty again.
    expect([calls.length, window.form.amount()]).toEqual([2, undefined]);
  });

  it('stays with the chosen portfolio when the list comes anew', async () => {
    const window = await open();
    const [first] = customer.userEntity.portfolioList;
    // Makes new objects with the same numbers, so the choice can't survive by identity.
    const loadList = () => {
      customer.userEntity.portfolioList = ['S1', 'S3'].map(securityAccountNumber => ({
        ...first,
        securityAccountNumber,
      }));
    };
    loadList();
    window.selectedPortfolio.set('S3');
    loadList();
    expect(window.selectedPortfolio()).toBe('S3');
  });

  it('has a withdrawal paid out when the brokerage has accepted it', async () => {
    await withdraw();
    await answer({ status: 1, paymentMethod: '3', referenceId: 'R7' });
    expect(calls).toEqual([['payOut', ORDER, 'R7']]);
  });

  it.each([0, 2, -1])('has none paid out that the brokerage answers with %s', async status => {
    await withdraw();
    await answer({ status, paymentMethod: '3', referenceId: 'R7' });
    expect(calls).toEqual([]);
  });

  it('begins nothing while a transfer of the same direction is under way, also from another window', async () => {
    const window = await open();
    window.form.type('5');
    // The partner's Withdraw is the customer's Deposit, the direction in which the window opens.
    underWay.set(PravoTradeKind.Withdraw);
    await window.onSubmitClick();
    expect(calls).toEqual([]);
    // The other direction stays free while a deposit runs.
    window.onTransactionSelected('Withdraw');
    expect(window.isDisabled()).toBe(false);
  });
});
