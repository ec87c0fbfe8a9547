/** Sections of `app-config.json` that name servers the application talks to. */
const SECTIONS = ['connectionConfig', 'customisationConfigs', 'utilityService', 'logManager', 'signals'];
/** Settings that lead out of the application: nothing of them is ever loaded into it. */
const LINKS = ['kvrURL', 'figiLookupUrl', 'switchAppConfig', 'redirectUrl', 'smartBannerConfig'];
const ADDRESS = /^(?:(ws|http)(s?):\/\/)?([a-z0-9.-]+(?::\d+)?)(?:\/|$)/i;

function* texts(value: unknown): Generator<string> {
  if (typeof value === 'string') yield value;
  else if (typeof value === 'object' && value !== null)
    for (const [name, member] of Object.entries(value)) if (!LINKS.includes(name)) yield* texts(member);
}

/** Socket and page origin of an address; host entries may stand without a scheme and are secure then. */
function origins(address: string, schemeRequired: boolean): string[] {
  const [, scheme, secure, host] = ADDRESS.exec(address) ?? [];
  if (!host || (schemeRequired && !scheme)) return [];
  const suffix = scheme ? (secure ?? '') : 's';
  return [`ws${suffix}://${host}`, `http${suffix}://${host}`];
}

/** Every origin whose pictures, videos and pages the application may show: all that a configuration names, save mere links. */
export function pageOrigins(configuration: unknown): string[] {
  const named = [...texts(configuration)].flatMap(address => origins(address, true));
  const pages = [...backEndOrigins(configuration), ...named].filter(origin => origin.startsWith('http'));
  return [...new Set(pages)].sort();
}

/** Where forms may lead beside the site itself: to the page of card payments. */
export function formOrigins(configuration: unknown): string[] {
  const { utilityService } = (configuration ?? {}) as { readonly utilityService?: { readonly knet?: unknown } };
  return [...texts(utilityService?.knet)]
    .flatMap(address => origins(address, true))
    .filter(origin => origin.startsWith('http'));
}

/** Every origin that a configuration lets the application connect to. */
export function backEndOrigins(configuration: unknown): string[] {
  const sections = Object.entries(configuration ?? {}).filter(([name]) => SECTIONS.includes(name));
  const found = sections.flatMap(([name, section]) =>
    [...texts(section)].flatMap(address => origins(address, name !== 'connectionConfig')),
  );
  return [...new Set(found)].sort();
}

interface Observers {
  readonly scripts: readonly string[];
  readonly connections: readonly string[];
  /** Some tell by asking for a picture. */
  readonly pictures: readonly string[];
}

const GOOGLE: Observers = {
  scripts: ['https://www.googletagmanager.com'],
  connections: ['https://www.googletagmanager.com', 'https://*.google-analytics.com'],
  pictures: [],
};
const FACEBOOK: Observers = {
  scripts: ['https://connect.facebook.net'],
  connections: ['https://www.facebook.com'],
  pictures: ['https://www.facebook.com'],
};

interface ObserverSettings {
  readonly googleAnalytics?: string;
  readonly fbPixelAnalytics?: string;
  readonly monitoring?: { readonly script?: string; readonly site?: string };
}

/** Where the analytics and the monitoring that an institution has switched on come from, and whom they tell. */
export function observers(configuration: unknown): Observers {
  const { fbPixelAnalytics, googleAnalytics, monitoring = {} } = (configuration ?? {}) as ObserverSettings;
  const named = [
    ...(googleAnalytics ? [GOOGLE] : []),
    ...(fbPixelAnalytics ? [FACEBOOK] : []),
    ...monitors(monitoring),
  ];
  return {
    scripts: named.flatMap(({ scripts }) => scripts),
    connections: named.flatMap(({ connections }) => connections),
    pictures: named.flatMap(({ pictures }) => pictures),
  };
}

function monitors({ script, site }: NonNullable<ObserverSettings['monitoring']>): Observers[] {
  if (!script) return [];
  if (!URL.canParse(script)) throw new Error('monitoring.script needs its full address, "https://..."');
  return [{ scripts: [new URL(script).origin], connections: site ? [`https://*.${site}`] : [], pictures: [] }];
}
