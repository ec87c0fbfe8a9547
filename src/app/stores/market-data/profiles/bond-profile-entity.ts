import { BehaviorSubject, Observable } from 'rxjs';
import { BondHistoryPoint, BondProfileRecord } from '@protocol/price/store-records';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { watchFields } from '@app/core/live/watched-fields';
import { BaseEntity } from '../quotes/base-entity';

const bondFields = () => ({
  /** `StoreProfileType.fixedIncome` once the profile is there. */
  tcl1: 0,
  bondName: '',
  dispCode: '',
  isin: '',
  figi: '',
  currency: '',
  parValue: 0,
  faceValue: 0,
  minInvest: 0,
  minIncrement: 0,
  /** Prices are in per cent of the face value. */
  bidPercentage: 0,
  askPercentage: 0,
  lastPercentage: 0,
  ytm: 0,
  manager: '',
  symbolCompanyId: '',
  /** "YYYYMMDDHHmmss" in UTC */
  lastUpdated: '',
  /** Set while nobody is bound to the price. */
  indicativeAsk: 0,
  indicativeBi: 0,
  headerData: undefined as BondProfileRecord['headerData'],
  midPriceChartData: [] as readonly BondHistoryPoint[],
  midYTMChartData: [] as readonly BondHistoryPoint[],
});

const BondBase = BaseEntity as abstract new () => BaseEntity & ReturnType<typeof bondFields>;

/** A bond or sukuk of the investment store. */
export class BondProfileEntity extends BondBase {
  readonly #dataLoaded = new BehaviorSubject(false);

  constructor(readonly exchangeSymbol: SymbolPair) {
    super();
    watchFields(this, bondFields());
    [this.exchangeCode, this.symbolCode] = exchangeSymbol;
  }

  get key(): string {
    return symbolKey(...this.exchangeSymbol);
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
