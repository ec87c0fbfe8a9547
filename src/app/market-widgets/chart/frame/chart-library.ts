import { dispose, init, registerIndicator, registerLocale, registerYAxis } from 'klinecharts';
import { chaikinVolatility } from './chaikin-volatility';
import { indexedScale } from './scales';

// Loaded with the first large chart, with what the library lacks.
registerIndicator(chaikinVolatility);
registerYAxis(indexedScale);

export { dispose, init, registerLocale };
