import { AppMode } from '@app/config/app-mode';
import { AppConfig } from './app-config';
import { ConnectionEntry } from './connection-list';
import { Environments } from './environments';

export function configFields() {
  return {
    /** The configuration in force; empty until one has been chosen. */
    configObj: {} as AppConfig,
    connections: [] as readonly ConnectionEntry[],
    /** Settings without which no prices come: neither the file nor the login names a host. */
    missingPriceHosts: [] as readonly string[],
    appMode: AppMode.VELTA,
    connectedEnv: Environments.Dev,
    /** The page runs as a single embedded widget. */
    isWidgetMode: false,
    ignoreLanSet: new Set<string>() as ReadonlySet<string>,
    ...baseUrlFields(),
  };
}

/** Base addresses of the back ends; empty: not configured. */
function baseUrlFields() {
  return {
    tradeRestApiUrl: '',
    backOfficeUrl: '',
    imageUrl: '',
    staticMetaUrl: '',
    profileServiceUrl: '',
    /** The push server, an optional source of prices. */
    lightstreamerUrl: '',
    searchServicesUrl: '',
    priceAuthUrl: '',
    /** The back end for managed portfolios. */
    advisoryUrl: '',
    /** Takes the place of the login page after a logout. */
    redirectUrl: '',
  };
}
