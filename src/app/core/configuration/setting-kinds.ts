/*
 * Turns raw configuration content into settings of the kinds the client expects and leaves out
 * what does not fit. A kind takes one value and gives it back converted, or undefined. The
 * functions section and recordOf make kinds for records out of other kinds, so appConfig is a tree
 * whose shape follows the configuration. Reading goes down that tree through membersOf, which
 * extends the dotted path and reports faults on the way. The functions at the end are hoisted, but
 * the constant kinds must stand above the tables that use them.
 */
import { isRecord } from '@protocol/json';
import {
  AppConfig,
  BuildParams,
  ConnectionConfig,
  CustomisationConfigs,
  InstitutionParams,
  MonitoringConfig,
} from './app-config';

/** Hears of each setting that is left out, or that nobody knows. */
export type SettingReport = (path: string, fault: 'unknown' | 'wrongKind') => void;

/** The value as the client uses it; undefined for one that can't be meant. */
export type Kind = (value: unknown, report: SettingReport, path: string) => unknown;

/**
 * Asks for a kind for each key, optional ones included, so a setting added to the interface does
 * not compile until its kind is named here.
 */
type Kinds<Settings> = Readonly<Record<keyof Settings, Kind>>;

/**
 * Exactly eight capital letters; 'abc' is left out and then counts as a missing setting.
 */
const SALT = /^[A-Z]{8}$/;

const isText = (value: unknown): value is string => typeof value === 'string';
/**
 * Blank text is excluded because Number('') is 0 and would pass for a setting. Text such as 'soon'
 * still gets through here and is stopped by the NaN check in number.
 */
const isNumber = (value: unknown) => typeof value === 'number' || (isText(value) && value.trim() !== '');

/**
 * A number becomes its text, so an id given as 7 reads as '7'.
 */
const text: Kind = value => (isText(value) || isNumber(value) ? String(value) : undefined);
/**
 * '5000' becomes 5000; 'soon' becomes NaN and is left out.
 */
const number: Kind = value => (isNumber(value) && !Number.isNaN(Number(value)) ? Number(value) : undefined);
/**
 * Takes true and 'true' alike, and gives undefined for something like 1 or 'yes', so that an
 * unclear value is not mistaken for false.
 */
const flag: Kind = value => (['true', 'false'].includes(String(value)) ? String(value) === 'true' : undefined);
const salt: Kind = value => (isText(value) && SALT.test(value) ? value : undefined);
const list: Kind = value => (Array.isArray(value) ? (value as unknown[]) : undefined);
/**
 * One item that is no text drops the whole list; an empty list passes.
 */
const texts: Kind = value => (Array.isArray(value) && value.every(isText) ? value : undefined);
/**
 * One address or a list of them, passed on in the form in which it came. An empty list passes here
 * and is noticed only where the hosts are counted.
 */
const hosts: Kind = value => (isText(value) || (Array.isArray(value) && value.every(isText)) ? value : undefined);
/**
 * What is inside such a record is passed on unread, so no fault in it is reported.
 */
const record: Kind = value => (isRecord(value) ? value : undefined);
const direction: Kind = value => (value === 'ltr' || value === 'rtl' ? value : undefined);
/** The small choices of an institution have their flags as texts. */
const flagText: Kind = value => (['true', 'false'].includes(String(value)) ? String(value) : undefined);

const buildParams: Kinds<BuildParams> = {
  loadInternalConfig: flag,
  compatibleAppVersion: text,
  buildFlavour: text,
  customisation: text,
};

const customisationConfigs: Kinds<CustomisationConfigs> = {
  baseUrl: text,
  callCenterPhone: text,
  callCenterEmail: text,
  kvrURL: record,
  redirectUrl: text,
  logoUrl: text,
  footerlogoUrl: text,
  showRegisterButton: flag,
  figiLookupUrl: text,
  switchAppConfig: record,
  returnToClientButtonText: text,
  titles: record,
  favicon: record,
  supportedThemes: texts,
};

const connectionConfig: Kinds<ConnectionConfig> = {
  trade: hosts,
  tradeDemo: hosts,
  tradePush: hosts,
  tradeApi: hosts,
  price: hosts,
  meta: hosts,
  bo: hosts,
  rovoBE: hosts,
  searchServices: hosts,
  profileService: hosts,
  image: hosts,
  otherHosts: hosts,
  staticMeta: hosts,
  priceAuth: hosts,
  lightStreamer: hosts,
};

