import { backOfficePaths } from '@protocol/services/back-office';
import type { HttpRoute } from '../server/routes';

/** An address reserved for examples, so that nobody mistakes it for a real one. */
const CLIENT_ADDRESS = '203.0.113.7';
/** Institution and version of the client that the back office expects: three parts of its own, then the client's. */
const INSTITUTION_VERSION = '1|1.2.3.1.0.0';

const flags = (upper: boolean, lower: boolean) => ({
  PWD_MIN_LEN: 8,
  UPR_CSE_REQD: upper,
  LWR_CSE_REQD: lower,
  NUM_REQD: true,
  SPCL_CHR_REQD: false,
});

const texts = (rules: Readonly<Record<string, number | boolean>>) =>
  Object.fromEntries(Object.entries(rules).map(([name, value]) => [name, String(value)]));

/** What the client asks before anybody has logged in. */
export function backOfficeRoutes(): HttpRoute[] {
  const login = flags(true, true);
  const rules = {
    ...texts(login),
    LGN_PW_PLCY: JSON.stringify(login),
    TRD_PW_PLCY: JSON.stringify(flags(false, false)),
  };
  return [
    { method: 'GET', path: `/bo/${backOfficePaths.clientAddress}`, answer: () => ({ body: { IP: CLIENT_ADDRESS } }) },
    {
      method: 'POST',
      path: `/bo/${backOfficePaths.versionCheck}`,
      answer: () => ({ body: { response: { DAT: { 'INST|VER': INSTITUTION_VERSION } } } }),
    },
    { method: 'GET', path: `/bo/${backOfficePaths.passwordRules}`, answer: () => ({ body: rules }) },
  ];
}
