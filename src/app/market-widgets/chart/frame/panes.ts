/** The pane of the candles, as the library names it. */
export const PRICE_PANE = 'candle_pane';

/** In less height, in pixels, words would hide the candles. */
export const LOW_CANDLES = 220;
