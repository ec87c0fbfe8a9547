import {
  Component,
  Directive,
  ElementRef,
  computed,
  contentChild,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';

let count = 0;

/** The control inside an `app-field`, named by its label and described by its hint or error. */
@Directive({
  selector: 'input[appInput]',
  host: {
    '[id]': 'id()',
    '[attr.aria-describedby]': 'field.descriptions()',
    '[attr.aria-invalid]': 'field.isInvalid()',
  },
})
export class InputDirective {
  readonly id = input(`input-${++count}`);
  protected readonly field = inject(FieldComponent);
}

/**
 * The text of a field: `<input appInput [(appText)]="email" />`, and where more happens than to keep it
 * `<input appInput [appText]="email()" (appTextChange)="check($event)" />`.
 */
@Directive({
  selector: 'input[appText], textarea[appText]',
  host: {
    '[value]': 'appText()',
    '(input)': 'appTextChange.emit(element.value)',
  },
})
export class TextDirective {
  readonly appText = input.required<string>();
  readonly appTextChange = output<string>();
  protected readonly element = inject<ElementRef<HTMLInputElement | HTMLTextAreaElement>>(ElementRef).nativeElement;
}

/**
 * Label, control, and a hint or what is wrong:
 * `<app-field [label]="texts.PRICE" [error]="problem()"><input appInput /></app-field>`.
 * Icons, units and buttons may stand beside the control. `field--large` and `field--small` give it another height.
 */
@Component({
  selector: 'app-field',
  template: `
    @if (label()) {
      <label [attr.for]="control()?.id()">{{ label() }}</label>
    }
    <ng-content select="[fieldLabel]" />
    <div class="input" [class.is-invalid]="isInvalid()"><ng-content /></div>
    @if (error()) {
      <span class="hint hint--error" [attr.role]="isReached() ? null : 'alert'" [id]="noteId()">{{ error() }}</span>
    } @else if (hint()) {
      <span class="hint" [id]="noteId()">{{ hint() }}</span>
    }
  `,
  host: { class: 'field', '(focusin)': 'isReached.set(true)' },
})
export class FieldComponent {
  /** Without it, what is marked as `fieldLabel` stands there, and the control names itself. */
  readonly label = input<string>();
  readonly hint = input<string>();
  readonly error = input<string>();
  /** Marks the control where the reason is told elsewhere. */
  readonly isWrong = input(false);

  /** Id of what else screen readers tell when they come to the control. */
  readonly describedBy = input<string>();

  protected readonly control = contentChild(InputDirective);
  /** Whoever is led to the control hears the error as its description: then it isn't spoken by itself as well. */
  protected readonly isReached = linkedSignal({ source: this.error, computation: () => false });
  readonly isInvalid = computed(() => this.isWrong() || !!this.error());
  readonly noteId = computed(() => (this.error() || this.hint() ? `${this.control()?.id() ?? ''}-note` : null));
  readonly descriptions = computed(() => [this.describedBy(), this.noteId()].filter(Boolean).join(' ') || null);
}

/** For the imports of a component with fields. */
export const FIELD = [FieldComponent, InputDirective, TextDirective] as const;
