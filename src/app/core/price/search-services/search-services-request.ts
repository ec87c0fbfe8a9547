import { RequestModes } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { symbolKey } from '@protocol/price/symbol-key';
import { SearchServicesHeader, searchServicesPaths } from '@protocol/services/search-services';
import { PriceParameters } from '../price-parameters';

type QueryValue = string | number | boolean | undefined;

/** A request to the search services, or to any service that is asked in the same way. */
export interface SearchServicesRequest {
  /** Base address; the configured search services when left out. */
  readonly connUrl?: string;
  readonly urlPath: string;
  readonly queryParams?: Readonly<Record<string, QueryValue>>;
  readonly methord?: string;
  /** Comes back on the answer, in parts. */
  readonly TKN?: string;
  /** What the user typed, when the token ends with it: it may hold the character that parts a token. */
  readonly typedText?: string;
  readonly restBody?: object;
  readonly nonAuthRequest?: boolean;
}

type RequestBuilder = (parameters: PriceParameters, header: SearchServicesHeader) => SearchServicesRequest;

/** Builds the request of each message type that the search services answer. */
export const searchServicesRequests: Readonly<Partial<Record<PriceMessageTypes, RequestBuilder>>> = {
  [PriceMessageTypes.SymbolSearch]: symbolSearch,
  [PriceMessageTypes.ChartHistoryData]: chartHistory,
  [PriceMessageTypes.ChartIntradayData]: chartIntraday,
  [PriceMessageTypes.CoperateActionsData]: corporateActions,
  [PriceMessageTypes.SavePreferences]: preferences,
};

/** Further filters travel in `apm` under the names of the service. */
function symbolSearch(parameters: PriceParameters, { LNG }: SearchServicesHeader): SearchServicesRequest {
  const { keys, exgs, apm = {}, pgi, pgs, token } = parameters;
  const { AST, TCLS, ...filters } = apm;
  const queryParams = {
    q: keys?.[0],
    exg: exgs?.join(','),
    ast: joined(AST),
    tcls: joined(TCLS),
    ...(filters as Record<string, QueryValue>),
    pgi,
    pgs,
    lan: LNG,
  };
  return { urlPath: searchServicesPaths.symbols, queryParams, TKN: token, typedText: keys?.[0] };
}

function chartHistory(parameters: PriceParameters): SearchServicesRequest {
  const { exg = '', sym = '', prm, startDate, endDate, rows, requiredFields, sortField, token = '' } = parameters;
  const [window, ...requestNumber] = token.split('|');
  return {
    urlPath: searchServicesPaths.chartHistory,
    queryParams: {
      exg,
      sym,
      prm,
      start: startDate,
      end: endDate,
      rows,
      fields: joined(requiredFields),
      sort: sortField,
    },
    TKN: [[exg, sym, window, prm].join('~'), ...requestNumber].join('|'),
  };
}

/** What some charts say besides travels in `apm` under the names of the service. */
function chartIntraday(parameters: PriceParameters): SearchServicesRequest {
  const { exg = '', sym = '', period, frequency, mode, requiredFields, token, apm = {} } = parameters;
  const others = apm as Record<string, QueryValue>;
  return {
    urlPath: searchServicesPaths.chartIntraday,
    queryParams: { ...others, exg, sym, period, frequency, mode, fields: joined(requiredFields) },
    TKN: token ?? [exg, sym, frequency, period].join('~'),
  };
}

function corporateActions({ exg = '', sym = '', requiredFields, token }: PriceParameters): SearchServicesRequest {
  const key = symbolKey(exg, sym);
  return {
    urlPath: searchServicesPaths.corporateActions,
    queryParams: { key, fields: joined(requiredFields) },
    TKN: token ?? key,
  };
}

function preferences(parameters: PriceParameters, header: SearchServicesHeader): SearchServicesRequest {
  const { versions, mode, operation, apm } = parameters;
  const urlPath = searchServicesPaths.preferences;
  if (mode === RequestModes.GET) return { urlPath, queryParams: { versions } };
  return {
    urlPath,
    methord: RequestModes.POST,
    restBody: { HED: header, DAT: { TYP: mode, PRM: operation, APM: apm } },
  };
}

function joined(list: unknown): string | undefined {
  return Array.isArray(list) ? list.join(',') : (list as string | undefined);
}
