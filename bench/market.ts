/** What a feed tells and what its readers must show in the end. */
export interface Market {
  /** Of all symbols, such as "NSDQ~ACME". */
  readonly keys: readonly string[];
  /** Selects the parts of a page that show one symbol each. */
  readonly shownIn: string;
  /** Everything there is to say now, in frames. */
  snapshots(): string[];
  /** The frame of the next change. */
  next(): string;
  /** By symbol: the texts that stand on screen when the last frame has been shown. */
  lastTexts(): string[][];
}
