import { APP_BOOTSTRAP_LISTENER, ApplicationRef, Provider, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { LoggerService } from '@app/core/logging/logger.service';
import { NAVIGATOR } from '@app/core/platform/browser';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';

const SCRIPT = '/master-sw.js';

/**
 * Registers the worker that keeps the program on the device and answers clicks on notifications. Until it has what it
 * keeps from the beginning, requests of the page may wait for it: it begins when the first page stands and mostly the
 * login is over, and keeps the files of other pages as they are opened.
 */
export function provideServiceWorker(): Provider {
  return { provide: APP_BOOTSTRAP_LISTENER, multi: true, useFactory: registration };
}

function registration(): () => Promise<void> {
  const applicationRef = inject(ApplicationRef);
  const loggerService = inject(LoggerService);
  const { production } = inject(BUILD_ENVIRONMENT);
  // Missing on pages without a secure connection.
  const { serviceWorker } = inject(NAVIGATOR) as Partial<Navigator>;

  return async () => {
    if (!production || !serviceWorker) return;
    try {
      await Promise.race([applicationRef.whenStable(), pause(TimeIntervals.ThirtySeconds)]);
      await pause(TimeIntervals.FifteenSeconds);
      await serviceWorker.register(SCRIPT, { updateViaCache: 'none' });
    } catch (error) {
      loggerService.logWarning('The service worker could not be registered', 'ServiceWorker', error);
    }
  };
}

function pause(ms: number): Promise<void> {
  return new Promise(resolve => setTimeout(resolve, ms));
}
