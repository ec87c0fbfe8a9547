/*
 * Shows one agreement form at a time inside a dialog and gathers what is signed in them. The
 * dialog data bring the planned steps; an index selects the current one, and the template picks
 * the form component by the kind of step. Each form reports once it is signed or declined, and
 * that report either moves the index on or closes the dialog with the collected result.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { AgreementStep } from './agreement-steps';
import { AgreementResult } from './exchange-agreement-form-base';
import { LevelTwoAgreementComponent } from './level-two-agreement.component';
import { NyseAmexAgreementComponent } from './nyse-amex-agreement.component';
import { SectionAgreementComponent } from './section-agreement.component';
import { TotalViewAgreementComponent } from './total-view-agreement.component';

/** Leads through agreements, one after the other, and ends with the last one or the first that the customer declines. */
@Component({
  selector: 'app-exchange-agreement-container',
  imports: [
    LevelTwoAgreementComponent,
    NyseAmexAgreementComponent,
    SectionAgreementComponent,
    TotalViewAgreementComponent,
  ],
  template: `
    @for (step of shown(); track step) {
      @let exgList = step.exgList;
      @let feedLevel = step.feedLevel;
      @switch (step.form) {
        @case ('section') {
          <app-nasdaq-exchange-subscriptions-agreement
            [exgList]="exgList"
            [feedLevel]="feedLevel"
            (eventEmitter)="onAgreementEventCalled($event)"
          />
        }
        @case ('nyseAmex') {
          <app-nyse-amex-exchange-subscriptions-agreement
            [exgList]="exgList"
            [feedLevel]="feedLevel"
            (eventEmitter)="onAgreementEventCalled($event)"
          />
        }
        @case ('totalView') {
          <app-total-view-agreement
            [exgList]="exgList"
            [feedLevel]="feedLevel"
            (eventEmitter)="onAgreementEventCalled($event)"
          />
        }
        @case ('levelTwo') {
          <app-level-two-exchange-subscriptions-agreement
            [exgList]="exgList"
            [feedLevel]="feedLevel"
            (eventEmitter)="onAgreementEventCalled($event)"
          />
        }
      }
    }
  `,
  styles: `
    :host,
    :host > * {
      display: flex;
      flex-direction: column;
      height: 100%;
      min-height: 0;
    }
  `,
})
export class ExchangeAgreementContainerComponent {
  private readonly steps = inject<{ readonly steps: readonly AgreementStep[] }>(MAT_DIALOG_DATA).steps;
  private readonly dialogRef = inject<MatDialogRef<unknown, AgreementResult>>(MatDialogRef);
  /**
   * Index into the steps. It only grows, and stays within the list because agreement to the last
   * step closes the dialog instead of raising it.
   */
  private readonly currentAgreementLevel = signal(0);
  /**
   * Each form knows only its own signatures, so they are added up here across the steps.
   */
  private signed: readonly string[] = [];

  /** A list, so that each step gets a form of its own. */
  protected readonly shown = computed(() => this.steps.slice(this.currentAgreementLevel()).slice(0, 1));

  constructor() {
    keepFocus(this.currentAgreementLevel, 'input, button');
  }

  protected onAgreementEventCalled({ agreed, hasFailed, signed }: AgreementResult): void {
    // Added before the decision below, so a declined step still hands over what was signed in it
    // and in the steps before.
    this.signed = [...this.signed, ...signed];
    const isLast = this.currentAgreementLevel() === this.steps.length - 1;
    // With two steps, agreement at index 0 leads to index 1, and agreement there closes with
    // agreed true. Declining at index 1 closes with agreed false, yet signed still names the
    // exchanges of the first step. The hasFailed that is passed on is that of the form which ended
    // the dialog.
    if (agreed && !isLast) this.currentAgreementLevel.update(level => level + 1);
    else this.dialogRef.close({ agreed, hasFailed, signed: this.signed });
  }
}
