import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import type { AccountEvents } from './accounts';
import { marginRatesOf } from './instrument-kind';
import type { Listeners } from './listeners';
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
    for (const account of Object.values(this.data().cash)) {
      const positions = this.borrowedFor(account);
      if (positions.length === 0) continue;
      const figures = this.valuation.cash(account);
      const state = stateOf(figures);
      if (state !== (this.states.get(account.number) ?? 'covered')) this.enter(state, account, figures, positions);
    }
  }

  /** Positions on a deposit, else everything in an account that owes money. */
  private borrowedFor(account: CashAccount): readonly Position[] {
    const { positions, securities } = this.data();
    const own = positions.filter(position => securities[position.account]?.cashAccount === account.number);
    const onDeposit = own.filter(position => {
      const instrument = this.market.instruments.get(position.key);
      return instrument && marginRatesOf(instrument);
    });
    return onDeposit.length > 0 || account.balance >= 0 ? onDeposit : own;
  }

  private enter(
    state: MarginState,
    { number, userId, currency }: CashAccount,
    figures: CashFigures,
    positions: readonly Position[],
  ): void {
    this.states.set(number, state);
    if (state === 'covered') return;
    const missing = major(figures.maintenanceMargin - figures.netValue, currency);
    const data = { cashAccountNumber: number, currency, marginCallAmount: missing };
    this.listeners.emit('notice', { userId, kind: state === 'called' ? 'marginCall' : 'positionsClosed', data });
    if (state === 'closed') this.listeners.emit('closeOut', { userId, positions });
  }
}

function stateOf({ netValue, maintenanceMargin }: CashFigures): MarginState {
  if (netValue >= maintenanceMargin) return 'covered';
  return netValue * 2 >= maintenanceMargin ? 'called' : 'closed';
}
