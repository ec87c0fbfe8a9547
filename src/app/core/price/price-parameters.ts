import { PriceRequestParameters } from '@protocol/price/request';

/** What callers say of a request to the price back end; the lower half is read by the search services only. */
export interface PriceParameters extends PriceRequestParameters {
  /** The query of a symbol search. */
  readonly keys?: readonly string[];
  readonly requiredFields?: readonly string[];
  readonly sortField?: string;
  readonly chartDataType?: string | number;
  /** "YYYYMMDD" */
  readonly startDate?: string;
  /** "YYYYMMDD" */
  readonly endDate?: string;
  readonly rows?: number;
}
