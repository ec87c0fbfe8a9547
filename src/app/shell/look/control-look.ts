import { Injector, Provider, createEnvironmentInjector } from '@angular/core';
import { MAT_BUTTON_TOGGLE_DEFAULT_OPTIONS } from '@angular/material/button-toggle';
import { MAT_RIPPLE_GLOBAL_OPTIONS } from '@angular/material/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS } from '@angular/material/form-field';
import { MAT_SNACK_BAR_DEFAULT_OPTIONS, MatSnackBarConfig } from '@angular/material/snack-bar';
import { TimeIntervals } from '@app/config/time-intervals';
import { OVERLAYS, overlayLayer } from '@app/core/dialogs/overlays';
import { PageDialogs } from '@app/core/dialogs/page-dialogs.service';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';

/**
 * How Material's controls look and behave unless a template says otherwise. Each frame around the pages of a logged-in
 * user provides it, and dialogs get it by themselves: the login page does without the controls and their code.
 */
export const controlLook: Provider[] = [
  overlayLayer,
  dateProviders,
  { provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: { appearance: 'outline', subscriptSizing: 'dynamic' } },
  {
    provide: MAT_BUTTON_TOGGLE_DEFAULT_OPTIONS,
    useValue: { hideSingleSelectionIndicator: true, hideMultipleSelectionIndicator: true },
  },
  { provide: MAT_RIPPLE_GLOBAL_OPTIONS, useValue: { disabled: true } },
];

const snackBarDefaults: MatSnackBarConfig = {
  duration: TimeIntervals.SnakBarTimeout,
  verticalPosition: 'top',
  horizontalPosition: 'center',
  panelClass: 'snack-info',
};

/** For what stands in no frame: dialogs, and messages, whose options are those of the page and change in place. */
export function applyControlLook(injector: Injector): void {
  Object.assign(injector.get(MAT_SNACK_BAR_DEFAULT_OPTIONS), snackBarDefaults);
  const overlays = injector.get(OVERLAYS);
  overlays.get(PageDialogs).contentInjector ??= createEnvironmentInjector(controlLook, overlays);
}
