import { Injectable, inject } from '@angular/core';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { UserState } from '@auth/user-state';

/** The list that every customer starts with. */
const FIRST_LIST = '12345678';

/** Gives the first list the symbols that the institution suggests, whenever it is empty. */
@Injectable({ providedIn: 'root' })
export class SuggestedSymbols {
  private readonly preferenceService = inject(PreferenceService);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly userState = UserState.getInstance();

  /** False when nothing was to do, or nothing is known to do it with. */
  fill(listId: string): boolean {
    // before the server's copy has come nobody knows whether the list is empty
    if (listId !== FIRST_LIST || !this.preferenceService.isInitialPrefSet) return false;
    const [first] = this.sharedWatchlists.lists();
    if (first?.id !== FIRST_LIST || !this.sharedWatchlists.isEmpty(FIRST_LIST)) return false;
    const keys = this.userState.preDefinedWatchListSymbols.split(',').map(key => key.trim());
    const usable = keys.filter(key => this.userState.exchangeList.includes(readSymbolKey(key)?.[0] ?? ''));
    return usable.length > 0 && this.sharedWatchlists.setSymbols(FIRST_LIST, usable);
  }
}
