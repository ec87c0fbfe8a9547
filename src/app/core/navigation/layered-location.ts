import { LocationChangeListener, PathLocationStrategy } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { DeviceInformationService } from '../device/device-information.service';
import { Layers } from './layers.service';

/** Under a finger the browser's way back leaves what stands over the page before the page itself. */
@Injectable()
export class LayeredLocation extends PathLocationStrategy {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly layers = inject(Layers);

  /** The browser has gone back already when it tells so: it is sent forward again before anybody else learns of it. */
  override onPopState(tell: LocationChangeListener): void {
    let isReturning = false;
    super.onPopState(event => {
      const isHeld = !isReturning && this.isTouched && this.layers.leaveTop();
      if (isHeld) this.forward();
      else if (!isReturning) tell(event);
      isReturning = isHeld;
    });
  }

  private get isTouched(): boolean {
    return this.deviceInformationService.isTouchDevice;
  }
}
