import { Component, computed, input } from '@angular/core';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';

/** The class of risk as the one of five steps that is lit, with its word: `<app-risk-steps [riskClass]="3" />`. */
@Component({
  selector: 'app-risk-steps',
  template: `
    @for (step of steps; track step) {
      <i [class]="step === level() ? 'is-on store-watchlist-risk-number-' + step : ''">{{ step }}</i>
    }
    <span class="cut">{{ word() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 3px;
    }
    i {
      flex: none;
      width: 18px;
      border-radius: var(--r-1);
      font-size: var(--fs-small);
      font-style: normal;
      line-height: 16px;
      text-align: center;
    }
    i:not(.is-on) {
      background: var(--surface-2);
      color: var(--text-3);
    }
    .is-on {
      font-weight: var(--fw-figure);
    }
    .cut {
      margin-inline-start: var(--sp-1);
      color: var(--text-2);
    }
  `,
  host: { role: 'img', '[attr.aria-label]': 'label()' },
})
export class RiskStepsComponent {
  readonly riskClass = input.required<number | string | undefined>();

  private readonly texts = injectTexts();
  protected readonly steps = [1, 2, 3, 4, 5] as const;
  protected readonly level = computed(() => this.steps.find(step => step === Number(this.riskClass())));
  protected readonly word = computed(() => {
    const level = this.level();
    return level ? this.texts[`RISK_${level}`] : NO_NUMBER;
  });
  protected readonly label = computed(() => `${this.texts.RISK_CLASS} ${this.level() ?? ''}: ${this.word()}`);
}
