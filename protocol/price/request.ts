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
    SYM: symbols?.join(','),
    PRM: parameters.prm ?? parameters.operation ?? parameters.versions ?? announcementId(type, parameters),
    EXG: (parameters.exgs ?? (parameters.sym === undefined ? [parameters.exg] : [])).join(','),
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
 * Splits a request for many symbols into requests of the allowed size. Nothing is left of one that names only
 * placeholders: then nothing is to be sent.
 */
export function splitSymbolRequest(parameters: PriceRequestParameters): readonly PriceRequestParameters[] {
  const symbols = symbolKeys(parameters);
  return symbols ? inPieces(symbols, MAX_SYMBOLS_PER_REQUEST).map(syms => ({ ...parameters, syms })) : [parameters];
}

/** The keys of the symbols that a request names, without placeholders; undefined when it is not about symbols. */
export function symbolKeys(parameters: PriceRequestParameters): readonly string[] | undefined {
  const { syms, exgStocks, exgSym, exg = '', sym } = parameters;
  if (syms ?? exgStocks) return syms ?? exgStocks;
  const pair = exgSym ?? (sym === undefined ? undefined : ([exg, sym] as const));
  const pairs = parameters.exgSyms ?? (pair && [pair]);
  return pairs?.filter(isRealSymbol).map(each => symbolKey(...each));
}

export function inPieces<T>(list: readonly T[], size: number): readonly (readonly T[])[] {
  const pieces: (readonly T[])[] = [];
  for (let start = 0; start < list.length; start += size) pieces.push(list.slice(start, start + size));
  return pieces;
}

function token(type: PriceMessageTypes, parameters: PriceRequestParameters, symbols: readonly string[] = []): string {
  if (parameters.token) return parameters.token;
  if (type === PriceMessageTypes.MarketMeta && parameters.id) return parameters.id;
  if (type === PriceMessageTypes.FDPages) return `fd|${symbols.join(',')}`;
  return CommonDataTokens.Default;
}

function announcementId(type: PriceMessageTypes, { id }: PriceRequestParameters): string | undefined {
  return type === PriceMessageTypes.MarketMeta ? undefined : id;
}
