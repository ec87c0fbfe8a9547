import { Component, DOCUMENT, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { AppMode } from '@app/config/app-mode';
import { ConfigService } from '@app/core/configuration/config.service';
import { SESSION_STORAGE } from '@app/core/platform/browser';
import { chooseLook } from '../initializer/mode-look';
import { MODE_KEY, modeOfNumber } from '../initializer/start-up.service';

/** Takes the mode out of an address like "/mob/secure/my-alerts/latest" and goes on to the rest. */
@Component({ selector: 'app-mode-redirect', template: '' })
export class ModeRedirectComponent {
  constructor() {
    const configService = inject(ConfigService);
    const { data, url, queryParams } = inject(ActivatedRoute).snapshot;
    const mode = Object.values(AppMode).find(value => value === data['mode']);
    if (mode) configService.appMode = mode;
    // The rest of the address doesn't tell it when the page is loaded anew.
    const number = Object.keys(modeOfNumber).find(key => modeOfNumber[key] === mode);
    if (number) inject(SESSION_STORAGE).setItem(MODE_KEY, number);
    chooseLook(configService.appMode, inject(DOCUMENT).body);
    const path = url.map(segment => segment.path).join('/');
    void inject(Router).navigate([`/${path}`], { queryParams });
  }
}
