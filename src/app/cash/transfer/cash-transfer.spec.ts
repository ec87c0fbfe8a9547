/*
 * Opens the transfer form on a make-believe customer and plays the brokerage by hand: each request
 * waits at the desk until a test answers it. The usual path is to open the form, choose the other
 * account, tell the rate, type an amount, press the button for the preview and then submit. What
 * is checked is mainly what leaves: how many requests, with which fields, and whether the preview
 * stands or closes after the answer. The table at the end needs no form, as it tries the naming of
 * transfer types on plain values.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { CashTransferDeclarationType, CashTransferType } from '@protocol/codes/cash';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { CustomInquiryResponseTypes } from '@protocol/trade/response-types';
import { CashCustomer } from '../form/testing';
import { CashTransferConfigResolver } from './cash-transfer-config.resolver';
import { CashTransferComponent } from './cash-transfer.component';
import { transferTypeOf } from './transfer-declaration';

const {
  CashTransfer,
  CashTransferRate,
  GenerateOTP,
  GetCashTransferConfigurations,
  RequestHistory,
  RestrictedCurrencyList,
} = TradeRequests;
/**
 * A timer fires only after the promises already resolved have run their followers, so one wait
 * lets an answer travel through the awaiting code before anything is expected of it.
 */
const settle = () => new Promise(resolve => setTimeout(resolve));

/**
 * A configuration that makes the customer declare: approval is required, but only between two
 * currencies, and status 1 means that a code is sent and has to be typed. With an empty
 * configuration no declaration is enabled.
 */
const declared = {
  purposeOfTransfer: ['Savings'],
  clientApprovalRequired: 1,
  declarationType: CashTransferDeclarationType.CrossCurrency,
  otpRequiredStatus: 1,
};

