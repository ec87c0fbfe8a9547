import { TradeTickRecord } from '@protocol/price/records';
import { UserSettings } from '@app/config/user-settings';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { BaseEntity } from '../quotes/base-entity';

const { defaultNumberInitializer } = UserSettings.marketData;
const UNKNOWN_DECIMALS: number = defaultNumberInitializer.minusOneInitializer;

/** One trade. */
export class TimeAndSalesEntity extends BaseEntity implements TradeTickRecord {
  tradeSequence = 0;
  /** "HHmmss" in UTC. */
  lastTradedTime = '';
  lastTradePrice = 0;
  lastQty = 0;
  /** Value of the trade. */
  turnOver = 0;
  /** Who came to the other: "BUY" or "SELL". */
  typeString: 'BUY' | 'SELL' | undefined;
  /** How many orders it was filled from. */
  splits = 0;
  decimalPlaces = UNKNOWN_DECIMALS;
  /** The trade came in a list of earlier ones. */
  isSnapshotFrame = false;
  /** Written by the list of a whole market: the one before is of the same symbol. */
  isSuccessiveTransaction = false;

  constructor(record: object) {
    super();
    this.setValues(record);
  }

  get hasDecimals(): boolean {
    return this.decimalPlaces !== UNKNOWN_DECIMALS;
  }

  /** Written when it is read, because the decimals may arrive after the trade. */
  get displayLastTradePrice(): string {
    return formatPriceValue(this.lastTradePrice, this.decimalPlaces);
  }
}
