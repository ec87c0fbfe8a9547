import { Outcome, TradeRecord } from '../accounts/accounts';
import type { SymbolKey } from '../market/instrument';
import type { Execution } from './order';

export interface OrderEvents {
  /** Part of an order, or all of it, was traded. */
  fill: { readonly userId: string; readonly key: SymbolKey; readonly side: string; readonly execution: Execution };
  /**
   * An order changed after its request was answered. `requestId` is that of the last answered request on the order (for
   * a child order: on its parent), `type` the answer type of the order's kind.
   */
  change: { readonly userId: string; readonly type: number; readonly requestId: string; readonly order: TradeRecord };
}

export interface OrderRequest {
  readonly userId: string;
  /** Message type inside the trading group: new order, amendment or cancellation of one kind. */
  readonly type: number;
  /** `CL_REQ_ID`: seen before, it gets the same answer again and nothing is done twice. */
  readonly requestId: string;
  /** The decoded `DAT`, under its readable names. */
  readonly data: TradeRecord;
}

/** Of a built portfolio, which the advisory service sells as a whole. */
export interface PortfolioSale {
  readonly userId: string;
  readonly account: string;
  /** Of the draft under which it was bought. */
  readonly draftId: string;
  /** In dollars. */
  readonly amount: number;
}

export interface OrderAnswer {
  readonly type: number;
  readonly responseStatus: number;
  readonly errorCode: number;
  readonly rejectReason?: string;
  readonly order: TradeRecord;
}

/** The order machine. The answer to a request is given first; what follows from it arrives as `change`. */
export interface Orders {
  handle(request: OrderRequest): OrderAnswer;
  /** Why a new order would be refused if it were sent now, whatever it costs; nothing is done. */
  reasonAgainst(request: OrderRequest): string | undefined;
  /** Refuses a request for a reason outside the orders, such as a wrong trading password. */
  refuse(request: OrderRequest, errorCode: number, reason: string): OrderAnswer;
  /** Orders of these accounts: open ones and those that ended or were replaced today. */
  list(securityAccounts: readonly string[]): readonly TradeRecord[];
  /** All orders of funds and managed strategies, however old. */
  investments(securityAccounts: readonly string[]): readonly TradeRecord[];
  find(userId: string, clientOrderId: string): TradeRecord | undefined;
  /** Takes the fields of the search request; a list of accounts is limited to the customer's own. */
  search(userId: string, filter: TradeRecord): { readonly orders: readonly TradeRecord[]; readonly total: number };
  /** Records of `executionList`. */
  executions(userId: string, clientOrderId: string): readonly TradeRecord[];
  /** Fees and value of an order that may be sent: `commission`, `vat`, `stampDuty`. */
  fees(userId: string, data: TradeRecord): Outcome<TradeRecord>;
  /** `initalMarginBefore` and `initalMarginAfter` of an order on deposit. */
  initialMargin(userId: string, data: TradeRecord): Outcome<TradeRecord>;
  /** Money that may be used for a symbol that can be bought on margin. */
  marginableBuyingPower(userId: string, data: TradeRecord): Outcome<TradeRecord>;
  /** Records with `status` and `qty` of the exercises asked for; every contract without a symbol. */
  exerciseRequests(userId: string, securityAccount: string, symbolCode?: string): readonly TradeRecord[];
  /** The bills that these accounts hold. */
  treasuryBills(securityAccounts: readonly string[]): readonly TradeRecord[];
  /** Keeps an order for a sale that is being carried out, and gives its number. */
  noteSale(sale: PortfolioSale): string;
  /** Fills an order at the market's price, as the control page asks. */
  fill(clientOrderId: string, quantity: number): Outcome<TradeRecord>;
  on<K extends keyof OrderEvents>(event: K, listener: (event: OrderEvents[K]) => void): () => void;
  /** Plain data of all orders and answers. */
  snapshot(): unknown;
  /** Takes what `snapshot()` gave and goes on with the open orders; throws for data of another shape. */
  restore(data: unknown): void;
}
