/** Base of the stores of market data. */
export abstract class BaseDataStore {
  /** Does nothing unless a store has something to forget. */
  resetDataStores(): void {}
}