describe('CashTransferComponent', () => {
  let customer: CashCustomer;
  let fixture: ComponentFixture<CashTransferComponent>;
  let transfer: CashTransferComponent;

  // Null while no such button is drawn, which is why the tests read its state with a question
  // mark.
  const button = () => (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('button[type=submit]');

  // Brings the form to where a customer can use it. The configuration is asked for before the
  // component exists, and both it and the list of restricted currencies are answered before the
  // wait at the end, so a test starts with nothing of these outstanding.
  async function open(configuration: TradeRecord = {}, rights: object = {}, dollarAccount = 'C2'): Promise<void> {
    customer = new CashCustomer({ dollarAccount });
    const { desk, userEntity } = customer;
    // The institution counts in KWD, so C1 is the local side and the dollar account the global
    // one. The rights come last and would win over the fields before them.
    Object.assign(userEntity, { institutionalData: { currency: 'KWD' } }, rights);
    TestBed.inject(CashTransferConfigResolver).resolve();
    fixture = await desk.open(CashTransferComponent);
    transfer = fixture.componentInstance;
    const { InstitutionConfigurations } = CustomInquiryResponseTypes;
    desk.surroundings.answers.receive(TradeMetaGroups.CustomInquiry, InstitutionConfigurations, configuration);
    desk.answer(desk.requests(GetCashTransferConfigurations)[0], configuration);
    desk.answer(desk.requests(RestrictedCurrencyList)[0], { restrictedCurrencyList: ['SAR'] });
    await settle();
  }

  // Call it after an account in another currency has been chosen. The rate is requested by an
  // effect, so the form must come to rest first or there is no request to answer. The newest
  // request is taken because a change of the pair asks again, and the second rest lets the button
  // follow the rate.
  async function tellRate(conversionRate: number): Promise<void> {
    await fixture.whenStable();
    customer.desk.answer(customer.desk.requests(CashTransferRate).at(-1), { conversionRate });
    await settle();
    await fixture.whenStable();
  }

  it('sends once what was confirmed, whatever the form says by then', async () => {
    await open();
    transfer.onToAccountChange('C2');
    await tellRate(3.25);
    transfer.form.type('100');
    // The rate multiplies what is typed: 100 at 3.25 arrives as 325.
    expect([transfer.transferringAmount(), transfer.netBalance()]).toEqual([325, 725]);
    transfer.onSubmitClick();
    // Both the account and the amount change behind the preview, yet the request below must still
    // carry C1, C2 and 100. Of the two submissions that follow, only one may leave.
    transfer.onFromAccountChange('C2');
    transfer.form.type('7');
    void transfer.submitCashTransfer();
    void transfer.submitCashTransfer();
    expect(await customer.sent(CashTransfer)).toEqual([
      {
        userId: '700123',
        fromCashAccount: 'C1',
        toCashAccount: 'C2',
        amount: 100,
        fromSecurityAccount: 'S1',
        toSecurityAccount: 'S2',
      },
    ]);
    // The preview stays while the brokerage is silent and closes only upon the accepting answer,
    // which also brings the reference.
    expect(transfer.isPreviewMode()).toBe(true);
    customer.desk.answer(customer.desk.requests(CashTransfer)[0], { status: 1, referenceId: 'R9' });
    await settle();
    expect([transfer.isPreviewMode(), transfer.form.reference()]).toEqual([false, 'R9']);
  });

  it('finds the account that another page names, also where the one in another currency has its number', async () => {
    // Both accounts now bear the number C1, so the number alone can't tell them apart and the
    // currency after the tilde has to decide.
    await open({}, {}, 'C1');
    transfer.onToAccountChange('C1~USD');
    expect(transfer.toAccount()?.cashAccountCurrency).toBe('USD');
    transfer.onFromAccountChange('C1~USD');
    transfer.onToAccountChange('C1~KWD');
    expect(transfer.toAccount()?.cashAccountCurrency).toBe('KWD');
  });

  it('names the portfolio of the other account, also while nobody has told what is in it', async () => {
    await open();
    // Shares its number with the account that pays and differs by currency. A search by number
    // alone could come back with the portfolio of the wrong one instead of S3.
    const euros = { securityAccountNumber: 'S3', cashAccountNumber: 'C1', cashAccountCurrency: 'EUR' };
    customer.userEntity.portfolioList = [...customer.userEntity.portfolioList, euros];
    transfer.onToAccountChange('C1~EUR');
    await tellRate(3);
    transfer.form.type('100');
    transfer.onSubmitClick();
    expect(transfer.transfer()?.toSecurityAccount).toBe('S3');
  });

  it('moves nothing between two currencies before their rate is known', async () => {
    await open();
    transfer.form.type('100');
    transfer.onToAccountChange('C2');
    await fixture.whenStable();
    // The amount is typed already, so the missing rate is what keeps the button off.
    expect([transfer.currencyRate(), button()?.disabled]).toEqual([undefined, true]);
    await tellRate(3.25);
    expect(button()?.disabled).toBe(false);
  });

  it('has a declared transfer proved by one code, which can be typed again', async () => {
    await open(declared);
    // Going back and forth must leave nothing behind: the end has to be the same as after choosing
    // C2 once.
    for (const account of ['C2', 'C1', 'C2']) transfer.onToAccountChange(account);
    await tellRate(3.25);
    transfer.form.type('100');
    transfer.onSubmitClick();
    // Without consent the press is refused before any code is asked for, so the customer isn't
    // sent one in vain.
    expect([customer.desk.messages, customer.desk.requests(GenerateOTP)]).toEqual([['AGREE_TO_TRANSFER'], []]);
    transfer.declaration.tncChecked.set(true);
    transfer.declaration.transactionAuthorized.set(true);
    transfer.onSubmitClick();
    customer.desk.answer(customer.desk.requests(GenerateOTP)[0], { otpId: 'O1' });
    await settle();
    // The first code is refused with status 0. The second attempt must carry the new pin under the
    // same otpId, without another code being generated.
    for (const pinNumber of ['1', '2']) {
      transfer.code.form.setValue({ pinNumber });
      void transfer.submitCashTransfer();
      // Nobody has chosen a purpose, so the first of the configured list counts, and KWD to USD
      // makes the type LocalToGlobal.
      const declaration = { transferPurpose: 'Savings', transferType: CashTransferType.LocalToGlobal };
      expect((await customer.sent(CashTransfer)).at(-1)).toMatchObject({ ...declaration, otpId: 'O1', pinNumber });
      customer.desk.answer(customer.desk.requests(CashTransfer).at(-1), { status: 0 }, { responseStatus: 0 });
      await settle();
    }
    expect([customer.desk.requests(GenerateOTP).length, transfer.isPreviewMode()]).toEqual([1, true]);
    transfer.leavePreview();
    expect(transfer.declaration.isAgreed()).toBe(false);
  });

  it('takes the second of two taps for no answer to what was held back upon the first', async () => {
    await open();
    transfer.onToAccountChange('C2');
    await tellRate(3.25);
    transfer.form.type('100');
    transfer.onSubmitClick();
    await customer.sent(CashTransfer); // the list of former requests is there
    // Clicks the last button of the real window instead of calling the method, so that what guards
    // the button against a double tap takes part too.
    const tap = () =>
      document.querySelector<HTMLElement>('app-transfer-confirmation .dialog__actions > :last-child')?.click();
    tap();
    await settle();
    const requestList = [{ requestId: 'R7', amount: 100 }]; // from another device
    // Has the same amount of 100 as the waiting transfer, which is why that is held back with a
    // message instead of sent.
    customer.desk.answer(customer.desk.requests(RequestHistory).at(-1), { requestList });
    await expect.poll(() => customer.desk.messages.at(-1)).toContain('MONEY_SENT_ELSEWHERE');
    await fixture.whenStable();
    tap();
    expect(await customer.sent(CashTransfer)).toEqual([]);
    expect(transfer.isPreviewMode()).toBe(true);
  });

  // The rows turn on a balance of 500 and the three decimals of KWD: the whole balance may leave,
  // 500.001 is fine enough but too much, and 1.0005 has a fourth decimal.
  it.each([
    ['500', undefined],
    ['', 'AMOUNT_EMPTY'],
    ['500.001', 'CASH_TRANSFER_INVALID_AMOUNT'],
    ['1.0005', 'AMOUNT_TOO_FINE'],
  ])('lets %s of 500 leave, or says why not: %s', async (amount, message) => {
    await open();
    transfer.onToAccountChange('C2');
    await tellRate(3.25);
    transfer.form.type(amount);
    transfer.onSubmitClick();
    // A good amount opens the preview without a message; a bad one leaves it closed with exactly
    // one.
    expect([transfer.isPreviewMode(), customer.desk.messages]).toEqual([!message, message ? [message] : []]);
  });

  it('takes back the other account when it is chosen to pay from, and warns of sales that are not settled', async () => {
    await open({}, { alowPendingSales: 1 });
    transfer.onToAccountChange('C2');
    transfer.onFromAccountChange('C2');
    expect(transfer.toAccount()).toBeUndefined();
    // Tries both edges: no warning at 400, one from 400.01 to 499.99, and none again at 500.
    const warnings = ['400', '400.01', '499.99', '500'].map(amount => {
      transfer.form.type(amount);
      return transfer.showWarning();
    });
    expect(warnings).toEqual([false, true, true, false]);
  });
});

// The payer's side comes first. The two mixed rows would fail if the sides were swapped.
it.each([
  [true, true, CashTransferType.LocalToLocal],
  [true, false, CashTransferType.LocalToGlobal],
  [false, true, CashTransferType.GlobalToLocal],
  [false, false, CashTransferType.GlobalToGlobal],
])('names the kind of a transfer by its sides: %s, %s', (isFromLocal, isToLocal, type) => {
  expect(transferTypeOf([isFromLocal, isToLocal])).toBe(type);
});
