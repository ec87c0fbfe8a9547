/*
 * Registers the app's own studies, overlays and axis with klinecharts, then hands on init and
 * dispose. Whoever takes init from here can be sure that those names are known before a chart is
 * made.
 */
import { dispose, init, registerIndicator, registerOverlay, registerYAxis } from 'klinecharts';
import { bandLines } from './band-layer';
import { chaikinVolatility } from './chaikin-volatility';
import { comparisonLine } from './comparison';
import { timescaleMark } from './mark-layer';
import { indexedScale } from './scales';
import { signalMark } from './strategy-layer';

// Loaded with the first large chart, with what the library lacks.
registerIndicator(chaikinVolatility);
registerIndicator(comparisonLine);
registerOverlay(bandLines);
registerOverlay(signalMark);
registerOverlay(timescaleMark);
registerYAxis(indexedScale);

export { dispose, init };
