/*
 * Turns the figures of the account summary store into titled tables of rows for one portfolio and
 * currency. The cash table is there in any case; margin, derivatives and short positions follow
 * only if the portfolio has a record and they have rows. Amounts come from the store, while the
 * inquiries and the store's conversion checks tell whether each may be shown yet; otherwise NaN
 * takes its place. Portfolios on the same cash account are looked up to name them and to give one
 * common net worth.
 */
import { Injectable, inject } from '@angular/core';
import { PortfolioRecord } from '@protocol/trade/records';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { AccountSummaryDataStore, HeldKind } from '@app/stores/trading/accounts/account-summary-data-store';
import { DetailRow } from '@app/stores/trading/accounts/detail-rows';
import { isAll, ownedIn } from '@app/stores/trading/accounts/valuation';
import { isManaged } from '@app/stores/trading/user/portfolio-lists';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Written as "--". */
const UNKNOWN = NaN;

/** A line of the account summary; `value` is a text where it is no amount. */
export interface AccountRow extends Pick<DetailRow, 'property' | 'isNumber' | 'isPercentage'> {
  /**
   * A text goes with isNumber false, as for the names of portfolios that share cash. NaN is still
   * a number here and stands for a figure that isn't known.
   */
  readonly value: number | string;
  /** Never rounded up: whoever spends or moves more than that is refused. */
  readonly trimDecimalCondition?: boolean;
  /**
   * Set on the last row of the cash table, whichever net worth that is.
   */
  readonly isTotal?: boolean;
}

/** A list of rows with what it is about; the first one needs no title. */
export interface AccountTable {
  readonly title?: string;
  readonly rows: readonly AccountRow[];
}

/** Writes down what the account summary tells of a portfolio, or of all of them. */
@Injectable({ providedIn: 'root' })
export class AccountRows {
  private readonly accountInquiries = inject(AccountInquiries);
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly texts = injectTexts();
  /**
   * Taken once for the life of this service, while its maps are looked up anew on each call.
   */
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  tablesOf(portfolio: string, currency: string): readonly AccountTable[] {
    const record = this.userEntity.portfolioMap.get(portfolio);
    const cash = { rows: this.cashRows(portfolio, currency) };
    // Margin and short positions are asked for with the record, so without one only the cash table
    // is left.
    if (!record) return [cash];
    const { MARGIN, MARGIN_OF_POSITIONS, SHORT_POSITIONS } = this.texts;
    const margin = this.accountSummaryDataStore.getMarginAccountSummary(portfolio, record, currency);
    const derivatives = this.accountSummaryDataStore.getDerivativeMarginAccountSummary(portfolio, record, currency);
    // The order here is the order of the tables. A margin summary that is undefined becomes an
    // empty list, and the filter drops each table without rows, so no bare title remains.
    return [
      cash,
      { title: MARGIN, rows: margin ?? [] },
      { title: MARGIN_OF_POSITIONS, rows: derivatives ?? [] },
      { title: SHORT_POSITIONS, rows: this.shortRows(portfolio, currency) },
    ].filter(({ rows }) => rows.length > 0);
  }

  /**
   * A figure that isn't known keeps its row. With a balance of 500 and no way yet to convert the
   * cash, the row gets NaN and reads "--", not 0 or a sum in the wrong currency.
   */
  private cashRows(portfolio: string, currency: string): readonly AccountRow[] {
    const sums = this.accountSummaryDataStore.getCashSums(portfolio, currency);
    const valuation = this.accountSummaryDataStore.getSelectedPortfolioValuation(portfolio, currency);
    const { holdings, savings, wealth } = valuation;
    const hasRateOfSavings = this.accountSummaryDataStore.canConvertSavings(portfolio, currency);
    const record = this.userEntity.portfolioMap.get(portfolio);
    const worthName = isAll(portfolio) ? 'NET_WORTH_OF_ALL' : 'ACCOUNT_NET_WORTH';
    // Each figure waits for its own answer
    const cash = (amount: number) => this.knownCash(portfolio, currency, amount);
    // The two kinds are checked apart, so regular holdings can be shown while managed ones are
    // still awaited.
    const held = (kind: HeldKind, amount: number) =>
      this.accountInquiries.isHeldKnown(kind, portfolio, currency) ? amount : UNKNOWN;
    const all = (amount: number) => (this.accountInquiries.isWorthKnown(portfolio, currency) ? amount : UNKNOWN);
    // A managed portfolio gets only WEALTH, another one only HOLDINGS, and without a record both
    // rows appear. Savings of 0 give no row. The last row is the common worth where cash is
    // shared, otherwise the portfolio's own.
    return [
      this.row('BALANCE', cash(sums.balance)),
      ...this.sharedCash(portfolio),
      this.row('BLOCKED_CASH', cash(sums.blockAmount)),
      this.row('UNREAL_SALES', cash(sums.unrealizedSales)),
      this.limit('BUYING_POWER', cash(this.accountSummaryDataStore.getBuyingPowerRawValue(portfolio, currency))),
      this.limit('CASH_FOR_TRANSFER', cash(this.accountSummaryDataStore.getMovableCash(portfolio, currency))),
      this.limit('CASH_FOR_WITHDRAWAL', cash(sums.cashForWithdraw)),
      ...(record && isManaged(record) ? [] : [this.row('HOLDINGS', held('regular', holdings))]),
      ...(record && !isManaged(record) ? [] : [this.row('WEALTH', held('managed', wealth))]),
      ...(savings ? [this.row('US_TREASURY_SAVINGS', hasRateOfSavings ? savings : UNKNOWN)] : []),
      { ...(this.sharedWorth(portfolio, currency) ?? this.row(worthName, all(ownedIn(valuation)))), isTotal: true },
    ];
  }

