import { AppConfig } from './app-config';
import { missingSettings } from './missing-settings';

const complete: AppConfig = {
  buildParams: { compatibleAppVersion: '1.0.0', customisation: 'CVP.DEMO.QVD' },
  connectionConfig: { trade: 'trade.example', tradeApi: 'api.example' },
  institutionParams: { institutionId: '1', institutionCode: 'QVD', passwordHashSalt: 'ABCDEFGH' },
};

it.each([
  [{}, []],
  [{ connectionConfig: undefined }, ['connectionConfig.trade']],
  [{ connectionConfig: { trade: [] } }, ['connectionConfig.trade']],
  [{ institutionParams: { ...complete.institutionParams, tradeRestApiEnabled: true } }, []],
  [
    { institutionParams: { ...complete.institutionParams, passwordHashSalt: 'abc' } },
    ['institutionParams.passwordHashSalt'],
  ],
  [{ buildParams: { ...complete.buildParams, customisation: 7 } }, ['buildParams.customisation']],
])('names the required settings that %o lacks', (changes, missing) => {
  expect(missingSettings({ ...complete, ...(changes as AppConfig) })).toEqual(missing);
});
