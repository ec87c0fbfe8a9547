/** A tab of a page. Its place in the list of tabs is that of its slide. */
export interface TabItem {
  readonly id: number | string;
  /** Translation key. */
  readonly label: string;
  /** Path below the page. */
  readonly url: string;
  /** The tab is offered, so its slide exists. */
  readonly enable?: boolean;
  /** Marks the tab as new. */
  readonly enableNewChip?: boolean;
  /** Decides whether the user sees the tab. */
  readonly entitlement?: string;
}

/** The page has this many slides. */
export const MAX_TABS = 15;
