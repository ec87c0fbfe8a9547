/** States of a market, as field 8 of the price protocol carries them. */
export enum MarketStatus {
  Default = 0,
  PreOpen = 1,
  Open = 2,
  Close = 3,
  OverNight = 4,
  PreClose = 5,
}
