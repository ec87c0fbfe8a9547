import { Dir } from '@angular/cdk/bidi';
import { Component, ElementRef, Injector, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatDialogTitle } from '@angular/material/dialog';
import { TOTAL_VIEW } from '@app/config/total-view';
import { LocalizationService } from '@app/core/localization/localization.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CLOCK } from '@app/core/platform/browser';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { leadToWrongField } from '@app/widget-framework/shared-controls/first-wrong-field';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { AgreementField, TICKED } from './agreement-answers';
import { ExchangeAgreementFormBase } from './exchange-agreement-form-base';

/** More answers than these stand in a list. */
const FEW = 2;

/**
 * The frame of an agreement: its text, what it asks, and the two ways out. What it tells is English for everybody, but not
 * what is wrong with an answer.
 */
@Component({
  selector: 'app-agreement-frame',
  imports: [ChoiceFieldComponent, Dir, FIELD, MatButton, MatCheckbox, MatDialogTitle, SelectFieldComponent],
  templateUrl: './agreement-frame.component.html',
  styleUrl: './agreement-frame.component.scss',
})
export class AgreementFrameComponent {
  readonly form = input.required<ExchangeAgreementFormBase>();
  /** English, like all of the agreement. */
  readonly name = input.required<string>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  protected readonly localization = inject(LocalizationService);
  protected readonly texts = injectTexts();
  /** Of the customer, in the form of the protocol. */
  protected readonly today = new Date(inject(CLOCK).now()).toLocaleDateString('sv');
  protected readonly ticked = TICKED;
  protected readonly few = FEW;
  protected readonly exchanges = computed(() => {
    const names = this.form().exgList();
    return names.map(name => (name === TOTAL_VIEW ? this.texts.TOTAL_VIEW : name)).join(', ');
  });

  protected problemOf(field: AgreementField): string | undefined {
    const problem = this.form().showsProblems() && this.form().agreementForm.problemOf(field);
    return problem ? this.texts[problem] : undefined;
  }

  protected agree(): void {
    if (!this.form().onAgreeExchangeSubscription()) leadToWrongField(() => this.element, this.injector);
  }
}
