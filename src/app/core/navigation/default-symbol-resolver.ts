import { Injectable } from '@angular/core';
import { ActivatedRouteSnapshot } from '@angular/router';
import { UserState } from '@auth/user-state';
import { isAddressSymbol } from './address-symbol';

/** Lets an address choose the symbol that the screens of its route open on: "?SYM=1010&EXG=GLF". */
@Injectable({ providedIn: 'root' })
export class DefaultSymbolResolver {
  /** The route opens in any case. */
  resolve({ queryParamMap }: Pick<ActivatedRouteSnapshot, 'queryParamMap'>): true {
    const symbolCode = queryParamMap.get('SYM') ?? '';
    const exchangeCode = queryParamMap.get('EXG') ?? '';
    if (isAddressSymbol([exchangeCode, symbolCode]))
      UserState.getInstance().defaultSymbol = { exchangeCode, symbolCode };
    return true;
  }
}
