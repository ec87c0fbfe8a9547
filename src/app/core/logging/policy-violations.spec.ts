/*
 * Dispatches two violation events on the document and expects one console line, for the address
 * whose origin differs from that of the log server.
 */
import { TestBed } from '@angular/core/testing';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { LoggerService } from './logger.service';
import { PolicyViolations } from './policy-violations.service';

it('logs where a refused address leads, but no report that itself was refused', () => {
  const console = fakeConsole();
  TestBed.configureTestingModule({ providers: [{ provide: CONSOLE, useValue: console }] });
  TestBed.inject(LoggerService).loggerURL = 'https://log.example/entries';
  TestBed.inject(PolicyViolations);
  for (const blockedURI of ['https://log.example/entries', 'https://elsewhere.example/?session=S-1']) {
    const event = new Event('securitypolicyviolation');
    // A plain `Event` lacks both fields that the listener reads, so they are assigned to it.
    document.dispatchEvent(Object.assign(event, { effectiveDirective: 'connect-src', blockedURI }));
  }
  // The query is gone as well, since only the origin is logged.
  expect(console.lines).toEqual(['[PolicyViolations] Refused by connect-src: https://elsewhere.example']);
});
