import type { Environment } from '../server/environment';
import type { HttpAnswer, HttpRequest } from '../server/routes';
import type { User } from '../sessions/user-directory';

/** How the header `integrationType` names the way back from the client to the bank. */
const WAY_BACK = 'KVR2TRNL';

/** The partner bank: sends its customers into the client without a password, and takes them back after the logout. */
export function registerRedirector(environment: Environment): void {
  environment.routes.http(
    { method: 'GET', path: '/redirector/enter', answer: request => enter(environment, request) },
    { method: 'POST', path: '/redirector/redirect', answer: request => leave(environment, request) },
    { method: 'GET', path: '/redirector/home', answer: () => ({ body: 'This is the home page of the partner bank.' }) },
  );
}

/** `/redirector/enter?user=sara&kind=civil` or `kind=sso`, with `lang` and `theme` as the bank passes them on. */
function enter(environment: Environment, { query }: HttpRequest): HttpAnswer {
  const user = environment.access.users.byLoginName(query.get('user') ?? '');
  const entry = user && (query.get('kind') === 'sso' ? tokenEntry : civilEntry)(environment, user);
  if (!entry) return { status: 404, body: 'The bank does not know this customer.' };
  const fields = new URLSearchParams({ ...entry, LANG: query.get('lang') ?? 'EN' });
  const theme = query.get('theme');
  if (theme !== null) fields.set('THEME', theme);
  return { status: 302, headers: { Location: `${environment.clientAddress}/?${fields.toString()}` } };
}

function civilEntry({ access }: Environment, { civilId, userId }: User): Record<string, string> | undefined {
  if (civilId === undefined) return undefined;
  access.partners.registerCivilId(civilId, userId);
  return { IsRedirector: 'true', CIVILID: civilId, INTTYP: 'TRNL2KVR' };
}

function tokenEntry({ access }: Environment, { userId }: User): Record<string, string> {
  return { SSO: access.partners.issueToken(userId) };
}

function leave({ access, httpAddress }: Environment, { body, headers }: HttpRequest): HttpAnswer {
  const isKnown = headers['integrationtype'] === WAY_BACK && access.users.byCivilId(civilIdOf(body)) !== undefined;
  return { body: isKnown ? { url: `${httpAddress}/redirector/home` } : { status: 'FAIL' } };
}

function civilIdOf(body: string): string {
  try {
    const value: unknown = JSON.parse(body);
    return typeof value === 'object' && value !== null && 'civilID' in value ? String(value.civilID) : '';
  } catch {
    return '';
  }
}
