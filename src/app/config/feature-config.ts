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

/** By feature, the institution codes (last part of the customisation) that have it turned off. */
export const disabledFeatures: Readonly<Partial<Record<FeatureConfig, readonly string[]>>> = {};
