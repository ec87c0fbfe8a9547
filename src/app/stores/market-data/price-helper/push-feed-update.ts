/** An update of the push server: its item is named by message type, "|" and symbol. */
export interface PushFeedUpdate {
  readonly updateObject: {
    readonly itemName: string;
    /** Null for a field without a value. */
    readonly getValue: (field: string) => string | null;
  };
  /** "f" and the identifier of a price field. */
  readonly fields: readonly string[];
}
