/*
 * Loads the question paper for the customer's language, hands it to the questionnaire and sends
 * the finished answers to the brokerage. The template has three branches in order of rank: a
 * result text hides the questions, and a loaded paper hides the display for loading and failure.
 * The result is computed from one signal that an accepted answer alone fills, so a refusal changes
 * nothing on screen here.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TradeRecord } from '@protocol/trade/data';
import { settledChange } from '@app/stores/trading/submission/change';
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
    @if (result(); as text) {
      <div class="dialog__body" role="status">
        <h3 tabindex="-1">{{ text }}</h3>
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

  protected readonly questionPaperConfig = resource({
    // The language becomes part of the file name, so it is put in lower case first: "EN" asks for
    // store-questionnaire-en.json.
    params: () => this.localizationService.getShortCodeValidatingIgnoreState().toLowerCase(),
    loader: ({ params: language }) =>
      this.questionnaireService.getQuestionList(`shared-remote-resources/store-questionnaire-${language}.json`),
  });
  /**
   * Shown just while there is no paper to show; without an error the paper counts as still on its
   * way.
   */
  protected readonly state = computed((): DataState => (this.questionPaperConfig.error() ? 'failed' : 'awaited'));
  /** What the brokerage has said to the answers: it may not name the class, and the known one is the former one. */
  private readonly saved = signal<TradeRecord | undefined>(undefined);
  protected readonly result = computed(() => {
    const saved = this.saved();
    if (!saved) return undefined;
    const riskClass = Number(saved['corvaneStoreRiskCategory']);
    // Written as a negation so that NaN ends up here too: a class that is absent, zero or not a
    // number gives the text without a class, while 4 goes on to look up RISK_4 and fill both
    // marks.
    if (!(riskClass > 0)) return this.texts.RISK_ANSWERS_SAVED;
    const name = this.texts[`RISK_${riskClass}`] ?? '';
    return this.texts.RISK_CLASS_SAVED.replace('|NUMBER|', String(riskClass)).replace('|NAME|', name);
  });

  constructor() {
    super();
    // The button that was just pressed disappears with the questions, so the focus needs a new
    // place; the tabindex of -1 lets the heading take it from code.
    keepFocus(this.result, 'h3');
  }

  /** Refused, the questions stay as they are answered; the customer reads why. */
  protected async onFinishRiskAssessment(items: readonly QuestionPaperItem[]): Promise<void> {
    // Waits twice, first for the request to be made and then for its outcome; no outcome at all is
    // treated like a refusal and leaves the signal empty.
    const settled = await settledChange(await this.questionnaireService.saveRiskAssessment(items));
    if (settled?.kind === 'accepted') this.saved.set(settled.data);
  }

  protected close(): void {
    this.closeComponent();
  }
}
