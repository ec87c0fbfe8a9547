import { TranslationKey } from '@app/core/localization/translations';

export interface KeyRatioDefinition {
  readonly label: TranslationKey;
  readonly tooltip: TranslationKey;
  /** The lower, the better. */
  readonly swapColors?: true;
  readonly showPercentage?: true;
  /** What the share costs: it means nothing for a company that makes losses, or owes more than it owns. */
  readonly isPrice?: true;
}

/** Those that tell how dear a share is. */
export type ValuationRatio = 'PER' | 'PBR' | 'DY';

/** By the name under which the back end sends it. */
export const keyRatioDefinitions: Readonly<
  Record<ValuationRatio, KeyRatioDefinition> & Record<string, KeyRatioDefinition | undefined>
> = {
  PER: { label: 'PRICE_TO_EARNINGS', tooltip: 'PRICE_TO_EARNINGS_TOOLTIP', swapColors: true, isPrice: true },
  PBR: { label: 'PRICE_TO_BOOK', tooltip: 'PRICE_TO_BOOK_TOOLTIP', swapColors: true, isPrice: true },
  DY: { label: 'DIVIDEND_YIELD', tooltip: 'DIVIDEND_YIELD_TOOLTIP', showPercentage: true },
  ROE: { label: 'RETURN_ON_EQUITY', tooltip: 'RETURN_ON_EQUITY_TOOLTIP', showPercentage: true },
  ROA: { label: 'RETURN_ON_ASSETS', tooltip: 'RETURN_ON_ASSETS_TOOLTIP', showPercentage: true },
  NET_MARGIN: { label: 'NET_MARGIN', tooltip: 'NET_MARGIN_TOOLTIP', showPercentage: true },
  DEBT_TO_EQUITY: { label: 'DEBT_TO_EQUITY', tooltip: 'DEBT_TO_EQUITY_TOOLTIP', swapColors: true },
  DEBT_TO_ASSETS: { label: 'DEBT_TO_ASSETS', tooltip: 'DEBT_TO_ASSETS_TOOLTIP', swapColors: true },
  CURRENT_RATIO: { label: 'CURRENT_RATIO', tooltip: 'CURRENT_RATIO_TOOLTIP' },
  ASSET_TURNOVER: { label: 'ASSET_TURNOVER', tooltip: 'ASSET_TURNOVER_TOOLTIP' },
  EXPECTED_GROWTH: { label: 'EXPECTED_GROWTH', tooltip: 'EXPECTED_GROWTH_TOOLTIP', showPercentage: true },
};
