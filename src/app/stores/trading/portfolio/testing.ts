import { Provider, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AccountCategory, HoldingType } from '@protocol/codes/accounts';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { HoldingRecord, PortfolioRecord } from '@protocol/trade/records';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { FRAMES } from '@app/core/platform/browser';
import { TradeService } from '@app/core/trade/trade.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { AccountInquiries } from '../accounts/account-inquiries.service';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { ExchangeRateDataStore } from '../rates/exchange-rate-data-store';
import { TradingSurroundings, loadCurrencies } from '../testing';
import { TradeUserDataStore } from '../user/trade-user-data-store';

const { EQUITY, FIXED_INCOME, INVESTMENT } = AccountCategory;

/** On the first cash account two portfolios and a managed one of each kind, on the second again one of each kind. */
export const portfolioList: readonly PortfolioRecord[] = [
  { securityAccountNumber: 'S1', accountCategory: EQUITY, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD' },
  { securityAccountNumber: 'S2', accountCategory: EQUITY, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD' },
  { securityAccountNumber: 'F1', accountCategory: INVESTMENT, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD' },
  { securityAccountNumber: 'B1', accountCategory: FIXED_INCOME, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD' },
  { securityAccountNumber: 'F2', accountCategory: INVESTMENT, cashAccountNumber: 'C2', cashAccountCurrency: 'USD' },
  { securityAccountNumber: 'B2', accountCategory: FIXED_INCOME, cashAccountNumber: 'C2', cashAccountCurrency: 'USD' },
];

/** Everything has been answered. */
function knownAccounts(summaries = inject(AccountSummaryDataStore)) {
  const known = () => 'there';
  const states = { state: known, heldState: known, cashState: known, holdingsState: known, managedState: known };
  return {
    ...states,
    isWorthKnown: (...wish: [string, string]) => summaries.canConvertAll(...wish),
    isHeldKnown: (...wish: Parameters<AccountInquiries['isHeldKnown']>) => summaries.canConvertHeld(...wish),
  };
}

/** What stores of holdings find around them in a test. One dinar buys 3 dollars, one dollar 0.3 dinars. */
export class HoldingSurroundings extends TradingSurroundings {
  readonly tradeRequests: unknown[][] = [];
  private draw: (() => void) | undefined;

  readonly allProviders: Provider[] = [
    ...this.providers,
    { provide: TradeService, useValue: { sendToTrade: (...request: unknown[]) => this.tradeRequests.push(request) } },
    { provide: AccountInquiries, useFactory: () => knownAccounts() },
    { provide: FRAMES, useValue: { next: (draw: () => void) => ((this.draw = draw), () => (this.draw = undefined)) } },
  ];

  logIn(): void {
    loadCurrencies();
    TestBed.inject(TradeUserDataStore).updateCustomer({ data: { userId: '1', portfolioList } });
    const exchangeRateList = [
      { buyCurrency: 'USD', targetCurrency: 'KWD', buyRate: 0.3, sellRate: 0.4 },
      { buyCurrency: 'KWD', targetCurrency: 'USD', buyRate: 3, sellRate: 4 },
    ];
    TestBed.inject(ExchangeRateDataStore).updateStore({ data: { exchangeRateList } });
  }

  /** Has reference data and prices arrive for a symbol. */
  define(exchange: string, symbol: string, values: Partial<StockEntity>): StockEntity {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock([exchange, symbol]);
    stock.setReferenceData(values);
    return stock;
  }

  nextFrame(): void {
    this.draw?.();
  }

  report(type: InquiryResponseTypes, data: TradeRecord): void {
    this.answers.receive(TradeMetaGroups.Inquiry, type, data);
  }

  /** Everything that the accounts hold. */
  holdAll(securityAccountList: readonly string[], ...holdingList: readonly HoldingRecord[]): void {
    this.report(InquiryResponseTypes.Portfolio, { isFullList: 1, securityAccountList, holdingList });
  }

  /** What has changed. */
  holdNow(...holdingList: readonly HoldingRecord[]): void {
    const securityAccountList = holdingList.map(({ securityAccountNumber }) => securityAccountNumber);
    this.report(InquiryResponseTypes.Portfolio, { isFullList: 0, securityAccountList, holdingList });
  }
}

export function holdingRecord(
  securityAccountNumber: string,
  key: string,
  values: Partial<HoldingRecord> = {},
): HoldingRecord {
  const [exchange = '', symbol = ''] = key.split('~');
  const portfolio = portfolioList.find(entry => entry.securityAccountNumber === securityAccountNumber);
  return {
    securityAccountNumber,
    accountCategory: portfolio?.accountCategory,
    exchange,
    symbol,
    holdingType: HoldingType.Long,
    currency: exchange === 'GLF' ? 'KWD' : 'USD',
    ...values,
  };
}
