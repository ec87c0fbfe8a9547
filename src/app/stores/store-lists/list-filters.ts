import {
  FilterCategory,
  StoreFilter,
  StoreFilterOption,
  StoreScreenerFile,
  StoreSortColumn,
  filterCategories,
} from './store-screener-file';

export interface ListFilterOption extends StoreFilterOption {
  /** The page writes it. */
  isSelected: boolean;
}

/** A filter with the options that one list offers. */
export type ListFilter = Omit<StoreFilter, 'options'> & { readonly options: readonly ListFilterOption[] };

/** By what a list of the store can be filtered and sorted. */
export type ListFilters = Record<FilterCategory, ListFilter> & {
  readonly SORT: readonly StoreSortColumn[];
  readonly MORE_FILTERS: Readonly<Record<string, StoreFilter & { readonly Default?: number }>>;
};

type MasterFilters = ReadonlyMap<string, StoreFilter>;

export function listFilters(file: StoreScreenerFile, masterFilters: MasterFilters, listId: string): ListFilters {
  const selected = file.selected_cols[listId]?.MORE_FILTERS ?? {};
  const more = (file.visible_cols[listId]?.MORE_FILTERS ?? []).flatMap(id => {
    const filter = masterFilters.get(id);
    return filter ? [[id, id in selected ? { ...filter, Default: selected[id] } : filter] as const] : [];
  });
  const categories = filterCategories.map(
    category => [category, categoryFilter(file, masterFilters, listId, category)] as const,
  );
  return {
    ...(Object.fromEntries(categories) as Record<FilterCategory, ListFilter>),
    SORT: file.sort_columns,
    MORE_FILTERS: Object.fromEntries(more),
  };
}

/** The options stand in the order of the filter, whatever the order in which the list names them. */
function categoryFilter(
  file: StoreScreenerFile,
  masterFilters: MasterFilters,
  listId: string,
  category: FilterCategory,
): ListFilter {
  const { options = {}, ...filter } = masterFilters.get(category) ?? { ID: category };
  const visible = file.visible_cols[listId]?.[category] ?? [];
  const selected = file.selected_cols[listId]?.[category] ?? [];
  const offered = Object.values(options).filter(({ ID }) => visible.includes(ID));
  return { ...filter, options: offered.map(option => ({ ...option, isSelected: selected.includes(option.ID) })) };
}
