/*
 * Compares the records of a brokerage with each other and describes each contradiction in a line
 * of text. The accounts and orders are taken as snapshots, and each check gets the parts that it
 * needs and returns its own list, so the checks can run in any order. Several of them follow one
 * pattern: add up what should cancel out under one name, then report each name with a rest.
 */
import { AccountCategory } from '@protocol/codes/accounts';
import { OrderStatus } from '@protocol/codes/orders';
import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { PaymentStatus } from '@protocol/services/partner-payment';
import { marginRatesOf } from '../accounts/instrument-kind';
import { addQuantities } from '../accounts/money';
import { sharesNow } from '../accounts/positions';
import { isBuying } from '../accounts/sides';
import type { AccountsData, PositionId } from '../accounts/state';
import type { Market } from '../market/market';
import { isOpen, type Order } from '../orders/order';
import type { Partner } from '../partner/partner';
import type { PartnerTransfer } from '../partner/partner-transfer';
import type { Environment } from '../server/environment';

/**
 * Quantities may be fractions, so a rest up to this size counts as rounding. Money is kept in
 * whole numbers and compared exactly.
 */
const SMALLEST_QUANTITY = 1e-6;

/** Everything in the books that contradicts something else; nothing when they balance. */
export function auditBooks({
  accounts,
  advisory,
  backOffice,
  market,
  orders,
  partner,
}: Environment): readonly string[] {
  const data = accounts.snapshot() as AccountsData;
  const kept = (orders.snapshot() as { readonly orders: readonly Order[] }).orders;
  return [
    ...cashFaults(data),
    ...holdingFaults(data),
    ...orderFaults(kept),
    ...reservationFaults(data, kept, [
      ...backOffice.corporateActions.reservationIds,
      ...advisory.kept.reservationIds(),
    ]),
    ...builtPortfolioFaults(data, advisory.kept.shares()),
    ...partnerFaults(data, partner),
    ...saleFaults(data, market),
  ];
}

function cashFaults({ cash }: AccountsData): readonly string[] {
  return Object.values(cash).flatMap(({ number, balance, entries }) => {
    // The outer function runs once to create `sum`, and the function that it returns adds each
    // entry to it. Amounts of 100, -30 and 5 give the sums 100, 70 and 75.
    const sums = entries.map(
      (
        (sum = 0) =>
        ({ amount }) =>
          (sum += amount)
      )(),
    );
    const isWhole = entries.every(({ amount }) => Number.isSafeInteger(amount));
    // Each entry stores the balance after it, so a wrong, missing or misplaced entry shows even
    // when the last balance is right.
    const runs = entries.every((entry, index) => entry.balance === sums[index]);
    // An account without entries must have a balance of 0.
    return isWhole && runs && balance === (sums.at(-1) ?? 0) ? [] : [`${number}: the ledger is not the balance`];
  });
}

/** What is held is what was bought less what was sold. */
function holdingFaults({ positions, trades, splits }: AccountsData): readonly string[] {
  // Positions count up, purchases down and sales up again: 70 held after buying 100 and selling 30
  // gives 70 - 100 + 30 = 0. A trade whose position is gone is still checked, because it adds its
  // name to the map by itself.
  const held = new Map<string, number>();
  const add = (name: string, quantity: number): void => void held.set(name, (held.get(name) ?? 0) + quantity);
  for (const { account, key, quantity } of positions) add(`${account} ${key}`, quantity);
  for (const trade of trades) {
    // Counts a trade through `sharesNow` with the recorded splits, not by its bare quantity,
    // because positions are held in today's shares.
    add(`${trade.account} ${trade.key}`, (isBuying(trade.side) ? -1 : 1) * sharesNow(splits, trade));
  }
  return [...held]
    .filter(([, rest]) => Math.abs(rest) > SMALLEST_QUANTITY)
    .map(([name, rest]) => `${name}: ${rest} more held than traded`);
}

function orderFaults(orders: readonly Order[]): readonly string[] {
  // Rejected orders are exempt from all the rules below.
  const accepted = orders.filter(({ status }) => status !== OrderStatus.REJECTED);
  return accepted.flatMap(({ id, status, filled, ticket, executions }) => {
    const executed = addQuantities(...executions.map(({ quantity }) => quantity));
    // Each rule gives false or a text, and the filter keeps the texts, so one order can break
    // several rules. The sum of the executions is compared only for orders that have some and are
    // not FILLED.
    return [
      filled > ticket.quantity && `${id}: filled beyond its quantity`,
      executions.length > 0 && executed !== filled && status !== OrderStatus.FILLED && `${id}: executions differ`,
      status === OrderStatus.FILLED && filled < ticket.quantity && `${id}: filled too early`,
      status === OrderStatus.QUEUED && filled > 0 && `${id}: queued although partly filled`,
    ].filter(fault => fault !== false);
  });
}

