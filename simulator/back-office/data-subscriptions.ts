/*
 * Decides which price levels a customer gets and keeps his signatures for the exchanges that ask
 * for one. A request for changes passes the daily limit, is translated from subscribing or
 * unsubscribing to levels, is checked entry by entry, and is then applied to the accounts in one
 * call. The levels and signatures live in the accounts, while the moments of past requests live in
 * the customer's file. The package of US order books has no level of its own: it is read from, and
 * written to, the levels of its three exchanges.
 */
import { PriceSubscriptionLevels as Level } from '@protocol/codes/market-data';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import type { Accounts, Outcome, TradeRecord } from '../accounts/accounts';
import { amountOf, major } from '../accounts/money';
import { done, notFound, refuse } from '../accounts/outcome';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import type { CustomerFiles } from './customer-files';
import { DATA_PACKAGE, dataPackage, PackagedExchange, TOTAL_VIEW, totalViewExchanges } from './data-package';

const DAY_MS = 86_400_000;
/**
 * Counts over the last 24 hours and not by calendar day.
 */
const REQUESTS_A_DAY = 10;
const SIGNED = 1;

export interface LevelChange {
  readonly exchange: string;
  readonly level: number;
}

export interface SubscriptionParts {
  readonly clock: Clock;
  readonly market: Market;
  readonly accounts: Accounts;
  readonly files: CustomerFiles;
}

/** Which prices a customer receives, and the agreements that exchanges ask of him for them. */
export class DataSubscriptions {
  constructor(private readonly parts: SubscriptionParts) {}

  /** The records of `subscriptionPackageList`, with their fees in that currency; `pageOf` knows where others have signed. */
  packages(currency: string, pageOf: (exchange: string) => string): readonly TradeRecord[] {
    // A rate of 0, or none, becomes 1, so that no fee turns into 0 or NaN for want of a rate.
    const rate = this.parts.market.rate('USD', currency) || 1;
    const fee = (dollars: number): number => major(amountOf(currency, [dollars, rate]), currency);
    const exchangeAccountList = dataPackage.map(entry => ({
      exchange: entry.exchange,
      levelOfFeedSupported: entry.highestLevel,
      realTimeLevelOneFee: fee(entry.levelOneFee),
      realTimeLevelTwoFee: fee(entry.levelTwoFee),
      agreementRequiredRealTime: entry.needsAgreement,
      agreementRequiredDelayed: false,
      ...(entry.hasOwnPage && { agreementLink: pageOf(entry.exchange) }),
    }));
    return [{ ...DATA_PACKAGE, exchangeAccountList }];
  }

  /** Changes feed levels, all of a request or none. */
  change(userId: string, changes: readonly LevelChange[]): Outcome<TradeRecord> {
    // Comes first because it also drops old moments from the file. Requests that are refused are
    // not recorded and do not use up the limit.
    if (this.hasAskedTooOften(userId)) {
      return refuse('You have changed your subscriptions too often today', TradeErrorCodes.TooManySubscriptions);
    }
    const asked = changes.map(asFeedLevel);
    // The whole request is checked against the levels from before it, and the first refusal ends
    // it while nothing is changed yet.
    for (const change of asked) {
      const refusal = this.refusalOf(userId, change);
      if (refusal) return refusal;
    }
    // An exchange's own entry is applied last: it overrules what the package does to it.
    const packagesFirst = asked.toSorted((one, other) => Number(isPackage(other)) - Number(isPackage(one)));
    // Where an exchange occurs twice, the later entry wins in the record below. NSDQ at level one
    // together with the package gives NSDQ 2, NYSE 2, AMEX 2, NSDQ 1, and so NSDQ ends at 1.
    const wanted = packagesFirst.flatMap(change => this.singleChanges(userId, change));
    this.parts.accounts.subscribe(userId, Object.fromEntries(wanted.map(({ exchange, level }) => [exchange, level])));
    this.parts.files.of(userId).subscriptionRequests.push(this.parts.clock.now());
    return done({ status: 1 });
  }

  isOffered(exchange: string): boolean {
    return packaged(exchange) !== undefined;
  }

