import { DOCUMENT, Injectable, inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AuthService } from '@app/core/session/auth.service';

const ICON = 'assets/images/favicon.ico';
const WARNING_ICON = 'assets/images/favicon_warning.ico';

/** Warns in the browser's tab while the network is lost, for users who look at another page. */
@Injectable({ providedIn: 'root' })
export class TabIcon {
  private readonly authService = inject(AuthService);
  private readonly document = inject(DOCUMENT);
  private readonly texts = injectTexts();

  /** Until the subscription ends. */
  follow(): Subscription {
    return this.authService.authenticationStatus.subscribe(({ reason }) => {
      const isLost = !!reason && reason === this.texts.NETWORK_ERROR;
      this.document.getElementById('appFaviconVelta')?.setAttribute('href', isLost ? WARNING_ICON : ICON);
    });
  }
}
