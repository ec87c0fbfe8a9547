import { Component, input, output } from '@angular/core';
import { MatFormField } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';

let count = 0;

export interface SelectOption<Value> {
  readonly value: Value;
  readonly viewValue: string;
  readonly isDisabled?: boolean;
  /** Of its element, where others look for it. */
  readonly id?: string;
}

/**
 * A labelled list to choose from:
 * `<app-select-field [label]="texts.PORTFOLIO" [options]="portfolios()" [value]="chosen()" (valueChange)="choose($event)" />`.
 * With `aria-label` in place of `label` it has a name that only screen readers tell.
 */
@Component({
  selector: 'app-select-field',
  imports: [MatFormField, MatOption, MatSelect],
  template: `
    @if (label()) {
      <label [id]="id + '-label'" [for]="id">{{ label() }}</label>
    }
    <mat-form-field [class.is-wrong]="isWrong()">
      <mat-select
        [id]="id"
        [aria-label]="name() ?? ''"
        [aria-labelledby]="label() ? id + '-label' : ''"
        [placeholder]="placeholder()"
        [disabled]="disabled()"
        [value]="value()"
        (valueChange)="valueChange.emit($event)"
      >
        @for (option of options(); track option.value) {
          <mat-option [id]="option.id ?? id + '-' + $index" [value]="option.value" [disabled]="option.isDisabled">
            {{ option.viewValue }}
          </mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
  host: { class: 'field' },
})
export class SelectFieldComponent<Value> {
  readonly label = input<string>();
  readonly name = input<string>(undefined, { alias: 'aria-label' });
  readonly options = input.required<readonly SelectOption<Value>[]>();
  readonly value = input.required<Value | null | undefined>();
  readonly disabled = input(false);
  readonly isWrong = input(false);
  readonly placeholder = input('');
  readonly valueChange = output<Value>();

  protected readonly id = `select-${++count}`;
}
