/*
 * Drives the deposit page through a test customer whose desk collects the requests and lets the
 * test answer them. The cases follow a deposit from the press to the instructions, an announcement
 * through refusals and decisions, and a faulty form to its message. A request stays open until
 * `desk.answer` is called, so a test presses first, then answers, and awaits the press last.
 */
import { TestBed } from '@angular/core/testing';
import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { TradeMasterDataStore } from '@app/stores/trading/master-data/trade-master-data-store';
import { CashCustomer } from '../form/testing';
import { LastAnnouncedDeposit } from './announced-deposit';
import { DepositComponent } from './deposit.component';

/**
 * Bank A comes first but has no account in KWD. For money in KWD the preselection therefore has to
 * pass over it and arrive at B and its second account, B-KWD.
 */
const destinationBankList = [
  { bankCode: 'A', bankAccountList: [{ bankAccNum: 'A-USD', currency: 'USD' }] },
  {
    bankCode: 'B',
    bankAccountList: [
      { bankAccNum: 'B-USD', currency: 'USD' },
      { bankAccNum: 'B-KWD', currency: 'KWD' },
    ],
  },
];

Element.prototype.scrollIntoView = vi.fn(); // nothing is laid out here

describe('DepositComponent', () => {
  let customer: CashCustomer;
  let deposit: DepositComponent;

  beforeEach(async () => {
    customer = new CashCustomer();
    // Injected for its effect: the store has to exist when the master data arrives below, and the
    // page is opened after that with the banks in place.
    TestBed.inject(TradeMasterDataStore);
    const { answers } = customer.desk.surroundings;
    const lists = { masterDataType: TradeMasterDataTypes.MasterData, destinationBankList };
    answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.TradeMasterData, lists);
    deposit = (await customer.desk.open(DepositComponent)).componentInstance;
  });

  it('sends once what was on the form when the button was pressed', async () => {
    // Arabic digits with the Arabic separators for thousands and decimals: 1,250.500, which leaves
    // as the number 1250.5.
    deposit.form.type('١٬٢٥٠٫٥٠٠');
    deposit.bankName.set(' My bank ');
    // Neither press is awaited, so the second one meets a request under way, and the changes below
    // come after the snapshot but before the answer.
    const done = [deposit.onSubmitClick(), deposit.onSubmitClick()];
    deposit.form.type('7');
    deposit.form.chooseAccount('C2');
    const [sent, ...more] = await customer.sent(TradeRequests.Deposit);
    const day = expect.stringMatching(/^\d{8}$/);
    expect(sent).toEqual({
      userId: '700123',
      paymentMethod: '1',
      portfolioID: 'S1',
      currency: 'KWD',
      amount: 1250.5,
      bankName: 'My bank',
      bankAddress: '',
      bankBranch: '',
      bankCode: 'B',
      bankAccountNumber: 'B-KWD',
      depositDate: day,
    });
    expect(more).toEqual([]);
    customer.desk.answer(customer.desk.requests(TradeRequests.Deposit)[0], { status: 1, referenceId: 'R9' });
    await Promise.all(done);
    document.querySelector('app-money-form form')?.dispatchEvent(new Event('submit')); // the second of two presses
    // The accepted request has emptied the amount by now, yet a late press must not complain that
    // it is missing.
    expect(deposit.form.fault()).toBeUndefined();
    // A newly opened page still shows the instructions, because the announcement lives in a root
    // service and not in the component.
    const page = (await customer.desk.open(DepositComponent)).nativeElement as HTMLElement;
    const instructions = page.querySelector('app-deposit-instructions')?.textContent;
    for (const text of ['TRANSFER_MONEY_NOW', 'B-KWD', 'R9']) expect(instructions).toContain(text);
    expect([deposit.form.reference(), deposit.form.amount(), deposit.form.isSending()]).toEqual([
      'R9',
      undefined,
      false,
    ]);
  });

  it('takes no amount over into another currency', () => {
    deposit.form.type('1500');
    // C1 keeps the currency, so the amount stays; C2 changes it, and 1500 of one currency must not
    // become 1500 of another.
    deposit.form.chooseAccount('C1');
    expect(deposit.form.amount()).toBe(1500);
    deposit.form.chooseAccount('C2');
    expect(deposit.form.amount()).toBeUndefined();
  });

  it('tells nobody to send money after a refusal', async () => {
    // Accepted first, then refused: the refusal needs a former announcement to take away, or the
    // second check would prove nothing.
    for (const status of [1, 0]) {
      deposit.form.type('5');
      deposit.bankName.set('My bank');
      const done = deposit.onSubmitClick();
      await customer.sent(TradeRequests.Deposit);
      customer.desk.answer(customer.desk.requests(TradeRequests.Deposit).at(-1), { status });
      await done;
      expect(!!TestBed.inject(LastAnnouncedDeposit).deposit()).toBe(status === 1);
    }
  });

  // In the last row the deposit has no reference and is recognised by its type: the pending
  // request marks it as listed, and once no deposit is undecided any more, the announcement goes.
  it.each([
    [TradeRequestStatus.APPROVED, 'R9'],
    [TradeRequestStatus.CANCELLED, 'R9'],
    [TradeRequestStatus.APPROVED, undefined],
  ])('asks for the money only until the request has come to %s, told by %s', async (status, reference) => {
    const announced = TestBed.inject(LastAnnouncedDeposit);
    const told = { amount: '5 KWD', paymentMethod: PaymentMethod.Bank, bankName: 'B', accountNumber: 'B-KWD' };
    announced.deposit.set({ ...told, reference });
    // An older deposit, already decided. It must not end the announcement of the new one, even
    // where that can't be told by its number.
    const former = { requestId: 'R1', type: 1, status: TradeRequestStatus.APPROVED };
    const look = async (requestList: readonly object[]) => {
      // Not awaited yet, since this call sends the very request for the history that the next line
      // answers.
      const looked = announced.lookForIt();
      customer.desk.answer(customer.desk.requests(TradeRequests.RequestHistory).at(-1), { requestList });
      await looked;
      return !!announced.deposit();
    };
    const own = { requestId: 'R9', type: 1 };
    expect(await look([former])).toBe(true); // the list may be late
    expect(await look([former, { ...own, status: TradeRequestStatus.PENDING }])).toBe(true);
    expect(await look([former, { ...own, status }])).toBe(false);
  });

  // Zero counts as no amount, and 1.0005 has four decimals where KWD takes three. In the last row
  // the amount is good, so the blank bank name is what gets reported.
  it.each([
    ['', 'Bank', 'AMOUNT_EMPTY'],
    ['0', '', 'AMOUNT_EMPTY'],
    ['abc', 'Bank', 'NUMBER_UNREADABLE'],
    ['-5', 'Bank', 'NUMBER_UNREADABLE'],
    ['1.0005', 'Bank', 'AMOUNT_TOO_FINE'],
    ['5', ' ', 'SELECT_ORIGIN_BANK'],
  ])('keeps "%s" from "%s" and says why', async (amount, bank, message) => {
    deposit.form.type(amount);
    deposit.bankName.set(bank);
    await deposit.onSubmitClick();
    expect([customer.desk.messages, customer.desk.requests(TradeRequests.Deposit)]).toEqual([[message], []]);
    expect(deposit.form.fault()?.text).toBe(message);
  });
});
