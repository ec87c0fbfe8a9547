import { Injectable, computed, inject } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { PortfolioRecord } from '@protocol/trade/records';
import { groupBy } from '@app/core/collections/group-by';
import { generateKey } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { Translations } from '@app/core/localization/translations';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { AccountSummaryEntity } from '@app/stores/trading/accounts/account-summary-entity';
import { movableCash } from '@app/stores/trading/accounts/valuation';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

const OPTIONS_EXCHANGE = 'OPRA';

/** An account that money comes to or leaves from. */
export interface CashAccount {
  /** Its number, with its currency where another account has the same number. */
  readonly id: string;
  readonly cashAccountNumber: string;
  readonly cashAccountCurrency: string;
  /** What is traded through it. */
  readonly accountCategoryDescription: string;
}

/** Each account once, in the order of the portfolios that settle through it. */
export function cashAccountsOf(portfolios: readonly PortfolioRecord[], texts: Translations): readonly CashAccount[] {
  const withAccount = portfolios.filter(({ cashAccountNumber }) => cashAccountNumber);
  const groups = groupBy(withAccount, ({ cashAccountNumber, cashAccountCurrency }) =>
    generateKey(cashAccountNumber ?? '', cashAccountCurrency ?? ''),
  );
  const numbers = new Set<string>();
  return [...groups].map(([key, group]) => {
    const [{ cashAccountNumber = '', cashAccountCurrency = '' } = {}] = group;
    const kinds = group.flatMap(portfolio => kindsOf(portfolio, texts.OPTIONS));
    const id = numbers.has(cashAccountNumber) ? key : cashAccountNumber;
    numbers.add(cashAccountNumber);
    return {
      id,
      cashAccountNumber,
      cashAccountCurrency,
      accountCategoryDescription: [...new Set(kinds)].join(texts.LIST_SEPARATOR),
    };
  });
}

/** By its id or, as other pages lead here, by number and currency. */
export function isNamed(
  { id, cashAccountCurrency, cashAccountNumber }: CashAccount,
  name: string | undefined,
): boolean {
  return name === id || name === generateKey(cashAccountNumber, cashAccountCurrency);
}

function kindsOf(portfolio: PortfolioRecord, optionsText: string): readonly string[] {
  const { accountCategory, accountCategoryDescription, exchanges } = portfolio;
  const hasOptions = accountCategory === AccountCategory.EQUITY && exchanges?.split(',').includes(OPTIONS_EXCHANGE);
  return [...(accountCategoryDescription ? [accountCategoryDescription] : []), ...(hasOptions ? [optionsText] : [])];
}

/** The customer's cash accounts as the forms for money need them. */
@Injectable({ providedIn: 'root' })
export class CashAccounts {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly texts = injectTexts();

  readonly portfolios = computed(() =>
    this.tradeUserDataStore.getAccountCategotyDescriptionUpdatedPortfolioList(true, false),
  );
  readonly accounts = computed(() => this.accountsOf(this.portfolios()));

  accountsOf(portfolios: readonly PortfolioRecord[]): readonly CashAccount[] {
    return cashAccountsOf(portfolios, this.texts);
  }

  /** Redraws the template that reads it: the figures are those of this moment. */
  summaryOf(account: CashAccount | undefined): AccountSummaryEntity | undefined {
    const { cashAccountCurrency, cashAccountNumber = '' } = account ?? {};
    const { portfolioMap } = this.tradeUserDataStore.userEntity;
    // Another account may have the same number in another currency, and the money would leave from there.
    const isOther = ({ currency, securityAccountNumber }: AccountSummaryEntity) => {
      const own = portfolioMap.get(securityAccountNumber)?.cashAccountCurrency ?? currency;
      return own && cashAccountCurrency && own !== cashAccountCurrency;
    };
    const summaries = this.accountSummaryDataStore.cashAccountSummaryList.get(cashAccountNumber) ?? [];
    return summaries.find(summary => !isOther(summary))?.live();
  }

  /** That of the portfolio by which requests name the account; empty as long as nothing is known of its money. */
  securityAccountOf(account: CashAccount | undefined): string {
    return this.summaryOf(account)?.securityAccountNumber ?? '';
  }

  /** The same for the account that money comes to, about which nothing else need be known. */
  receivingAccountOf(account: CashAccount): string {
    return this.securityAccountOf(account) || (this.portfoliosOf(account)[0]?.securityAccountNumber ?? '');
  }

  movableIn(account: CashAccount | undefined): number | undefined {
    const summary = this.summaryOf(account);
    return summary && movableCash(summary, this.tradeUserDataStore.userEntity);
  }

  portfolioNames(account: CashAccount): string {
    return this.portfoliosOf(account)
      .map(({ securityAccountName, securityAccountNumber }) => securityAccountName ?? securityAccountNumber)
      .join(this.texts.LIST_SEPARATOR);
  }

  decimalsOf(currency: string): number {
    return this.priceHelperService.getDecimalPlacesFromCurrency(currency);
  }

  /** Such as "100.000 KWD". */
  write(amount: number, currency: string): string {
    return this.priceHelperService.moneyText(amount, currency);
  }

  private portfoliosOf({ cashAccountCurrency, cashAccountNumber }: CashAccount): readonly PortfolioRecord[] {
    const portfolios = this.tradeUserDataStore.userEntity.cashAccountMap.get(cashAccountNumber) ?? [];
    return portfolios.filter(portfolio => (portfolio.cashAccountCurrency ?? '') === cashAccountCurrency);
  }
}
