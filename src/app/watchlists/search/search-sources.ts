/*
 * Turns market codes into options with a name and a flag, sorted by name, and puts a joint entry
 * in front where there is a choice.
 */
import { inject } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CountryCodePipe, DisplayExchangeCodePipe } from '@app/stores/formatting/symbol-pipes';
import { FilterOption } from '../rows/market-filters';

/** Makes the choice of markets, with all of them first. To be called where both pipes are provided. */
export function injectSources(): (markets: readonly string[]) => readonly FilterOption[] {
  const countryCode = inject(CountryCodePipe);
  const displayCode = inject(DisplayExchangeCodePipe);
  const texts = injectTexts();
  return markets => {
    // The sort works on the new array that map returns, so the caller's list keeps its order.
    const options = markets
      .map(id => ({ id, name: displayCode.transform(id), flag: countryCode.transform({ exchangeCode: id }) }))
      .sort((one, other) => one.name.localeCompare(other.name));
    // With one market or none, an entry for all would add nothing.
    if (options.length < 2) return options;
    const all = texts.APP_SEARCH_ALL_SOURCES;
    // The joint id is the codes with commas between them, 'A,B' for A and B; AppSearchComponent
    // splits it again.
    return [{ id: markets.join(), name: all, flag: countryCode.transform({ exchangeCode: all }) }, ...options];
  };
}
