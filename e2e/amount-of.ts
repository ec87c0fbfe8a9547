/** The number in a text of the screen, whatever stands around it. */
export function amountOf(text: string): number {
  return Number(text.replace('−', '-').replace(/[^\d.-]/g, ''));
}
