/*
 * Lists the corporate actions that concern a customer, worked out afresh on each call from his
 * trades, the market's actions and the choices kept by the desk. rows pairs every account and
 * symbol he has traded with the actions of that symbol and keeps those for which he had shares.
 * The public methods narrow this by date; upcoming and past also filter, sort and cut it into
 * pages. record finally turns a row into the answer and adds the choice, if there is one.
 */
import { CorporateActionParticipation as Participation, ElectionStatus } from '@protocol/codes/corporate-actions';
import type { TradeRecord } from '../accounts/accounts';
import type { TradingAccounts } from '../accounts/create-accounts';
import { addQuantities } from '../accounts/money';
import { sharesNow } from '../accounts/positions';
import { isBuying } from '../accounts/sides';
import { isoDate, wireDate } from '../accounts/times';
import type { Clock } from '../clock/clock';
import type { SymbolKey } from '../market/instrument';
import type { CorporateAction, Market } from '../market/market';
import { Fields } from '../orders/fields';
import { CorporateActionDesk, referenceOf } from './corporate-action-desk';
import { nameChoice } from './election-texts';

const DAY_MS = 86_400_000;
const PAGE_SIZE = 20;
const ASCENDING = 'ASC';

/** An action of a company as one account meets it. */
interface Row {
  readonly account: string;
  readonly key: SymbolKey;
  readonly action: CorporateAction;
  /**
   * Shares held just before the action takes effect, or held now if that day is still to come.
   */
  readonly shares: number;
}

export interface CorporateActionPage {
  readonly records: readonly TradeRecord[];
  readonly total: number;
}

