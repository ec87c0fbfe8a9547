import { NgModule, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { primaryPath } from '@app/core/navigation/addresses';
import { FbPixelService } from './fb-pixel.service';
import { GoogleAnalytics } from './google-analytics.service';
import { Monitoring } from './monitoring.service';

/** Starts the analytics that the institution has configured, and tells them which pages are visited. */
@NgModule({})
export class UtilityServicesModule {
  constructor() {
    const fbPixelService = inject(FbPixelService);
    const gaService = inject(GoogleAnalytics);
    inject(Monitoring);
    inject(Router)
      .events.pipe(filter(event => event instanceof NavigationEnd))
      .subscribe(({ urlAfterRedirects }) => {
        const page = primaryPath(urlAfterRedirects); // without the query, which may name the user's symbols
        fbPixelService.recordPageVisit(page);
        gaService.recordPageVisit(page);
      });
  }
}
