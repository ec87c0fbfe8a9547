/*
 * Compares, at a fixed interval, the net value of cash accounts that carry deposit positions or
 * owe money with the maintenance margin they need. The last state of each account is remembered,
 * and events go out only when it changes, so a customer is not told the same thing at every check.
 * A notice goes out first, and for the worst state a request to close the positions follows.
 */
import type { Clock } from '../clock/clock';
import type { Listeners } from '../market/listeners';
import type { Market } from '../market/market';
import type { AccountEvents } from './accounts';
import { marginRatesOf } from './instrument-kind';
import { major } from './money';
import type { AccountsData, CashAccount, Position } from './state';
import type { CashFigures, Valuation } from './valuation';

const CHECK_MS = 10_000;

type MarginState = 'covered' | 'called' | 'closed';

/** Calls for money when a customer's own part falls too low, and closes his positions when he has none left. */
export class MarginWatch {
  private readonly states = new Map<string, MarginState>();

  constructor(
    clock: Clock,
    private readonly market: Market,
    private readonly valuation: Valuation,
    private readonly listeners: Listeners<AccountEvents>,
    private readonly data: () => AccountsData,
  ) {
    clock.every(CHECK_MS, () => {
      this.check();
    });
  }

  check(): void {
    const { cash } = this.data();
    for (const [number, positions] of this.borrowedFor()) {
      const account = cash[number];
      if (!account) continue;
      const figures = this.valuation.cash(account);
      const state = stateOf(figures);
      // An account not seen before counts as covered, so a healthy one causes no event at its
      // first check.
      if (state !== (this.states.get(number) ?? 'covered')) this.enter(state, account, figures, positions);
    }
  }

  /** By cash account: positions on a deposit, else everything in an account that owes money. */
  private borrowedFor(): ReadonlyMap<string, readonly Position[]> {
    const { cash, positions, securities } = this.data();
    const [onDeposit, owing] = [new Map<string, Position[]>(), new Map<string, Position[]>()];
    for (const position of positions) {
      const number = securities[position.account]?.cashAccount ?? '';
      const instrument = this.market.instruments.get(position.key);
      const isOnDeposit = instrument !== undefined && marginRatesOf(instrument) !== undefined;
      // Positions that are paid for matter only while the cash balance is below zero.
      if (!isOnDeposit && (cash[number]?.balance ?? 0) >= 0) continue;
      const group = isOnDeposit ? onDeposit : owing;
      group.set(number, [...(group.get(number) ?? []), position]);
    }
    // The later entries win: an account with both groups keeps only its deposit positions, so the
    // paid ones are not closed along with them.
    return new Map([...owing, ...onDeposit]);
  }

  private enter(
    state: MarginState,
    { number, userId, currency }: CashAccount,
    figures: CashFigures,
    positions: readonly Position[],
  ): void {
    // Stored before anything is emitted, so that a check started by a listener finds the new state
    // and does not repeat the notice.
    this.states.set(number, state);
    if (state === 'covered') return;
    const missing = major(figures.maintenanceMargin - figures.netValue, currency);
    const data = { cashAccountNumber: number, currency, marginCallAmount: missing };
    this.listeners.emit('notice', { userId, kind: state === 'called' ? 'marginCall' : 'positionsClosed', data });
    if (state === 'closed') this.listeners.emit('closeOut', { userId, positions });
  }
}

/**
 * With a maintenance margin of 1000, a net value of 1000 is covered, 500 is still called and 499
 * is closed. Closing thus starts below half the margin, not at zero.
 */
function stateOf({ netValue, maintenanceMargin }: CashFigures): MarginState {
  if (netValue >= maintenanceMargin) return 'covered';
  return netValue * 2 >= maintenanceMargin ? 'called' : 'closed';
}
