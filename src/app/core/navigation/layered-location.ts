import { LocationChangeListener, PathLocationStrategy } from '@angular/common';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { DeviceInformationService } from '../device/device-information.service';
import { Layers } from './layers.service';

/** Under a finger the browser's ways back and forward leave what stands over the page before the page itself. */
@Injectable()
export class LayeredLocation extends PathLocationStrategy {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly document = inject(DOCUMENT);
  private readonly layers = inject(Layers);

  /** The browser has gone already when it tells so: it is sent to the page again before anybody else learns of it. */
  override onPopState(tell: LocationChangeListener): void {
    let isReturning = false;
    let distance = -1; // older browsers don't tell it, and mostly go back
    const { navigation } = (this.document.defaultView ?? {}) as Partial<Window>;
    navigation?.addEventListener('currententrychange', ({ from }) => {
      distance = (navigation.currentEntry?.index ?? 0) - from.index;
    });
    super.onPopState(event => {
      const isHeld = !isReturning && this.isTouched && this.layers.leaveTop();
      if (isHeld) this.historyGo(-distance);
      else if (!isReturning) tell(event);
      isReturning = isHeld;
    });
  }

  private get isTouched(): boolean {
    return this.deviceInformationService.isTouchDevice;
  }
}
