import { Dialog } from '@angular/cdk/dialog';
import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { EnvironmentInjector, InjectionToken, Provider, createEnvironmentInjector, inject } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { MatSnackBar } from '@angular/material/snack-bar';
import { PageDialogs } from './page-dialogs.service';

/** In the browser's top layer dialogs and menus would cover our own messages, whatever their level. */
export const overlayLayer: Provider = { provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } };

/**
 * Gives Material's services for dialogs and messages, which follow our own rules. The injector of the whole page can't
 * name these services: what it provides is loaded with the login page, which does without them.
 */
export const OVERLAYS = new InjectionToken<EnvironmentInjector>('OVERLAYS', {
  factory: () =>
    createEnvironmentInjector(
      [MatDialog, MatSnackBar, PageDialogs, { provide: Dialog, useExisting: PageDialogs }, overlayLayer],
      inject(EnvironmentInjector),
    ),
});
