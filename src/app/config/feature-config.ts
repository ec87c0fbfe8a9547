/** Features that single customisations do without. */
export enum FeatureConfig {
  NewPasswordPolicy = 'newPasswordPolicy',
  NewHashingPassword = 'newHashingPassword',
  StampDutyFee = 'stampDutyFee',
  NewsCountryFilter = 'newsCountryFilter',
  CryptoTab = 'cryptoTab',
  CommoditiesTab = 'commoditiesTab',
  TradeSessions = 'tradeSessions',
  ReplaceFAQBondPage = 'replaceFAQBondPage',
}

/** The institutions that do without a feature, by the last part of their customisation code. */
const institutionsWithout: Readonly<Record<FeatureConfig, readonly string[]>> = {
  [FeatureConfig.NewPasswordPolicy]: [],
  [FeatureConfig.NewHashingPassword]: [],
  [FeatureConfig.StampDutyFee]: [],
  [FeatureConfig.NewsCountryFilter]: [],
  [FeatureConfig.CryptoTab]: [],
  [FeatureConfig.CommoditiesTab]: [],
  [FeatureConfig.TradeSessions]: [],
  [FeatureConfig.ReplaceFAQBondPage]: [],
};

export function isFeatureDisabled(feature: FeatureConfig, customisation: string): boolean {
  return institutionsWithout[feature].includes(customisation.split('.').at(-1)?.toUpperCase() ?? '');
}
