import { parseRecord } from '../json';
import { PriceMessageTypes } from './message-types';
import { PriceLogin, readPriceLogin } from './login';
import { PriceRequest } from './request';

/** What arrived at the price back end. */
export type ReceivedPriceRequest =
  | { readonly ok: true; readonly kind: 'pulse' }
  | { readonly ok: true; readonly kind: 'login'; readonly login: PriceLogin }
  | { readonly ok: true; readonly kind: 'request'; readonly request: PriceRequest }
  /** `type` and `token` as far as they could be read, for the answer. */
  | { readonly ok: false; readonly reason: string; readonly type?: number; readonly token?: string };

type Shape = 'number' | 'text' | 'code' | 'object';

const shapes: Readonly<Record<Exclude<keyof PriceRequest, 'MT'>, Shape>> = {
  RT: 'number',
  TKN: 'text',
  PID: 'text',
  TYP: 'code',
  LAN: 'text',
  SYM: 'text',
  PRM: 'text',
  EXG: 'text',
  SEG: 'text',
  PRV: 'text',
  PGI: 'number',
  PGS: 'number',
  APM: 'object',
  PRD: 'text',
  FRQ: 'text',
};

/** Reads what a client sent. Keys of a wrong kind refuse the request, unknown keys are ignored. */
export function readPriceRequest(text: string): ReceivedPriceRequest {
  const message = parseRecord(text);
  if (!message) return { ok: false, reason: 'not a JSON object' };
  const type = message['MT'];
  if (typeof type !== 'number') return { ok: false, reason: 'MT is missing' };
  if (type === Number(PriceMessageTypes.Pulse)) return { ok: true, kind: 'pulse' };
  if (type === Number(PriceMessageTypes.Login)) return { ok: true, kind: 'login', login: readPriceLogin(message) };
  return readFields(type, message);
}

function readFields(type: number, message: Readonly<Record<string, unknown>>): ReceivedPriceRequest {
  const request: Record<string, unknown> = { MT: type };
  for (const [key, shape] of Object.entries(shapes)) {
    const value = message[key];
    if (value === undefined || value === null) continue;
    if (!hasShape(value, shape)) {
      const token = message['TKN'];
      return { ok: false, reason: `${key} is no ${shape}`, type, token: typeof token === 'string' ? token : undefined };
    }
    request[key] = value;
  }
  return { ok: true, kind: 'request', request: request as unknown as PriceRequest };
}

function hasShape(value: unknown, shape: Shape): boolean {
  switch (shape) {
    case 'number':
      return typeof value === 'number';
    case 'text':
      return typeof value === 'string';
    case 'code':
      return typeof value === 'number' || typeof value === 'string';
    case 'object':
      return typeof value === 'object' && !Array.isArray(value);
  }
}
