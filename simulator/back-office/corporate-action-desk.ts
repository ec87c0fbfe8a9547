/*
 * Keeps what holders have chosen and turns corporate actions into bookings. A choice is stored as
 * pending with its money reserved in the books, and shrinks when the holding does. When the market
 * reports an action, a split is booked at once; anything else becomes one claim for each share
 * position, and its choices are fixed. An hourly check then pays the claims whose payment day has
 * come. Choices and claims are saved here, but the reserved money lives in the books, tied to a
 * choice by account and reference.
 */
import { ElectionStatus } from '@protocol/codes/corporate-actions';
import { OrderSides } from '@protocol/codes/orders';
import type { Outcome, TradeRecord } from '../accounts/accounts';
import type { TradingAccounts } from '../accounts/create-accounts';
import { NO_FEES } from '../accounts/fees';
import { addQuantities, valueOf } from '../accounts/money';
import { done, notFound, refuse } from '../accounts/outcome';
import type { Position, PositionId } from '../accounts/state';
import { isoDate, wireDate } from '../accounts/times';
import type { Clock } from '../clock/clock';
import type { SymbolKey } from '../market/instrument';
import type { CorporateAction, ElectionOption, Market } from '../market/market';
import type { SavedPart } from '../server/environment';
import { describeOption } from './election-texts';

/**
 * A payment can therefore come up to an hour after its due time.
 */
const CHECK_MS = 3_600_000;
const DAY_MS = 86_400_000;

/** What a holder has chosen. */
export interface Election {
  readonly account: string;
  readonly reference: string;
  readonly optionId: string;
  /** New shares, with the money for them held back; 0 for what comes by itself. */
  amount: number;
  /**
   * Goes from PENDING to APPROVED when the action takes effect and to EXECUTED once it is paid.
   * Only pending choices are still fitted to the holding.
   */
  status: ElectionStatus;
}

/** What is still owed for shares that were held when an action took effect. */
interface Claim {
  /**
   * The number of shares is written down when the action takes effect, so trades between that day
   * and the payment don't change what is owed. The action is kept along with it, so paying needs
   * no lookup in the market.
   */
  readonly position: PositionId;
  readonly shares: number;
  readonly action: CorporateAction;
}

export interface ElectionRequest {
  readonly reference: string;
  readonly account: string;
  readonly optionId: string;
  readonly amount: number;
}

/** Names an action of a company in requests. */
export function referenceOf(key: SymbolKey, { effective }: CorporateAction): string {
  // NSDQ~ACME with an action effective on 10 June 2025 becomes NSDQ-ACME-20250610.
  return `${key.replace('~', '-')}-${wireDate(effective)}`;
}

function keyIn(reference: string): SymbolKey {
  // The reverse of referenceOf: the first hyphen becomes the tilde again and the last nine
  // characters, hyphen and date, are cut off. Hyphens within the symbol survive, but an exchange
  // code must not contain one.
  return reference.replace('-', '~').slice(0, -'-YYYYMMDD'.length);
}

