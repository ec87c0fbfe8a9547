import { Component, inject } from '@angular/core';
import { ClientDeviceInfo } from '@app/core/device/client-device-info';
import { LocalizationService } from '@app/core/localization/localization.service';
import { MESH_VIEW_BOX, wireMesh } from './wire-mesh';

/** The card in front of the picture, in which every page before the login stands. */
@Component({
  selector: 'app-login-frame',
  templateUrl: './login-frame.component.html',
  styles: ':host { display: block; height: 100%; }',
})
export class LoginFrameComponent {
  private readonly localizationService = inject(LocalizationService);

  protected readonly appVersion = ClientDeviceInfo.getInstance().deviceClientVersion();
  protected readonly mesh = wireMesh();
  protected readonly meshViewBox = MESH_VIEW_BOX;

  protected get texts() {
    return this.localizationService.language;
  }
}