const institutionParams: Kinds<InstitutionParams> = {
  tradeRestApiEnabled: flag,
  priceRestApiEnabled: flag,
  newProfileServiceEnabled: flag,
  institutionId: text,
  institutionCode: text,
  masterAccount: text,
  loadIpTimeout: number,
  enableStoreFacelift: flag,
  exchangeAgreeDialogDisabled: flag,
  isKVR: flag,
  isQel: flag,
  isSpecialKVRProduct: flag,
  loadLanguageFromServer: flag,
  blockDuplicationOrders: flag,
  uniqueOrderSkippingTimeout: number,
  usExchanges: texts,
  fixedIncomeExchangeList: texts,
  preDefinedWatchListSymbols: text,
  portfolioParams: record,
  passwordHashSalt: salt,
};

const monitoring: Kinds<MonitoringConfig> = {
  clientToken: text,
  applicationId: text,
  site: text,
  script: text,
  integrity: text,
  crossorigin: text,
  agent: text,
};

/**
 * Not tied to an interface, so the compiler does not notice a missing name. A choice that is not
 * listed here is still kept, but unconverted and reported as unknown.
 */
const overRides = {
  investmentStore: section({
    newAssetClassServiceCampain: section({ reminderTimeInWeeks: number }),
    minInvestMFunds: number,
    landingText: recordOf(text),
  }),
  settings: section({ searchSettings: section({ defaultSearchConfigs: recordOf(flagText) }) }),
  orderList: section({ orderListFilters: section({ orderSides: texts }) }),
  accountDetails: section({ accountSummary: section({ accountSummaryDecimalPlaces: number }) }),
  optionChain: section({ enableOptionProfile: flagText }),
  disableQuestionnaire: flagText,
  hideSendInquiry: flagText,
  disablePrefPortfolio: flagText,
};

/** What `app-config.json` may hold, and of which kind each setting is. */
export const appConfig: Kinds<AppConfig> = {
  buildParams: section(buildParams),
  customisationConfigs: section(customisationConfigs),
  connectionConfig: section(connectionConfig),
  institutionParams: section(institutionParams),
  utilityService: section({ ssoRedirector: text, pravo: record, knet: record }),
  registration: section({ demo: record, actual: record }),
  languages: recordOf(section({ LANG_DIR: direction, LANG_DES: text })),
  ignoreLanguages: texts,
  logManager: section({ url: text, featureEnabled: flag }),
  metaTags: section({ SYS: texts }),
  predefinedWatchlistsConfig: list,
  storeConfig: list,
  consentEnabledExchange: text,
  topPanelHeaderConfig: record,
  enableSignalsDashboard: flag,
  releaseNote: section({ featureEnabled: flag }),
  serviceAgreement: section({ arUrl: text, enUrl: text }),
  help: record,
  privacyTermsAndConditionsUrls: record,
  smartBannerConfig: section({ wrapperIDs: record, wrapperUrls: record }),
  fbPixelAnalytics: text,
  googleAnalytics: text,
  signals: section({ url: text }),
  monitoring: section(monitoring),
  instConfig: section({
    features: section({ storeNewFeatureArray: texts, storeFeaturedArray: texts }),
    overRides: section(overRides),
  }),
};

/** A record whose members are of these kinds; what is missing, or null, stays missing. */
export function section(kinds: Readonly<Record<string, Kind>>): Kind {
  // Looks at own names only: a setting called 'constructor' would otherwise find the inherited
  // member and use it as a kind.
  return membersOf(name => (Object.hasOwn(kinds, name) ? kinds[name] : undefined));
}

/** A record whose members, whatever their names, are of one kind. */
function recordOf(kind: Kind): Kind {
  return membersOf(() => kind);
}

/**
 * Reads a record member by member with the kind that kindOf gives for each name. The result is a
 * new record; the content itself is not changed.
 */
function membersOf(kindOf: (name: string) => Kind | undefined): Kind {
  return (content, report, path) => {
    // Reports nothing itself: the record around it sees the undefined and reports the path as
    // wrongKind. At the top there is no such record, and readConfig gives null.
    if (!isRecord(content)) return undefined;
    const kept = Object.entries(content).flatMap(([name, value]) => {
      // The path is empty at the top, so that the first names get no leading dot.
      const place = path ? `${path}.${name}` : name;
      const kind = kindOf(name);
      if (!kind) report(place, 'unknown');
      // Null means not set and is dropped silently. A name without a kind keeps its value, so a
      // newer setting is not lost, merely reported.
      const read = value === null ? undefined : kind ? kind(value, report, place) : value;
      if (read === undefined && value !== null) report(place, 'wrongKind');
      // The empty array makes flatMap leave the member out, so the key is absent instead of
      // present with undefined.
      return read === undefined ? [] : [[name, read] as const];
    });
    return Object.fromEntries(kept);
  };
}
