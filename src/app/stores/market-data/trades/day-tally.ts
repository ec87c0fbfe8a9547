import { Trades, tradeId } from './trade-lists';

/** How much of a symbol has been traded at each price today. Trades come from lists that overlap: each counts once. */
export class DayTally {
  readonly volumes = new Map<number, number>();
  /** When each was made, by its number, for the few back ends that give none by all that it says. */
  private readonly counted = new Map<number | string, string>();

  add(trades: Trades): void {
    for (const trade of trades) {
      const { lastTradedTime, lastTradePrice, lastQty } = trade;
      const id = tradeId(trade);
      const known = this.counted.get(id);
      if (known === lastTradedTime) continue;
      if (known !== undefined) this.clear(); // numbers begin anew each day
      this.counted.set(id, lastTradedTime);
      this.volumes.set(lastTradePrice, (this.volumes.get(lastTradePrice) ?? 0) + lastQty);
    }
  }

  private clear(): void {
    this.counted.clear();
    this.volumes.clear();
  }
}
