import { PortfolioParams } from '@auth/institution-fields';

type Flag = boolean;
type ByLanguage = Readonly<Record<string, string>>;
type Addresses = Readonly<Record<string, string>>;

/** One address or several, tried in order. */
export type Hosts = string | readonly string[];

export interface BuildParams {
  readonly loadInternalConfig?: Flag;
  readonly compatibleAppVersion?: string;
  readonly buildFlavour?: string;
  readonly customisation?: string;
}

export interface CustomisationConfigs {
  readonly baseUrl?: string;
  readonly callCenterPhone?: string;
  readonly callCenterEmail?: string;
  readonly kvrURL?: ByLanguage;
  readonly redirectUrl?: string;
  readonly logoUrl?: string;
  readonly footerlogoUrl?: string;
  readonly showRegisterButton?: Flag;
  /** The public page that looks up FIGI codes. */
  readonly figiLookupUrl?: string;
  readonly switchAppConfig?: { readonly url: string } | null;
  readonly returnToClientButtonText?: string;
  readonly titles?: ByLanguage;
  readonly favicon?: ByLanguage;
  /** Codes of `Theme`; without them users choose between all. */
  readonly supportedThemes?: readonly string[];
}

export type ConnectionKey =
  | 'trade'
  | 'tradeDemo'
  | 'tradePush'
  | 'tradeApi'
  | 'price'
  | 'meta'
  | 'bo'
  | 'rovoBE'
  | 'searchServices'
  | 'profileService'
  | 'image'
  | 'otherHosts'
  | 'staticMeta'
  | 'priceAuth'
  | 'lightStreamer';

export type ConnectionConfig = Readonly<Partial<Record<ConnectionKey, Hosts>>>;

export interface InstitutionParams {
  readonly tradeRestApiEnabled?: Flag;
  readonly priceRestApiEnabled?: Flag;
  readonly newProfileServiceEnabled?: Flag;
  readonly institutionId?: string;
  readonly institutionCode?: string;
  readonly masterAccount?: string;
  /** Milliseconds; 0 or none: 2000. */
  readonly loadIpTimeout?: number;
  readonly enableStoreFacelift?: Flag;
  readonly exchangeAgreeDialogDisabled?: Flag;
  readonly isKVR?: Flag;
  readonly isQel?: Flag;
  readonly isSpecialKVRProduct?: Flag;
  readonly loadLanguageFromServer?: Flag;
  readonly blockDuplicationOrders?: Flag;
  readonly uniqueOrderSkippingTimeout?: number;
  readonly usExchanges?: readonly string[];
  readonly fixedIncomeExchangeList?: readonly string[];
  readonly preDefinedWatchListSymbols?: string;
  readonly portfolioParams?: PortfolioParams;
  /** No secret: the trade back end holds the same value. */
  readonly passwordHashSalt?: string;
}

export interface LanguageMeta {
  readonly LANG_DIR: 'ltr' | 'rtl';
  readonly LANG_DES: string;
}

/** `app-config.json`. Every institution publishes its own copy, so any part of it may be missing. */
export interface AppConfig {
  readonly buildParams?: BuildParams;
  readonly customisationConfigs?: CustomisationConfigs;
  readonly connectionConfig?: ConnectionConfig;
  readonly institutionParams?: InstitutionParams;
  readonly utilityService?: {
    readonly ssoRedirector?: string;
    readonly pravo?: { readonly url?: string };
    readonly knet?: { readonly knetAlias?: string; readonly paymentUrl?: string };
  };
  readonly registration?: { readonly demo?: ByLanguage; readonly actual?: ByLanguage };
  readonly languages?: Readonly<Record<string, LanguageMeta>>;
  readonly ignoreLanguages?: readonly string[];
  readonly logManager?: { readonly url?: string; readonly featureEnabled?: Flag };
  readonly metaTags?: { readonly SYS: readonly string[] };
  readonly predefinedWatchlistsConfig?: readonly unknown[];
  readonly storeConfig?: readonly StoreCategoryConfig[];
  readonly consentEnabledExchange?: string;
  readonly topPanelHeaderConfig?: Readonly<Record<string, readonly IndexCardConfig[]>>;
  readonly enableSignalsDashboard?: Flag;
  readonly releaseNote?: { readonly featureEnabled?: Flag };
  readonly serviceAgreement?: { readonly arUrl?: string; readonly enUrl?: string };
  readonly help?: Readonly<Record<string, ByLanguage>>;
  readonly privacyTermsAndConditionsUrls?: Addresses;
  readonly smartBannerConfig?: { readonly wrapperIDs?: Addresses; readonly wrapperUrls?: Addresses };
  readonly fbPixelAnalytics?: string;
  readonly googleAnalytics?: string;
  readonly signals?: { readonly url?: string };
  readonly monitoring?: MonitoringConfig;
  /** Read by paths whose parts are joined by "|". */
  readonly instConfig?: Readonly<Record<string, unknown>>;
}

/** Of an outside service that watches the page. Nothing of it is loaded while a member but `crossorigin` is empty. */
export interface MonitoringConfig {
  readonly clientToken?: string;
  readonly applicationId?: string;
  readonly site?: string;
  /** Address of the script, its digest ("sha384-..."), and how it is fetched. */
  readonly script?: string;
  readonly integrity?: string;
  readonly crossorigin?: string;
  /** Name under which the script leaves itself in the page. */
  readonly agent?: string;
}

export interface StoreCategoryConfig {
  readonly category: string;
  readonly validateTCL: 'tcl1' | 'tcl2' | 'tcl3';
  readonly tclValue: number;
}

export interface IndexCardConfig {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly index: number;
}

/** Up to three keys that lead into the configuration. */
export type ConfigPath = readonly [string, string?, string?];

/** The type of what stands at a path of the configuration; `unknown` where the path leaves what is known. */
export type ValueAt<T, Path extends readonly unknown[]> = Path extends readonly [infer Key, ...infer Rest]
  ? Key extends keyof NonNullable<T>
    ? ValueAt<NonNullable<T>[Key], Rest>
    : unknown
  : T;
