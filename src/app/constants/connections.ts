export enum ConnectionStatus {
  Disconnected = -1,
  Connecting = 0,
  Connected = 1,
  Initiate = 2,
}

/** Ways on which a request may reach the trade back end. */
export enum TradeBackends {
  /** The trade socket. */
  TRS = 0,
  Registration = 1,
  TradeMasterData = 2,
  RestAPIPost = 3,
  RestAPIGet = 4,
  CommonRestAPI = 5,
  unsolicitedTRS = 6,
}
