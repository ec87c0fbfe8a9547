/*
 * Simulates a payment partner that holds a balance for each customer and carries transfers to and
 * from the brokerage. Each transfer has two states, one for either side; start, decide and claim
 * change them from outside, and goOn then schedules on the clock whatever follows. A collection
 * passes through start, decide, collect, claim and credit, a disbursement through start and
 * payOut. Balances, sessions and transfers sit in one data object that is saved and restored,
 * while timers are set anew from the states.
 */
import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { PaymentStatus } from '@protocol/services/partner-payment';
import type { Accounts } from '../accounts/accounts';
import { PARTNER_CURRENCY } from '../accounts/cash-desk';
import { amountOf, major, type Minor } from '../accounts/money';
import type { Clock } from '../clock/clock';
import type { SavedPart, SavedState } from '../server/environment';
import type { PartnerTransfer, SetupSession, TransferKind } from './partner-transfer';

const { CREATED, PROCESSING, SUCCEEDED, FAILED, EXPIRED } = PaymentStatus;
/**
 * How long a step in processing takes, on either side.
 */
const STATE_MS = 3000;
/** A deposit that the customer doesn't confirm expires after this time; one that nobody asks about is given back. */
const PATIENCE_MS = 600_000;
const OPENING_BALANCE = amountOf(PARTNER_CURRENCY, [500]);
/** Amounts that fail on the side of the partner, and on that of the brokerage. */
const [FAILS_HERE, FAILS_THERE] = [13, 14].map(amount => amountOf(PARTNER_CURRENCY, [amount]));

export type Choice = 'confirm' | 'decline' | 'expire';

interface PartnerData {
  /** By user id; who isn't here still has what he began with. */
  balances: Record<string, Minor>;
  /**
   * New ids are made from the length of these lists, so removing an entry would hand out an id
   * twice.
   */
  sessions: SetupSession[];
  transfers: PartnerTransfer[];
}

/** The payment partner, where each customer of the brokerage has a second account. */
export class Partner implements SavedPart {
  private data: PartnerData = { balances: {}, sessions: [], transfers: [] };

  constructor(
    private readonly clock: Clock,
    private readonly accounts: Accounts,
    private readonly state: Pick<SavedState, 'changed'>,
  ) {}

  get transfers(): readonly PartnerTransfer[] {
    return this.data.transfers;
  }

  customerId(userId: string): string {
    return `cus-${userId}`;
  }

  /** What the customer has here, and what he began with. */
  money(userId: string): { readonly balance: Minor; readonly opening: Minor } {
    return { balance: this.data.balances[userId] ?? OPENING_BALANCE, opening: OPENING_BALANCE };
  }

  beginSetup(userId: string): SetupSession {
    const session: SetupSession = { id: `ps-${this.data.sessions.length + 1}`, userId, state: CREATED };
    this.data.sessions.push(session);
    this.state.changed();
    return session;
  }

  session(id: string): SetupSession | undefined {
    return this.data.sessions.find(session => session.id === id);
  }

  transfer(id: string): PartnerTransfer | undefined {
    return this.data.transfers.find(transfer => transfer.id === id);
  }

  /** A set-up session is decided once. */
  decideSetup(session: SetupSession, choice: Choice): void {
    if (session.state !== CREATED) return;
    session.state = { confirm: SUCCEEDED, decline: FAILED, expire: EXPIRED }[choice];
    this.state.changed();
  }

  /** A reference stands for one transfer: whoever names it again gets the same one. */
  start(kind: TransferKind, userId: string, reference: string, amount: number): PartnerTransfer | undefined {
    // Kind and amount are not compared: a repeat of 'wd-25' with 99 still gives the transfer over
    // 25. Another customer may use the same reference for his own.
    const known = this.data.transfers.find(each => each.userId === userId && each.reference === reference);
    if (known) return known;
    const minor = amountOf(PARTNER_CURRENCY, [amount]);
    // Written as a negation so that NaN is refused too; a test for zero or less would let it pass.
    if (!(minor > 0) || reference === '') return undefined;
    const isPayout = kind === 'disbursement';
    // Comes after the search for a known reference, so a repeat doesn't begin the payout twice,
    // and before the transfer is stored, so a refusal leaves no trace.
    if (isPayout && this.accounts.beginPayout(userId, reference, amount).refused) return undefined;
    const id = `${isPayout ? 'dis' : 'col'}-${this.data.transfers.length + 1}`;
    // A collection waits for the customer's choice, while a payout that the brokerage has let
    // begin is under way on both sides at once.
    const state = isPayout ? PROCESSING : CREATED;
    const transfer: PartnerTransfer = {
      id,
      kind,
      userId,
      reference,
      amount: minor,
      pravoState: state,
      omsState: state,
    };
    this.data.transfers.push(transfer);
    this.goOn(transfer);
    return transfer;
  }

  /** The customer's choice on the page of a collection. */
  decide(transfer: PartnerTransfer, choice: Choice): void {
    if (transfer.pravoState !== CREATED) return;
    transfer.pravoState = { confirm: PROCESSING, decline: FAILED, expire: EXPIRED }[choice];
    // Without the customer's consent both sides end here. After a confirmation the brokerage's
    // side stays created until somebody claims the money.
    if (transfer.pravoState !== PROCESSING) transfer.omsState = FAILED;
    this.goOn(transfer);
  }