  sign(userId: string, exchange: string): Outcome<TradeRecord> {
    if (!this.isOffered(exchange)) return notFound();
    // The old entry of the exchange is taken out first, so signing twice leaves one entry and not
    // two.
    const others = this.agreements(userId).filter(agreement => agreement.exchange !== exchange);
    const exgListWithAgreementSignStatus = [...others, { exchange, status: SIGNED }];
    this.parts.accounts.changeSettings(userId, { exgListWithAgreementSignStatus, agreementSignStatus: SIGNED });
    return done({ exchange });
  }

  /** Whether the customer may have prices of that level: some exchanges want his signature first. */
  mayReceive(userId: string, { exchange, level }: LevelChange): boolean {
    // Delayed prices need no signature. An exchange that is not in the package asks for none here
    // either, so whether it is offered must be checked apart from this.
    const needsAgreement = level > Number(Level.Delayed) && packaged(exchange)?.needsAgreement;
    return (
      !needsAgreement || this.agreements(userId).some(agreed => agreed.exchange === exchange && agreed.status === 1)
    );
  }

  private refusalOf(userId: string, change: LevelChange): Outcome<never> | undefined {
    const entry = packaged(change.exchange);
    // Fractions, NaN and negative levels are answered like an unknown exchange.
    if (!entry || !Number.isInteger(change.level) || change.level < 0) return notFound();
    if (change.level > entry.highestLevel) return refuse(`${change.exchange} does not offer this level`);
    // A signature matters for a higher level alone: who has level 2 can go down to 1 without one.
    // The package is checked for its own signature, not for those of its three exchanges.
    const isRaised = change.level > this.levelOf(userId, change.exchange);
    return isRaised && !this.mayReceive(userId, change)
      ? refuse(`Please sign the agreement of ${change.exchange} first`)
      : undefined;
  }

  /** The package for the US exchanges stands for each of them; without it they fall back to level one. */
  private singleChanges(userId: string, change: LevelChange): readonly LevelChange[] {
    if (!isPackage(change)) return [change];
    // Giving up the package touches just the exchanges that are at level two. With NSDQ at 2 and
    // NYSE at 0, NSDQ falls to 1 and NYSE stays at 0 instead of rising.
    return change.level === Number(Level.LevelTwo)
      ? totalViewExchanges.map(exchange => ({ exchange, level: Level.LevelTwo }))
      : totalViewExchanges
          .filter(exchange => this.levelOf(userId, exchange) === Number(Level.LevelTwo))
          .map(exchange => ({ exchange, level: Level.LevelOne }));
  }

  /** Who has one of its exchanges with the order book has the package. */
  private levelOf(userId: string, exchange: string): number {
    // An unknown customer, or an exchange without an entry, counts as delayed, so asking for
    // delayed prices is no raise.
    const { feedLevels = {} } = this.parts.accounts.customer(userId) ?? {};
    if (exchange !== TOTAL_VIEW) return feedLevels[exchange] ?? Level.Delayed;
    const hasPackage = totalViewExchanges.some(code => feedLevels[code] === Number(Level.LevelTwo));
    return hasPackage ? Level.LevelTwo : Level.Delayed;
  }

  private agreements(userId: string): readonly { readonly exchange: string; readonly status: number }[] {
    // The user record is not typed; without a list in it nothing counts as signed.
    const list = this.parts.accounts.userRecord(userId)['exgListWithAgreementSignStatus'];
    return Array.isArray(list) ? (list as { exchange: string; status: number }[]) : [];
  }

  private hasAskedTooOften(userId: string): boolean {
    const file = this.parts.files.of(userId);
    const dayAgo = this.parts.clock.now() - DAY_MS;
    // A request exactly 24 hours old no longer counts. With ten younger ones the eleventh is
    // refused until the oldest drops out.
    file.subscriptionRequests = file.subscriptionRequests.filter(time => time > dayAgo);
    return file.subscriptionRequests.length >= REQUESTS_A_DAY;
  }
}

function isPackage({ exchange }: LevelChange): boolean {
  return exchange === TOTAL_VIEW;
}

/** Packages are subscribed or not; that stands for a level too. */
function asFeedLevel({ exchange, level }: LevelChange): LevelChange {
  // Subscribing means level two, for a plain exchange as well, so one whose highest level is 1
  // refuses it later in the check.
  if (level === Number(Level.Subscribe)) return { exchange, level: Level.LevelTwo };
  return { exchange, level: level === Number(Level.Unsubscribe) ? Level.Delayed : level };
}

function packaged(exchange: string): PackagedExchange | undefined {
  return dataPackage.find(entry => entry.exchange === exchange);
}
