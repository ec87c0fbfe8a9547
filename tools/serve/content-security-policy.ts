import { backEndOrigins, formOrigins, pageOrigins } from './back-end-origins';

/** The policy that every page of the application runs under; institutions add their own monitoring and partners. */
export function contentSecurityPolicy(configuration: unknown): string {
  const all = backEndOrigins(configuration).join(' ');
  const pages = pageOrigins(configuration).join(' ');
  return [
    `default-src 'self'`,
    `style-src 'self' 'unsafe-inline'`,
    `img-src 'self' data: blob: ${pages}`,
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
