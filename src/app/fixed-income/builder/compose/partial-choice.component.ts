/*
 * Offers the choice between all parts and a selection, and shows a checkbox for each part while
 * the selection is wanted. The state lives in the PartialChoice that the parent hands in: the
 * field sets isCustomized, the checkboxes call toggle, and the parent reads the result from the
 * same object. Marks survive a change back to all and show again afterwards.
 */
import { Component, computed, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { PartialChoice } from './partial-choice';

/**
 * The code is what the choice remembers and what the checkboxes are tracked by, so it has to be
 * unique within a list.
 */
export interface UniversePart {
  readonly code: string;
  readonly label: string;
  readonly icon: string;
}

/** Markets or sectors: all of them, or those that the customer marks. */
@Component({
  selector: 'app-partial-choice',
  imports: [ChoiceFieldComponent, IconComponent, MatCheckbox],
  template: `
    <app-choice-field
      [label]="name()"
      [options]="kinds()"
      [value]="choice().isCustomized()"
      (valueChange)="choice().isCustomized.set($event)"
    />
    @if (choice().isCustomized()) {
      <div class="parts" role="group" [attr.aria-label]="name()">
        @for (part of parts(); track part.code) {
          <mat-checkbox
            [checked]="choice().selectedCodes().includes(part.code)"
            (change)="choice().toggle(part.code, $event.checked)"
          >
            <app-icon [name]="part.icon" /> {{ part.label }}
          </mat-checkbox>
        }
      </div>
    }
  `,
  styles: `
    app-choice-field {
      max-width: 260px;
    }
    .parts {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(210px, 1fr));
      margin-top: var(--sp-2);
    }
    app-icon {
      margin-inline-end: var(--sp-1);
      vertical-align: -3px;
      color: var(--text-3);
    }
  `,
})
export class PartialChoiceComponent {
  readonly name = input.required<string>();
  /** What stands for all of them. */
  readonly allText = input.required<string>();
  readonly parts = input.required<readonly UniversePart[]>();
  /**
   * Belongs to the parent and is changed here in place, which is why this component has no output.
   */
  readonly choice = input.required<PartialChoice>();

  private readonly texts = injectTexts();
  /**
   * The values are those of isCustomized itself, so the field can write them into the signal
   * unchanged.
   */
  protected readonly kinds = computed(() => [
    { value: false, viewValue: this.allText() },
    { value: true, viewValue: this.texts.CUSTOMIZE },
  ]);
}
