/** Translation keys that end in a code; the last three are whole keys. */
export enum LocalizationKeyPrefix {
  OrderStatus = 'ORDER_STS_',
  OrderSide = 'ORD_SIDE_',
  OrderSideOption = 'ORD_SIDE_OPT_',
  OrderType = 'ORDER_TYPE_',
  TifType = 'TIF_TYPE_',
  TradeRequestStatus = 'TRADE_REQ_STS_',
  FeedLevel = 'FEED_LEVEL_',
  InquiryMessageType = 'INQUIRY_MESSAGE_TYPE_',
  InquiryResponseType = 'INQUIRY_RESPONSE_TYPE_',
  InvestmentRequestType = 'INV_REQ_TYPE_',
  SymbolFlagType = 'SYMBOL_FLAG_',
  CorporateActionTypes = 'CA_TYPES_',
  Channel = 'CHANNEL_',
  Buy = 'BUY',
  BuyToCover = 'ORD_SIDE_54',
  BuyToClose = 'OPT_ORD_SIDE_6',
}
