import type { Order } from './order';

/** Whoever builds portfolios, of which customers order the drafts by their numbers. */
export interface PortfolioDrafts {
  /** Nothing when the draft may be ordered. */
  reasonAgainst(order: Order): string | undefined;
  /** Buys what the draft consists of for the amount of the order. */
  buy(order: Order): void;
}

/** A brokerage without such a service. */
export const noDrafts: PortfolioDrafts = {
  reasonAgainst: () => 'There is no such portfolio',
  buy: () => undefined,
};
