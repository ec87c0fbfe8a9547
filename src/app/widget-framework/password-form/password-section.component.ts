import { Component, ElementRef, Injector, computed, effect, inject, input, signal } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PasswordCriteriaComponent } from '../password-criteria/password-criteria.component';
import { FIELD } from '../shared-controls/field.component';
import { FirstFieldDirective } from '../shared-controls/first-field.directive';
import { leadToWrongField } from '../shared-controls/first-wrong-field';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { PasswordBox, PasswordSection, boxesOf } from './password-boxes';
import { PasswordForm } from './password-form';

/** The current password, the new one with its rules, and once more the new one. */
@Component({
  selector: 'app-password-section',
  imports: [FIELD, FirstFieldDirective, IconButtonComponent, PasswordCriteriaComponent],
  template: `
    @for (entry of boxesOf(section()); track entry.box) {
      <app-field
        [class.field--large]="isLarge()"
        [label]="labelOf(entry)"
        [isWrong]="form().wrong()?.box === entry.box"
        [describedBy]="entry.box === section().fresh ? rulesId() : undefined"
      >
        <input
          appInput
          [appFirstField]="isFirst() && $first"
          [id]="'password-' + entry.box"
          [name]="'password-' + entry.box"
          [autocomplete]="entry.autocomplete"
          [type]="inputTypeOf(entry.box)"
          [appText]="form().textOf(entry.box)"
          (appTextChange)="form().type(entry.box, $event)"
        />
        <button
          [appIconButton]="inputTypeOf(entry.box) === 'text' ? 'eye-off' : 'eye'"
          [aria-label]="texts.SHOW_PASSWORD"
          [attr.aria-pressed]="inputTypeOf(entry.box) === 'text'"
          (click)="toggleInputBox(entry.box)"
        ></button>
      </app-field>
      @if (entry.box === section().fresh) {
        <app-password-criteria
          [id]="rulesId()"
          [kind]="section().kind"
          [policy]="form().policyOf(section())"
          [password]="form().textOf(entry.box).trim()"
        />
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class PasswordSectionComponent {
  readonly form = input.required<PasswordForm>();
  readonly section = input.required<PasswordSection>();
  /** The user is here to type in it. */
  readonly isFirst = input(false);
  readonly isLarge = input(false);
  /** The current password is one that the user has been sent. */
  readonly isSent = input(false);

  protected readonly boxesOf = boxesOf;
  protected readonly texts = injectTexts();

  protected readonly rulesId = computed(() => `password-rules-${this.section().kind}`);

  private readonly openBoxes = signal<readonly PasswordBox[]>([]);

  constructor() {
    const injector = inject(Injector);
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(() => {
      if (this.form().wrong()) leadToWrongField(() => element, injector);
    });
  }

  protected labelOf({ box, label }: ReturnType<typeof boxesOf>[number]): string {
    return this.isSent() && box === this.section().current ? this.texts.SENT_PASSWORD : this.texts[label];
  }

  protected inputTypeOf(box: PasswordBox): 'password' | 'text' {
    return this.openBoxes().includes(box) ? 'text' : 'password';
  }

  protected toggleInputBox(box: PasswordBox): void {
    this.openBoxes.update(boxes => (boxes.includes(box) ? boxes.filter(other => other !== box) : [...boxes, box]));
  }
}
