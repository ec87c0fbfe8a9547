import type { TradeRequestHeader } from '@protocol/trade/envelope';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import type { Outcome, TradeRecord } from '../accounts/accounts';
import type { Environment } from '../server/environment';
import type { Session } from '../sessions/sessions';

/** The header of the request. */
export type TradeCall = TradeRequestHeader;

export interface TradeAnswer {
  /** 100 + type of the request when left out. */
  readonly type?: number;
  /** 1 good, 0 failed; 1 when left out, 0 with an error code. */
  readonly responseStatus?: number;
  readonly errorCode?: number;
  readonly rejectReason?: string;
  /** Only in the answers that open a session. */
  readonly sessionId?: string;
  /** The `DAT` of the answer under its readable names. */
  readonly data?: TradeRecord;
}

/** Answers one kind of request; `data` holds the decoded `DAT` under its readable names. */
export type TradeHandler = (session: Session, data: TradeRecord, call: TradeCall) => TradeAnswer | Promise<TradeAnswer>;

/** Sends an unasked message on every trade socket of the user. It names no request, but follows the answer to one. */
export type Push = (
  userId: string,
  group: number,
  type: number,
  header: { readonly responseStatus?: number; readonly rejectReason?: string },
  data: TradeRecord,
  requestId?: string,
) => void;

/** Handlers of one message group by request type; each group stands in a file of its own. */
export type HandlerTable = Readonly<Record<number, TradeHandler>>;
export type HandlerGroup = (environment: Environment, push: Push) => HandlerTable;

/** Refuses a request whose data is not what it should be, or names what isn't the user's. */
export const WRONG_PARAMETERS: TradeAnswer = {
  errorCode: TradeErrorCodes.InvalidRequestParams,
  rejectReason: 'The request has wrong parameters',
};

/** Turns a refusal into an answer, and a good outcome into its data. */
export function answerOf(outcome: Outcome<TradeRecord>): TradeAnswer {
  if (!outcome.refused) return { data: outcome.value };
  return { responseStatus: 0, errorCode: outcome.errorCode, rejectReason: outcome.reason };
}

/** All requests that the trade server understands. */
export class TradeHandlers {
  private readonly groups = new Map<number, Map<number, TradeHandler>>();

  add(group: number, table: HandlerTable): void {
    const handlers = this.groups.get(group) ?? new Map<number, TradeHandler>();
    for (const [type, handler] of Object.entries(table)) handlers.set(Number(type), handler);
    this.groups.set(group, handlers);
  }

  find(group: number, type: number): TradeHandler | undefined {
    return this.groups.get(group)?.get(type);
  }
}
