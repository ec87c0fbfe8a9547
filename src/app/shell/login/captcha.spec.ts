import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CaptchaComponent } from './captcha.component';

@Component({ imports: [CaptchaComponent, ReactiveFormsModule], template: '<app-captcha [formControl]="control" />' })
class Form {
  readonly control = new FormControl(false);
}

describe('CaptchaComponent', () => {
  it('is content with the characters of its picture, until another one is asked for', async () => {
    const drawn: string[] = [];
    const context = new Proxy(
      {},
      {
        get: (_, name) => (text: string) => void (name === 'fillText' && drawn.push(text)),
        set: () => true,
      },
    );
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as CanvasRenderingContext2D);
    TestBed.configureTestingModule({ providers: [{ provide: LocalizationService, useValue: { language: {} } }] });
    const fixture = TestBed.createComponent(Form);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const { control } = fixture.componentInstance;

    const type = (text: string) => {
      const field = page.querySelector('input');
      if (!field) throw new Error('There is no field');
      field.value = text;
      field.dispatchEvent(new Event('input'));
    };
    type('wrong');
    expect(control.value).toBe(false);
    const toArabic = (digit: string) => String.fromCharCode(0x660 + Number(digit));
    type(` ${drawn[0]?.toLowerCase().replace(/\d/g, toArabic)}`);
    expect(control.value).toBe(true);
    page.querySelector('button')?.click();
    expect(control.value).toBe(false);
    expect(drawn).toHaveLength(2);
  });
});
