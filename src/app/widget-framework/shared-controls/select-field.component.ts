import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import { MatFormField } from '@angular/material/form-field';
import { MatOption, MatSelect, MatSelectTrigger } from '@angular/material/select';
import { FlagComponent } from '../cells/images/flag.component';

let count = 0;

export interface SelectOption<Value> {
  readonly value: Value;
  readonly viewValue: string;
  /** A country's code: its flag stands in front. */
  readonly flag?: string;
  /** A small drawing in front: the path of a line in a box of 20 x 12. */
  readonly line?: string;
  /** What is less important stands behind, in grey. */
  readonly note?: string;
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
  imports: [FlagComponent, MatFormField, MatOption, MatSelect, MatSelectTrigger, NgTemplateOutlet],
  template: `
    @if (label()) {
      <label [id]="id + '-label'" [for]="id">{{ label() }}</label>
    }
    <mat-form-field [class.is-wrong]="isWrong() || !!error()">
      <mat-select
        [id]="id"
        [aria-describedby]="error() ? id + '-note' : ''"
        [aria-label]="name() ?? ''"
        [aria-labelledby]="label() ? id + '-label' : ''"
        [placeholder]="placeholder()"
        [disabled]="disabled()"
        [value]="value()"
        (valueChange)="valueChange.emit($event)"
      >
        @if (pictured(); as chosen) {
          <mat-select-trigger>
            <ng-container [ngTemplateOutlet]="text" [ngTemplateOutletContext]="{ $implicit: chosen }" />
          </mat-select-trigger>
        }
        @for (option of options(); track option.value) {
          <mat-option [id]="option.id ?? id + '-' + $index" [value]="option.value" [disabled]="option.isDisabled">
            <ng-container [ngTemplateOutlet]="text" [ngTemplateOutletContext]="{ $implicit: option }" />
          </mat-option>
        }
      </mat-select>
    </mat-form-field>
    @if (error()) {
      <span class="hint hint--error" role="alert" [id]="id + '-note'">{{ error() }}</span>
    }
    <ng-template #text let-option>
      @if (option.flag || option.line || option.note) {
        <span class="pictured">
          @if (option.flag) {
            <app-flag [code]="option.flag" />
          }
          @if (option.line) {
            <svg viewBox="-1 -1 22 14" aria-hidden="true"><path [attr.d]="option.line" /></svg>
          }
          <bdi class="cut">{{ option.viewValue }}</bdi>
          <span class="muted">{{ option.note }}</span>
        </span>
      } @else {
        {{ option.viewValue }}
      }
    </ng-template>
  `,
  styles: `
    .pictured {
      display: flex;
      align-items: center;
      gap: var(--sp-2);
      min-width: 0;
    }
    .mat-mdc-select-disabled .muted {
      color: inherit;
    }
    svg {
      flex: none;
      width: 22px;
      fill: none;
      stroke: var(--accent-text);
      stroke-width: 1.5;
      stroke-linejoin: round;
    }
  `,
  host: { class: 'field' },
})
export class SelectFieldComponent<Value> {
  readonly label = input<string>();
  readonly name = input<string>(undefined, { alias: 'aria-label' });
  readonly options = input.required<readonly SelectOption<Value>[]>();
  readonly value = input.required<Value | null | undefined>();
  readonly disabled = input(false);
  readonly error = input<string>();
  /** Marks the list where the reason is told elsewhere. */
  readonly isWrong = input(false);
  readonly placeholder = input('');
  readonly valueChange = output<Value>();

  /** What is chosen, when it is more than a text. */
  protected readonly pictured = computed(() =>
    this.options().find(({ value, flag, line, note }) => value === this.value() && !!(flag ?? line ?? note)),
  );
  protected readonly id = `select-${++count}`;
}
