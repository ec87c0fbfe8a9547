/*
 * Runs the day field in a small host with the page's own date adapter, so that typed text passes
 * through parsing, the upper limit and the output before a signal of the host records it. The
 * texts live in one signal outside the tests.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '@app/core/localization/localization.service';
import { DateFieldComponent } from './date-field.component';
import { dateProviders } from './page-date-adapter';

@Component({
  imports: [DateFieldComponent],
  template: `<app-date-field label="Until" [value]="day" [max]="day" (valueChange)="chosen.set($event)" />`,
  providers: [dateProviders],
})
class FieldStageComponent {
  /**
   * Months count from zero, so this is 31 May; it is both the value and the last day allowed.
   */
  readonly day = new Date(2026, 4, 31);
  /**
   * Undefined until the field emits, which tells an emitted null from silence.
   */
  readonly chosen = signal<Date | null | undefined>(undefined);
}

describe('DateFieldComponent', () => {
  const language = signal({ OPEN_CALENDAR: 'Open calendar' });
  const localization = {
    activeLanguageCode: 'EN',
    // Read through the signal each time, so a later `language.set` reaches what is already drawn.
    get language() {
      return language();
    },
  };

  async function show() {
    TestBed.configureTestingModule({ providers: [{ provide: LocalizationService, useValue: localization }] });
    const fixture = TestBed.createComponent(FieldStageComponent);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    return { fixture, button: page.querySelector('button'), input: page.querySelector('input') };
  }

  it('names its buttons in the active language', async () => {
    const { fixture, button } = await show();
    expect(button?.getAttribute('aria-label')).toBe('Open calendar');
    language.set({ OPEN_CALENDAR: 'فتح التقويم' });
    await fixture.whenStable();
    expect(button?.getAttribute('aria-label')).toBe('فتح التقويم');
  });

  it.each([
    ['30-05-2026', new Date(2026, 4, 30)],
    ['01-06-2026', null],
    ['soon', null],
  ])('takes %s for %s', async (text, expected) => {
    const { fixture, input } = await show();
    if (!input) throw new Error('There is no field');
    input.value = text;
    // The datepicker's input parses on `input` and sends `dateChange` only on `change`, so both
    // are needed.
    for (const type of ['input', 'change']) input.dispatchEvent(new Event(type));
    await fixture.whenStable();
    expect(fixture.componentInstance.chosen()).toEqual(expected);
  });
});
