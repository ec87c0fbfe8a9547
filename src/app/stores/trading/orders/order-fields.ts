import {
  ConditionOperator,
  ConditionalOrderFields,
  OrderConditionType,
  TrailType,
} from '@protocol/codes/order-conditions';
import { OptionStrategyType } from '@protocol/codes/options';
import {
  InvestmentRequestType,
  OrderCategory,
  OrderGroup,
  OrderSides,
  OrderStatus,
  OrderTypes,
  TifTypes,
} from '@protocol/codes/orders';
import { PortfolioRecord } from '@protocol/trade/records';
import { OptionOrderSubmissionType, OrderSubmissionType } from '@app/constants/order-submission-types';
import { OrderTicketMode, OrderTicketType } from '@app/constants/order-tickets';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { OrderStep } from './order-step';

/** Shown where an order has no value; tickets also write it as the price of a market order. */
export const NO_VALUE_TEXT = NO_NUMBER;

/** A portfolio that may trade the instrument, with what it can buy for. */
export interface TradeEnabledPortfolio extends PortfolioRecord {
  readonly buyingPower?: number;
  readonly buyingPowerCurrency?: string;
}

/** A charge as it came: some back ends send numbers as text. */
export type Charge = number | string | null | undefined;

/** What the customer enters, and what stands for it, with its start values. Tickets keep all of this while he is away. */
export function enteredOrderFields() {
  return {
    side: undefined as OrderSides | undefined,
    securityAccountNumber: '',
    orderType: undefined as OrderTypes | null | undefined,
    tifType: undefined as TifTypes | null | undefined,
    orderQuantity: undefined as number | null | undefined,
    /** Text while it is no number: what was typed, or `NO_VALUE_TEXT`. */
    orderPrice: undefined as number | string | null | undefined,
    orderVal: undefined as number | undefined,
    isFractionalTrading: false,
    stopPrice: 0,
    trailValue: 0,
    trailType: TrailType.ByCurrency,
    maximumFlow: 0,
    dayOrder: false,
    isAllOrNoneSelected: false,
    conditionType: OrderConditionType.NONE,
    condOrderField: ConditionalOrderFields.None,
    condOrderOpperator: ConditionOperator.Equal,
    condOrderValue: undefined as number | null | undefined,
    condOrderExpDate: undefined as Date | null | undefined,
    goodTillDateExpDate: undefined as Date | null | undefined,
    isBracketOrderSelected: false,
    stopLossVal: undefined as number | null | undefined,
    takeProfitVal: undefined as number | null | undefined,
    orderCategory: OrderCategory.NORMAL,
    orderSubmissionType: OrderSubmissionType.NormalOrder as OrderSubmissionType | OptionOrderSubmissionType,
    /** Of the holding from which he sells. */
    bookKeeperCode: undefined as string | undefined,
  };
}

/** What an order screen edits, with its start values. */
export function editedOrderFields() {
  return {
    ...enteredOrderFields(),
    exchangeCode: '',
    symbolCode: '',
    displaySymbol: '',
    minimumQuantity: 0,
    orderStatus: undefined as OrderStatus | undefined,
    orderGroup: OrderGroup.None,
    /** Tickets in widgets have a key of their own: widget and outlet joined by "~". */
    orderTicketType: OrderTicketType.oneStopTradeOrderTicket as OrderTicketType | string,
    orderOperationModes: OrderTicketMode.normalMode,
    isAmendOrder: false,
    isCancelOrder: false,
    isOptionOrder: false,
    step: 'form' as OrderStep,
    /** The brokerage itself watches good-till orders of this exchange: their expiry can't be amended. */
    isInternalhandledGtcGtd: false,
    tradeEnabledPortfolioList: [] as readonly TradeEnabledPortfolio[],
    formatedTrailValue: NO_VALUE_TEXT,
    commission: undefined as Charge,
    vat: undefined as Charge,
    stampDuty: undefined as Charge,
    /** Blocked in full with every purchase. */
    fixedBlockLimit: undefined as number | undefined,
    /** As stored; `uniqueStrategyID` is what it reads like. */
    strategyId: undefined as string | null | undefined,
  };
}

/** What the back end tells of an order beside that. */
export function reportedOrderFields() {
  return {
    clientOrderId: undefined as string | undefined,
    /** The order that this one amends or cancels. */
    orgClientOrderId: undefined as string | undefined,
    exchange: undefined as string | undefined,
    symbol: undefined as string | undefined,
    displayExchangeCode: undefined as string | undefined,
    isin: undefined as string | undefined,
    stockEntity: undefined as StockEntity | null | undefined,
    responseText: undefined as string | undefined,
    orderDate: undefined as string | undefined,
    lastUpdatedTime: undefined as string | undefined,
    expireTime: undefined as string | undefined,
    filledQty: undefined as number | undefined,
    filledValue: undefined as number | undefined,
    averagePrice: undefined as number | undefined,
    netOrderValue: undefined as number | undefined,
    regulatoryFees: undefined as Charge,
    currency: undefined as string | undefined,
    tradeSession: undefined as string | undefined,
    /** "ALL" for an order that may trade outside regular hours too. */
    tradeSessionRawValue: undefined as string | undefined,
    displayTradeSession: undefined as string | undefined,
    maximumPrice: undefined as number | undefined,
    bracketStopLoss: undefined as number | undefined,
    bracketTakeProfit: undefined as number | undefined,
    positionId: undefined as string | undefined,
    optionStrategy: undefined as OptionStrategyType | undefined,
    multilegOrderId: undefined as string | undefined,
    investmentId: undefined as string | undefined,
    investmentRequestType: undefined as InvestmentRequestType | number | undefined,
    investmentAmount: undefined as number | undefined,
    principal: undefined as number | undefined,
    /** Of bonds: part of the net value. */
    accruedInterest: undefined as number | undefined,
    settlementDate: undefined as string | undefined,
    masterId: undefined as string | undefined,
    marketCode: undefined as string | undefined,
    channelId: undefined as number | null | undefined,
    brokerId: undefined as string | undefined,
    institutionId: undefined as string | undefined,
  };
}

export type OrderFields = ReturnType<typeof editedOrderFields> & ReturnType<typeof reportedOrderFields>;
