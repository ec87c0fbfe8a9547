import { Component, Injector, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { readEntry, readTypedNumber } from '@app/stores/trading/tickets/typed-number';
import { leadToWrongField } from '../shared-controls/first-wrong-field';
import { TypedNumberDirective } from './typed-number.directive';

@Component({
  imports: [TypedNumberDirective],
  template: '<input [appTypedNumber]="value()" (typed)="value.set(read($event))" />',
})
class FieldComponent {
  readonly value = signal<number | undefined>(undefined);
  protected readonly read = readTypedNumber;
}

describe('TypedNumberDirective', () => {
  async function open(value?: number) {
    const fixture = TestBed.createComponent(FieldComponent);
    const show = async (next?: number) => {
      fixture.componentInstance.value.set(next);
      await fixture.whenStable();
    };
    await show(value);
    const field = (fixture.nativeElement as HTMLElement).querySelector('input') ?? document.createElement('input');
    document.body.append(field);
    return { field, show, fixture };
  }

  /** As a keyboard does it: at the cursor, or in place of what is selected. */
  async function type({ field, fixture }: Awaited<ReturnType<typeof open>>, text: string) {
    field.setRangeText(text, field.selectionStart ?? 0, field.selectionEnd ?? 0, 'end');
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
  }

  afterEach(() => {
    document.body.querySelector('input')?.remove();
  });

  it.each([
    ['stands in the field on arrival', 5311, undefined],
    ['comes once the customer is in the field', undefined, 5311],
  ])('a quantity that %s gives way to what is typed', async (_, before, after) => {
    const page = await open(before);
    page.field.focus();
    if (after) await page.show(after);
    await type(page, '12');
    expect([page.field.value, page.fixture.componentInstance.value()]).toEqual(['12', 12]);
  });

  it('a quantity still gives way once the page was scrolled by a finger that began on it', async () => {
    const page = await open(5311);
    page.field.focus();
    for (const name of ['pointerdown', 'pointercancel']) page.field.dispatchEvent(new Event(name));
    await type(page, '12');
    expect(page.field.value).toBe('12');
  });

  it('a quantity that was refused, or taken back in the last step, gives way to the next one', async () => {
    const page = await open();
    page.field.focus();
    await type(page, '12');
    page.field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    page.field.blur();
    page.field.focus();
    await type(page, '5');
    expect(page.field.value).toBe('5');
  });

  it('what is typed while a refused quantity is being marked keeps all its digits', async () => {
    const page = await open(12);
    page.field.focus();
    page.field.setAttribute('aria-invalid', 'true');
    leadToWrongField(() => document.body, TestBed.inject(Injector));
    await type(page, '5');
    await type(page, '0');
    expect(page.field.value).toBe('50');
  });

  it.each([
    ['insertText', 'k', true],
    ['insertFromPaste', '1000 KWD', false],
    ['insertFromDrop', '1,000\r\n', false],
  ])('refuses letters of keys alone: %s %j', async (inputType, data, isRefused) => {
    const event = new InputEvent('beforeinput', { inputType, data, cancelable: true });
    (await open()).field.dispatchEvent(event);
    expect(event.defaultPrevented).toBe(isRefused);
  });

  it.each([
    ['\u060c', NaN],
    ['/', NaN],
    ['\u066b', 10.5],
    ['k', 105],
    ['\u200f', 105],
  ])('parts no digits in silence: 10%s5', async (mark, value) => {
    const { field } = await open();
    for (const data of ['10', mark, '5']) {
      const event = new InputEvent('beforeinput', { data, cancelable: true });
      if (field.dispatchEvent(event)) field.value += data;
    }
    expect(readEntry(field.value)).toBe(value);
  });

  it.each([
    ['goes on with what the customer has typed himself when the focus comes back', false, '125'],
    ['gives it up to what he types after he has pressed the field again', true, '5'],
  ])('%s', async (_, isPressed, text) => {
    const page = await open();
    page.field.focus();
    await type(page, '12');
    page.field.blur();
    if (isPressed) page.field.dispatchEvent(new Event('pointerdown'));
    page.field.focus();
    if (isPressed) page.field.click();
    await type(page, '5');
    expect(page.field.value).toBe(text);
  });
});
