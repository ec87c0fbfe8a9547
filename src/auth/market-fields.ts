import { ChosenSymbol } from './symbol-record';

/** Markets of the user, and the symbols that screens open first. */
export function marketFields() {
  return {
    ...exchangeListFields(),
    ...screenFields(),
    /** Exchanges that the user may trade. */
    tradableExchangeList: [] as readonly string[],
    isOvernightTradingEnabledForUser: false,
    defaultExchange: null as string | null,
    defaultSymbol: null as ChosenSymbol | null,
    defaultStoreSymbol: null as ChosenSymbol | null,
    preferredSymbol: null as ChosenSymbol | null,
    clientIP: '',
    userDeviceName: '',
    userDeviceId: '',
  };
}

/** What one screen hands to the next. */
export function screenFields() {
  return {
    isOptionOrder: false,
    isFixedIncomeOder: false,
    isFullMarketWL: false,
    isDefinedWatchlist: false,
    selectedWatchListType: undefined as number | string | undefined,
    requestsDespositTabEnabled: false,
    newsTokenPageMap: [] as { token: string; currentPageNum: number }[],
  };
}

/** Exchange codes, in the order of the back end. */
export function exchangeListFields() {
  return {
    exchangeList: [] as readonly string[],
    defaultExchangeList: [] as readonly string[],
    delayedExchangeList: [] as readonly string[],
    level1ExchangeList: [] as readonly string[],
    level2ExchangeList: [] as readonly string[],
    /** Real markets. */
    nonVirtualExchangeList: [] as readonly string[],
    searchableExchangeList: [] as readonly string[],
  };
}

export type ExchangeLists = ReturnType<typeof exchangeListFields>;
