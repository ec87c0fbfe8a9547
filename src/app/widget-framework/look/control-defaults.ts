import { Injector } from '@angular/core';
import { MAT_BUTTON_TOGGLE_DEFAULT_OPTIONS } from '@angular/material/button-toggle';
import { MAT_SLIDE_TOGGLE_DEFAULT_OPTIONS } from '@angular/material/slide-toggle';
import { MAT_SNACK_BAR_DEFAULT_OPTIONS, MatSnackBarConfig } from '@angular/material/snack-bar';
import { TimeIntervals } from '@app/config/time-intervals';

const snackBarDefaults: MatSnackBarConfig = {
  duration: TimeIntervals.SnakBarTimeout,
  verticalPosition: 'top',
  horizontalPosition: 'center',
  panelClass: 'snack-info',
};

/**
 * What `provideLook` would set for these controls if their code came with the first page, which needs none of them. The
 * tokens give one object to everyone, so it is changed in place.
 */
export function setControlDefaults(injector: Injector): void {
  Object.assign(injector.get(MAT_BUTTON_TOGGLE_DEFAULT_OPTIONS), {
    hideSingleSelectionIndicator: true,
    hideMultipleSelectionIndicator: true,
  });
  Object.assign(injector.get(MAT_SLIDE_TOGGLE_DEFAULT_OPTIONS), { hideIcon: true });
  Object.assign(injector.get(MAT_SNACK_BAR_DEFAULT_OPTIONS), snackBarDefaults);
}
