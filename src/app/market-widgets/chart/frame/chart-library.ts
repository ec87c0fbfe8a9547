import { dispose, init, registerLocale } from 'klinecharts';

// Loaded with the first large chart.
export { dispose, init, registerLocale };