/** Gives holders what their companies owe them, as they have chosen. */
export class CorporateActionDesk implements SavedPart {
  private elections: Election[] = [];
  private claims: Claim[] = [];

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
  ) {
    market.on('corporateAction', ({ key, action }) => {
      if (action.splitFactor !== undefined) accounts.books.split(key, action.splitFactor);
      else this.claim(key, action);
    });
    // Sales and purchases both arrive here; fit ignores whatever would raise a choice.
    accounts.on('holdings', changed => {
      this.fitChoices(({ account }) => changed.accounts.includes(account));
    });
    clock.every(CHECK_MS, () => {
      this.payDue();
    });
  }

  election(account: string, reference: string): Election | undefined {
    // There is at most one match, since elect removes the earlier choice for the same account and
    // reference before it adds the new one.
    return this.elections.find(election => election.account === account && election.reference === reference);
  }

  /** Under these ids the books hold back what choices cost. */
  get reservationIds(): readonly string[] {
    return this.elections.map(({ account, reference }) => reservationOf(account, reference));
  }

  /** What the holder may choose among; nothing for an action that leaves no choice. */
  options(userId: string, account: string, reference: string): readonly ElectionOption[] {
    // When nothing is found, both names are undefined and the list comes back empty instead of
    // failing.
    const { action, position } = this.find(userId, account, reference) ?? {};
    const instrument = position && this.market.instruments.get(position.key);
    if (!action?.election || !instrument) return [];
    return action.election.options.map(option => ({
      ...option,
      name: describeOption(option, action, instrument, position.quantity),
    }));
  }

  /** Until the deadline a choice can be replaced by another one. */
  elect(userId: string, { reference, account, optionId, amount }: ElectionRequest): Outcome<TradeRecord> {
    // An account of another user, an unknown reference and an unknown option all get the same
    // answer.
    const found = this.find(userId, account, reference);
    const option = found?.action.election?.options.find(({ id }) => id === optionId);
    if (!found || !option) return notFound();
    // The day that is named as deadline still counts.
    if (this.clock.now() >= (found.action.election?.deadline ?? 0) + DAY_MS)
      return refuse('The time for a choice is over');
    // May be a fraction: 105 shares at a rate of 0.1 give 10.5, so 10 is accepted, 11 is not, and
    // the message names 10. The default option takes any amount from 0 up, but 0 is what gets
    // stored for it.
    const most = option.rate * found.position.quantity;
    const isPossible = option.isDefault ? amount >= 0 : Number.isInteger(amount) && amount > 0 && amount <= most;
    if (!isPossible) return refuse(`Choose a whole number of up to ${Math.floor(most)}`);
    const taken = option.isDefault ? 0 : amount;
    // The money comes before the list is touched, so a refusal leaves the earlier choice in place.
    const refusal = this.holdMoney(found.position, reservationOf(account, reference), taken, option);
    if (refusal?.refused) return refusal;
    this.elections = this.elections.filter(other => other !== this.election(account, reference));
    const status = ElectionStatus.PENDING;
    this.elections.push({ account, reference, optionId, amount: taken, status });
    return done({ status: 1 });
  }

  snapshot(): unknown {
    // These are the live arrays, not copies; restore makes the copy, so a desk never shares
    // records with the data it was given.
    return { elections: this.elections, claims: this.claims };
  }

  restore(data: unknown): void {
    const { elections, claims } = structuredClone(data) as { elections?: Election[]; claims?: Claim[] };
    // Both lists are checked before either is assigned, so unusable data leaves the desk as it
    // was.
    if (!Array.isArray(elections) || !Array.isArray(claims)) throw new TypeError('No saved corporate actions');
    this.elections = elections;
    this.claims = claims;
  }

  /** Nothing in an account of somebody else. */
  private find(
    userId: string,
    account: string,
    reference: string,
  ): { action: CorporateAction; position: Position } | undefined {
    if (!this.accounts.owns(userId, account)) return undefined;
    const own = this.accounts.books
      .data()
      .positions.filter(position => position.account === account && isShare(position));
    // Goes through the account's share positions until one has an action with this reference; the
    // first match decides which quantity counts for the options.
    for (const position of own) {
      const action = this.market
        .corporateActions(position.key)
        .find(each => referenceOf(position.key, each) === reference);
      if (action) return { action, position };
    }
    return undefined;
  }

  private holdMoney(
    { account, key }: PositionId,
    id: string,
    shares: number,
    { price = 0 }: ElectionOption,
  ): Outcome<never> | undefined {
    const { books, valuation } = this.accounts;
    const instrument = this.market.instruments.get(key);
    const cashAccount = books.data().securities[account]?.cashAccount ?? '';
    // Nothing to pay, as with the default option or after a sale of everything, means that money
    // held earlier under this id is let go. Undefined then stands for no objection.
    if (!instrument || shares * price === 0) {
      books.release(id);
      return undefined;
    }
    const currency = books.data().cash[cashAccount]?.currency ?? '';
    // The price is in the currency in which the instrument settles, but the hold is on the cash
    // account, so the value is converted to the currency of that account.
    const cash = valuation.convert(valueOf(instrument, shares, price), instrument.settlementCurrency, currency);
    return books.reserve({ id, cashAccount, cash });
  }

  /**
   * Whoever sells shares gives up what they would have brought. No later purchase brings it back, and takes money for it
   * that nobody has spoken of: the holder can choose anew.
   */
  private fitChoices(isMeant: (election: Election) => boolean): void {
    // fit may put a shorter list in place of this one. That is a new array, so the loop still goes
    // through the old one and skips nobody.
    for (const election of this.elections) {
      if (election.status === ElectionStatus.PENDING && isMeant(election)) this.fit(election);
    }
  }

  private fit(election: Election): void {
    const { account, reference, optionId } = election;
    const key = keyIn(reference);
    const action = this.market.corporateActions(key).find(each => referenceOf(key, each) === reference);
    const option = action?.election?.options.find(({ id }) => id === optionId);
    const held = this.accounts.books.position({ account, key })?.quantity ?? 0;
    // A short or missing position counts as 0. With a rate of 0.1, 100 shares left give 10 new
    // ones and 9 shares left give none.
    const amount = Math.floor((option?.rate ?? 0) * Math.max(0, held));
    // Choices only ever shrink here. Default choices have an amount of 0 and so always end at this
    // line, as do those whose action or option can't be found.
    if (!option || amount >= election.amount) return;
    this.holdMoney({ account, key }, reservationOf(account, reference), amount, option);
    election.amount = amount;
    // A choice reduced to nothing disappears, so the holder counts as not having chosen.
    if (amount === 0) this.elections = this.elections.filter(other => other !== election);
  }

  private claim(key: SymbolKey, action: CorporateAction): void {
    const reference = referenceOf(key, action);
    // Has to come before the status changes below, because only pending choices are fitted; this
    // is their last adjustment to the holding.
    this.fitChoices(election => election.reference === reference);
    const holders = this.accounts.books.data().positions.filter(position => position.key === key && isShare(position));
    for (const { account, lotId, quantity: shares } of holders) {
      this.claims.push({ position: { account, key, ...(lotId ? { lotId } : {}) }, shares, action });
    }
    // From here on sales no longer reduce the choice, in line with the share numbers fixed in the
    // claims.
    for (const election of this.elections) {
      if (election.reference === reference) election.status = ElectionStatus.APPROVED;
    }
  }

  private payDue(): void {
    const now = this.clock.now();
    const due = this.claims.filter(({ action }) => action.paid <= now);
    if (due.length === 0) return;
    // Claims leave the list before they are paid, so a later check can't find them again.
    this.claims = this.claims.filter(claim => !due.includes(claim));
    for (const claim of due) this.pay(claim);
  }

  private pay({ position, shares, action }: Claim): void {
    const { books } = this.accounts;
    const reference = referenceOf(position.key, action);
    const election = this.election(position.account, reference);
    // Undefined without a choice and also for the default option; both cases take no new shares
    // and leave the whole dividend in cash.
    const option = action.election?.options.find(({ id, isDefault }) => id === election?.optionId && !isDefault);
    const taken = option ? (election?.amount ?? 0) : 0;
    if (action.dividendAmount !== undefined) {
      // Shares used for new ones bring no cash: 10 new shares at a rate of 0.1 use up 100, so a
      // holder of 200 gets the dividend on the other 100.
      const forCash = option ? addQuantities(shares, -taken / option.rate) : shares;
      books.creditDividend(position, forCash, { perShare: action.dividendAmount, exDate: isoDate(action.effective) });
    }
    if (taken > 0) {
      // The hold ends first, then the purchase itself takes the money. The reference serves as
      // order id, since no order stands behind this booking.
      books.release(reservationOf(position.account, reference));
      books.book({
        orderId: reference,
        position,
        side: OrderSides.Buy,
        isBuying: true,
        quantity: taken,
        price: option?.price ?? 0,
        fees: NO_FEES,
      });
    }
    if (election) election.status = ElectionStatus.EXECUTED;
  }
}

function reservationOf(account: string, reference: string): string {
  // Reserving, releasing and listing holds all rely on this one form; a different one in any place
  // would leave money blocked.
  return `${account} ${reference}`;
}

/** Only shares held outright bring what companies pay. */
function isShare({ quantity, strategyId }: Position): boolean {
  return quantity > 0 && strategyId === undefined;
}
