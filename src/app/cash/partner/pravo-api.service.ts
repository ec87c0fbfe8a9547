import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom, from, map, race, takeUntil, timer } from 'rxjs';
import { PaymentStatus } from '@protocol/services/partner-payment';
import { TimeIntervals } from '@app/config/time-intervals';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { DeviceCipher } from '@app/core/formatting/device-cipher';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { safeAddress } from '@app/core/navigation/addresses';
import { PartnerPayment } from '@app/core/partner-payment/partner-payment';
import { CHANCE, CLOCK, LOCATION } from '@app/core/platform/browser';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { MONEY_AIM, OutcomeMessages } from '@app/stores/trading/submission/outcome-messages';
import { injectTurns } from '@app/stores/trading/submission/turns';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { CashAccounts } from '../form/cash-accounts';
import { BegunLink } from './begun-link.service';
import { PartnerLine } from './partner-line.service';
import { PravoTradeKind, TransferStatus, isFinal, readTransfer, transferTerms } from './partner-transfer';

const { Deposit, Withdraw } = PravoTradeKind;
const { FiveMinutes, FiveSeconds, FourSeconds, Infinite, TenSeconds, FifteenSeconds } = TimeIntervals;
/** The customer waits so long for a payout; then it goes on by itself. */
const PAYOUT_PATIENCE_MS = 20_000;
/** Who has paid has done his part: the brokerage may take longer to book it, and needn't say when it has. */
const BOOKING_PATIENCE_MS = 300_000;

/** What the customer wants to move, and where from or to on this side. */
export interface PartnerOrder {
  /** Under this number the partner knows the customer. */
  readonly customerId: string;
  readonly amount: number;
  /** The number of its security account. */
  readonly portfolio: string;
}

interface StartedTransfer extends TransferStatus {
  /** Where the customer confirms a deposit. */
  readonly page: string | null;
}

/** How a deposit was asked for. */
interface DepositAttempt {
  readonly reference: string;
  readonly begunAt: number;
}

/** Why a transfer has not come to its end yet, as far as the customer should know. */
type Delay = 'unconfirmed' | 'slow' | 'unknown';

const delayTexts = {
  unconfirmed: 'PARTNER_DEPOSIT_UNCONFIRMED',
  slow: 'PRAVO_WITHDRAW_TIMEOUT',
  unknown: 'PRAVO_POLL_ERROR',
} as const satisfies Record<Delay, TranslationKey>;

/**
 * Connects the customer's account with the one that he holds with our payment partner, and moves money between them. A
 * transfer that is under way is kept in his preferences until it is final: whenever he comes back, it is asked about.
 */
