import { TestBed } from '@angular/core/testing';
import { PaymentMethod } from '@protocol/codes/cash';
import { TradeRequests } from '@protocol/trade/requests';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { CashCustomer } from '../form/testing';
import { WithdrawalComponent } from './withdrawal.component';

const customerBankList = [
  { bankCode: 'A', bankAccount: [{ bankAccNum: 'A-KWD', currency: 'KWD' }] },
  {
    bankCode: 'B',
    bankAccount: [
      { bankAccNum: 'B-KWD', currency: 'KWD' },
      { bankAccNum: 'B-USD', currency: 'USD' },
    ],
  },
];

describe('WithdrawalComponent', () => {
  let customer: CashCustomer;

  async function open(
    rights: object = {},
    accounts?: ConstructorParameters<typeof CashCustomer>[0],
  ): Promise<WithdrawalComponent> {
    customer = new CashCustomer(accounts);
    Object.assign(customer.userEntity, rights);
    const fixture = await customer.desk.open(WithdrawalComponent);
    customer.desk.answer(customer.desk.requests(TradeRequests.InquireUserProfile)[0], { customerBankList });
    await vi.waitUntil(() => fixture.componentInstance.destination.banks().length > 0);
    return fixture.componentInstance;
  }

  it('pays to an account in the currency of the money', async () => {
    const withdrawal = await open();
    withdrawal.form.type('12.345');
    withdrawal.form.chooseAccount('C2');
    expect(withdrawal.form.amount()).toBe(12.35);
    await expect.poll(() => document.querySelector('.warning')?.textContent).toContain('AMOUNT_OF_OTHER_CURRENCY');
    void withdrawal.onSubmitClick();
    const day = expect.stringMatching(/^\d{8}$/);
    expect(await customer.sent(TradeRequests.Withdraw)).toEqual([
      {
        userId: '700123',
        paymentMethod: '1',
        portfolioID: 'S2',
        currency: 'USD',
        amount: 12.35,
        withdrawType: '',
        bankCode: 'B',
        bankAccountNumber: 'B-USD',
        withdrawDate: day,
      },
    ]);
  });

  it('says at the amount that there is less, before it asks for the password', async () => {
    const withdrawal = await open();
    withdrawal.form.type('450');
    await withdrawal.onSubmitClick();
    expect(withdrawal.form.errorOf('amount')).toContain('MORE_THAN_WITHDRAWABLE');
    expect(await customer.sent(TradeRequests.Withdraw)).toEqual([]);
  });

  it('leaves it to the brokerage how much there is where nobody has told', async () => {
    const withdrawal = await open({}, { cash: { balance: 900 } });
    withdrawal.form.type('450');
    void withdrawal.onSubmitClick();
    expect(await customer.sent(TradeRequests.Withdraw)).toMatchObject([{ amount: 450 }]);
  });

  it('tells two accounts of one number by their currencies', async () => {
    const withdrawal = await open({}, { dollarAccount: 'C1' });
    withdrawal.form.chooseAccount(withdrawal.form.accounts()[1]?.id ?? '');
    withdrawal.form.type('5');
    void withdrawal.onSubmitClick();
    expect(await customer.sent(TradeRequests.Withdraw)).toMatchObject([{ currency: 'USD', portfolioID: 'S2' }]);
  });

  it('takes nothing from the account of the same number in another currency, whose money alone is known', async () => {
    const withdrawal = await open({}, { dollarAccount: 'C1' });
    withdrawal.form.chooseAccount(withdrawal.form.accounts()[1]?.id ?? '');
    TestBed.inject(AccountSummaryDataStore).accountSummaryList.delete('S2');
    withdrawal.form.type('5');
    await withdrawal.onSubmitClick();
    expect([withdrawal.form.errorOf('account'), await customer.sent(TradeRequests.Withdraw)]).toEqual([
      'SELECT_PORTFOLIO',
      [],
    ]);
  });

  it('is led by Enter in the amount to the button that names it, and sends nothing yet', async () => {
    await open();
    const page = document.querySelector<HTMLElement>('app-money-form');
    const press = (target: Element | null | undefined, init: KeyboardEventInit = {}) =>
      target?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true, ...init }));
    const button = page?.querySelector('button[type=submit]');
    expect(press(page?.querySelector('input[inputmode=decimal]'))).toBe(false);
    expect(document.activeElement).toBe(button);
    expect(press(button, { repeat: true })).toBe(false);
    expect(await customer.sent(TradeRequests.Withdraw)).toEqual([]);
  });

  it('keeps the amount until the money has left, but not for the next visit, which finds its accounts again', async () => {
    const first = await open();
    first.form.chooseAccount('C2');
    first.form.type('350');
    first.destination.choose('B', 'B-KWD');
    const withdrawal = (await customer.desk.open(WithdrawalComponent)).componentInstance;
    expect([withdrawal.form.amount(), withdrawal.form.currency()]).toEqual([undefined, 'USD']);
    expect(withdrawal.destination.accountNumber()).toBe('B-KWD');
    withdrawal.form.type('350');
    for (const [status, amount] of [
      [0, 350],
      [1, undefined],
    ] as const) {
      const done = withdrawal.onSubmitClick();
      await customer.sent(TradeRequests.Withdraw);
      customer.desk.answer(customer.desk.requests(TradeRequests.Withdraw).at(-1), { status });
      await done;
      expect(withdrawal.form.amount()).toBe(amount);
    }
  });

  it('stays locked while a request is under way, whichever bank is chosen meanwhile', async () => {
    const withdrawal = await open({ validateWithdrawCurrency: 1 });
    withdrawal.form.type('5');
    void withdrawal.onSubmitClick();
    withdrawal.destination.choose('B');
    void withdrawal.onSubmitClick();
    expect(await customer.sent(TradeRequests.Withdraw)).toHaveLength(1);
    expect(withdrawal.form.isSending()).toBe(true);
  });

  it('takes the second of two presses for no answer to what was refused upon the first', async () => {
    const { form } = await open();
    const page = document.querySelector('app-money-form form');
    const list = (requestList: readonly object[]) => {
      customer.desk.answer(customer.desk.requests(TradeRequests.RequestHistory).at(-1), { requestList });
      return vi.waitFor(() => {
        expect(form.isSending()).toBe(false);
      });
    };
    await list([]);
    form.type('5');
    page?.dispatchEvent(new Event('submit'));
    await vi.waitFor(() => {
      expect(customer.desk.requests(TradeRequests.RequestHistory)).toHaveLength(2);
    });
    await list([{ requestId: 'R7', amount: 5 }]); // from another window
    expect(customer.desk.messages.at(-1)).toContain('MONEY_SENT_ELSEWHERE');
    page?.dispatchEvent(new Event('submit'));
    expect(await customer.sent(TradeRequests.Withdraw)).toEqual([]);
  });

  it('sends nothing to an account in another currency where that is checked, but cheques need none', async () => {
    const withdrawal = await open({ validateWithdrawCurrency: 1 });
    withdrawal.form.chooseAccount('C2');
    withdrawal.destination.choose('A');
    withdrawal.form.type('5');
    await withdrawal.onSubmitClick();
    expect(customer.desk.messages).toEqual(['BANK_ACC_CUR_MISMATCH']);
    withdrawal.selectedPaymentMethod.set(PaymentMethod.Cheque);
    void withdrawal.onSubmitClick();
    const [sent] = await customer.sent(TradeRequests.Withdraw);
    expect(sent).toMatchObject({ paymentMethod: '0', portfolioID: 'S2', bankCode: '', bankAccountNumber: '' });
  });

  it.each([
    [undefined, ['C1', 'C2']],
    [{ 2: [''] }, ['C1', 'C2']],
    [{ 2: ['USD'] }, ['C2']],
    [{ 2: ['SAR'] }, []],
  ])('offers the accounts whose money may leave: %o', async (restrictedCurrencyList, expected) => {
    const withdrawal = await open({ restrictedCurrencyList });
    expect(withdrawal.form.accounts().map(({ cashAccountNumber }) => cashAccountNumber)).toEqual(expected);
  });
});
