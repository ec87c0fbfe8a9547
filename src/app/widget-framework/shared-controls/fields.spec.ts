/*
 * Puts a text field and a list into one host with a common error and checks what screen readers
 * are told. The tests follow the ids in the ARIA attributes to the elements they point at, so a
 * broken link between control, label and note fails them.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FIELD } from './field.component';
import { SelectFieldComponent } from './select-field.component';

@Component({
  selector: 'app-form-stage',
  imports: [FIELD, SelectFieldComponent],
  template: `
    <app-field label="Price" hint="In dinars" [error]="error()"><input appInput id="price" /></app-field>
    <app-select-field label="Side" [options]="sides" [value]="2" [error]="error()" />
  `,
})
class FormStageComponent {
  /**
   * Empty counts as no error in both fields, so the hint shows at first.
   */
  readonly error = signal('');
  protected readonly sides = [
    { value: 1, viewValue: 'Buy' },
    { value: 2, viewValue: 'Sell' },
  ];
}

describe('labelled fields', () => {
  it('tell the name of their control, and its hint until something is wrong', async () => {
    const fixture = TestBed.createComponent(FormStageComponent);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const input = page.querySelector('input');
    // Looked up anew on each call: the error's element replaces that of the hint under the same
    // id, `price-note`.
    const note = () => page.querySelector(`[id="${input?.getAttribute('aria-describedby') ?? ''}"]`)?.textContent;

    expect(input?.labels?.[0]?.textContent).toBe('Price');
    expect([note(), input?.getAttribute('aria-invalid')]).toEqual(['In dinars', 'false']);

    fixture.componentInstance.error.set('Too low');
    await fixture.whenStable();
    expect([note(), input?.getAttribute('aria-invalid')]).toEqual(['Too low', 'true']);
  });

  it('speak an error once: as a message, or as the description for whoever is led there', async () => {
    const fixture = TestBed.createComponent(FormStageComponent);
    // Only an element in the document can take the focus, and the message's role depends on the
    // `focusin` that follows.
    document.body.append(fixture.nativeElement as HTMLElement);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const spoken = async (error: string) => {
      fixture.componentInstance.error.set(error);
      await fixture.whenStable();
      return page.querySelector('#price-note')?.getAttribute('role');
    };
    expect(await spoken('Too low')).toBe('alert');
    page.querySelector('input')?.focus();
    await fixture.whenStable();
    // The same error loses its role once the control has been reached.
    expect(page.querySelector('#price-note')?.getAttribute('role')).toBeNull();
    // Another text resets that state, so it is an alert again although the focus never left.
    expect(await spoken('Too high')).toBe('alert');
  });

  it('tell the name and the choice of a list', async () => {
    const fixture = TestBed.createComponent(FormStageComponent);
    await fixture.whenStable();
    const list = (fixture.nativeElement as HTMLElement).querySelector('[role=combobox]');
    // The attribute may hold several ids; the label's has to be among them.
    const names = list?.getAttribute('aria-labelledby')?.split(' ') ?? [];
    expect(names.map(id => document.getElementById(id)?.textContent)).toContain('Side');
    expect(list?.textContent).toContain('Sell');

    fixture.componentInstance.error.set('Not now');
    await fixture.whenStable();
    expect(document.getElementById(list?.getAttribute('aria-describedby') ?? '')?.textContent).toBe('Not now');
  });
});
