export interface SampleStock {
  readonly symbol: string;
  readonly en: string;
  readonly ar: string;
  readonly last: number;
  readonly change: number;
  readonly volume: number;
  readonly sector: string;
}

const stock = (
  symbol: string,
  en: string,
  ar: string,
  last: number,
  change: number,
  volume: number,
  sector: string,
): SampleStock => ({ symbol, en, ar, last, change, volume, sector });

export const SAMPLE_STOCKS: readonly SampleStock[] = [
  stock('AVRB', 'Averra Bank', 'بنك أفيرا', 42.35, 0.45, 4812330, 'Financials'),
  stock('TLMR', 'Talmora Energy', 'تلمورا للطاقة', 118.6, -1.4, 2260418, 'Energy'),
  stock('SNDC', 'Sendal Cement', 'إسمنت سندال', 27.14, 0.06, 611290, 'Materials'),
  stock('DVRS', 'Dovra Steel', 'دوفرا للحديد', 19.76, -0.52, 7215604, 'Materials'),
  stock('KLMR', 'Kelmar Retail', 'كلمار للتجزئة', 51.05, 0, 452087, 'Retail'),
];
