import { Component, ElementRef, afterNextRender, input, signal, viewChild } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { arabicNumbersToEnglish } from '@app/core/formatting/values';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { getCaptchaCode } from './captcha-code';

/** Asks for the characters of a picture. The value of the control is true once they have been typed. */
@Component({
  selector: 'app-captcha',
  imports: [IconButtonComponent],
  templateUrl: './captcha.component.html',
  styles: ':host { display: flex; align-items: center; gap: var(--sp-2); }',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: CaptchaComponent, multi: true }],
})
export class CaptchaComponent implements ControlValueAccessor {
  readonly id = input('captcha');
  readonly containerWidth = input(110);
  readonly containerHeight = input(40);

  protected readonly texts = injectTexts();
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  protected readonly isCaptchaVerified = signal(false);
  protected readonly isTouched = signal(false);
  protected readonly isDisabled = signal(false);

  private captchaValue = '';
  private reportChange: (isVerified: boolean) => void = () => undefined;
  private reportTouch: () => void = () => undefined;

  constructor() {
    afterNextRender(() => {
      this.drawCaptchaCode();
    });
  }

  /** The control decides by itself what its value is; only an empty one from outside means something. */
  writeValue(isVerified: unknown): void {
    if (!isVerified && this.isCaptchaVerified()) this.onRefreshClick();
  }

  registerOnChange(report: (isVerified: boolean) => void): void {
    this.reportChange = report;
  }

  registerOnTouched(report: () => void): void {
    this.reportTouch = report;
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled.set(isDisabled);
  }

  protected onCaptchaInput(text: string): void {
    this.isCaptchaVerified.set(arabicNumbersToEnglish(text.trim()).toUpperCase() === this.captchaValue);
    this.reportChange(this.isCaptchaVerified());
  }

  protected onRefreshClick(): void {
    this.drawCaptchaCode();
    this.isCaptchaVerified.set(false);
    this.reportChange(false);
  }

  protected onBlur(): void {
    this.isTouched.set(true);
    this.reportTouch();
  }

  private drawCaptchaCode(): void {
    this.captchaValue = getCaptchaCode();
    const context = this.canvas().nativeElement.getContext('2d');
    if (!context) return;
    const [width, height] = [this.containerWidth(), this.containerHeight()];
    context.clearRect(0, 0, width, height);
    context.fillStyle = 'white';
    context.textAlign = 'center';
    context.textBaseline = 'middle';
    context.strokeStyle = 'grey';
    context.beginPath();
    context.moveTo(0, 12);
    context.lineTo(40, height);
    context.lineTo(width, 0);
    context.stroke();
    context.font = 'oblique 22px monospace';
    context.fillText(this.captchaValue, 55, 20);
  }
}
