import { Component, computed, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { settledChange } from '@app/stores/trading/submission/change';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { QuestionPaperItem } from './question-paper';
import { QuestionnaireComponent } from './questionnaire.component';
import { QuestionnaireService } from './questionnaire.service';

/** The questions that show how much risk suits the customer, and at their end the class that the brokerage has found. */
@Component({
  selector: 'app-risk-questionnaire-popup',
  imports: [DataStateComponent, MatButton, QuestionnaireComponent],
  template: `
    @if (savedClass(); as riskClass) {
      <div class="dialog__body" role="status">
        <h3 tabindex="-1">{{ riskClass }}</h3>
        <p class="hint">{{ texts.RISK_CLASS_MEANING }}</p>
      </div>
      <div class="dialog__actions">
        <button matButton="filled" type="button" cdkFocusInitial (click)="close()">{{ texts.CLOSE }}</button>
      </div>
    } @else if (questionPaperConfig.hasValue()) {
      <app-questionnaire
        [questionPaperConfig]="questionPaperConfig.value()"
        [isSaving]="questionnaireService.isSaving()"
        (finishRiskAssessment)="onFinishRiskAssessment($event)"
      />
    } @else {
      <div class="dialog__body"><app-data-state [state]="state()" (retry)="questionPaperConfig.reload()" /></div>
    }
  `,
  styles: `
    h3 {
      margin-bottom: var(--sp-2);
      font-size: var(--fs-title);
    }
  `,
  host: { class: 'store-quest-popup-main-body' },
})
export class RiskQuestionnairePopupComponent extends BaseWidgetComponent {
  protected readonly questionnaireService = inject(QuestionnaireService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly questionPaperConfig = resource({
    params: () => this.localizationService.getShortCodeValidatingIgnoreState().toLowerCase(),
    loader: ({ params: language }) =>
      this.questionnaireService.getQuestionList(`shared-remote-resources/store-questionnaire-${language}.json`),
  });
  protected readonly state = computed((): DataState => (this.questionPaperConfig.error() ? 'failed' : 'awaited'));
  private readonly isSaved = signal(false);
  protected readonly savedClass = computed(() => {
    const { corvaneStoreRiskCategory } = this.userEntity;
    if (!this.isSaved() || !corvaneStoreRiskCategory) return undefined;
    const name = this.texts[`RISK_${corvaneStoreRiskCategory}`] ?? '';
    return this.texts.RISK_CLASS_SAVED.replace('|NUMBER|', String(corvaneStoreRiskCategory)).replace('|NAME|', name);
  });

  constructor() {
    super();
    keepFocus(this.savedClass, 'h3');
  }

  /** Refused, the questions stay as they are answered; the customer reads why. */
  protected async onFinishRiskAssessment(items: readonly QuestionPaperItem[]): Promise<void> {
    const settled = await settledChange(await this.questionnaireService.saveRiskAssessment(items));
    if (settled?.kind === 'accepted') this.isSaved.set(true);
  }

  protected close(): void {
    this.closeComponent();
  }
}
