import { Component, computed, inject, input } from '@angular/core';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';

/** How risky a product is, beside how much risk suits the customer. */
@Component({
  selector: 'app-store-profile-risk-meter',
  imports: [ExplainedNameComponent],
  template: `
    <h2><app-explained-name [name]="texts.RISK_CLASS" [explanation]="texts.RISK_CLASS_TOOLTIP" /></h2>
    @if (image(); as address) {
      <img [src]="address" [alt]="nameOf(storeObj().live().risk)" />
    }
    <p>
      @if (ownClass(); as own) {
        {{ texts.YOUR_RISK_CLASS }}: <b>{{ nameOf(own) }}</b>
      } @else {
        {{ texts.RISK_CLASS_OPEN }}
      }
    </p>
    @if (hasQuestions) {
      <button type="button" class="btn" (click)="askQuestions()">{{ texts.ANSWER_RISK_QUESTIONS }}</button>
    }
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
    p {
      margin: 0;
    }
  `,
})
export class StoreProfileRiskMeterComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly localizationService = inject(LocalizationService);
  private readonly themeService = inject(ThemeService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly texts = injectTexts();

  protected readonly hasQuestions = !inject(InstConfigService).isOn(InstConfigKey.DisableQuestionnaire);
  protected readonly ownClass = computed(() => this.userEntity.corvaneStoreRiskCategory);
  protected readonly image = computed(() => {
    const { risk } = this.storeObj().live();
    const [theme, language] = [this.themeService.getBaseTheme(), this.localizationService.activeLanguageCode];
    return risk && `assets/images/risk-categories/risk-chart-${theme}-${language}-${risk}.svg`;
  });

  protected nameOf(riskClass = 0): string {
    return `${riskClass} (${this.texts[`RISK_${riskClass}`] ?? ''})`;
  }

  protected askQuestions(): void {
    this.dialogRenderService.open('riskQuestionnaire', { mainTitle: 'RISK_ASMNT_QUES', isForm: true });
  }
}
