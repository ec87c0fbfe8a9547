/*
 * Runs the card payment component against a simulated trading desk and catches each submitted form
 * in `posted`, so that no page is left. Before each test the configuration answers with `network`,
 * the component is opened, and its question for the smallest payment is answered with 5 KWD. The
 * tests then type an amount and a number, submit, and compare the posted fields with the messages
 * of the desk. What a payment has brought is checked by giving the window the focus again and
 * answering the request for the history that follows.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { TradeRequestStatus } from '@protocol/codes/cash';
import { TradeRequests } from '@protocol/trade/requests';
import { ConfigService } from '@app/core/configuration/config.service';
import { CashCustomer } from '../form/testing';
import { KnetPaymentComponent } from './knet-payment.component';

const network = { knetAlias: 'DEMO', paymentUrl: 'https://cards.example.com/pay' };
/**
 * A timer fires after the promise callbacks that are already waiting, so awaiting this lets a
 * chain of answered promises run to its end.
 */
const settle = () => new Promise(resolve => setTimeout(resolve));
const credit = { requestId: 'R2', paymentMethod: '4', status: TradeRequestStatus.APPROVED, toCashAccount: 'C1' };

Object.assign(Element.prototype, { getClientRects: () => [{}] }); // nothing is laid out here

describe('KnetPaymentComponent', () => {
  let customer: CashCustomer;
  let fixture: ComponentFixture<KnetPaymentComponent>;
  let payment: KnetPaymentComponent;
  let posted: Record<string, string>[];

  beforeEach(async () => {
    posted = [];
    // An ordinary function, because `this` has to be the form that is submitted; an arrow function
    // would not receive it.
    vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(function (this: HTMLFormElement) {
      const { action, method, rel, target } = this;
      const fields = [...this.querySelectorAll('input')].map(({ name, value }) => [name, value] as const);
      posted.push({ action, method, rel, target, ...Object.fromEntries(fields) });
    });
    customer = new CashCustomer();
    const getStringConfigVal = () => Promise.resolve(network);
    vi.spyOn(TestBed.inject(ConfigService), 'getStringConfigVal').mockImplementation(getStringConfigVal);
    customer.userEntity.institutionalData = { knetMobileValidation: 1 };
    fixture = await customer.desk.open(KnetPaymentComponent);
    payment = fixture.componentInstance;
    // The amounts in the tests lie around this bound: 4.999 is refused, 5 is taken.
    customer.desk.answer(customer.desk.requests(TradeRequests.MinKnetPayment)[0], { deposits: 5, currency: 'KWD' });
    await settle();
  });

  afterEach(() => vi.restoreAllMocks());

  const list = async (requestList: readonly object[]) => {
    // The history is asked for more than once in a test, so the answer goes to the latest request.
    customer.desk.answer(customer.desk.requests(TradeRequests.RequestHistory).at(-1), { requestList });
    await settle();
    await fixture.whenStable();
  };
  const text = () => (fixture.nativeElement as HTMLElement).textContent;

  it('posts a payment once, and says on the way back what it has brought', async () => {
    // R1 is in the history before the payment, so it must not be taken later for the money that
    // this payment brings.
    await list([{ ...credit, requestId: 'R1' }]);
    // Direction marks stand around the number and an Arabic-Indic five inside it; the form is
    // expected to carry a plain 5, no marks, and the spaces as typed.
    payment.mobileNumber.set('\u202a+965 \u0665000 1000\u202c');
    payment.form.type('25.5');
    payment.onSubmitClick();
    payment.onSubmitClick();
    // The reference is taken out because its value cannot be foretold, and the other fields are
    // compared exactly, such as 25.5 written as 25.500. The second click would show up in `more`.
    const [{ reference = '', ...form } = {}, ...more] = posted;
    expect(form).toEqual({
      action: network.paymentUrl,
      method: 'post',
      rel: 'noopener',
      target: '_blank',
      alias: 'DEMO',
      amount: '25.500',
      portfolio: 'S1',
      bankAccount: '',
      mobile: '+965 5000 1000',
      returnUrl: `${location.origin}/knet`,
    });
    expect(more).toEqual([]);
    window.dispatchEvent(new Event('focus'));
    await list([{ ...credit, requestId: 'R1' }]);
    expect(text()).toContain('CARD_PAYMENT_AWAITED');
    window.dispatchEvent(new Event('focus'));
    // R2 was not there before and has the amount and currency of the payment, so the text turns
    // from awaited to credited.
    await list([
      { ...credit, amount: 25.5, currency: 'KWD' },
      { ...credit, requestId: 'R1' },
    ]);
    expect(text()).toContain('CARD_PAYMENT_CREDITED');
    payment.startAgain();
    payment.form.type('25.5');
    payment.onSubmitClick();
    expect(posted[1]?.['reference']).not.toBe(reference);
  });

  it('takes the number that the brokerage knows, whatever its form', () => {
    payment.mobileNumber.set('mobile: 5000.1000');
    // With the field disabled, a number with a word and a dot in it neither brings a message nor
    // holds the payment back.
    payment.isDisableMobile.set(true);
    payment.form.type('5');
    payment.onSubmitClick();
    expect([customer.desk.messages, posted.length]).toEqual([[], 1]);
  });

  it('says so as long as nobody knows where to pay, and pays as soon as that is known', async () => {
    // The function given to a promise runs at once, so `tell` is set before anything calls it; the
    // compiler cannot see that, hence the `undefined` in its type.
    let tell: ((known: typeof network) => void) | undefined;
    const late = new Promise<typeof network>(resolve => (tell = resolve));
    vi.mocked(TestBed.inject(ConfigService).getStringConfigVal).mockReturnValue(late);
    // A second component is opened, as the one from `beforeEach` has already been told the
    // address.
    payment = (await customer.desk.open(KnetPaymentComponent)).componentInstance;
    payment.isDisableMobile.set(true);
    payment.form.type('5');
    payment.onSubmitClick();
    expect([customer.desk.messages, posted.length]).toEqual([['CARD_PAYMENT_NOT_POSSIBLE'], 0]);
    tell?.(network);
    await settle();
    payment.onSubmitClick();
    expect(posted.length).toBe(1);
  });

  it.each([
    ['4.999', '+96550001000', 'CARD_PAYMENT_TOO_SMALL'],
    ['5', '12', 'ENTER_VALID_MOBILE'],
    ['', '', 'AMOUNT_EMPTY'],
  ])('keeps %s with the number "%s" and says why', (amount, mobile, message) => {
    // In the last row both entries are empty, yet one message is expected: the amount is
    // complained of before the number.
    payment.form.type(amount);
    payment.mobileNumber.set(mobile);
    payment.onSubmitClick();
    expect([customer.desk.messages, posted]).toEqual([[message], []]);
  });
});