  /** Only who asks for a collection names the portfolio, so the brokerage can't credit it before, and does so once. */
  claim(transfer: PartnerTransfer, portfolio: string): void {
    // The first claim moves the brokerage's state on from created, which is what makes every later
    // one return here.
    if (transfer.pravoState !== SUCCEEDED || transfer.omsState !== CREATED) return;
    const record = this.accounts.portfolios(transfer.userId).find(each => each['securityAccountNumber'] === portfolio);
    // An unknown portfolio has no record and ends here as well. The transfer is left unchanged, so
    // a claim for a fitting portfolio can still follow.
    if (record?.['cashAccountCurrency'] !== PARTNER_CURRENCY) return;
    transfer.cashAccount = String(record['cashAccountNumber']);
    transfer.omsState = PROCESSING;
    this.goOn(transfer);
  }

  snapshot(): unknown {
    // Hands out the live object, not a copy, so it changes with later transfers.
    return this.data;
  }

  restore(data: unknown): void {
    // The copy keeps this partner from sharing balances and transfers with whoever holds the saved
    // data.
    const { balances, sessions, transfers } = structuredClone(data) as Partial<PartnerData>;
    if (!balances || !Array.isArray(sessions) || !Array.isArray(transfers)) throw new TypeError('No saved partner');
    this.data = { balances, sessions, transfers };
    // Each unfinished transfer gets its full delay again: a collection that had waited nine
    // minutes for its confirmation gets another ten. Finished ones match no rule in goOn.
    for (const transfer of transfers) this.goOn(transfer);
  }

  /** What follows by itself. A state that has changed meanwhile is left alone. */
  private goOn(transfer: PartnerTransfer): void {
    this.state.changed();
    // The states are remembered as they are now, for comparison when the timer fires. A paid
    // collection gets a ten-minute timer to give the money back; if it is claimed after one
    // minute, that timer finds another state and does nothing. Otherwise the customer could be
    // credited and refunded.
    const { pravoState, omsState } = transfer;
    const follow = (delayMs: number, step: () => void): void => {
      this.clock.after(delayMs, () => {
        if (transfer.pravoState !== pravoState || transfer.omsState !== omsState) return;
        step();
        // The step has changed the states, so this picks the rule for the new ones. The chain ends
        // when none applies, as with a failed or expired transfer or one that succeeded on both
        // sides.
        this.goOn(transfer);
      });
    };
    if (pravoState === PROCESSING) {
      follow(STATE_MS, () => (transfer.kind === 'collection' ? this.collect(transfer) : this.payOut(transfer)));
    } else if (pravoState === SUCCEEDED && omsState === PROCESSING) follow(STATE_MS, () => this.credit(transfer));
    else if (pravoState === SUCCEEDED && omsState === CREATED)
      follow(PATIENCE_MS, () => this.giveBack(transfer, EXPIRED));
    else if (pravoState === CREATED) follow(PATIENCE_MS, () => this.decide(transfer, 'expire'));
  }

  private collect(transfer: PartnerTransfer): void {
    const { userId, amount } = transfer;
    // The balance is checked only now, not at the start or the confirmation, so payments made in
    // between count. The whole balance may be spent: 500 of 500 passes, 501 fails.
    const isPaid = amount !== FAILS_HERE && amount <= this.money(userId).balance;
    transfer.pravoState = isPaid ? SUCCEEDED : FAILED;
    if (isPaid) this.add(userId, -amount);
    else transfer.omsState = FAILED;
  }

  private credit(transfer: PartnerTransfer): void {
    const { userId, cashAccount = '', amount } = transfer;
    const deposit = { cashAccount, amount: major(amount, PARTNER_CURRENCY), paymentMethod: PaymentMethod.Partner };
    // An amount that is meant to fail there never reaches the accounts. A deposit that they refuse
    // takes the same way back.
    const isCredited = amount !== FAILS_THERE && !this.accounts.deposit(userId, deposit).refused;
    if (isCredited) transfer.omsState = SUCCEEDED;
    else this.giveBack(transfer, SUCCEEDED);
  }

  /**
   * May run only after collect has taken the amount, since it adds it back unconditionally. The
   * state passed in tells a collection that nobody claimed from one that the brokerage didn't
   * credit.
   */
  private giveBack(transfer: PartnerTransfer, pravoState: PaymentStatus): void {
    this.add(transfer.userId, transfer.amount);
    transfer.pravoState = pravoState;
    transfer.omsState = FAILED;
  }

  private payOut(transfer: PartnerTransfer): void {
    const { userId, reference, amount } = transfer;
    // Both failing amounts count for a payout, whichever side they stand for in a collection.
    const isGood = amount !== FAILS_HERE && amount !== FAILS_THERE;
    const decision = isGood ? TradeRequestStatus.APPROVED : TradeRequestStatus.REJECTED;
    // The brokerage settles the request first. The partner's balance grows only if that went
    // through, so a refusal creates no money here.
    const { refused } = this.accounts.approve(
      reference,
      decision,
      isGood ? undefined : 'Our partner could not pay it out',
    );
    if (isGood && !refused) this.add(userId, amount);
    transfer.pravoState = transfer.omsState = isGood && !refused ? SUCCEEDED : FAILED;
  }

  private add(userId: string, amount: Minor): void {
    // The first change for a customer starts from the opening balance: taking 25 from 500 stores
    // 475 under his id.
    this.data.balances[userId] = this.money(userId).balance + amount;
  }
}