/** Only open orders, requests, choices of shareholders and the cash of built portfolios hold something back. */
function reservationFaults(
  { reservations, requests }: AccountsData,
  orders: readonly Order[],
  others: readonly string[],
): readonly string[] {
  // A reservation is justified by its id alone. Orders name theirs in `reservationId`, while a
  // request holds back under its own id as long as its status is below APPROVED. The other ids
  // come from the caller.
  const holders = new Set([
    ...others,
    ...orders.filter(isOpen).map(({ reservationId }) => reservationId),
    ...requests.filter(({ status }) => status < Number(TradeRequestStatus.APPROVED)).map(({ id }) => id),
  ]);
  // Cash of 0 is allowed, since a reservation may hold back shares for a sale instead. A negative
  // or broken amount is not.
  return Object.values(reservations).flatMap(({ id, cash }) =>
    [
      !holders.has(id) && `${id}: holds back for nobody`,
      !(Number.isSafeInteger(cash) && cash >= 0) && `${id}: holds back ${cash}`,
    ].filter(fault => fault !== false),
  );
}

/** What a customer and the payment partner have moved stands here or there, or is on its way to the brokerage. */
function partnerFaults({ requests }: AccountsData, partner: Partner): readonly string[] {
  const { CREATED, PROCESSING, SUCCEEDED } = PaymentStatus;
  // The partner has finished its side but the brokerage has not, so the money is missing from the
  // partner's balance and not yet in an approved request.
  const isUnderWay = ({ pravoState, omsState }: PartnerTransfer): boolean =>
    pravoState === SUCCEEDED && (omsState === CREATED || omsState === PROCESSING);
  const sum = (amounts: readonly { readonly amount: number }[]): number =>
    amounts.reduce((total, { amount }) => total + amount, 0);
  // Looks at customers with at least one transfer, each of them once.
  return [...new Set(partner.transfers.map(({ userId }) => userId))].flatMap(userId => {
    const done = requests.filter(
      request =>
        request.userId === userId &&
        request.paymentMethod === PaymentMethod.Partner &&
        request.status === Number(TradeRequestStatus.APPROVED),
    );
    // Deposits add to what has come here, and every other kind of request takes away from it.
    const here =
      sum(done.filter(({ kind }) => kind === 'deposit')) - sum(done.filter(({ kind }) => kind !== 'deposit'));
    const underWay = sum(partner.transfers.filter(transfer => transfer.userId === userId && isUnderWay(transfer)));
    const { balance, opening } = partner.money(userId);
    // With an opening of 1000, a balance of 700, 100 under way and 200 here, the rest is 700 + 100
    // + 200 - 1000 = 0. A positive rest means that money was created, a negative one that it was
    // lost.
    const rest = balance + underWay + here - opening;
    return rest === 0 ? [] : [`${userId}: ${rest} more at the partner and here than there was`];
  });
}

/** All orders together sell no more than there is; only what trades on a deposit may turn from long to short. */
function saleFaults({ reservations, positions }: AccountsData, market: Market): readonly string[] {
  const free = new Map<string, number>();
  const add = ({ account, key }: PositionId, quantity: number): void => {
    const instrument = market.instruments.get(key);
    // Applies to positions and reservations alike, so an instrument with margin rates, or one that
    // the market does not know, never enters the map.
    if (!instrument || marginRatesOf(instrument)) return;
    free.set(`${account} ${key}`, (free.get(`${account} ${key}`) ?? 0) + quantity);
  };
  // A short position counts as 0: it offers nothing to sell, but is no fault in itself.
  for (const position of positions) add(position, Math.max(0, position.quantity));
  // Adds up the sales of all reservations for a position. Two orders of 60 against 100 held leave
  // -20, although each alone would be covered.
  for (const { position, selling = 0 } of Object.values(reservations)) if (position) add(position, -selling);
  return [...free]
    .filter(([, rest]) => rest < -SMALLEST_QUANTITY)
    .map(([name, rest]) => `${name}: orders sell ${-rest} more than is held`);
}

/** The shares of a customer's built portfolios are those in his accounts for them. */
function builtPortfolioFaults(
  { positions, securities }: AccountsData,
  shares: readonly (PositionId & { readonly quantity: number })[],
): readonly string[] {
  // Counts held shares up and the shares of built portfolios down. 10 held against 8 in portfolios
  // leaves 2; a portfolio share without a position leaves a negative rest.
  const rest = new Map<string, number>();
  const add = ({ account, key }: PositionId, quantity: number): void =>
    void rest.set(`${account} ${key}`, (rest.get(`${account} ${key}`) ?? 0) + quantity);
  for (const position of positions) {
    // A position whose account is not among the securities accounts has no category here and is
    // passed over.
    const { category } = securities[position.account] ?? {};
    if (category === Number(AccountCategory.PORTFOLIO_BUILDER)) add(position, position.quantity);
  }
  for (const share of shares) add(share, -share.quantity);
  return [...rest]
    .filter(([, quantity]) => Math.abs(quantity) > SMALLEST_QUANTITY)
    .map(([name, quantity]) => `${name}: ${quantity} more held than built portfolios have`);
}
