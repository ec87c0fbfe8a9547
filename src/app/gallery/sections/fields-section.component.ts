import { Directionality } from '@angular/cdk/bidi';
import { Component, computed, inject, signal } from '@angular/core';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatRadioModule } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OneTimeCode } from '@app/widget-framework/one-time-code/one-time-code';
import { OneTimeCodeComponent } from '@app/widget-framework/one-time-code/one-time-code.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-fields-section',
  imports: [
    FIELD,
    IconComponent,
    OneTimeCodeComponent,
    MatAutocompleteModule,
    MatCheckbox,
    MatDatepickerModule,
    MatRadioModule,
    MatSlideToggle,
    SayPipe,
    SelectFieldComponent,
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
  protected readonly orderType = signal('limit');
  protected readonly orderTypes = computed(() => {
    const isArabic = this.directionality.valueSignal() === 'rtl';
    return [
      { value: 'limit', viewValue: isArabic ? 'محدد' : 'Limit' },
      { value: 'market', viewValue: isArabic ? 'سوق' : 'Market' },
      { value: 'stop', viewValue: isArabic ? 'إيقاف' : 'Stop', isDisabled: true },
    ];
  });
  private readonly directionality = inject(Directionality);
}
