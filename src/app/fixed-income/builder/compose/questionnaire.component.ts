/*
 * Puts the questions about risk on the page and shows the class that goes with a slider position.
 * It keeps no answers itself: the parent hands in a RiskChoice, which holds them.
 */
import { Component, input } from '@angular/core';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { MatSlider, MatSliderThumb } from '@angular/material/slider';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { RiskChoice } from './risk-choice';

/** Questions that find how much risk suits the customer, and a slider with which he decides. */
@Component({
  selector: 'app-portfolio-builder-questionnaire',
  imports: [DataStateComponent, MatRadioButton, MatRadioGroup, MatSlider, MatSliderThumb],
  templateUrl: './questionnaire.component.html',
  styleUrl: './questionnaire.component.scss',
})
export class PortfolioBuilderQuestionnaireComponent {
  readonly risk = input.required<RiskChoice>();

  protected readonly texts = injectTexts();
  /**
   * Falls back to an empty text when no class stands at the index, as before the list of classes
   * has loaded.
   */
  protected readonly className = (index: number) => this.risk().riskClasses()[index]?.riskClass ?? '';
}
