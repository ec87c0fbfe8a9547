/** Such as "Earnings (KWD in millions)": the currency is that of the statements, and unknown until there are some. */
export function figuresTitle(name: string, scale: string, currency = ''): string {
  return `${name} (${`${currency} ${scale}`.trimStart()})`;
}
