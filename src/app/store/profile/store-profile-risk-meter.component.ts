/*
 * Shows a picture of the product's risk class together with the customer's own class. Both the
 * picture's address and its alternative text come from the same risk value of the live profile.
 * The picture is left out while that value is missing; the customer's class is drawn by a separate
 * component and doesn't depend on it.
 */
import { Component, computed, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { OwnRiskClassComponent } from '../cards/own-risk-class.component';

/** How risky a product is, beside how much risk suits the customer. */
@Component({
  selector: 'app-store-profile-risk-meter',
  imports: [ExplainedNameComponent, OwnRiskClassComponent],
  template: `
    <h2><app-explained-name [name]="texts.RISK_CLASS" [explanation]="texts.RISK_CLASS_TOOLTIP" /></h2>
    @if (image(); as address) {
      <img [src]="address" [alt]="word()" />
    }
    <app-own-risk-class />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--sp-2);
      text-align: center;
    }
    h2 {
      margin: 0;
      font-size: var(--fs-title);
      font-weight: var(--fw-strong);
    }
    img {
      width: 100%;
      max-width: 260px;
    }
    app-own-risk-class {
      justify-content: center;
    }
  `,
})
export class StoreProfileRiskMeterComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  private readonly localizationService = inject(LocalizationService);
  private readonly themeService = inject(ThemeService);
  protected readonly texts = injectTexts();

  protected readonly image = computed(() => {
    const { risk } = this.storeObj().live();
    const [theme, language] = [this.themeService.getBaseTheme(), this.localizationService.activeLanguageCode];
    // The file is picked by theme, language and risk, so each combination in use needs its own
    // picture. A risk of 3 ends the name in "-3.svg". A missing risk, or 0, gives a falsy result,
    // and the template then draws no image.
    return risk && `assets/images/risk-categories/risk-chart-${theme}-${language}-${risk}.svg`;
  });
  /**
   * Looks the word up by a composed key: risk 3 reads RISK_3, a missing risk reads RISK_0. A key
   * without a text gives an empty string.
   */
  protected readonly word = computed(() => this.texts[`RISK_${this.storeObj().live().risk ?? 0}`] ?? '');
}
