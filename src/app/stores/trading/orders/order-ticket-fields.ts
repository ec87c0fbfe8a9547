import { InstrumentTypeCode } from '@protocol/codes/instruments';
import { OrderTypes, TradingSession } from '@protocol/codes/orders';
import { UserSettings } from '@app/config/user-settings';
import { HoldingEntity } from '../holdings/holding-entity';
import { OrderFields } from './order-fields';

const { defaultStringInitializer, defaultNumberInitializer, defaultDecimalPlaces } = UserSettings.marketData;

/** A session that the ticket offers. */
export interface TradeSessionChoice {
  readonly id: string;
  readonly value: string;
}

/** Answer to the question what can be bought on margin. */
export interface MarginableBuyingPower {
  readonly overNightMarginBuyingPower?: number;
  readonly currency?: string;
  readonly overnightMarginPcnt?: number;
  readonly intradayMarginPcnt?: number;
}

/** What the customer enters beside the fields of every order; it is kept as they are. */
export function enteredTicketFields() {
  return {
    tradeSession: TradingSession.MARKET_HOURS as string,
    isOutsideRTH: false,
    isOvernightSession: false,
    /** The customer has said so himself: else the order follows his settings. */
    areHoursChosen: false,
    /** False: the field is that of the value. */
    byOrderQuantity: true,
    /** The customer has said so himself: no other side changes it. */
    isWayChosen: false,
    /** `orderValNum` is an amount of money, from which the quantity follows. Until then it follows what is ordered. */
    isAmountGiven: false,
    orderValNum: undefined as number | undefined,
    isDirty: false,
    isPriceDirty: false,
    /** The limit that he has typed, or amends, while the type has no price. */
    ownLimit: undefined as (Pick<OrderFields, 'orderPrice'> & { readonly isPriceDirty: boolean }) | undefined,
    /** Or the amount: what was typed stays, whatever the market offers. */
    isQuantityTyped: false,
    /** It counts as typed, but comes from elsewhere: for another side another one is proposed. */
    isQuantityGiven: false,
    isConditionDefined: false,
  };
}

/** What a ticket adds to the order, with its start values. */
export function orderTicketFields() {
  return {
    ...enteredTicketFields(),
    expireTime: '',
    maximumPrice: 0,
    tradeSessionList: [] as readonly TradeSessionChoice[] | null,
    isOutsideRTHEnabledExchange: false,
    disableAllOrNone: true,
    disableDayOrder: true,
    ...instrumentFields(),
    ...stepFields(),
    ...amountFields(),
  };
}

function instrumentFields() {
  return {
    isCFDOrder: false,
    isForexOrder: false,
    isFutureOrder: false,
    isSpotOrder: false,
    isFixedIncomeOrder: false,
    isCryptoOrder: false,
    isEquityOrder: false,
    isFundOrder: false,
    isInvestmentStrategyOrder: false,
    instrumentType: undefined as InstrumentTypeCode | undefined,
    dispCode: defaultStringInitializer as string,
    decimalPlaces: defaultDecimalPlaces as number,
    lotSize: undefined as number | undefined,
    underlingStock: undefined as string | undefined,
    positionId: defaultStringInitializer as string,
    dealerType: undefined as number | undefined,
    /** The position that the order acts on; null where the portfolio has none. */
    holdingEntity: undefined as HoldingEntity | null | undefined,
  };
}

/** Where the user stands on the way from the form to the submission. */
function stepFields() {
  return {
    isAdvancedOrderMode: false,
    invokeFirstTimeInAdvanced: false,
    warningMode: false,
    warningMessages: [] as readonly string[],
    isDefaultSymbol: true,
    consentEnabled: false,
    isPartialRedeem: false,
    investmentRequestType: 0,
    /** The order type before an amendment, to which an abandoned one goes back. */
    selectedOrderType: undefined as OrderTypes | null | undefined,
  };
}

function amountFields() {
  return {
    fractionalOrderValue: undefined as number | undefined,
    displayOrderValNum: undefined as string | undefined,
    displayOrderQuantity: undefined as string | undefined,
    displayOrderPrice: undefined as string | undefined,
    settlementCurrency: defaultStringInitializer as string,
    /** Into the settlement currency. */
    indicativeRate: defaultNumberInitializer.zeroInitializer as number,
    initialMargin: undefined as number | undefined,
    initialMarginPercentage: undefined as number | undefined,
    initialMarginBefore: undefined as number | undefined,
    initialMarginAfter: undefined as number | undefined,
    marginableBuyingPower: undefined as MarginableBuyingPower | null | undefined,
    buyingPower: undefined as number | string | null | undefined,
    buyingPowerCurrency: undefined as string | undefined,
    quantityMethod: undefined as number | string | undefined,
    storeNarration: undefined as string | undefined,
  };
}

export type OrderTicketFields = ReturnType<typeof orderTicketFields>;
