/** For what waits for a brokerage of its own: on a shared machine it answers when it gets its turn. */
export const PATIENCE_MS = 40_000;
