/** The order books of the US exchanges together, which are subscribed and signed for like one exchange. */
export const TOTAL_VIEW = 'TOTAL_VIEW';

export const totalViewEnabledExgList: readonly string[] = ['NSDQ', 'NYSE', 'AMEX'];

export function isTotalViewEnabledExg(exchangeCode: string): boolean {
  return totalViewEnabledExgList.includes(exchangeCode);
}
