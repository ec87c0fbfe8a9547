/*
 * Checks the dialog that sets up a recurring payment: the tests type into its form, agree, and
 * answer the request it sends by hand. open() builds the dialog for a share and a customer whose
 * portfolios can trade on its exchange. The tests then drive onCreatePayment() and judge by two
 * things, the requests that reached the desk and the calls of the shared close spy.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { AdminServiceResponseTypes } from '@protocol/trade/response-types';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { CashCustomer } from '../form/testing';
import { RecurringPaymentCreationComponent } from './recurring-payment-creation.component';

describe('RecurringPaymentCreationComponent', () => {
  let customer: CashCustomer;
  const close = vi.fn();

  async function open(): Promise<RecurringPaymentCreationComponent> {
    // The spy is shared by the tests and by both rounds of the loop below, so calls from before
    // have to be forgotten or the counts would add up.
    close.mockClear();
    const data = { exchangeSymbol: ['NSDQ', 'ACME'], isCommonStock: true };
    // Has to come before the first TestBed.inject(), because a testing module can't be configured
    // any more once something has been injected from it.
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close } },
        { provide: MAT_DIALOG_DATA, useValue: data },
      ],
    });
    customer = new CashCustomer();
    customer.userEntity.portfolioList = customer.userEntity.portfolioList.map(portfolio => ({
      ...portfolio,
      isTradeEnabled: 1,
      tradeAccountList: [{ exchange: 'NSDQ', tradeEnabledStatus: 1 }],
    }));
    // The dialog's data names the share without its currency; the USD expected in the request is
    // set here.
    TestBed.inject(ExchangeDataStore).getOrAddStock(['NSDQ', 'ACME']).setReferenceData({ currency: 'USD' });
    return (await customer.desk.open(RecurringPaymentCreationComponent)).componentInstance;
  }

  const creations = () => customer.desk.requests(TradeRequests.RecurringPaymentCreation);

  it('pays from the portfolio in the currency of the share, once it is agreed to', async () => {
    const form = await open();
    form.form.type('50');
    await form.onCreatePayment();
    expect([creations().length, form.form.errorOf('consent')]).toEqual([0, 'RECURRING_AGREEMENT_MISSING']);
    form.agree(true);
    // Not awaited yet: the call waits for an answer, which the test itself gives further down.
    const done = form.onCreatePayment();
    await vi.waitUntil(() => creations().length === 1);
    expect(creations()[0]?.value).toMatchObject({ portfolioID: 'S2', amount: 50, currency: 'USD', frequency: 1 });
    customer.desk.answer(creations()[0], {}, { responseStatus: 1 });
    await done;
    expect(close).toHaveBeenCalledOnce();
  });

  it('is done with a late answer as with any other, unless another payment is being typed', async () => {
    // The first round leaves the form alone and expects one close; the second types 70 after the
    // wait and expects none.
    for (const typedSince of [undefined, '70']) {
      const form = await open();
      vi.useFakeTimers();
      form.form.type('50');
      form.agree(true);
      const done = form.onCreatePayment();
      // Ten seconds without an answer are enough for the call to finish, so the answer below
      // arrives when nobody awaits it any more.
      await vi.advanceTimersByTimeAsync(10_000);
      await done;
      if (typedSince) form.form.type(typedSince);
      customer.desk.answer(creations()[0], {}, { responseStatus: 1 });
      // Moves no time, but lets the promise callbacks that the answer has set off run before the
      // spy is read.
      await vi.advanceTimersByTimeAsync(0);
      expect(close).toHaveBeenCalledTimes(typedSince ? 0 : 1);
      vi.useRealTimers();
      // The next round configures the module again, which needs a fresh one.
      TestBed.resetTestingModule();
    }
  });

  it('stays as it was typed when it is refused', async () => {
    const form = await open();
    form.form.type('50');
    form.agree(true);
    const done = form.onCreatePayment();
    await vi.waitUntil(() => creations().length === 1);
    customer.desk.answer(creations()[0], { status: 0 });
    await done;
    expect([form.form.amount(), close.mock.calls.length]).toEqual([50, 0]);
  });

  it('refuses a second one for the same product from the same portfolio', async () => {
    const form = await open();
    // Same exchange, symbol and portfolio as the payment that the form would create, which is what
    // makes it a second one.
    const payment = { recurringPaymentId: '1', exchange: 'NSDQ', symbol: 'ACME', portfolio: 'S2' };
    const { GetRecurringPaymentExists } = AdminServiceResponseTypes;
    customer.desk.surroundings.answers.receive(TradeMetaGroups.AdminService, GetRecurringPaymentExists, {
      recurringPaymentList: [payment],
    });
    form.form.type('50');
    form.agree(true);
    await form.onCreatePayment();
    expect([creations().length, form.form.errorOf('account')]).toEqual([0, 'RECURRING_PAYMENT_AVAILABLE_MSG']);
  });
});
