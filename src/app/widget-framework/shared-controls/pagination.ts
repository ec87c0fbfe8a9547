/** On offer where customers choose how many rows a page has. */
export const PAGE_SIZES = [20, 50, 100] as const;

/** Where a list that comes in pages stands. */
export interface Pagination {
  /** From 1. */
  readonly currentPage: number;
  readonly pageSize: number;
  /** Undefined where a back end doesn't count: then `hasMore` tells whether a page follows. */
  readonly noOfPages?: number;
  readonly noOfRecords?: number;
  readonly hasMore?: boolean;
}

/** Of a back end that may not count: behind a full page there may be another one. */
export function listPages(currentPage: number, pageSize: number, noOfRecords: number | undefined, rows: number) {
  return noOfRecords === undefined
    ? { currentPage, pageSize, hasMore: rows >= pageSize }
    : countedPages(currentPage, pageSize, noOfRecords);
}

/** A list of counted records. An empty one has one page too. */
export function countedPages(currentPage: number, pageSize: number, noOfRecords: number): Pagination {
  return { currentPage, pageSize, noOfRecords, noOfPages: Math.max(1, Math.ceil(noOfRecords / pageSize)) };
}
