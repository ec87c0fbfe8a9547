import { Component, input, output } from '@angular/core';
import {
  MatDatepicker,
  MatDatepickerInput,
  MatDatepickerToggle,
  MatDatepickerToggleIcon,
} from '@angular/material/datepicker';
import { startOfDay } from '@app/core/formatting/date-difference';
import { IconComponent } from '../icon/icon.component';
import { calendarTexts } from './calendar-texts';
import { FIELD } from './field.component';

/**
 * A labelled day, typed or chosen from the calendar: `<app-date-field [label]="texts.EXPIRY_DATE" [value]="day()"
 * [min]="today" (valueChange)="choose($event)" />`. What is no day, or lies outside of `min` and `max`, is not taken.
 */
@Component({
  selector: 'app-date-field',
  imports: [FIELD, IconComponent, MatDatepicker, MatDatepickerInput, MatDatepickerToggle, MatDatepickerToggleIcon],
  providers: [calendarTexts],
  template: `
    <app-field [label]="label()" [hint]="hint()" [error]="error()">
      <input
        #field
        appInput
        autocomplete="off"
        [matDatepicker]="calendar"
        [value]="value()"
        [min]="min()"
        [max]="max()"
        [disabled]="disabled()"
        (dateChange)="take($event.value, field)"
      />
      <mat-datepicker-toggle [for]="calendar">
        <app-icon matDatepickerToggleIcon name="calendar icon--small" />
      </mat-datepicker-toggle>
      <mat-datepicker #calendar />
    </app-field>
  `,
})
export class DateFieldComponent {
  readonly label = input.required<string>();
  readonly value = input.required<Date | null | undefined>();
  readonly min = input<Date | null>(null);
  readonly max = input<Date | null>(null);
  readonly hint = input<string>();
  readonly disabled = input(false);
  readonly error = input<string>();
  /** Null: the field is empty. */
  readonly valueChange = output<Date | null>();

  /** The field never shows a day that doesn't count. */
  protected take(day: Date | null, field: HTMLInputElement): void {
    const [min, max] = [this.min(), this.max()];
    const isPossible = !!day && !(min && day < startOfDay(min)) && !(max && day > max);
    if (!isPossible) field.value = '';
    this.valueChange.emit(isPossible ? day : null);
  }
}
