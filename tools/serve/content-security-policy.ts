/*
 * Joins fixed rules and the origins found in a configuration into one policy text. Sockets and
 * observer connections go into connect-src only, while the page origins serve pictures, media and
 * frames alike.
 */
import { backEndOrigins, formOrigins, observers, pageOrigins } from './back-end-origins';

/** The policy that every page of the application runs under, with the services that its settings name. */
export function contentSecurityPolicy(configuration: unknown): string {
  const { scripts, connections, pictures } = observers(configuration);
  const all = [...backEndOrigins(configuration), ...connections].join(' ');
  const pages = pageOrigins(configuration).join(' ');
  return [
    `default-src 'self'`,
    `script-src 'self' ${scripts.join(' ')}`,
    `style-src 'self' 'unsafe-inline'`,
    `img-src 'self' data: blob: ${[pages, ...pictures].join(' ')}`,
    `media-src 'self' blob: ${pages}`,
    `connect-src 'self' ${all}`,
    `frame-src 'self' blob: ${pages}`,
    `form-action 'self' ${formOrigins(configuration).join(' ')}`,
    `object-src 'none'`,
    `base-uri 'self'`,
    `frame-ancestors 'self'`,
    `require-trusted-types-for 'script'`,
    `trusted-types angular angular#unsafe-bypass default dompurify html2canvas-pro`,
  ]
    .map(directive => directive.trim())
    .join('; ');
}