  /** Without it the customer would add up the same cash for each of these portfolios. */
  private sharedCash(portfolio: string): readonly AccountRow[] {
    // If P1 shares its cash with P2 and P3, which have no names, this gives "P2 · P3". Nobody to
    // share with gives an empty text and therefore no row.
    const names = this.sharing(portfolio).map(nameOf).join(' · ');
    return names ? [{ property: this.texts.CASH_SHARED_WITH, value: names, isNumber: false }] : [];
  }

  /** Of all portfolios that share the cash: a debt that each counted for itself would seem to be owed several times. */
  private sharedWorth(portfolio: string, currency: string): AccountRow | undefined {
    const others = this.sharing(portfolio).map(({ securityAccountNumber }) => securityAccountNumber);
    if (!others.length) return undefined;
    // The sum covers all of them, so one unknown worth makes the whole unknown: with two of three
    // answered the row still gets NaN.
    const isKnown = [portfolio, ...others].every(one => this.accountInquiries.isWorthKnown(one, currency));
    const { cashAccountNumber = '', cashAccountCurrency } = this.userEntity.portfolioMap.get(portfolio) ?? {};
    const worth = this.accountSummaryDataStore.getAccountNetWorth(cashAccountNumber, currency, cashAccountCurrency);
    return this.row('NET_WORTH_OF_SHARED_CASH', isKnown ? worth : UNKNOWN);
  }

  /** The other portfolios on the same cash account. */
  private sharing(portfolio: string): readonly PortfolioRecord[] {
    // A cash account number can stand for several currencies, so the number alone isn't enough.
    // For P1 in USD, P2 in USD on the same account is returned, P3 in EUR is not, and P1 itself is
    // left out.
    const { cashAccountNumber = '', cashAccountCurrency: own } = this.userEntity.portfolioMap.get(portfolio) ?? {};
    const all = this.userEntity.cashAccountMap.get(cashAccountNumber) ?? [];
    return all.filter(
      ({ securityAccountNumber, cashAccountCurrency }) =>
        securityAccountNumber !== portfolio && cashAccountCurrency === own,
    );
  }

  private shortRows(portfolio: string, currency: string): readonly AccountRow[] {
    const { optionShortPendBlock } = this.accountSummaryDataStore.getCashSums(portfolio, currency);
    const blocked = this.knownCash(portfolio, currency, optionShortPendBlock);
    // Tested on the raw amount, not on blocked: NaN is falsy too, and the row would vanish while
    // the amount can't be converted. With 0 there is no row, and tablesOf then drops the table.
    return optionShortPendBlock ? [this.row('BLOCKED_CASH', blocked)] : [];
  }

  /**
   * The caller has worked out the amount already; this only decides whether it may be shown. Each
   * cash figure of the tables goes through here.
   */
  private knownCash(portfolio: string, currency: string, amount: number): number {
    return this.accountSummaryDataStore.canConvertCash(portfolio, currency) ? amount : UNKNOWN;
  }

  /**
   * For amounts that act as an upper bound. If 99.999 were shown as 100.00, an order for 100.00
   * would be refused.
   */
  private limit(name: TranslationKey, value: number): AccountRow {
    return { ...this.row(name, value), trimDecimalCondition: true };
  }

  private row(name: TranslationKey, value: number): AccountRow {
    return { property: this.texts[name], value, isNumber: true };
  }
}

function nameOf({ securityAccountName, securityAccountNumber }: PortfolioRecord): string {
  // Only a missing name falls back to the account number.
  return securityAccountName ?? securityAccountNumber;
}
