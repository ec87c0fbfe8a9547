/*
 * Opens the store with a heading and a short text. Markup that the institution has configured for
 * the active language comes first; where there is none, a sentence is put together from the kinds
 * of investment that the store menu reports.
 */
import { Component, computed, inject } from '@angular/core';
import { isObject } from '@protocol/json';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { InvestmentKind } from '@app/constants/investment-store';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';

const { ETF, FIXED_INCOME, FUNDS, STRATEGY } = InvestmentKind;
/**
 * The sentence names the kinds in this order, whatever the order in the store menu.
 */
const kindTexts = [
  [ETF, 'STORE_KIND_ETF'],
  [FUNDS, 'STORE_KIND_FUNDS'],
  [STRATEGY, 'STORE_KIND_STRATEGY'],
  [FIXED_INCOME, 'STORE_KIND_FIXED_INCOME'],
] as const;

/** With these words the store begins: those of the institution, else what it sells. */
@Component({
  selector: 'app-store-overview-landing',
  template: `
    <h2 class="font-xx-large">{{ texts.STORE_LANDING_HEADING }}</h2>
    @if (textHTMLContent(); as markup) {
      <div [innerHTML]="markup"></div>
    } @else {
      <p>{{ offer() }}</p>
    }
  `,
  styles: `
    h2 {
      margin: 0 0 var(--sp-1);
      font-weight: var(--fw-strong);
    }
    p,
    div {
      max-width: 60ch;
      margin: 0;
      color: var(--text-2);
      font-size: var(--fs-control);
    }
  `,
})
export class StoreOverviewLandingComponent {
  private readonly instConfigService = inject(InstConfigService);
  private readonly localizationService = inject(LocalizationService);
  private readonly storeMenu = inject(StoreMenu);
  protected readonly texts = injectTexts();

  protected readonly textHTMLContent = computed(() => {
    const markup = this.instConfigService.getInstConfigurations(InstConfigKey.StoreLandingText);
    // The setting is expected to be an object with a text for each language code. Any other form,
    // or no text for the active language, ends in an empty string, and the template then shows the
    // offer.
    const own = isObject(markup) ? markup[this.localizationService.activeLanguageCode] : undefined;
    return typeof own === 'string' ? own : '';
  });
  protected readonly offer = computed(() => {
    const sold = kindTexts.filter(([kind]) => this.storeMenu.kinds().has(kind)).map(([, text]) => this.texts[text]);
    // The list is joined by the rules of the language; in English three kinds read "A, B, and C".
    const list = new Intl.ListFormat(this.localizationService.activeLanguageCode.toLowerCase()).format(sold);
    // With no kind to name the text is left empty, so that no sentence with a gap appears.
    return sold.length ? this.texts.STORE_LANDING_TEXT.replace('|KINDS|', list) : '';
  });
}
