import { DOCUMENT, Injectable, inject } from '@angular/core';
import { fromEvent } from 'rxjs';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { LoggerService } from './logger.service';

/** Logs what the content security policy has refused: an attack, or a server that the configuration lacks. */
@Injectable({ providedIn: 'root' })
export class PolicyViolations {
  constructor() {
    const loggerService = inject(LoggerService);
    fromEvent<SecurityPolicyViolationEvent>(inject(DOCUMENT), 'securitypolicyviolation')
      .pipe(takeUntilDestroyed())
      .subscribe(({ effectiveDirective, blockedURI }) => {
        // Only the origin: the rest of an address may hold a session.
        const blocked = URL.parse(blockedURI)?.origin ?? blockedURI;
        // A log server that the policy lacks could not hear of it: each report would be refused in turn, for ever.
        if (blocked === URL.parse(loggerService.loggerURL)?.origin) return;
        loggerService.logWarning(`Refused by ${effectiveDirective}: ${blocked}`, 'PolicyViolations');
      });
  }
}
