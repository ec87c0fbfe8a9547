import { Component, input, output } from '@angular/core';
import { IconComponent } from '../icon/icon.component';
import { SelectOption } from './select-field.component';

let count = 0;

export interface ChoiceOption<Value> extends SelectOption<Value> {
  readonly icon?: string;
}

/**
 * A labelled choice among a few, all of which are in sight; it takes what `app-select-field` takes. With `aria-label` in
 * place of `label` it has a name that only screen readers tell.
 */
@Component({
  selector: 'app-choice-field',
  imports: [IconComponent],
  template: `
    @if (label()) {
      <span class="label" [id]="id">{{ label() }}</span>
    }
    <div class="segments" role="group" [attr.aria-label]="name() ?? null" [attr.aria-labelledby]="label() ? id : null">
      @for (option of options(); track option.value) {
        <button
          type="button"
          [id]="option.id ?? id + '-' + $index"
          [attr.aria-pressed]="option.value === value()"
          [disabled]="disabled() || option.isDisabled"
          (click)="valueChange.emit(option.value)"
        >
          @if (option.icon; as icon) {
            <app-icon [name]="icon + ' icon--small'" />
          }
          {{ option.viewValue }}
        </button>
      }
    </div>
  `,
  styles: `
    .segments {
      display: flex;
    }
    button {
      flex: 1 1 0;
      font-size: var(--fs-data);
    }
    button:disabled {
      color: var(--text-disabled);
    }
    app-icon {
      vertical-align: -2px;
    }
  `,
  host: { class: 'field' },
})
export class ChoiceFieldComponent<Value> {
  readonly label = input<string>();
  readonly name = input<string>(undefined, { alias: 'aria-label' });
  readonly options = input.required<readonly ChoiceOption<Value>[]>();
  readonly value = input.required<Value | null | undefined>();
  readonly disabled = input(false);
  readonly valueChange = output<Value>();

  protected readonly id = `choice-${++count}`;
}
