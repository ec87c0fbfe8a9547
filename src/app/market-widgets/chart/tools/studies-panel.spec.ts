/*
 * Checks that typing alone changes nothing and that leaving the field stores the period, against a
 * bare signal of studies in place of the ChartArrangement.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ChartArrangement } from '../frame/chart-arrangement';
import { Study } from '../frame/studies';
import { StudiesPanelComponent } from './studies-panel.component';

it('lets the period of a study be emptied and typed anew', async () => {
  const studies = signal<readonly Study[]>([{ id: 'sma' }]);
  TestBed.configureTestingModule({ providers: [{ provide: ChartArrangement, useValue: { studies } }] });
  const fixture = TestBed.createComponent(StudiesPanelComponent);
  await fixture.whenStable();
  const field = (fixture.nativeElement as HTMLElement).querySelector('input');
  const type = async (text: string) => {
    if (field) field.value = text;
    field?.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    return field?.value;
  };
  // Leaving is what fires 'change', the event on which the panel stores a period.
  const leave = () => {
    field?.dispatchEvent(new Event('change'));
    return [field?.value, studies()[0]?.period];
  };
  // The elements run in order: emptied, then 50 typed in Arabic-Indic digits, then left.
  expect([await type(''), await type('\u0665\u0660'), leave()]).toEqual(['', '\u0665\u0660', ['50', 50]]);
  // Emptied and left, the field returns to 50.
  await type('');
  expect(leave()).toEqual(['50', 50]);
});
