/** A market-data package that the user subscribes to. */
export interface PackageDetails {
  readonly packageID?: string;
  readonly packageDescription?: string;
  readonly exchangeAccountList?: readonly PackageExchange[];
}

export interface PackageExchange {
  readonly exchange?: string;
  readonly defaultFeedLevel?: number;
}

export interface PackageExchangeEntry {
  readonly EXG: string | undefined;
  readonly DFLT_FD_LVL: number | undefined;
}

/** The back end takes a list, although a request holds one package. */
export function packageEntries({ packageID, packageDescription, exchangeAccountList }: PackageDetails) {
  return [{ PKG_ID: packageID, DESC: packageDescription, EXG_ACC_LST: exchangeEntries(exchangeAccountList) }];
}

export function exchangeEntries(exchanges: readonly PackageExchange[] | undefined) {
  return exchanges?.map(({ exchange, defaultFeedLevel }): PackageExchangeEntry => ({
    EXG: exchange,
    DFLT_FD_LVL: defaultFeedLevel,
  }));
}