@Injectable({ providedIn: 'root' })
export class PravoApiService implements PartnerPayment {
  private readonly begunLink = inject(BegunLink);
  private readonly cashAccounts = inject(CashAccounts);
  private readonly chance = inject(CHANCE);
  private readonly clock = inject(CLOCK);
  private readonly collectInTurn = injectTurns('partner');
  private readonly deviceCipher = inject(DeviceCipher);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly location = inject(LOCATION);
  private readonly messages = inject(OutcomeMessages);
  private readonly partnerLine = inject(PartnerLine);
  private readonly preferenceService = inject(PreferenceService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly texts = injectTexts();

  private readonly statuses = {
    [Deposit]: signal<TransferStatus | undefined>(undefined),
    [Withdraw]: signal<TransferStatus | undefined>(undefined),
  };
  private readonly page = signal<string | null>(null);
  /** Deposits about which the partner has said nothing, by what they are made of. */
  private readonly unanswered = new Map<string, DepositAttempt>();
  /** By the id of the transfer: each is followed once, whoever asks for it. */
  private readonly followed = new Map<string, Promise<void>>();

  constructor() {
    this.sessionEndService.onEnd(() => {
      for (const status of Object.values(this.statuses)) status.set(undefined);
      this.page.set(null);
      this.unanswered.clear();
    });
  }

  async initiateSetupSession(): Promise<void> {
    const answer = await this.partnerLine.ask('setupSession');
    if (answer === undefined) return;
    const page = safeAddress(answer?.['url']);
    const isNoted = page ? await this.whileHere(this.begunLink.note()) : false;
    if (isNoted === undefined) return;
    if (page && isNoted) this.leaveFor(page);
    else this.tell('link', this.texts.PRAVO_SESSION_FAILURE, 'snack-fail');
  }

  async getAndSaveCustomerId(id: string): Promise<void> {
    const isBegun = await this.whileHere(this.begunLink.take());
    if (!isBegun) {
      if (isBegun === false) this.tell('link', this.texts.PARTNER_LINK_NOT_BEGUN, 'snack-fail');
      return;
    }
    const answer = await this.partnerLine.ask('getSetupSession', { id });
    if (answer === undefined) return;
    const { PRAVO_SESSION_EXPIRED, PRAVO_SESSION_FAILURE, PRAVO_SESSION_SUCCESS } = this.texts;
    const { state: told, customer_id: customerId } = answer ?? { state: PaymentStatus.FAILED };
    const named = String(told).toLowerCase();
    // Without the number nothing is linked, whatever the partner says.
    const state = named === String(PaymentStatus.SUCCEEDED) && !customerId ? String(PaymentStatus.FAILED) : named;
    if (state === String(PaymentStatus.SUCCEEDED)) {
      if (!(await this.mayLink(String(customerId)))) return;
      this.tell('link', PRAVO_SESSION_SUCCESS, 'snack-success');
      this.preferenceService.setStringPref(Preferences.PravoCustomerId, String(customerId));
      this.preferenceService.savePreferences(true);
    } else if (state === String(PaymentStatus.EXPIRED)) this.tell('link', PRAVO_SESSION_EXPIRED, 'snack-fail');
    else if (state === String(PaymentStatus.FAILED)) this.tell('link', PRAVO_SESSION_FAILURE, 'snack-fail');
  }

  followStoredTransfers(): void {
    this.listenForPravoDepositUpdates();
    this.listenForPravoWithdrawUpdates();
  }

  listenForPravoDepositUpdates(): void {
    void this.follow(Deposit);
  }

  listenForPravoWithdrawUpdates(): void {
    void this.readPage();
    void this.follow(Withdraw);
  }

  /** One transfer of each kind can be under way, also one that another window has begun. */
  isUnderWay(kind: PravoTradeKind): boolean {
    this.preferenceService.revision();
    return !!this.storedId(kind);
  }

  /** As the partner has told it last; undefined until he has. */
  statusOf(kind: PravoTradeKind): TransferStatus | undefined {
    const status = this.statuses[kind]();
    return this.isUnderWay(kind) && status?.id === this.storedId(kind) ? status : undefined;
  }

  /** Where a deposit that this device has begun can still be confirmed. */
  confirmationPage(): string | null {
    const isAwaited = this.statusOf(Withdraw)?.progress === 'unconfirmed';
    return isAwaited ? this.page() : null;
  }

  /** For who has left the partner's page too early. */
  confirmDeposit(): void {
    const page = this.confirmationPage();
    if (page) this.leaveFor(page);
  }

  /**
   * Leads to the partner's page, where the customer confirms his deposit: before that nothing moves. False when he stays
   * here, and knows why.
   */
  collect(order: PartnerOrder): Promise<boolean> {
    return this.collectInTurn(() => this.beginCollection(order));
  }

  /** Has a withdrawal paid out that the brokerage has accepted. Resolves when that is done, or goes on by itself. */
  async payOut(order: PartnerOrder, referenceNumber?: string): Promise<void> {
    const isOver = await this.whileHere(
      firstValueFrom(
        race(
          from(this.payOutToTheEnd(order, referenceNumber)).pipe(map(() => true)),
          timer(PAYOUT_PATIENCE_MS).pipe(map(() => false)),
        ),
      ),
    );
    if (isOver !== false) return;
    const text = this.describe(this.texts.PRAVO_DEPOSIT_PROCESSING, order.amount, order.portfolio);
    this.tell(Deposit, text, 'snack-info', FourSeconds);
  }

  /** Null when the partner has not said that he knows of it; undefined when the customer has left meanwhile. */
  async initiatePravoTrade(
    customerId: string,
    amount: number,
    kind: PravoTradeKind,
    referenceNumber = this.createReference(),
  ): Promise<StartedTransfer | null | undefined> {
    const values = { amount, customer_id: customerId, reference_number: referenceNumber };
    const answer = await this.partnerLine.ask(transferTerms[kind].start, values);
    if (answer === undefined) return undefined;
    const transfer = readTransfer(kind, answer);
    return transfer ? { ...transfer, page: safeAddress(answer?.['redirect_url']) } : null;
  }

  /** Null when the partner can't tell; undefined when the customer has left meanwhile. */
  async inquirePravoTrade(
    id: string,
    kind: PravoTradeKind,
    portfolio: string,
  ): Promise<TransferStatus | null | undefined> {
    const values = { id, security_account_number: portfolio };
    const answer = await this.partnerLine.ask(transferTerms[kind].inquire, values);
    if (answer === undefined) return undefined;
    const status = readTransfer(kind, answer);
    if (status) this.statuses[kind].set(status);
    return status ?? null;
  }

  /** Resolves with whether the transfer will be found again after the next login. */
  savePravoDepositToPref(id: string, portfolio: string): Promise<boolean> {
    return this.store(Deposit, id, portfolio);
  }

  /** Whoever has the address of the page can confirm the deposit, and the device keeps a copy of what is stored. */
  async savePravoWithdrawtoPref(id: string, portfolio: string, page: string): Promise<boolean> {
    const secret = await this.deviceCipher.encrypt(page).catch(() => null);
    this.preferenceService.setStringPref(Preferences.PravoWithdrawPage, secret);
    return this.store(Withdraw, id, portfolio);
  }

  clearPravoTradeFromPref(kind: PravoTradeKind): void {
    const { id, portfolio } = transferTerms[kind];
    const page = kind === Withdraw ? [Preferences.PravoWithdrawPage] : [];
    const stored = [id, portfolio, ...page].filter(key => this.preferenceService.getPrefAsString(key));
    for (const key of stored) this.preferenceService.setStringPref(key, null);
    if (stored.length) this.preferenceService.savePreferences(true);
  }

  /** Money leaves for the linked account, so another one takes its place only when the customer wants it. */
  private async mayLink(customerId: string): Promise<boolean> {
    const linked = this.preferenceService.getPrefAsString(Preferences.PravoCustomerId);
    if (!linked || linked === customerId) return true;
    const { PARTNER_KEEP_LINK, PARTNER_RELINK, PARTNER_RELINK_QUESTION, TRADE_WITH_PRAVO } = this.texts;
    const question = { title: TRADE_WITH_PRAVO, content: PARTNER_RELINK_QUESTION };
    const choices = { btnLabel1: PARTNER_RELINK, btnLabel2: PARTNER_KEEP_LINK };
    const isWanted = this.dialogRenderService.ask({ ...question, ...choices }, undefined, { isNotice: true });
    return !!(await this.whileHere(isWanted));
  }

  private async beginCollection({ customerId, amount, portfolio }: PartnerOrder): Promise<boolean> {
    if (this.isUnderWay(Withdraw)) {
      this.tell(Withdraw, this.texts.PRAVO_DEPOSIT_UNAVAILABLE, 'snack-fail');
      return false;
    }
    const terms = JSON.stringify([customerId, amount]);
    const attempt = this.attemptAt(terms);
    const transfer = await this.initiatePravoTrade(customerId, amount, Withdraw, attempt.reference);
    if (transfer === undefined) return false;
    if (!transfer) {
      this.unanswered.set(terms, attempt);
      const text = this.describe(this.texts.PARTNER_DEPOSIT_UNKNOWN, amount, portfolio);
      this.tell(Withdraw, text, 'snack-warning', Infinite);
      return false;
    }
    this.unanswered.delete(terms);
    if (!transfer.page) return this.followUnasked(transfer, portfolio);
    const isSaved = await this.whileHere(this.savePravoWithdrawtoPref(transfer.id, portfolio, transfer.page));
    if (isSaved) this.leaveFor(transfer.page);
    else if (isSaved === false) {
      // Nobody would ask about it after the next login, and without that it is never credited.
      this.forget(Withdraw, transfer.id);
      this.tell(Withdraw, this.texts.PRAVO_TRANSACTION_FAILED, 'snack-fail');
    }
    return !!isSaved;
  }

  /**
   * Tried again under the same reference, a deposit that has been made all the same is found rather than made twice. After
   * some minutes it may have expired with the partner, or the customer wants another one.
   */
  private attemptAt(terms: string): DepositAttempt {
    const begunAt = this.clock.now();
    const former = this.unanswered.get(terms);
    const isRecent = former && begunAt - former.begunAt < FiveMinutes;
    return isRecent ? former : { reference: this.createReference(), begunAt };
  }

  /** Without a page there is nothing to confirm: either the money is on its way already, or it never will be. */
  private followUnasked(transfer: TransferStatus, portfolio: string): boolean {
    if (transfer.progress === 'unconfirmed' || transfer.progress === 'failed') {
      this.tell(Withdraw, this.texts.PRAVO_SERVER_ERROR, 'snack-fail');
      return false;
    }
    void this.store(Withdraw, transfer.id, portfolio);
    this.listenForPravoWithdrawUpdates();
    return true;
  }

  private async readPage(): Promise<void> {
    const secret = this.preferenceService.getPrefAsString(Preferences.PravoWithdrawPage);
    const page = await this.whileHere(this.deviceCipher.decrypt(secret).catch(() => null));
    this.page.set(safeAddress(page));
  }

  private async payOutToTheEnd({ customerId, amount, portfolio }: PartnerOrder, reference?: string): Promise<void> {
    // The partner knows by the brokerage's reference what it has paid already: without one, or twice, it might pay more.
    const transfer = reference ? await this.initiatePravoTrade(customerId, amount, Deposit, reference) : null;
    if (transfer) {
      void this.savePravoDepositToPref(transfer.id, portfolio);
      this.tell(Deposit, this.describe(this.texts.PARTNER_PAYS_OUT, amount, portfolio), 'snack-info');
      await this.follow(Deposit);
    } else if (transfer === null) {
      const text = this.describe(this.texts.PARTNER_OUTCOME_UNKNOWN, amount, portfolio);
      this.tell(Deposit, text, 'snack-warning', Infinite);
    }
  }

  /** Resolves when nobody asks about the transfer any more. */
  private follow(kind: PravoTradeKind): Promise<void> {
    const id = this.storedId(kind);
    if (!id) return Promise.resolve();
    const portfolio = this.preferenceService.getPrefAsString(transferTerms[kind].portfolio);
    const end =
      this.followed.get(id) ??
      this.askAbout(id, kind, portfolio, this.clock.now()).finally(() => {
        this.followed.delete(id);
      });
    this.followed.set(id, end);
    return end;
  }

  /**
   * Until its end: the partner takes back what nobody has asked about in time, and a lost answer tells nothing. Only a
   * deposit that is still to be confirmed waits until the customer comes back to it.
   */
  private async askAbout(
    id: string,
    kind: PravoTradeKind,
    portfolio: string,
    start: number,
    told: readonly Delay[] = [],
  ): Promise<void> {
    const status = await this.inquirePravoTrade(id, kind, portfolio);
    if (status === undefined) return;
    if (status && isFinal(status)) {
      this.finish(kind, status, portfolio);
      return;
    }
    const waitedMs = this.clock.now() - start;
    if (status?.progress === 'booking' && waitedMs >= BOOKING_PATIENCE_MS) {
      this.forget(kind, status.id);
      this.tell(kind, this.texts.PARTNER_HAS_PAID, 'snack-info');
      return;
    }
    const delay = waitedMs >= TenSeconds || !status ? delayOf(kind, status) : undefined;
    if (delay && !told.includes(delay)) this.tellDelay(kind, delay, status, portfolio);
    if (delay === 'unconfirmed') return;
    const pause = timer(delay ? FifteenSeconds : FiveSeconds).pipe(map(() => true));
    const isHere = await this.whileHere(firstValueFrom(pause));
    if (isHere) await this.askAbout(id, kind, portfolio, start, delay ? [...told, delay] : told);
  }

  private finish(kind: PravoTradeKind, { id, amount, progress }: TransferStatus, portfolio: string): void {
    this.forget(kind, id);
    const isGood = progress === 'succeeded';
    const text = this.texts[isGood ? transferTerms[kind].succeeded : transferTerms[kind].failed];
    this.tell(kind, this.describe(text, amount, portfolio), isGood ? 'snack-success' : 'snack-fail');
  }

  private tellDelay(kind: PravoTradeKind, delay: Delay, status: TransferStatus | null, portfolio: string): void {
    const text = this.texts[delayTexts[delay]];
    if (status) this.tell(kind, this.describe(text, status.amount, portfolio), 'snack-warning');
    else this.tell(kind, text, 'snack-fail');
  }

  /** Another window may have begun the next one by now. */
  private forget(kind: PravoTradeKind, id: string): void {
    if (this.storedId(kind) === id) this.clearPravoTradeFromPref(kind);
  }

  private storedId(kind: PravoTradeKind): string {
    return this.preferenceService.getPrefAsString(transferTerms[kind].id);
  }

  private store(kind: PravoTradeKind, id: string, portfolio: string): Promise<boolean> {
    this.preferenceService.setStringPref(transferTerms[kind].id, id);
    this.preferenceService.setStringPref(transferTerms[kind].portfolio, portfolio);
    return this.preferenceService.saveNow();
  }

  private createReference(): string {
    return `pravo_wd_${this.clock.now().toString(36)}${this.chance().toString(36).slice(2)}`;
  }

  private leaveFor(page: string): void {
    this.location.assign(page.replace(/locale=[^&]+/, 'locale=ar'));
  }

  /** The partner names no currency: it is that of the portfolio. */
  private describe(text: string, amount: number, portfolio: string): string {
    const currency = this.userEntity.portfolioMap.get(portfolio)?.cashAccountCurrency ?? '';
    return describeMoney(text, {
      AMOUNT: this.cashAccounts.write(amount, currency),
      SECURITY_NUMBER: this.userEntity.portfolioText(portfolio),
    });
  }

  /** Each subject has one message on screen, which the next one of it replaces. */
  private tell(subject: string, text: string, sign: SnackBarPanelClass, durationMs: number = TenSeconds): void {
    this.messages.tell(`partner-${subject}`, text, sign, durationMs, MONEY_AIM);
  }

  /** Undefined when the customer leaves before. */
  private whileHere<T>(work: Promise<T>): Promise<T | undefined> {
    return firstValueFrom(from(work).pipe(takeUntil(this.sessionEndService.ended)), { defaultValue: undefined });
  }
}

/** A withdrawal has its own message, and what the partner has paid is only being credited. */
function delayOf(kind: PravoTradeKind, status: TransferStatus | null): Delay | undefined {
  if (!status) return 'unknown';
  if (kind === Deposit || status.progress === 'booking') return undefined;
  return status.progress === 'unconfirmed' ? 'unconfirmed' : 'slow';
}
