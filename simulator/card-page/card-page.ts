/*
 * Takes a card payment in two steps and credits a customer's cash account. The first request shows
 * the payment and remembers it under the reference that the form carries; the second finds it
 * again by that reference, books the deposit if the customer chose to pay, and leads him back to
 * the client. Both steps share one map, so amount, portfolio and way back are fixed when a
 * reference is first accepted. The map is saved and restored with the rest of the state, so an
 * open or paid reference can outlive a restart.
 */
import { PaymentMethod } from '@protocol/codes/cash';
import { amountOf, convert, major } from '../accounts/money';
import { choicePage, formOf, leadTo } from '../server/choice-page';
import type { Environment, SavedPart } from '../server/environment';
import type { HttpAnswer, HttpRequest } from '../server/routes';
import { SMALLEST_CARD_PAYMENT } from '../trade-server/finance/transfer-rules';

const { currency: CARD_CURRENCY, deposits: SMALLEST } = SMALLEST_CARD_PAYMENT;

interface CardPayment {
  readonly userId: string;
  readonly portfolio: string;
  /** In the currency of cards. */
  readonly amount: number;
  readonly returnAddress: string;
  /**
   * Changes in place, in the object that the map holds; it is what keeps a reference from being
   * charged twice.
   */
  isPaid: boolean;
}

/** The page of the card network: the client sends its customers here by a form, and they come back with nothing in hand. */
export class CardPage implements SavedPart {
  private payments = new Map<string, CardPayment>();

  constructor(private readonly environment: Environment) {
    environment.routes.http(
      { method: 'POST', path: '/knet/pay', answer: request => this.show(request) },
      { method: 'POST', path: '/knet/decide', answer: request => this.decide(request) },
    );
  }

  snapshot(): unknown {
    return [...this.payments];
  }

  restore(data: unknown): void {
    if (!Array.isArray(data)) throw new TypeError('No saved card payments');
    // Copied, because `pay()` writes to these objects and would otherwise change the caller's data
    // too.
    this.payments = new Map(structuredClone(data) as [string, CardPayment][]);
  }

  private show(request: HttpRequest): HttpAnswer {
    const form = formOf(request);
    const reference = form.get('reference') ?? '';
    // A known reference wins over the form: sent again with another amount, it still shows the
    // first one.
    const payment = this.payments.get(reference) ?? this.read(form);
    // An empty reference is refused even with a valid form, as all such payments would share one
    // key.
    if (!payment || reference === '') {
      return choicePage({ status: 400, title: 'This payment is not possible', text: 'Please go back and check it.' });
    }
    if (payment.isPaid) {
      return choicePage({ title: 'This payment is done', text: 'Nothing was taken from your card a second time.' });
    }
    this.payments.set(reference, payment);
    return choicePage({
      title: 'Card payment',
      text: `${payment.amount.toFixed(3)} ${CARD_CURRENCY} for ${payment.portfolio}`,
      target: 'decide',
      fields: { reference },
      choices: [
        ['pay', 'Pay'],
        ['cancel', 'Cancel'],
      ],
    });
  }

  private read(form: URLSearchParams): CardPayment | undefined {
    const portfolio = form.get('portfolio') ?? '';
    const amount = Number(form.get('amount'));
    const userId = this.environment.accounts.ownerOf(portfolio);
    // Converting there and back must give the same number, which refuses amounts finer than the
    // currency's smallest unit. Text that is no number gives NaN, which is replaced by 0 for the
    // conversion and then fails the comparison, since nothing equals NaN.
    const isExact = major(amountOf(CARD_CURRENCY, [Number.isFinite(amount) ? amount : 0]), CARD_CURRENCY) === amount;
    if (userId === undefined || !isExact || amount < SMALLEST) return undefined;
    return { userId, portfolio, amount, returnAddress: this.returnAddress(form.get('returnUrl')), isPaid: false };
  }

  /** Never leads to another site than the client's own. */
  private returnAddress(asked: string | null): string {
    const { clientAddress } = this.environment;
    const isOwn = asked !== null && URL.parse(asked)?.origin === new URL(clientAddress).origin;
    return isOwn ? asked : `${clientAddress}/knet`;
  }

  private decide(request: HttpRequest): HttpAnswer {
    const form = formOf(request);
    const payment = this.payments.get(form.get('reference') ?? '');
    if (!payment) {
      return choicePage({ status: 400, title: 'This payment is not possible', text: 'Please start it again.' });
    }
    // Sending the form again after paying skips the deposit but still leads back. After a cancel
    // the payment stays open under its reference.
    if (form.get('choice') === 'pay' && !payment.isPaid) this.pay(payment);
    return leadTo(payment.returnAddress);
  }

  /** The account is credited in its own currency. */
  private pay(payment: CardPayment): void {
    const { accounts, market, state } = this.environment;
    const { userId, portfolio, amount } = payment;
    const record = accounts.portfolios(userId).find(each => each['securityAccountNumber'] === portfolio);
    const currency = String(record?.['cashAccountCurrency']);
    const rate = currency === CARD_CURRENCY ? 1 : market.rate(CARD_CURRENCY, currency);
    // The deposit is booked in the account's currency, so the card amount is converted first; an
    // account in the card currency takes the rate 1 without asking the market.
    const credited = convert(amountOf(CARD_CURRENCY, [amount]), CARD_CURRENCY, currency, rate);
    const cashAccount = String(record?.['cashAccountNumber']);
    const deposit = { cashAccount, amount: major(credited, currency), paymentMethod: PaymentMethod.Card };
    // A refused deposit leaves the payment open, so the same reference can be tried again.
    payment.isPaid = !accounts.deposit(userId, deposit).refused;
    state.changed();
  }
}
