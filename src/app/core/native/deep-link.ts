import { redirectorQuery, singleSignOnQuery } from '@protocol/services/redirector';
import { DeepLinkConfig } from '@auth/entry-fields';
import { getQueryParamValue } from '../formatting/values';

/** The parameters that an address which opens the app is searched for, in this order. */
export enum DeepLinkParameters {
  PravoSetupSessionId = 'pravoSetupSession',
  SSO = 'SSO',
  IsRedirector = 'IsRedirector',
  OAuthParam = 'param',
  Symbol = 'SYM',
}

/** Goes with `OAuthParam`. */
export const OAUTH_VECTOR = 'iv';

/** The known parameters of the address with their raw values; those without a value are left out. */
export function readDeepLink(address: string): readonly (readonly [name: DeepLinkParameters, value: string])[] {
  return Object.values(DeepLinkParameters).flatMap(name => {
    const value = getQueryParamValue(name, address);
    return value ? [[name, value] as const] : [];
  });
}

/** The login that an address brings along; the values beside it stay as they stand in it. */
export function readLoginLink(name: DeepLinkParameters, value: string, address: string): DeepLinkConfig {
  const isRedirector = name === DeepLinkParameters.IsRedirector;
  const login = isRedirector ? { isRedirector: value.toLowerCase() === 'true' } : { ssoToken: decode(value) };
  const names: readonly string[] = isRedirector ? redirectorQuery : singleSignOnQuery;
  const others = names
    .filter(other => other !== String(name))
    .map(other => [other, readValue(other, address)] as const);
  const given: Readonly<Record<string, string | null>> = Object.fromEntries(others.filter(([, text]) => text !== null));
  return { isDeeplinkSSO: true, ...login, ...given };
}

function readValue(name: string, address: string): string | null {
  const text = getQueryParamValue(name, address);
  return text !== null && name === 'CIVILID' ? decode(text) : text;
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text; // was not encoded
  }
}
