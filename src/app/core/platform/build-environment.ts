import { InjectionToken } from '@angular/core';
import { environment } from '@env/environment';
import { Environment } from '@env/environment.model';

/** The constants of this build. */
export const BUILD_ENVIRONMENT = new InjectionToken<Environment>('build environment', {
  providedIn: 'root',
  factory: () => environment,
});
