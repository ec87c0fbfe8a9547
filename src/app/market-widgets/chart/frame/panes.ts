/** The pane of the candles, as the library names it. */
export const PRICE_PANE = 'candle_pane';
