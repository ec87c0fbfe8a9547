import { loginObstacle, missingSettings } from './missing-settings';
import { readConfig } from './read-config';

const complete = {
  buildParams: { compatibleAppVersion: '1.0.0', customisation: 'CVP.DEMO.QVD' },
  connectionConfig: { trade: 'trade.example', tradeApi: 'api.example' },
  institutionParams: { institutionId: '1', institutionCode: 'QVD', passwordHashSalt: 'ABCDEFGH' },
};
const { buildParams, institutionParams } = complete;

it.each([
  [{}, []],
  [{ connectionConfig: undefined }, ['connectionConfig.trade']],
  [{ connectionConfig: { trade: [] } }, ['connectionConfig.trade']],
  [{ connectionConfig: { trade: 5 } }, ['connectionConfig.trade']],
  [{ institutionParams: { ...institutionParams, tradeRestApiEnabled: true } }, []],
  [{ institutionParams: { ...institutionParams, passwordHashSalt: 'abc' } }, ['institutionParams.passwordHashSalt']],
  [{ institutionParams: { ...institutionParams, institutionId: 1 } }, []],
  [{ buildParams: { ...buildParams, customisation: ['QVD'] } }, ['buildParams.customisation']],
])('names the required settings that %o lacks', (changes, missing) => {
  const config = readConfig({ ...complete, ...changes }) ?? {};
  expect(missingSettings(config)).toEqual(missing);
  expect(loginObstacle(config)).toBe(missing.find(path => !path.startsWith('buildParams')));
});

it('leaves out what is of another kind, and tells of that and of names that nobody knows', () => {
  const faults: string[] = [];
  const content = {
    buildParams: { loadInternalConfig: 'false', customisation: 7 },
    customisationConfigs: { supportedThemes: 'DARK', switchAppConfig: null, logo: 'gfb' },
    institutionParams: { loadIpTimeout: 'soon' },
    languages: [],
  };
  const config = readConfig(content, (path, fault) => faults.push(`${path} ${fault}`));
  expect(config).toEqual({
    buildParams: { loadInternalConfig: false, customisation: '7' },
    customisationConfigs: { logo: 'gfb' },
    institutionParams: {},
  });
  expect(faults).toEqual([
    'customisationConfigs.supportedThemes wrongKind',
    'customisationConfigs.logo unknown',
    'institutionParams.loadIpTimeout wrongKind',
    'languages wrongKind',
  ]);
});
