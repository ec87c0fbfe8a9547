import { Dialog } from '@angular/cdk/dialog';
import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { MAT_RIPPLE_GLOBAL_OPTIONS } from '@angular/material/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS } from '@angular/material/form-field';
import { PageDialogs } from '../popup/page-dialogs.service';
import { provideDates } from '../shared-controls/page-date-adapter';

/** How Material's components look and behave unless a template says otherwise. */
export function provideLook(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideDates(),
    { provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: { appearance: 'outline', subscriptSizing: 'dynamic' } },
    { provide: MAT_RIPPLE_GLOBAL_OPTIONS, useValue: { disabled: true } },
    { provide: Dialog, useClass: PageDialogs },
    // In the browser's top layer dialogs and menus would cover our own messages, whatever their level.
    { provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } },
  ]);
}
