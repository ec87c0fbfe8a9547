import { BehaviorSubject, Observable } from 'rxjs';
import { BondHistoryPoint, BondPayment, BondProfileRecord } from '@protocol/price/store-records';
import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { BaseEntity } from '../quotes/base-entity';

const MINUTE_MS = 60_000;

/** A bond or sukuk of the investment store. */
export class BondProfileEntity extends BaseEntity {
  /** `StoreProfileType.fixedIncome` once the profile is there. */
  tcl1 = 0;
  bondName = '';
  dispCode = '';
  isin = '';
  figi = '';
  currency = '';
  parValue = 0;
  faceValue = 0;
  minInvest = 0;
  minIncrement = 0;
  /** Of the face value, as all prices here. */
  readonly isInPercent = true;
  bidPercentage = 0;
  askPercentage = 0;
  lastPercentage = 0;
  ytm = 0;
  /** Since the last coupon, for 100 of the face value; the buyer pays it with the price. */
  accruedInterest = 0;
  issuer = '';
  /** 10 for the safest down to 1; 0 while nobody has told. */
  rating = 0;
  /** "YYYYMMDD"; set where the yield counts up to that day only. */
  nextCallDate = '';
  cashFlow: readonly BondPayment[] = [];
  manager = '';
  symbolCompanyId = '';
  /** "YYYYMMDDHHmmss" in UTC */
  lastUpdated = '';
  /** Set while nobody is bound to the price. */
  indicativeAsk = 0;
  indicativeBi = 0;
  headerData: BondProfileRecord['headerData'];
  midPriceChartData: readonly BondHistoryPoint[] = [];
  midYTMChartData: readonly BondHistoryPoint[] = [];

  readonly #dataLoaded = new BehaviorSubject(false);

  constructor(readonly exchangeSymbol: SymbolPair) {
    super();
    [this.exchangeCode, this.symbolCode] = exchangeSymbol;
  }

  get key(): SymbolKey {
    return symbolKey(...this.exchangeSymbol);
  }

  /** The day of the last payment, in milliseconds. */
  get maturity(): number | undefined {
    const { date } = this.cashFlow.at(-1) ?? {};
    return date && date * MINUTE_MS;
  }

  /** True once the entity holds its data. */
  getDataLoadedObs(): Observable<boolean> {
    return this.#dataLoaded;
  }

  /** Takes over a profile. */
  setProfile(values: object): void {
    this.setValues(values);
    this.#dataLoaded.next(true);
  }
}
