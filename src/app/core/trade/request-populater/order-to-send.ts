import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderCategory, OrderGroup, OrderSides, OrderTypes } from '@protocol/codes/orders';
import { OptionOrderSubmissionType, OrderSubmissionType } from '@app/constants/order-submission-types';
import { OrderSubmission } from '../order-submission';
import { OrderMessage } from '../order-terms';

/** Copied into the message as it stands. */
type CopiedField =
  | 'agreedToFractionalTrading'
  | 'bookKeeperCode'
  | 'clientOrderId'
  | 'condOrderField'
  | 'condOrderOpperator'
  | 'condOrderValue'
  | 'currency'
  | 'expireTime'
  | 'investmentAmount'
  | 'investmentId'
  | 'isPartialRedeem'
  | 'marketCode'
  | 'masterId'
  | 'maximumFlow'
  | 'minimumQuantity'
  | 'multilegOrderId'
  | 'orderPrice'
  | 'orderQuantity'
  | 'orderVal'
  | 'principal'
  | 'quantityMethod'
  | 'securityAccountNumber'
  | 'settlementDate'
  | 'stopPrice'
  | 'storeNarration'
  | 'tifType'
  | 'tradeSession'
  | 'trailType'
  | 'trailValue'
  | 'strategyId';

type OrderFlag =
  | 'byOrderQuantity'
  | 'consentEnabled'
  | 'dayOrder'
  | 'isAllOrNoneSelected'
  | 'isBracketOrderSelected'
  | 'isFractionalTrading'
  | 'isOutsideRTH'
  | 'isOutsideRTHEnabledExchange'
  | 'isOvernightSession'
  | 'warningMode';

interface Instrument {
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
}

interface Contract extends Instrument {
  readonly underlingStock?: string;
  readonly underlyingExchange?: string;
}

export interface OrderLeg {
  /** The shares that cover a call; they are not ordered. */
  readonly isUnderlineStock?: boolean;
  readonly orderSide?: OrderSides;
  readonly stockEntity?: Instrument | null;
}

/** What the messages take of an order, whichever screen or list it comes from. */
export interface OrderToSend
  extends Readonly<Partial<Record<CopiedField, unknown> & Record<OrderFlag, boolean | number>>>, Instrument {
  readonly orderSubmissionType?: OrderSubmissionType | OptionOrderSubmissionType;
  readonly orderCategory?: OrderCategory;
  readonly orderType?: OrderTypes | null;
  readonly side?: OrderSides;
  readonly conditionType?: OrderConditionType;
  readonly condOrderExpDate?: Date | null;
  readonly goodTillDateExpDate?: Date | null;
  readonly takeProfitVal?: number | null;
  readonly stopLossVal?: number | null;
  readonly positionId?: string;
  readonly orderGroup?: OrderGroup;
  readonly selectedStrategy?: OptionStrategyType;
  readonly optionStrategy?: OptionStrategyType;
  readonly orderSide?: OrderSides;
  readonly optionEntity?: { readonly baseObject?: Instrument | null } | null;
  readonly legsList?: readonly OrderLeg[] | null;
  readonly stockEntity?: Contract | null;
  /** Written when the order leaves. */
  submission?: OrderSubmission;
}

/** Fills a message with what it takes of an order. */
export type OrderWriter = (model: OrderMessage, order: OrderToSend) => OrderMessage;
