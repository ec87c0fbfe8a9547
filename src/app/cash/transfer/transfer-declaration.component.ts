/*
 * Draws the fields of a declaration and writes what the customer enters straight into the
 * TransferDeclaration it is given. That object holds the purpose, the ticks and the rules, so they
 * outlive this component. Of its own it keeps only whether the free text has been visited. Errors
 * show once the form names a wrong field, or for the free text also after it was left blank.
 */
import { Component, computed, input, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { MoneyField } from '../form/money-form';
import { OTHER_PURPOSE, TransferDeclaration } from './transfer-declaration';

/** The part of the form in which a transfer is declared. */
@Component({
  selector: 'app-transfer-declaration',
  imports: [FactComponent, FIELD, MatCheckbox, SelectFieldComponent],
  template: `
    @let declared = declaration();
    <app-select-field
      [label]="texts.PURPOSE_OF_TRANSFER"
      [options]="purposes()"
      [value]="declared.purposeOfTransfer()"
      (valueChange)="declared.choosePurpose($event)"
    />
    @if (declared.purposeOfTransfer() === other) {
      <app-field
        [label]="texts.OTHER_PURPOSE"
        [error]="
          (isTouched() || wrongField() === 'purpose') && !declared.otherPurpose().trim()
            ? texts.ENTER_PURPOSE
            : undefined
        "
      >
        <input
          appInput
          maxlength="100"
          autocomplete="off"
          [(appText)]="declared.otherPurpose"
          (blur)="isTouched.set(true)"
        />
      </app-field>
    }
    <dl class="sums">
      <div [appFact]="texts.TRANSFER_TYPE">{{ declared.transferText() }}</div>
    </dl>
    @if (declared.declarationObj().tcUrl; as address) {
      <mat-checkbox
        [class.is-wrong]="wrongField() === 'consent' && !declared.tncChecked()"
        [checked]="declared.tncChecked()"
        (change)="declared.tncChecked.set($event.checked)"
      >
        {{ texts.I_AGREE_TO_THE }}
        <a class="link" target="_blank" rel="noopener" [href]="address">{{ texts.TERMS_N_CONDITIONS }}</a>
      </mat-checkbox>
    }
    <mat-checkbox
      [class.is-wrong]="wrongField() === 'consent' && !declared.transactionAuthorized()"
      [checked]="declared.transactionAuthorized()"
      (change)="declared.transactionAuthorized.set($event.checked)"
    >
      {{ texts.AUTHORIZE_TRANSACTION }}
    </mat-checkbox>
    @if (wrongField() === 'consent' && !declared.isAgreed()) {
      <span class="hint hint--error">{{ texts.AGREE_TO_TRANSFER }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--sp-2);
    }
    .link {
      color: var(--accent-text);
    }
  `,
})
export class TransferDeclarationComponent {
  readonly declaration = input.required<TransferDeclaration>();
  /**
   * Undefined while the form has refused nothing. Only 'purpose' and 'consent' matter here, and
   * their marks vanish as soon as the customer has put the matter right, even if the name still
   * stands.
   */
  readonly wrongField = input<MoneyField>();

  protected readonly texts = injectTexts();
  /**
   * A template reaches only members of its class, so the constant needs a place here.
   */
  protected readonly other = OTHER_PURPOSE;
  /**
   * Set when the free text loses focus, so that an empty field isn't called wrong before the
   * customer had a chance to fill it.
   */
  protected readonly isTouched = signal(false);
  /**
   * Only the shown text of the last entry is translated. Its value stays the constant, because the
   * template and the declaration compare with it to decide whether the free text counts. A list
   * with only 'Savings' thus gives two entries, the second shown in the customer's language.
   */
  protected readonly purposes = computed(() =>
    this.declaration()
      .purposesList()
      .map(value => ({ value, viewValue: value === OTHER_PURPOSE ? this.texts.OTHER : value })),
  );
}
