import { Dialog } from '@angular/cdk/dialog';
import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { PageDialogs } from '@app/widget-framework/popup/page-dialogs.service';

/** How dialogs and menus open, on every page. What controls look like, `controlLook` says. */
export function provideLook(): EnvironmentProviders {
  return makeEnvironmentProviders([
    PageDialogs,
    { provide: Dialog, useExisting: PageDialogs },
    // In the browser's top layer dialogs and menus would cover our own messages, whatever their level.
    { provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } },
  ]);
}
