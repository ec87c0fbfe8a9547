import { InstrumentTypeCode } from '@protocol/codes/instruments';
import { watchFields } from '@app/core/live/watched-fields';
import { HoldingEntity } from '../holdings/holding-entity';
import { OrderEntity } from './order-entity';
import { OrderTicketFields, enteredTicketFields, orderTicketFields } from './order-ticket-fields';

const OrderTicketEntityBase = OrderEntity as new (values?: object) => OrderEntity & OrderTicketFields;

/** An order with what its ticket knows of session, instrument and step. */
export class OrderTicketEntity extends OrderTicketEntityBase {
  /** A holding among the values is not kept: the ticket looks up the one of its own portfolio. */
  constructor(values?: object) {
    super(values);
    watchFields(this, orderTicketFields());
    Object.assign(this, values);
    this.holdingEntity = new HoldingEntity();
  }

  override clearEntity(): void {
    super.clearEntity();
    Object.assign(this, clearedTicketFields());
  }
}

function clearedTicketFields() {
  return {
    ...enteredTicketFields(),
    ...clearedSession(),
    ...clearedIdentity(),
    ...clearedInstrument(),
    ...clearedAmounts(),
    isBracketOrderSelected: false,
    isAdvancedOrderMode: false,
    invokeFirstTimeInAdvanced: false,
    isDefaultSymbol: true,
    selectedOrderType: undefined,
    consentEnabled: false,
    warningMessages: [],
  };
}

function clearedSession() {
  return {
    tradeSessionList: null,
    expireTime: '',
  };
}

function clearedIdentity() {
  return {
    clientOrderId: '',
    orgClientOrderId: '',
    brokerId: '',
    currency: '',
    institutionId: '',
    lastUpdatedTime: '',
    marketCode: '',
    channelId: null,
    dealerType: 0,
    filledQty: 0,
    filledValue: 0,
  };
}

/** The flags of equities, funds and strategies stay; whoever begins a new order sets them all. */
function clearedInstrument() {
  return {
    isCFDOrder: false,
    isForexOrder: false,
    isFutureOrder: false,
    isSpotOrder: false,
    isFixedIncomeOrder: false,
    isCryptoOrder: false,
    holdingEntity: new HoldingEntity(),
    stockEntity: null,
    instrumentType: InstrumentTypeCode.EQUITY,
    decimalPlaces: 2,
    lotSize: 1,
    underlingStock: '',
  };
}

function clearedAmounts() {
  return {
    maximumPrice: 0,
    takeProfitVal: null,
    stopLossVal: null,
    isFractionalTrading: false,
    fractionalOrderValue: 0,
    orderValNum: 0,
    displayOrderValNum: '0',
    settlementCurrency: '',
    indicativeRate: 0,
    initialMargin: 0,
    initialMarginPercentage: 0,
    initialMarginBefore: undefined,
    initialMarginAfter: undefined,
    marginableBuyingPower: null,
    buyingPower: null,
    buyingPowerCurrency: undefined,
    displayOrderQuantity: undefined,
    displayOrderPrice: undefined,
    quantityMethod: undefined,
    storeNarration: undefined,
  };
}
