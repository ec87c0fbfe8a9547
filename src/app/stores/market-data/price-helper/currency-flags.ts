/** Currencies whose first letters name no country, by the flag that stands for them. */
const flags: Readonly<Record<string, string | undefined>> = {
  ANG: 'cw',
  XAF: 'cm',
  XCD: 'ag',
  XOF: 'sn',
  XPF: 'pf',
};

/** The flag of a currency that has an image of its own. */
export function currencyFlag(currency: string): string | undefined {
  return flags[currency];
}

/** Currency codes begin with their country. */
export function currencyCountry(currency: string): string {
  return currency.slice(0, 2);
}
