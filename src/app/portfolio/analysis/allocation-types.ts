import { Signal, computed, inject } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AllocationType } from '@app/stores/trading/portfolio/allocation';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';

/** So many parts have a name of their own; what is left over counts as one more. */
export const KEPT_PARTS = 7;

/** The kinds of groups that tell something of what is held. To be called in a field initialiser. */
export function allocationTypes(): Signal<readonly SelectOption<AllocationType>[]> {
  const portfolioDataStore = inject(PortfolioDataStore);
  const texts = injectTexts();
  return computed(() =>
    portfolioDataStore.allocationSelectionList.map(({ tag, type }) => ({ value: type, viewValue: texts[tag] })),
  );
}
