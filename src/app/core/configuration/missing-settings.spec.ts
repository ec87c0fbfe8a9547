/*
 * Runs a configuration through the reader and then through the search for gaps. The first test
 * replaces one section of a complete configuration and compares the paths that missingSettings and
 * loginObstacle name after readConfig. The other two look at the reader alone, by the faults it
 * reports.
 */
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { loginObstacle, missingSettings } from './missing-settings';
import { readConfig } from './read-config';

/**
 * The spread in a case replaces a whole section, so a case that changes one setting must repeat
 * its neighbours.
 */
const complete = {
  buildParams: { compatibleAppVersion: '1.0.0', customisation: 'CVP.DEMO.QVD' },
  connectionConfig: { trade: 'trade.example', tradeApi: 'api.example' },
  institutionParams: { institutionId: '1', institutionCode: 'QVD', passwordHashSalt: 'ABCDEFGH' },
};
const { buildParams, institutionParams } = complete;

// The reader drops trade: 5, so it counts as missing, while institutionId: 1 becomes the text '1'
// and passes. With tradeRestApiEnabled the lines tradeApi and tradePush are required instead of
// trade; tradeApi is there, so only tradePush is named.
it.each([
  [{}, []],
  [{ connectionConfig: undefined }, ['connectionConfig.trade']],
  [{ connectionConfig: { trade: [] } }, ['connectionConfig.trade']],
  [{ connectionConfig: { trade: 5 } }, ['connectionConfig.trade']],
  [{ institutionParams: { ...institutionParams, tradeRestApiEnabled: true } }, ['connectionConfig.tradePush']],
  [{ institutionParams: { ...institutionParams, passwordHashSalt: 'abc' } }, ['institutionParams.passwordHashSalt']],
  [{ institutionParams: { ...institutionParams, institutionId: 1 } }, []],
  [{ buildParams: { ...buildParams, customisation: ['QVD'] } }, ['buildParams.customisation']],
])('names the required settings that %o lacks', (changes, missing) => {
  const config = readConfig({ ...complete, ...changes }) ?? {};
  expect(missingSettings(config)).toEqual(missing);
  expect(loginObstacle(config)).toBe(missing.find(path => !path.startsWith('buildParams')));
});

it('knows each small choice of an institution', () => {
  const unknown: string[] = [];
  for (const path of Object.values(InstConfigKey)) {
    // Built from the last name outwards: 'a|b' becomes { a: { b: null } }. A null at the end is
    // never of a wrong kind, so it needs no fitting value.
    const instConfig = path.split('|').reduceRight<unknown>((inner, name) => ({ [name]: inner }), null);
    readConfig({ instConfig }, place => unknown.push(place));
  }
  expect(unknown).toEqual([]);
});

it('leaves out what is of another kind, and tells of that and of names that nobody knows', () => {
  const faults: string[] = [];
  const content = {
    buildParams: { loadInternalConfig: 'false', customisation: 7 },
    customisationConfigs: { supportedThemes: 'DARK', switchAppConfig: null, logo: 'gfb' },
    institutionParams: { loadIpTimeout: 'soon' },
    languages: { AR: { LANG_DIR: 'right', LANG_DES: 'العربية' } },
    instConfig: { overRides: { hideSendInquiry: true, disableQuestionnaire: 'no', hideInquiry: 'true' } },
  };
  const config = readConfig(content, (path, fault) => faults.push(`${path} ${fault}`));
  // The null of switchAppConfig vanishes without a report, and the unknown names stay with their
  // values as they came.
  expect(config).toEqual({
    buildParams: { loadInternalConfig: false, customisation: '7' },
    customisationConfigs: { logo: 'gfb' },
    institutionParams: {},
    languages: { AR: { LANG_DES: 'العربية' } },
    instConfig: { overRides: { hideSendInquiry: 'true', hideInquiry: 'true' } },
  });
  expect(faults).toEqual([
    'customisationConfigs.supportedThemes wrongKind',
    'customisationConfigs.logo unknown',
    'institutionParams.loadIpTimeout wrongKind',
    'languages.AR.LANG_DIR wrongKind',
    'instConfig.overRides.disableQuestionnaire wrongKind',
    'instConfig.overRides.hideInquiry unknown',
  ]);
});
