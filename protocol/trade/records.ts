import { AccountCategory, HoldingType } from '@protocol/codes/accounts';
import { CorporateActionParticipation, ElectionStatus } from '@protocol/codes/corporate-actions';
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import {
  ConditionOperator,
  ConditionalOrderFields,
  OrderConditionType,
  TrailType,
} from '@protocol/codes/order-conditions';
import {
  InvestmentRequestType,
  OrderCategory,
  OrderGroup,
  OrderSides,
  OrderStatus,
  OrderTypes,
  TifTypes,
} from '@protocol/codes/orders';

/** An order. Fields that do not apply to its instrument are missing. */
export interface OrderRecord {
  readonly clientOrderId: string;
  readonly orgClientOrderId?: string;
  readonly securityAccountNumber?: string;
  readonly exchange?: string;
  readonly symbol?: string;
  readonly isin?: string;
  readonly side?: OrderSides;
  readonly orderType?: OrderTypes;
  readonly tifType?: TifTypes;
  readonly orderStatus?: OrderStatus;
  readonly responseText?: string;
  readonly orderQuantity?: number;
  readonly orderPrice?: number;
  readonly stopPrice?: number;
  readonly maximumPrice?: number;
  readonly bracketStopLoss?: number;
  readonly bracketTakeProfit?: number;
  readonly filledQty?: number;
  readonly averagePrice?: number;
  readonly filledValue?: number;
  readonly orderVal?: number;
  readonly netOrderValue?: number;
  readonly commission?: number;
  readonly vat?: number;
  readonly stampDuty?: number;
  readonly regulatoryFees?: number;
  readonly currency?: string;
  readonly orderDate?: string;
  readonly lastUpdatedTime?: string;
  readonly expireTime?: string;
  readonly tradeSession?: string;
  readonly orderCategory?: OrderCategory;
  readonly conditionType?: OrderConditionType;
  readonly condOrderField?: ConditionalOrderFields;
  readonly condOrderOpperator?: ConditionOperator;
  readonly condOrderValue?: number;
  readonly condOrderExpDate?: string;
  readonly trailType?: TrailType;
  readonly trailValue?: number;
  readonly minimumQuantity?: number;
  readonly maximumFlow?: number;
  readonly dayOrder?: number;
  readonly isFractionalTrading?: number;
  readonly positionId?: string;
  readonly optionStrategy?: OptionStrategyType;
  readonly uniqueStrategyID?: string;
  readonly multilegOrderId?: string;
  readonly orderGroup?: OrderGroup;
  readonly investmentId?: string;
  readonly investmentRequestType?: InvestmentRequestType;
  readonly investmentAmount?: number;
  readonly principal?: number;
  /** Of bonds: part of the net value. */
  readonly accruedInterest?: number;
  readonly settlementDate?: string;
  readonly masterId?: string;
  readonly marketCode?: string;
  readonly channelId?: number;
  readonly brokerId?: string;
  readonly bookKeeperCode?: string;
  readonly institutionId?: string;
}

/** A position; `qty` is negative when it is short. */
export interface HoldingRecord {
  readonly securityAccountNumber: string;
  readonly accountCategory?: AccountCategory;
  readonly portfolioCategory?: string;
  readonly exchange: string;
  readonly symbol: string;
  readonly isin?: string;
  readonly holdingType?: HoldingType;
  readonly qty?: number;
  readonly avgCost?: number;
  readonly currency?: string;
  readonly mktPrice?: number;
  readonly portfolioAveragePrice?: number;
  readonly positionId?: string;
  readonly bookKeeperCode?: string;
  readonly netPosition?: number;
  readonly netBuyPosition?: number;
  readonly netSellPosition?: number;
  readonly buyPending?: number;
  readonly sellPending?: number;
  readonly availableQtyForSell?: number;
  readonly netDayHolding?: number;
  readonly daySellPending?: number;
  readonly tPlusPendingHoldings?: number;
  readonly tPlusOneNetHoldings?: number;
  readonly tPlusOneSellPendings?: number;
  readonly tPlusOnePendingHoldings?: number;
  readonly pledgedQty?: number;
  readonly optionType?: OptionType;
  readonly expireDate?: string;
  readonly uniqueStrategyID?: string;
  readonly optionStrategyType?: OptionStrategyType;
  readonly isCoveredCallMaster?: number;
  readonly totalCoveredCallHoldingQty?: number;
  readonly pendingOptionExerciseContracts?: number;
  readonly holdingsDisplayName?: string;
  readonly dayMarginNotifyLevel?: number;
  readonly investmentID?: string;
  readonly investmentAmount?: number;
  readonly redeemedAmount?: number;
  readonly cashDividends?: number;
  readonly totalCost?: number;
  readonly accruedInterest?: number;
  readonly wealthQuantity?: number;
  readonly sellPendingUnits?: number;
  readonly clientOrderId?: string;
}

