/** Base of the stores of the trade side. */
export abstract class BaseTradeDataStore {
  /** Does nothing unless a store has something to forget; `hard` is true at the end of the session. */
  resetDataStores(_hard?: boolean): void {}
}
