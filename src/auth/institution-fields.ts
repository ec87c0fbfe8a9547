import { SymbolKeyText } from './symbol-record';

export interface PortfolioParams {
  readonly defaultPeriod?: string;
  readonly benchmarkSymbol?: SymbolKeyText;
  readonly financialRatioBenchmarkList?: readonly string[];
}

/** What the configuration says of the institution and its edition; it outlives every login. */
export function institutionFields() {
  return {
    /** The REST form of the trade back end is in force: configured, and not in demo mode. */
    tradeRestApiEnabled: false,
    /** The REST form is configured, but demo mode has no addresses for it. */
    tradeRestApiForceDisabled: false,
    priceRestApiEnabled: false,
    newProfileServiceEnabled: false,
    institutionId: '',
    institutionCode: '',
    masterAccount: '',
    customisation: '',
    buildFlavour: '',
    /** Base address of the deployment; credentials kept on the device are filed under it. */
    baseUrl: '',
    isDemoMode: false,
    enableFaceLift: false,
    enableStoreFacelift: false,
    isKVR: false,
    isQel: false,
    isSpecialKVRProduct: false,
    loadLanguageFromServer: false,
    blockDuplicationOrders: false,
    /** How long an order counts as a repetition of the same one, in milliseconds. */
    uniqueOrderSkippingTimeout: 3000,
    institutionLayoutConfig: {} as Readonly<Record<string, unknown>>,
    componentsInEachWidget: {} as Readonly<Record<string, unknown>>,
    portfolioParams: undefined as PortfolioParams | undefined,
    /** Symbol keys joined by commas. */
    preDefinedWatchListSymbols: '',
    usExchanges: [] as readonly string[],
    fixedIncomeExchangeList: [] as readonly string[],
  };
}
