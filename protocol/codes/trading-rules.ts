/** Keys of the trading rules that an exchange publishes; "*" as exchange holds for all. */
export enum TradingRuleTypes {
  /** Allowed time in force codes, joined by commas. */
  Tif = '1',
  /** Allowed sides, joined by commas. */
  OrderSide = '2',
  /** Allowed order types, joined by commas. */
  OrderType = '3',
  DisclosureBenchmark = 'DISCLOSURE_BENCHMARK',
  ValDisclosureQty = 'VAL_DISCLOSURE_QTY',
  Amend = 'AMEND',
  Cancel = 'CANCEL',
  MiniOrderTypes = 'MINI_ORDER_TYPES',
  DefOrderType = 'DEF_ORDER_TYPE',
  DefTif = 'DEF_TIF',
  /** A function text of the order type. */
  DefTifEx = 'DEF_TIF_EX',
  OrderTypeTif = 'ORDER_TYPE_TIF',
  AmendOrderTypes = 'AMEND_ORDER_TYPES',
  AmendTif = 'AMEND_TIF',
  AmendFields = 'AMEND_FIELDS',
  AmendPriceDisableOrderTypes = 'AMEND_PRICE_DISABLE_ORDER_TYPES',
  DwCancel = 'DW_CANCEL',
  AonDisabled = 'AON_DISABLED',
  AonEnabled = 'AON_ENABLED',
  TradingSessionDetails = 'PRE_POST_SESSION_TRADING',
  MinMax = 'NEW_ORDER_MIN_MAX',
  MinMaxDissabled = 'MIN_MAX_DISABLED',
  TradingMatrixEnabled = 'TRADING_MATRIX_ENABLED',
  ExchangeWatchlistTooltips = 'EXG_WATCHLIST_TOOLTIPS',
  RemoveAllOrNone = 'REMOVE_AON',
  RemoveDayOrder = 'REMOVE_DAY_ORD',
  NewOrderDisclosedEnable = 'NEW_ORDER_DISCLOSED_ENABLE',
  OvernightTradingSessionEnable = 'enableOvernightSession',
  EnableKVRManagedGTCGTD = 'enableKVRManagedGTCGTD',
  AllowedTradingSessions = 'allowedTradingSessions',
}
