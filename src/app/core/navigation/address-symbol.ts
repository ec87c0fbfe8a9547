import { SymbolPair } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';

const SYMBOL_FORM = /^[\w.\-/\\^&$]{1,32}$/;

/** Anybody can write a link: one that names no symbol of the user's markets must not bring its words onto the page. */
export function isAddressSymbol([exchangeCode, symbolCode]: SymbolPair): boolean {
  return UserState.getInstance().exchangeList.includes(exchangeCode) && SYMBOL_FORM.test(symbolCode);
}
