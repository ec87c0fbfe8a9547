import { AccountCategory, HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { BaseEntity } from '../../market-data/quotes/base-entity';
import { StockEntity } from '../../market-data/quotes/stock-entity';

/** What the back end tells of a position, and what the system keeps with it. */
export abstract class HoldingFields extends BaseEntity {
  exchange = '';
  symbol = '';
  isin: string | undefined = undefined;
  securityAccountNumber = '';
  accountCategory: AccountCategory | undefined = undefined;
  portfolioCategory: string | undefined = undefined;
  /** Of the costs: the major currency of the instrument, whatever the cash account has. */
  currency = '';
  positionId: string | undefined = undefined;
  bookKeeperCode: string | undefined = undefined;
  clientOrderId: string | undefined = undefined;

  /** Negative when short. */
  qty = 0;
  avgCost = 0;
  /** Average entry price of futures, CFDs and currencies, in the quoted unit as the next one. */
  portfolioAveragePrice = 0;
  /** Price of one unit; of funds and strategies the value of the whole investment. */
  mktPrice = 0;
  holdingType: HoldingType | string | undefined = undefined;

  netPosition = 0;
  netBuyPosition = 0;
  netSellPosition = 0;
  buyPending = 0;
  sellPending = 0;
  sellPendingUnits = 0;
  /** Not every brokerage tells it: ask `freeQuantity`. */
  availableQtyForSell: number | undefined = undefined;
  netDayHolding = 0;
  daySellPending = 0;
  pledgedQty = 0;
  tPlusPendingHoldings = 0;
  tPlusOneNetHoldings = 0;
  tPlusOneSellPendings = 0;
  tPlusOnePendingHoldings = 0;

  optionType: OptionType | undefined = undefined;
  /** "YYYY-MM-DD" */
  expireDate: string | undefined = undefined;
  /** "NONE", "null" and the empty text mean none. */
  uniqueStrategyID: string | undefined = undefined;
  optionStrategyType: OptionStrategyType | undefined = undefined;
  /** The row that stands for a covered call as a whole, beside its two legs. */
  isCoveredCallMaster: boolean | number = false;
  totalCoveredCallHoldingQty = 0;
  pendingOptionExerciseContracts = 0;
  holdingsDisplayName: string | undefined = undefined;
  dayMarginNotifyLevel = 0;

  investmentID: string | undefined = undefined;
  investmentAmount = 0;
  redeemedAmount = 0;
  cashDividends = 0;
  totalCost = 0;
  accruedInterest = 0;
  wealthQuantity = 0;

  /** To be given before the first record: most values hang on it. */
  stockObject: StockEntity | undefined = undefined;
  displaySymbol = '';
  assetClass: AssetClassTypes | number | undefined = undefined;
  /** The reference data knows no such instrument. */
  isDelisted = false;
  isHoldingTotalEntry = false;
  invokeFromOrderList = false;
  invokeFromPortfolio = false;

  // In the currency of the last valuation
  costValue = 0;
  marketValue = 0;
  gainLoss = 0;
  gainLossPercentage = 0;
  closePrice = 0;
  calculatedAvgCost = 0;

  // Written by lists that show managed positions beside the others
  shortDesc = '';
  unrealizedPnL = 0;
  unrealizedPnLPerctentage = 0;

  // Of managed portfolios, in the currency of the holding
  wealthAvgCost = 0;
  wealthMarketValue = 0;
  wealthCostValue = 0;
  wealthUnPL = 0;
  /** In per cent. */
  wealthTotalReturn = 0;
  wealthRedeemedAmount = 0;
  wealthValueOfPosition = 0;
}
