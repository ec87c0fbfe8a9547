/*
 * Gathers the route lists of the HTTP services and registers them in a single call. Each factory
 * receives only the parts of the environment, content, reference data or price sessions that it
 * needs. The factories run once per call, so objects they create, such as the chart answers or the
 * signal list with its kept results, live as long as the registered routes.
 */
import { advisoryRoutes } from '../advisory/advisory-routes';
import type { Content } from '../content/content';
import type { PriceSessions } from '../price-server/price-sessions';
import type { ReferenceData } from '../reference-data/reference-data';
import type { Environment } from '../server/environment';
import { agreementPageRoutes } from './agreement-page';
import { backOfficeRoutes } from './back-office-routes';
import { documentRoutes } from './document-routes';
import { imageRoutes } from './image-routes';
import { profileRoutes } from './profile-routes';
import { publishedFiles } from './published-files';
import { searchRoutes } from './search/search-routes';
import { signalRoutes } from './signals/signal-routes';
import { verificationRoutes } from './verification-routes';

/**
 * What the services need beyond the environment; registerServices passes on single parts of the
 * content, not the whole.
 */
export interface ServiceSources {
  readonly reference: ReferenceData;
  readonly content: Content;
  readonly priceSessions: PriceSessions;
}

/** The services that answer over plain HTTP. */
export function registerServices(
  environment: Environment,
  { reference, content, priceSessions }: ServiceSources,
): void {
  // Every factory returns an array, hence the spreading into one flat list of arguments.
  environment.routes.http(
    ...searchRoutes(environment, content.preferences),
    ...profileRoutes(environment),
    ...backOfficeRoutes(),
    ...imageRoutes(environment.market, content.archive, priceSessions),
    ...documentRoutes(content.reports, content.archive, environment.market),
    ...publishedFiles(reference),
    ...signalRoutes(environment),
    ...advisoryRoutes(environment),
    ...agreementPageRoutes(environment),
    ...verificationRoutes(environment),
  );
}
