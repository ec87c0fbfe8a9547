/*
 * Collects the ids of changed positions and cash accounts and, on the next clock turn, sends each
 * affected customer one holdings and one summary event at most. The first change sets the timer
 * and later ones join it.
 */
import type { Clock } from '../clock/clock';
import type { Listeners } from '../market/listeners';
import type { AccountEvents } from './accounts';
import { isSamePosition } from './positions';
import type { AccountsData, PositionId } from './state';
import type { HoldingRecords } from './holding-records';

/**
 * Tells listeners of changed holdings and cash a moment later, so that the answer to a request goes out first and
 * several changes make one message.
 */
export class ChangeFeed {
  private positions: PositionId[] = [];
  private readonly cashAccounts = new Set<string>();
  private isScheduled = false;

  constructor(
    private readonly clock: Clock,
    private readonly listeners: Listeners<AccountEvents>,
    private readonly data: () => AccountsData,
    private readonly records: HoldingRecords,
  ) {}

  position(id: PositionId): void {
    // A list with a search, since a Set would compare position objects by reference and keep
    // duplicates.
    if (!this.positions.some(known => isSamePosition(known, id))) this.positions.push(id);
    this.schedule();
  }

  cash(cashAccount: string): void {
    this.cashAccounts.add(cashAccount);
    this.schedule();
  }

  /** Forgets what was not told yet: start data is no news. */
  clear(): void {
    // A flush already on the clock still runs, but sends nothing unless new changes arrive before
    // it.
    this.positions = [];
    this.cashAccounts.clear();
  }

  private schedule(): void {
    if (this.isScheduled) return;
    this.isScheduled = true;
    this.clock.after(0, () => {
      this.flush();
    });
  }

  private flush(): void {
    // Reset before the listeners run, so that a change they cause schedules another flush.
    this.isScheduled = false;
    const positions = this.positions;
    const securities = Object.values(this.data().securities);
    // Must come before clear, which empties this set in place; the positions survive because clear
    // assigns a new array. Every securities account on a changed cash account is included.
    const changed = securities.filter(account => this.cashAccounts.has(account.cashAccount));
    this.clear();
    for (const userId of new Set(securities.map(account => account.userId))) {
      // A position whose securities account no longer exists matches no customer and is dropped.
      const own = positions.filter(id => this.data().securities[id.account]?.userId === userId);
      const accounts = [...new Set(own.map(id => id.account))];
      const holdings = own.flatMap(id => this.records.changes(id));
      if (holdings.length > 0) this.listeners.emit('holdings', { userId, holdings, accounts });
      const summaries = changed.filter(account => account.userId === userId).map(account => account.number);
      if (summaries.length > 0) this.listeners.emit('summary', { userId, accounts: summaries });
    }
  }
}
