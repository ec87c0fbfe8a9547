import { ResponseStatus, isFailure, isSuccess } from '../codes/connections';
import { isRecord, parseJson } from '../json';
import { readAnswerData, readTradeData, TradeRecord, writeTradeData } from './data';

export const TRADE_PROTOCOL_VERSION = 'HXL_JSON_3.0';

export interface TradeRequestHeader {
  readonly messageGroup: number;
  readonly messageType: number;
  readonly channelId?: number;
  readonly clientVersion?: string;
  readonly sessionId?: string;
  readonly userId?: string;
  readonly language?: string;
  readonly clientIP?: string;
  readonly compressionType?: number;
  readonly clientRequestId?: string;
  readonly jwtToken?: string;
  readonly loginName?: string;
  readonly institutionId?: string;
}

export interface TradeAnswerHeader {
  /** Group and type are missing in the answer to a text that could not be read. */
  readonly messageGroup?: number;
  readonly messageType?: number;
  readonly sessionId?: string;
  readonly clientRequestId?: string;
  readonly responseStatus?: number;
  readonly errorCode?: number;
  readonly rejectReason?: string;
}

export interface EnvelopeFailure {
  readonly ok: false;
  readonly reason: string;
}

export type ReceivedTradeRequest =
  { readonly ok: true; readonly header: TradeRequestHeader; readonly data: TradeRecord } | EnvelopeFailure;

export type ReceivedTradeAnswer =
  { readonly ok: true; readonly header: TradeAnswerHeader; readonly data: TradeRecord } | EnvelopeFailure;

type HeaderKey<H> = readonly [key: string, property: keyof H & string, type: 'number' | 'status' | 'string'];

/** In the order in which the back end expects them. */
const requestKeys: readonly HeaderKey<TradeRequestHeader>[] = [
  ['MSG_GRP', 'messageGroup', 'number'],
  ['MSG_TYP', 'messageType', 'number'],
  ['CHNL_ID', 'channelId', 'number'],
  ['CL_VER', 'clientVersion', 'string'],
  ['SESN_ID', 'sessionId', 'string'],
  ['USR_ID', 'userId', 'string'],
  ['LANG_ID', 'language', 'string'],
  ['CL_IP', 'clientIP', 'string'],
  ['COMPRSSN', 'compressionType', 'number'],
  ['CL_REQ_ID', 'clientRequestId', 'string'],
  ['JWT_TKN', 'jwtToken', 'string'],
  ['LGN_NME', 'loginName', 'string'],
  ['INST_CODE', 'institutionId', 'string'],
];

const answerKeys: readonly HeaderKey<TradeAnswerHeader>[] = [
  ['MSG_GRP', 'messageGroup', 'number'],
  ['MSG_TYP', 'messageType', 'number'],
  ['SESN_ID', 'sessionId', 'string'],
  ['CL_REQ_ID', 'clientRequestId', 'string'],
  ['RES_STS', 'responseStatus', 'status'],
  ['ERR_CDE', 'errorCode', 'number'],
  ['REJ_RSN', 'rejectReason', 'string'],
];

export function writeTradeRequest(header: TradeRequestHeader, data: object = {}): string {
  return writeTaggedRequest(header, writeTradeData(data));
}

/** For data that stands under the tags of the wire already. */
export function writeTaggedRequest(header: Partial<TradeRequestHeader>, data: object): string {
  return JSON.stringify({ HED: writeHeader(requestKeys, header), DAT: data });
}

export function writeTradeAnswer(header: TradeAnswerHeader, data: object = {}): string {
  return JSON.stringify({ HED: writeHeader(answerKeys, header), DAT: writeTradeData(data) });
}

/** Reads a request. Without a group and a type nobody could answer it, so that is a failure. */
export function readTradeRequest(text: string): ReceivedTradeRequest {
  const message = parseMessage(text);
  if (!message) return { ok: false, reason: 'not an envelope' };
  const header = readHeader(requestKeys, message.HED);
  if (!isRequestHeader(header)) return { ok: false, reason: 'message group or type is missing' };
  return { ok: true, header, data: readTradeData(message.DAT) };
}

export function readTradeAnswer(text: string): ReceivedTradeAnswer {
  return tradeAnswerOf(parseJson(text));
}

/** Reads an answer that arrived as an object, as REST answers do. */
export function tradeAnswerOf(value: unknown): ReceivedTradeAnswer {
  if (!isEnvelope(value)) return { ok: false, reason: 'not an envelope' };
  return { ok: true, header: readHeader(answerKeys, value.HED), data: readAnswerData(value.DAT) };
}

function writeHeader<H>(keys: readonly HeaderKey<H>[], header: Partial<H>): Record<string, unknown> {
  const written: Record<string, unknown> = { VER: TRADE_PROTOCOL_VERSION };
  for (const [key, property] of keys) written[key] = header[property];
  return written;
}

/** A peer may write a number as text and the other way round; anything else, also an empty text, counts as absent. */
function readHeader<H>(keys: readonly HeaderKey<H>[], raw: Readonly<Record<string, unknown>>): Partial<H> {
  const header: Record<string, unknown> = {};
  for (const [key, property, type] of keys) {
    const value = raw[key];
    if ((typeof value !== 'string' && typeof value !== 'number') || value === '') continue;
    const read = type === 'string' ? String(value) : Number(type === 'status' ? statusNumber(value) : value);
    if (typeof read === 'string' || Number.isFinite(read)) header[property] = read;
  }
  return header as Partial<H>;
}

/** Some write it as a text. The other numbers have meanings of their own. */
function statusNumber(value: number | string): number | string {
  if (Number.isFinite(Number(value))) return value;
  if (isSuccess(value)) return ResponseStatus.Success;
  return isFailure(value) ? ResponseStatus.Fail : value;
}

function isRequestHeader(header: Partial<TradeRequestHeader>): header is TradeRequestHeader {
  return header.messageGroup !== undefined && header.messageType !== undefined;
}

interface Envelope {
  readonly HED: Readonly<Record<string, unknown>>;
  readonly DAT?: unknown;
}

function parseMessage(text: string): Envelope | undefined {
  const value = parseJson(text);
  return isEnvelope(value) ? value : undefined;
}

function isEnvelope(value: unknown): value is Envelope {
  return isRecord(value) && isRecord(value['HED']);
}
