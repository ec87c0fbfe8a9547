import { Directive, ElementRef, computed, effect, inject, input, output, signal } from '@angular/core';
import { NumberInput } from '@app/core/formatting/number-text';
import { editableText, keysOfNumber, readTypedNumber } from '@app/stores/trading/tickets/typed-number';

/**
 * A number that can be typed over. What was typed stands only as long as it means the value that counts: when the value
 * changes by itself, the field shows the new one, never a former text.
 */
@Directive({
  selector: 'input[appTypedNumber]',
  host: {
    autocomplete: 'off',
    inputmode: 'decimal',
    '(beforeinput)': 'refuseLetters($event)',
    '(input)': 'take()',
    '(blur)': 'leave()',
    '(focus)': 'selectProposed()',
    '(keydown.enter)': 'finish()',
    '(pointerdown)': 'arrive($event.pointerType)',
    '(click)': 'selectPressed()',
    '(pointercancel)': 'stay()',
  },
})
export class TypedNumberDirective {
  /** The value that counts. */
  readonly appTypedNumber = input.required<NumberInput>();
  readonly decimals = input(0);
  /** It may lie below zero. */
  readonly isSigned = input(false);
  readonly typed = output<string>();

  /** Told each time: what is cut from a text may be typed again. */
  protected readonly text = signal<string | undefined>(undefined, { equal: () => false });
  /** What was typed last, also after the field was left. */
  private typedText: string | undefined;
  private wasJustTyped = false;
  private isArriving = false;
  private isTouched = false;
  private readonly element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly shown = computed(() => {
    const [text, value] = [this.text(), this.appTypedNumber()];
    return text !== undefined && this.means(text, value) ? text : editableText(value, this.decimals());
  });

  constructor() {
    effect(() => {
      this.text();
      const { wasJustTyped } = this;
      this.wasJustTyped = false;
      if (this.element.value === this.shown()) return;
      this.element.value = this.shown();
      // A proposal that comes late: what he types next would be added to its digits. Of his own only too many are cut.
      if (!wasJustTyped && this.element.ownerDocument.activeElement === this.element) this.element.select();
    });
  }

  /** Of keys. What is pasted stands there whole, or the customer would take the former figure for it. */
  protected refuseLetters(event: InputEvent): void {
    const typed = event.data ?? '';
    if (!event.inputType.startsWith('insertFrom') && keysOfNumber(typed) !== typed) event.preventDefault();
  }

  protected take(): void {
    this.typedText = this.element.value;
    this.wasJustTyped = true;
    this.text.set(this.element.value);
    this.typed.emit(this.element.value);
  }

  /** What is no number stays as it was typed, so that the customer sees what is wrong. */
  protected leave(): void {
    if (this.read(this.text() ?? '') !== undefined) this.text.set(undefined);
  }

  protected arrive(pointerType?: string): void {
    const { length } = this.element.value;
    this.isTouched = pointerType === 'touch';
    this.isArriving = this.element.ownerDocument.activeElement !== this.element;
    // Browsers put the cursor into a selected text after the click, and would take back what this selects.
    if (!this.isArriving) this.element.setSelectionRange(length, length);
  }

  /** The finger that came down here has scrolled the page: there is no click. */
  protected stay(): void {
    if (!this.isArriving) this.selectProposed();
  }

  /** What he types once this was refused, or when he comes back from the last step, is another figure, not more digits. */
  protected finish(): void {
    this.typedText = undefined;
    this.element.select();
  }

  /** A figure that the customer has not typed himself gives way to what he types. */
  protected selectProposed(): void {
    const isOwn = this.typedText !== undefined && this.means(this.typedText, this.appTypedNumber());
    if (this.isEmpty() || !isOwn) this.element.select();
  }

  /**
   * So does his own when he presses the field to come back to it, and wherever he presses beside the figure, or with a
   * finger: nobody means to write before it. With a mouse he places the cursor within it.
   */
  protected selectPressed(): void {
    const isBefore = this.element.selectionEnd === 0;
    if (this.isEmpty() || this.isArriving || this.isTouched || isBefore) this.element.select();
  }

  private isEmpty(): boolean {
    return !Number(this.read(this.element.value));
  }

  private read(text: string): number | undefined {
    return readTypedNumber(text, this.isSigned());
  }

  private means(text: string, value: NumberInput): boolean {
    if (text === value) return true;
    if (text.trim() === '') return value === undefined || value === null || value === '' || Number.isNaN(value);
    const number = this.read(text);
    return number === undefined ? Number.isNaN(value) : number === value;
  }
}
