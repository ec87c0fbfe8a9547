/** The market of the US indices, in which nothing is traded. The header shows cards for it, not a price. */
export const PANEL_EXCHANGE = 'US';
