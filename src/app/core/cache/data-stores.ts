/** Kinds of storage of the browser. The first of a `driver` list chooses the controller. */
export type StorageKind = 'INDEXEDDB' | 'LOCALSTORAGE';

export type DataStoreId = 'VeltaDefault' | 'VeltaExtended' | 'VeltaPersistant';

export interface DataStore {
  readonly id: DataStoreId;
  readonly driver: readonly [StorageKind, ...StorageKind[]];
  readonly name: string;
  readonly version: number;
  /** Expected size in bytes. */
  readonly size: number;
  readonly storeName: string;
  readonly description: string;
}

/** Survives a clean-up and the update of the application. */
export const PERSISTENT_STORE: DataStoreId = 'VeltaPersistant';

const MEGABYTE = 1_048_576;

export const dataStores: readonly DataStore[] = [
  {
    id: 'VeltaDefault',
    driver: ['LOCALSTORAGE'],
    name: 'velta',
    version: 1,
    size: MEGABYTE,
    storeName: 'veltaDefault',
    description: 'Settings of the device',
  },
  {
    id: 'VeltaExtended',
    driver: ['INDEXEDDB'],
    name: 'velta',
    version: 1,
    size: 50 * MEGABYTE,
    storeName: 'veltaExtended',
    description: 'Master data and answers, by language',
  },
  {
    id: PERSISTENT_STORE,
    driver: ['LOCALSTORAGE'],
    name: 'velta',
    version: 1,
    size: MEGABYTE,
    storeName: 'veltaPersistant',
    description: 'What the user made on this device',
  },
];
