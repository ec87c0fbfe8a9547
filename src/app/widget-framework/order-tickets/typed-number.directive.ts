import { Directive, ElementRef, computed, effect, inject, input, output, signal } from '@angular/core';
import { NumberInput } from '@app/core/formatting/number-text';
import { editableText, readTypedNumber } from '@app/stores/trading/tickets/typed-number';

/** Digits of each script in use here, and what stands between them. */
const FOREIGN_CHARACTERS = /[^\d\u0660-\u0669\u06f0-\u06f9.,\u066b\u066c]/;

/**
 * A number that can be typed over. What was typed stands only as long as it means the value that counts: when the value
 * changes by itself, the field shows the new one, never a former text.
 */
@Directive({
  selector: 'input[appTypedNumber]',
  host: {
    autocomplete: 'off',
    inputmode: 'decimal',
    '(beforeinput)': 'refuseForeign($event)',
    '(input)': 'take()',
    '(blur)': 'text.set(undefined)',
    '(click)': 'selectEmpty()',
  },
})
export class TypedNumberDirective {
  /** The value that counts. */
  readonly appTypedNumber = input.required<NumberInput>();
  readonly decimals = input(0);
  readonly typed = output<string>();

  protected readonly text = signal<string | undefined>(undefined);
  private readonly element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly shown = computed(() => {
    const [text, value] = [this.text(), this.appTypedNumber()];
    return text !== undefined && means(text, value) ? text : editableText(value, this.decimals());
  });

  constructor() {
    effect(() => {
      this.text();
      if (this.element.value !== this.shown()) this.element.value = this.shown();
    });
  }

  protected refuseForeign(event: InputEvent): void {
    if (event.data && FOREIGN_CHARACTERS.test(event.data.trim())) event.preventDefault();
  }

  protected take(): void {
    this.text.set(this.element.value);
    this.typed.emit(this.element.value);
  }

  protected selectEmpty(): void {
    if (!Number(readTypedNumber(this.element.value))) this.element.select();
  }
}

function means(text: string, value: NumberInput): boolean {
  if (text === value) return true;
  if (text.trim() === '') return value === undefined || value === null || value === '';
  const number = readTypedNumber(text);
  return number === undefined ? Number.isNaN(value) : number === value;
}
