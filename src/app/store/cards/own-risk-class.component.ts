import { Component, computed, inject } from '@angular/core';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** How much risk suits the customer, or that he hasn't found out yet; both lead to the questions. */
@Component({
  selector: 'app-own-risk-class',
  template: `
    @if (ownClass(); as riskClass) {
      <span>
        {{ texts.YOUR_RISK_CLASS }}: <b>{{ riskClass }} – {{ texts['RISK_' + riskClass] }}</b>
      </span>
    } @else {
      <span>{{ texts.RISK_CLASS_OPEN }}</span>
    }
    @if (hasQuestions) {
      <button type="button" class="btn" [class]="ownClass() ? 'btn--quiet' : 'btn--primary'" (click)="askQuestions()">
        {{ ownClass() ? texts.ANSWER_AGAIN : texts.ANSWER_RISK_QUESTIONS }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--sp-2) var(--sp-3);
      align-items: center;
      font-size: var(--fs-control);
    }
  `,
})
export class OwnRiskClassComponent {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly texts = injectTexts();
  protected readonly hasQuestions = !inject(InstConfigService).isOn(InstConfigKey.DisableQuestionnaire);
  protected readonly ownClass = computed(() => this.userEntity.corvaneStoreRiskCategory);

  protected askQuestions(): void {
    this.dialogRenderService.open('riskQuestionnaire', { mainTitle: 'RISK_ASMNT_QUES' }, 'message', { isForm: true });
  }
}
