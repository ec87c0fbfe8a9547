/** Paths below the REST address of the trade back end. */
export enum TradeRestEndpoints {
  USER_LOGIN = 'user-login',
  REFRESH_TOKEN = 'refresh-auth-token',
  USER_DETAILS_INFO = 'user-detail-info',
  USER_PRICE_INFO = 'user-price-info',
  USER_CONFIG_INFO = 'user-config-info',
  PRICE_TOKEN = 'user-price-token',
  INQUIRY_COMMON = 'inquiry-common',
  TRADE_MASTER_DATA = 'trade-master',
  USER_PORTFOLIOS = 'user-portfolios',
  OTP_VALIDATION = 'validate-otp',
  REMOVE_DEVICE = 'remove-trusted-device-validate-otp',
}
