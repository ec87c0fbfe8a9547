import { Component } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OneTimeCode } from '@app/widget-framework/one-time-code/one-time-code';
import { OneTimeCodeComponent } from '@app/widget-framework/one-time-code/one-time-code.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-fields-section',
  imports: [
    IconComponent,
    OneTimeCodeComponent,
    MatAutocompleteModule,
    MatCheckbox,
    MatDatepickerModule,
    MatInputModule,
    MatRadioModule,
    MatSelectModule,
    MatSlideToggle,
    ReactiveFormsModule,
    SayPipe,
  ],
  templateUrl: './fields-section.component.html',
  styles: `
    .fields {
      display: grid;
      grid-template-columns: repeat(4, 1fr);
      gap: var(--sp-3) var(--sp-4);
      margin-bottom: var(--sp-3);
    }
  `,
})
export class FieldsSectionComponent {
  protected readonly code = new OneTimeCode();
  protected readonly day = new Date(2025, 10, 30);
  protected readonly stocks = ['AVRB', 'DVRS', 'TLMR'];
  protected readonly price = new FormControl('42.33', Validators.pattern(/[05]$/));

  constructor() {
    this.price.markAsTouched();
  }
}
