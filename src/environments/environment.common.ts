import { Environment } from './environment.model';

/** Constants that every build shares. */
export const commonEnvironment: Environment = {
  production: false,
  connectingEnv: 'DEV',
  appVersion: '1.0.0',
  enableRouteTracing: false,
  enableKVRSave: false,
  overrideSideNavLogo: false,
  devConfig: {
    menaExchanges: [{ value: 'GLF', viewValue: 'Gulf Exchange' }],
    features: { alerts: true },
    decimals: { order: { fractional: 4, spotFractional: 4, crypto: 8, cfd: 2, fund: 4 } },
  },
};
