import { NgModule } from '@angular/core';
import { QuestionContentDisplayComponent } from './question-content-display.component';
import { QuestionMessageDisplayComponent } from './question-message-display.component';
import { QuestionnaireComponent } from './questionnaire.component';
import { RiskQuestionnairePopupComponent } from './risk-questionnaire-popup.component';

const screens = [
  QuestionContentDisplayComponent,
  QuestionMessageDisplayComponent,
  QuestionnaireComponent,
  RiskQuestionnairePopupComponent,
];

/** The questions about risk, for who wants all of them. Views load the window by itself. */
@NgModule({ imports: screens, exports: screens })
export class QuestionnaireModule {}
