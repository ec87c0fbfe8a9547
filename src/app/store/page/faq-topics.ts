/*
 * Lists the topics of the store's FAQ in the order of their tabs, each with its label and, where
 * it depends on one, the kind of product that must be sold for it to appear.
 */
import { InvestmentKind } from '@app/constants/investment-store';
import { TranslationKey } from '@app/core/localization/translations';

/**
 * The values become part of a file name: 'etf' in English leads to faq-etf-en.html. A changed
 * value therefore asks for another page.
 */
export enum StoreFaqTab {
  overview = 'overview',
  Investment_Strategies = 'invstrategy',
  Etfs = 'etf',
  Funds = 'csfund',
  Bond = 'bond',
  Tech_Terms = 'techterm',
}

interface FaqTopic {
  readonly id: StoreFaqTab;
  readonly label: TranslationKey;
  /** Only where such products are sold. */
  readonly kind?: InvestmentKind;
}

/** What customers ask about; the ids are the names of the published pages. */
export const faqTopics: readonly FaqTopic[] = [
  { id: StoreFaqTab.overview, label: 'OVERVIEW' },
  { id: StoreFaqTab.Investment_Strategies, label: 'INVESTMENT_STRATEGIES', kind: InvestmentKind.STRATEGY },
  { id: StoreFaqTab.Etfs, label: 'ETFS', kind: InvestmentKind.ETF },
  { id: StoreFaqTab.Funds, label: 'MUTUAL_FUNDS', kind: InvestmentKind.FUNDS },
  { id: StoreFaqTab.Bond, label: 'BONDS_SUKUK', kind: InvestmentKind.FIXED_INCOME },
  { id: StoreFaqTab.Tech_Terms, label: 'TECHNICAL_TERMS' },
];