export interface PortfolioRecord {
  readonly securityAccountNumber: string;
  readonly securityAccountName?: string;
  readonly accountCategory?: AccountCategory;
  readonly accountCategoryDescription?: string;
  readonly portfolioCategory?: string;
  readonly cashAccountNumber?: string;
  readonly cashAccountCurrency?: string;
  readonly exchanges?: string;
  readonly tradeAccountList?: readonly TradeAccountRecord[];
  readonly isTradeEnabled?: number;
  readonly dayMarginEnabled?: number;
  readonly overNightMarginEnabled?: number;
  readonly enabledOrderForCutoffValue?: number;
  readonly treasuryEnabled?: number;
}

export interface TradeAccountRecord {
  readonly exchange: string;
  readonly brokerId?: string;
  readonly tradeEnabledStatus?: number;
}

export interface AccountSummaryRecord {
  readonly securityAccountNumber: string;
  readonly cashAccountNumber?: string;
  readonly currency?: string;
  readonly accountCategory?: AccountCategory;
  readonly isDefault?: number;
  readonly balance?: number;
  readonly cashForWithdraw?: number;
  readonly cashForTransfer?: number;
  readonly unrealizedSales?: number;
  readonly buyingPower?: number;
  readonly blockAmount?: number;
  readonly optionShortPendBlock?: number;
  readonly cfdBlock?: number;
  readonly forexBlock?: number;
  readonly futureBlock?: number;
  readonly dayMarginBuyingPower?: number;
  readonly overNightMarginBuyingPower?: number;
  readonly marginLimit?: number;
  readonly marginUtilized?: number;
  readonly marginLevel?: number;
  readonly initialMargin?: number;
  readonly maintenanceMargin?: number;
  readonly marginCallAmount?: number;
}

export interface CorporateActionRecord {
  readonly securityAccountNumber?: string;
  readonly customerNumber?: string;
  readonly symbol?: string;
  readonly exchange?: string;
  readonly corporateActionType?: CorporateActionParticipation;
  readonly corporateActionEvent?: string;
  readonly status?: ElectionStatus;
  readonly eligibleHoldings?: number;
  readonly electedAmount?: number;
  /** "YYYY-MM-DD", as the other dates here. */
  readonly exDividendDate?: string;
  readonly paymentDate?: string;
  readonly corporateActionOptionEventID?: string;
  /** Of what was chosen. */
  readonly corporateActionOptionEventName?: string;
  readonly corporateActionKVRElectionDeadline?: string;
  readonly corporateActionEventReference: string;
  readonly corporateActionEventMessage?: string;
}

/** What a holder may choose. */
export interface ElectionOptionRecord {
  readonly corporateActionOptionEventID: string;
  readonly corporateActionOptionEventName?: string;
  readonly corporateActionOptionEventCode?: string;
  /** 1: what those get who choose nothing. */
  readonly isDefault?: number;
  /** How much of it one share entitles to. */
  readonly optionRate?: number;
  readonly underlyingSymbol?: string;
  readonly underlyingExchange?: string;
}
