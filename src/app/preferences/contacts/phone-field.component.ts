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
import { arabicNumbersToEnglish } from '@app/core/formatting/values';
import { LocalizationService } from '@app/core/localization/localization.service';
import { injectTexts } from '@app/core/localization/inject-texts';

/** No calling code begins like this. */
const NO_COUNTRY = '+0';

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
      (keydown)="keepPlus($event)"
      (beforeinput)="writePlus($event)"
      (input)="readPrefix(); tell()"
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
  /** As it is kept, and in its international form once the customer has changed it. */
  readonly number = input.required<string>();
  /** Of the number's country, where it is kept apart. */
  readonly callingCode = input('');
  /** Where the customer lives: the country of a number that he has yet to write. */
  readonly homeCountry = input('');
  readonly numberChange = output<string>();

  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private phone: Iti | undefined;
  private isWriting = false;
  /** The number that was written last, and how the field reads it. */
  private written = { number: '', text: '' };

  constructor() {
    afterNextRender(() => {
      this.start();
    });
    effect(() => {
      const number = this.number();
      untracked(() => {
        if (this.phone && this.value() !== number) this.write(this.phone, number);
      });
    });
    inject(DestroyRef).onDestroy(() => this.phone?.destroy());
  }

  /** False also when there is none. */
  isValid(): boolean {
    return this.phone?.isValidNumber() === true;
  }

  /** In its international form. The library leaves it in the digits of the keyboard. */
  text(): string {
    return arabicNumbersToEnglish(this.phone?.getNumber() ?? '');
  }

  /** The library would go to its list of countries, and take the digits that follow for the name of one. */
  protected keepPlus(event: KeyboardEvent): void {
    if (event.key === '+') event.stopImmediatePropagation();
  }

  /** The same for phones, whose keyboards don't name their keys: the library only knows the sign by what was typed. */
  protected writePlus(event: InputEvent): void {
    if (event.data !== '+') return;
    event.preventDefault();
    const field = this.field().nativeElement;
    if (field.selectionStart !== 0) return;
    field.setRangeText('+', 0, field.selectionEnd ?? 0, 'end');
    field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  }

  /** Who writes "00965" means "+965". */
  protected readPrefix(): void {
    const field = this.field().nativeElement;
    const text = arabicNumbersToEnglish(field.value).replace(/^00(?=[1-9])/, '+');
    if (text.startsWith('+') && text !== field.value) field.value = text;
  }

  protected tell(): void {
    if (this.isWriting) return;
    const number = this.value();
    if (number !== this.number()) this.numberChange.emit(number);
  }

  /** A number that reads as before is kept as before. */
  private value(): string {
    const text = this.text();
    return text === this.written.text ? this.written.number : text;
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
        searchSummaryAria: count => (count ? String(count) : this.texts.NO_DATA_AVAILABLE),
      },
    });
    this.write(this.phone, this.number());
  }

  /** What the library makes of a number that it can't read is no change by the customer. */
  private write(phone: Iti, number: string): void {
    const text = number.trim().replace(/^00/, '+');
    this.isWriting = true;
    if (text && !text.startsWith('+')) phone.setNumber(this.beginningOf(text));
    phone.setNumber(text);
    this.isWriting = false;
    this.written = { number, text: this.text() };
  }

  /**
   * By which the library knows the country of a number that is kept without. Where the customer lives doesn't tell it,
   * unless the number begins with the calling code of that place: he chooses it himself.
   */
  private beginningOf(number: string): string {
    const code = this.callingCode().replace(/^\D*0*/, '');
    if (code) return `+${code}`;
    const whole = `+${number.replace(/\D/g, '')}`;
    const isWhole = intlTelInput.utils?.formatNumber(number, this.homeCountry().toLowerCase(), 'E164') === whole;
    return isWhole ? whole : NO_COUNTRY;
  }
}
