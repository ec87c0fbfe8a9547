/** The policy that every page of the application runs under; institutions add their own monitoring and partners. */
export function contentSecurityPolicy(backEndOrigins: readonly string[]): string {
  const all = backEndOrigins.join(' ');
  const pages = backEndOrigins.filter(origin => origin.startsWith('http')).join(' ');
  return [
    `default-src 'self'`,
    `style-src 'self' 'unsafe-inline'`,
    `img-src 'self' data: blob: https: ${pages}`,
    `connect-src 'self' ${all}`,
    `frame-src 'self' blob: https: ${pages}`,
    `object-src 'none'`,
    `base-uri 'self'`,
    `frame-ancestors 'self'`,
    `require-trusted-types-for 'script'`,
    `trusted-types angular angular#unsafe-bypass default dompurify html2canvas-pro`,
  ]
    .map(directive => directive.trim())
    .join('; ');
}
