/** A choice of a filter. For the third type level `value` is a map from the level's code to its text. */
export interface StoreFilterOption {
  readonly ID: string;
  readonly value: number | string | Readonly<Record<string, string>>;
  /** Translation key. */
  readonly label?: string;
}

interface PublishedFilter {
  readonly ID: string;
  readonly Column?: string;
  readonly Default?: number;
  readonly Max?: number;
  readonly Min?: number;
  readonly Options?: readonly StoreFilterOption[];
}

/** Filters that offer options. */
export const filterCategories = [
  'RISK',
  'REG',
  'TCL2',
  'TCL3',
  'COUPON_FREQUENCY',
  'ISSUER_TYPE',
  'RATING',
  'SHARIA',
] as const;

export type FilterCategory = (typeof filterCategories)[number];

/** Ids of options by category. */
type OptionIds = Readonly<Partial<Record<FilterCategory, readonly string[]>>>;

export interface StoreSortColumn {
  readonly ID: string;
  readonly label: string;
}

/** The file that says by what each list of the store can be filtered. */
export interface StoreScreenerFile {
  readonly master_data: readonly PublishedFilter[];
  readonly visible_cols: Readonly<Record<string, OptionIds & { readonly MORE_FILTERS?: readonly string[] }>>;
  readonly selected_cols: Readonly<
    Record<string, OptionIds & { readonly MORE_FILTERS?: Readonly<Record<string, number>> }>
  >;
  readonly sort_columns: readonly StoreSortColumn[];
}

export interface StoreFilter {
  readonly ID: string;
  readonly column?: string;
  readonly default?: number;
  readonly max?: number;
  readonly min?: number;
  /** By id: whole numbers come first, in ascending order. */
  readonly options: Readonly<Record<string, StoreFilterOption>>;
}

/** Throws when the content has no filters. */
export function readStoreScreenerFile(content: unknown): StoreScreenerFile {
  const file = content as Partial<StoreScreenerFile> | null;
  if (!Array.isArray(file?.master_data)) throw new TypeError('The store screener file holds no filters');
  return {
    master_data: file.master_data as readonly PublishedFilter[],
    visible_cols: file.visible_cols ?? {},
    selected_cols: file.selected_cols ?? {},
    sort_columns: file.sort_columns ?? [],
  };
}

/** A bound or start value of 0 says nothing: readers take 0 where there is none. */
export function storeFilter({ ID, Column, Default, Max, Min, Options = [] }: PublishedFilter): StoreFilter {
  return {
    ID,
    ...(Column && { column: Column }),
    ...(Default && { default: Default }),
    ...(Max && { max: Max }),
    ...(Min && { min: Min }),
    options: Object.fromEntries(Options.map(option => [option.ID, option])),
  };
}
