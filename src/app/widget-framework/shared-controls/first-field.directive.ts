import { Directive, ElementRef, afterNextRender, booleanAttribute, inject, input } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';

/** Lets the user type at once. On a phone the keyboard would cover the page before he has seen it. */
@Directive({ selector: '[appFirstField]' })
export class FirstFieldDirective {
  /** False for the others of a list of fields. */
  readonly appFirstField = input(true, { transform: booleanAttribute });

  constructor() {
    const { isTouchDevice } = inject(DeviceInformationService);
    const field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    if (isTouchDevice) return;
    afterNextRender(() => {
      if (this.appFirstField()) field.focus();
    });
  }
}
