import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { LoginCardComponent } from '../login/login-card.component';

export interface SecurityQuestion {
  readonly secQuestionID: string;
  readonly secQuestion: string;
}

/** The questions by which a user shows who he is. Whoever leads here hands them over as route data. */
@Component({
  selector: 'app-security-question',
  imports: [FIELD, LoginCardComponent],
  templateUrl: './security-question.component.html',
})
export class SecurityQuestionComponent extends BaseWidgetComponent {
  questions: readonly SecurityQuestion[] = [];

  /** In the order of the questions. */
  protected readonly answerArray = signal<readonly string[]>([]);

  private readonly router = inject(Router);

  protected answer(place: number, text: string): void {
    this.answerArray.update(answers =>
      this.questions.map((_, index) => (index === place ? text : (answers[index] ?? ''))),
    );
  }

  protected onClickBack(): void {
    void this.router.navigate(['login']);
  }
}
