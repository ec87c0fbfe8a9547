import {
  Component,
  DestroyRef,
  ElementRef,
  ViewEncapsulation,
  afterNextRender,
  effect,
  inject,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import intlTelInput, { type Iti, type Iso2 } from 'intl-tel-input/intlTelInputWithUtils';
import { LocalizationService } from '@app/core/localization/localization.service';
import { injectTexts } from '@app/core/localization/inject-texts';

/** A telephone number with the calling code of its country. The library brings the rules of all countries. */
@Component({
  selector: 'app-phone-field',
  template: `
    <label [for]="fieldId()">{{ label() }}</label>
    <input
      #field
      type="tel"
      class="input"
      autocomplete="tel"
      [id]="fieldId()"
      (input)="tell()"
      (countrychange)="tell()"
    />
  `,
  styleUrl: './phone-field.component.scss',
  encapsulation: ViewEncapsulation.None, // the library draws the list of countries
  host: { class: 'field' },
})
export class PhoneFieldComponent {
  readonly label = input.required<string>();
  readonly fieldId = input.required<string>();
  /** In its international form. */
  readonly number = input.required<string>();
  /** Where the customer lives: the country of a number that has none yet. */
  readonly homeCountry = input('');
  readonly numberChange = output<string>();

  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private phone: Iti | undefined;
  private isWriting = false;

  constructor() {
    afterNextRender(() => {
      this.start();
    });
    effect(() => {
      const number = this.number();
      untracked(() => {
        if (this.phone && this.phone.getNumber() !== number) this.write(this.phone, number);
      });
    });
    inject(DestroyRef).onDestroy(() => this.phone?.destroy());
  }

  /** False also when there is none. */
  isValid(): boolean {
    return this.phone?.isValidNumber() === true;
  }

  /** In its international form. */
  text(): string {
    return this.phone?.getNumber() ?? '';
  }

  protected tell(): void {
    if (this.isWriting) return;
    const number = this.text();
    if (number !== this.number()) this.numberChange.emit(number);
  }

  private start(): void {
    this.phone = intlTelInput(this.field().nativeElement, {
      initialCountry: this.homeCountry().toLowerCase() as Iso2 | '',
      countryNameLocale: this.localizationService.activeLanguageCode.toLowerCase(),
      countrySelectorMode: 'DROPDOWN',
      separateDialCode: true,
      showFlags: false,
      uiTranslations: {
        selectedCountryAriaLabel: '${dialCode} ${countryName}', // the library fills it
        noCountrySelected: this.texts.COUNTRY,
        countryListAriaLabel: this.texts.COUNTRY,
        searchPlaceholder: this.texts.SEARCH,
        clearSearchAriaLabel: this.texts.CLEAR,
        searchEmptyState: this.texts.NO_DATA_AVAILABLE,
      },
    });
    this.write(this.phone, this.number());
  }

  /** What the library makes of a number that it can't read is no change by the customer. */
  private write(phone: Iti, number: string): void {
    this.isWriting = true;
    phone.setNumber(number);
    this.isWriting = false;
  }
}