/** Tells customers what the companies that they own do. */
export class CorporateActionRecords {
  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
    private readonly desk: CorporateActionDesk,
  ) {}

  upcoming(userId: string, filter: TradeRecord): CorporateActionPage {
    return this.page(userId, this.coming(userId), filter);
  }

  past(userId: string, filter: TradeRecord): CorporateActionPage {
    // Actions of today are not past yet; coming keeps them until the day is over, so no action is
    // in both lists.
    const rows = this.rows(userId).filter(({ action }) => action.effective < this.today());
    return this.page(userId, rows, filter);
  }

  /** What takes effect between so many days from now, the first included. */
  within(userId: string, firstDay: number, lastDay: number): readonly TradeRecord[] {
    // The last day is left out: 1 and 8 cover tomorrow up to the seventh day from now.
    const [start, end] = [this.today() + firstDay * DAY_MS, this.today() + lastDay * DAY_MS];
    const rows = this.coming(userId).filter(({ action }) => action.effective >= start && action.effective < end);
    return rows.map(row => this.record(userId, row));
  }

  /** What was announced since yesterday. */
  announced(userId: string): readonly TradeRecord[] {
    // Counts from yesterday's midnight, so at 15:00 it reaches back 39 hours. Announcements still
    // ahead have been dropped by coming.
    const rows = this.coming(userId).filter(({ action }) => action.announced >= this.today() - DAY_MS);
    return rows.map(row => this.record(userId, row));
  }

  private coming(userId: string): readonly Row[] {
    const today = this.today();
    // The effective time is compared with midnight, but the announcement with the present moment,
    // so an action announced later today stays hidden until then.
    return this.rows(userId).filter(({ action }) => action.effective >= today && action.announced <= this.clock.now());
  }

  private today(): number {
    // Midnight in UTC, whatever the customer's own time zone is.
    return Math.floor(this.clock.now() / DAY_MS) * DAY_MS;
  }

  /** Every action for which the customer holds shares, or held them on its day. */
  private rows(userId: string): readonly Row[] {
    // Starts from trades instead of positions, because shares sold since then must still show up
    // with their past actions.
    const trades = this.accounts.trades(userId);
    // Several trades of one symbol in one account share a key in the map and so give a single
    // entry.
    const held = new Map(trades.map(({ account, key }) => [`${account} ${key}`, { account, key }]));
    return [...held.values()].flatMap(({ account, key }) =>
      this.market.corporateActions(key).flatMap(action => {
        const shares = this.sharesHeld(userId, account, key, action.effective);
        // Drops actions before the first purchase or after the last sale, and those met with a
        // short position, where the sum is negative.
        return shares > 0 ? [{ account, key, action, shares }] : [];
      }),
    );
  }

  private sharesHeld(userId: string, account: string, key: SymbolKey, time: number): number {
    const { splits } = this.accounts.books.data();
    // A trade at the very moment of the action comes too late to count. For an action in the
    // future all trades so far count.
    const trades = this.accounts
      .trades(userId)
      .filter(trade => trade.account === account && trade.key === key && trade.time < time);
    // Purchases add and sales subtract: 300 bought and 100 sold leave 200. Each trade is first
    // converted with the known splits, so that trades from before and after a split can be added
    // up.
    return addQuantities(...trades.map(trade => (isBuying(trade.side) ? 1 : -1) * sharesNow(splits, trade)));
  }

  private page(userId: string, rows: readonly Row[], filter: TradeRecord): CorporateActionPage {
    const fields = new Fields(filter);
    // Anything other than ASC, also no order at all, puts the latest day first.
    const sign = fields.text('sortOrder') === ASCENDING ? 1 : -1;
    const found = rows
      .filter(row => isWanted(row, fields, filter['securityAccountList']))
      .toSorted((one, other) => sign * (keyDate(one.action) - keyDate(other.action)));
    // Records are counted from 1 in requests: a first record of 21 with a page size of 20 cuts out
    // positions 20 to 39. A first record of 0 starts at the beginning, and a page size of 0 means
    // the default.
    const start = Math.max(0, fields.number('firstRecord') - 1);
    const page = found.slice(start, start + (fields.number('pageSize') || PAGE_SIZE));
    // The total counts all matches, not just this page, so that a client can work out how many
    // pages there are.
    return { records: page.map(row => this.record(userId, row)), total: found.length };
  }

  private record(userId: string, { account, key, action, shares }: Row): TradeRecord {
    const [exchange, symbol] = key.split('~');
    const reference = referenceOf(key, action);
    const election = this.desk.election(account, reference);
    const option = action.election?.options.find(({ id }) => id === election?.optionId);
    const instrument = this.market.instruments.get(key);
    // The status comes from the desk if a choice is stored. Otherwise it tells apart an action
    // that still offers a choice from one that never did. Without a choice the amount is 0 and the
    // option's id and name stay undefined.
    return {
      securityAccountNumber: account,
      customerNumber: userId,
      symbol,
      exchange,
      corporateActionType: participationIn(action),
      corporateActionEvent: String(action.type),
      status: election?.status ?? (action.election ? ElectionStatus.NOT_ELECTED : ElectionStatus.NO_ELECTION),
      eligibleHoldings: shares,
      electedAmount: election?.amount ?? 0,
      exDividendDate: isoDate(action.effective),
      paymentDate: isoDate(action.paid),
      corporateActionOptionEventID: election?.optionId,
      corporateActionOptionEventName: option && instrument && nameChoice(option, action, instrument, shares),
      corporateActionKVRElectionDeadline: action.election && isoDate(action.election.deadline),
      corporateActionEventReference: reference,
      corporateActionEventMessage: `${reference}-1`,
    };
  }
}

function participationIn({ election }: CorporateAction): Participation {
  return election ? Participation.Voluntary : Participation.Mandatory;
}

/** The day that matters to a holder: the last one for his choice, or that of the action itself. */
function keyDate({ election, effective }: CorporateAction): number {
  return election?.deadline ?? effective;
}

/** An absent filter and "*" let everything through. */
function isWanted({ account, key, action }: Row, fields: Fields, accounts: unknown): boolean {
  const allows = (name: string, value: string): boolean => ['', '*', value].includes(fields.text(name));
  const [exchange = '', symbol = ''] = key.split('~');
  // Days are compared as text in the form YYYYMMDD, so 2025-06-10 loses its hyphens first. An
  // empty start sorts before every day, and an empty end becomes a value after all of them.
  const from = fields.text('fromDate').replaceAll('-', '');
  const to = fields.text('toDate').replaceAll('-', '') || '99999999';
  // One of the two days in the range is enough: with a deadline on 5 June and effect on 10 June, a
  // search from 8 to 12 June finds the action.
  const days = [keyDate(action), action.effective].map(wireDate);
  return (
    (!Array.isArray(accounts) || accounts.length === 0 || accounts.includes(account)) &&
    allows('corporateActionType', String(participationIn(action))) &&
    allows('corporateActionEvent', String(action.type)) &&
    allows('exchangeCode', exchange) &&
    allows('symbolCode', symbol) &&
    days.some(day => day >= from && day <= to)
  );
}
