import { CommonDataRequestKind, CommonDataTokens, providerOfKind } from '@protocol/codes/common-data';
import { PriceMessageTypes } from './message-types';
import { isRealSymbol, MAX_SYMBOLS_PER_REQUEST, symbolKey, SymbolPair } from './symbol-key';

/** Sent by the client to keep the line alive and returned unchanged. */
export const PRICE_PULSE = '{"MT":0}';

/** A request as it travels: one flat object whose keys stand in this order. */
export interface PriceRequest {
  MT: PriceMessageTypes;
  /** 1 subscribes, 0 releases; only on the `Price` socket. */
  RT?: number;
  TKN?: string;
  PID?: string;
  TYP?: number | string;
  LAN?: string;
  SYM?: string;
  PRM?: string;
  EXG?: string;
  SEG?: string;
  PRV?: string;
  PGI?: number;
  PGS?: number;
  APM?: Readonly<Record<string, unknown>>;
  PRD?: string;
  FRQ?: string;
}

/** What callers say; `writePriceRequest` gives it the form of the wire. */
export interface PriceRequestParameters {
  /** Given on the `Price` socket only: true subscribes, false releases. */
  readonly subscribe?: boolean;
  readonly exgSyms?: readonly SymbolPair[];
  readonly exgSym?: SymbolPair;
  /** Symbol keys ("NSDQ~ACME"). */
  readonly syms?: readonly string[];
  /** Symbol keys ("NSDQ~ACME"). */
  readonly exgStocks?: readonly string[];
  readonly exgs?: readonly string[];
  readonly exg?: string;
  readonly sym?: string;
  readonly token?: string;
  readonly apm?: Readonly<Record<string, unknown>>;
  readonly pgi?: number;
  readonly pgs?: number;
  readonly id?: string;
  readonly segs?: readonly string[];
  readonly provds?: readonly string[];
  readonly period?: string;
  readonly frequency?: string;
  readonly type?: number | string;
  readonly mode?: string;
  readonly operation?: string;
  readonly versions?: string;
  readonly prm?: string;
  /** Kind of a `CommonDataRequest`. */
  readonly kind?: CommonDataRequestKind;
}

const keyOrder = [
  'MT',
  'RT',
  'TKN',
  'PID',
  'TYP',
  'LAN',
  'SYM',
  'PRM',
  'EXG',
  'SEG',
  'PRV',
  'PGI',
  'PGS',
  'APM',
  'PRD',
  'FRQ',
] as const satisfies readonly (keyof PriceRequest)[];

export function writePriceRequest(
  type: PriceMessageTypes,
  parameters: PriceRequestParameters,
  language?: string,
): string {
  return priceRequestText(buildPriceRequest(type, parameters, language));
}

/** Puts the keys into the order that the back end expects; absent and empty values are left out, 0 stays. */
export function priceRequestText(request: PriceRequest): string {
  const ordered: Record<string, unknown> = {};
  for (const key of keyOrder) {
    const value = request[key];
    if (value !== undefined && value !== null && value !== '') ordered[key] = value;
  }
  return JSON.stringify(ordered);
}

export function buildPriceRequest(
  type: PriceMessageTypes,
  parameters: PriceRequestParameters,
  language?: string,
): PriceRequest {
  const live = parameters.subscribe !== undefined;
  const preferences = type === PriceMessageTypes.SavePreferences;
  const symbols = symbolKeys(parameters);
  return {
    MT: type,
    RT: live ? Number(parameters.subscribe) : undefined,
    TKN: live || preferences ? undefined : token(type, parameters, symbols),
    PID: parameters.kind === undefined ? undefined : providerOfKind[parameters.kind],
    TYP: parameters.kind ?? parameters.type ?? parameters.mode,
    LAN: live || preferences ? undefined : language,
    SYM: symbols.join(','),
    PRM: parameters.prm ?? parameters.operation ?? parameters.versions ?? announcementId(type, parameters),
    EXG: (parameters.exgs ?? (parameters.sym ? [] : [parameters.exg])).join(','),
    SEG: parameters.segs?.join(','),
    PRV: parameters.provds?.join(','),
    PGI: parameters.pgi,
    PGS: parameters.pgs,
    APM: parameters.apm,
    PRD: parameters.period,
    FRQ: parameters.frequency,
  };
}

/**
 * Splits a request for many symbols into requests of the allowed size, without placeholders. Nothing is left of a list
 * that names no real symbol: then nothing is to be sent.
 */
export function splitSymbolRequest(parameters: PriceRequestParameters): readonly PriceRequestParameters[] {
  if (!parameters.exgSyms) return [parameters];
  const pairs = parameters.exgSyms.filter(isRealSymbol);
  const requests: PriceRequestParameters[] = [];
  for (let start = 0; start < pairs.length; start += MAX_SYMBOLS_PER_REQUEST) {
    requests.push({ ...parameters, exgSyms: pairs.slice(start, start + MAX_SYMBOLS_PER_REQUEST) });
  }
  return requests;
}

function symbolKeys({ exgSyms, exgSym, syms, exgStocks, exg, sym }: PriceRequestParameters): readonly string[] {
  const pairs = exgSyms ?? (exgSym ? [exgSym] : undefined) ?? (exg && sym ? [[exg, sym] as const] : undefined);
  return pairs ? pairs.filter(isRealSymbol).map(pair => symbolKey(...pair)) : (syms ?? exgStocks ?? []);
}

function token(type: PriceMessageTypes, parameters: PriceRequestParameters, symbols: readonly string[]): string {
  if (parameters.token) return parameters.token;
  if (type === PriceMessageTypes.MarketMeta && parameters.id) return parameters.id;
  if (type === PriceMessageTypes.FDPages) return `fd|${symbols.join(',')}`;
  return CommonDataTokens.Default;
}

function announcementId(type: PriceMessageTypes, { id }: PriceRequestParameters): string | undefined {
  return type === PriceMessageTypes.MarketMeta ? undefined : id;
}
