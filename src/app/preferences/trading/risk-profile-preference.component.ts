/*
 * Shows the customer's risk class and opens the questionnaire that determines it.
 */
import { Component, computed, inject } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** How much risk suits the customer, and the way to the questions that find it out. */
@Component({
  selector: 'app-risk-profile-preference',
  imports: [PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.RISK_ASMNT_QUES">
      <p>{{ riskClass() ?? texts.RISK_CLASS_OPEN }}</p>
      <button itemAction type="button" class="btn btn--primary" (click)="askQuestions()">
        {{ texts.ANSWER_RISK_QUESTIONS }}
      </button>
    </app-preference-item>
  `,
})
export class RiskProfilePreferenceComponent extends PreferenceItemBase {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly riskClass = computed(() => {
    const { corvaneStoreRiskCategory } = this.userEntity;
    // The category forms part of the text key, so each value needs a matching RISK_ entry in the
    // texts. Without a category the result is undefined, and the template falls back to
    // RISK_CLASS_OPEN.
    return corvaneStoreRiskCategory ? this.texts[`RISK_${corvaneStoreRiskCategory}`] : undefined;
  });

  protected askQuestions(): void {
    // The title is handed over as a text key and not as translated text. It is the key that the
    // heading of this item uses too.
    this.dialogRenderService.open('riskQuestionnaire', { mainTitle: 'RISK_ASMNT_QUES' }, 'message', { isForm: true });
  }
}
