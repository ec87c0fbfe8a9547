import { SymbolPair } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';

const SYMBOL_FORM = /^[\w.\-/\\^&$]{1,32}$/;

/**
 * Anybody can write a link: one that names no symbol of the user's markets must not bring its words onto the page.
 * Where he trades without a feed counts too, or a phone's ticket would open on another symbol.
 */
export function isAddressSymbol([exchangeCode, symbolCode]: SymbolPair): boolean {
  const { exchangeList, tradableExchangeList } = UserState.getInstance();
  return [...exchangeList, ...tradableExchangeList].includes(exchangeCode) && SYMBOL_FORM.test(symbolCode);
}
