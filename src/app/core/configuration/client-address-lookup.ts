/*
 * Reads a JSON answer and turns it into a client address or null. A failed read, an answer without
 * a usable `IP` and the time limit all end in null, not in a rejection. The first value out of the
 * pipe settles the promise.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, defer, firstValueFrom, map, of, tap, timeout } from 'rxjs';
import { LoggerService } from '../logging/logger.service';
import { JsonFiles } from '../platform/json-files';

const GIVE_UP_MS = 2000;

export interface ClientAddress {
  readonly clientIP: string;
}

/** Asks the back office under which public address it sees the client. Never holds up the start for long. */
@Injectable({ providedIn: 'root' })
export class ClientAddressLookup {
  private readonly jsonFiles = inject(JsonFiles);
  private readonly loggerService = inject(LoggerService);

  look(address: string, giveUpMs = 0): Promise<ClientAddress | null> {
    const abort = new AbortController();
    // `timeout` has already left the read when it calls this, so the rejection that the abort may
    // cause logs no second line.
    const giveUp = () => {
      abort.abort();
      this.log('No response for IPCheck');
      return of(null);
    };
    const answer = defer(() => this.jsonFiles.read(address, abort.signal)).pipe(
      catchError(() => of(null)),
      map(readAddress),
      tap(found => {
        this.log(found ? 'Client IP received' : 'Client IP not received');
      }),
      timeout({ each: giveUpMs > 0 ? giveUpMs : GIVE_UP_MS, with: giveUp }),
    );
    return firstValueFrom(answer);
  }

  private log(message: string): void {
    this.loggerService.logInfo(message, 'ConfigService');
  }
}

/**
 * An `IP` that is empty or not a string counts as none.
 */
function readAddress(answer: unknown): ClientAddress | null {
  const { IP } = (answer ?? {}) as { IP?: unknown };
  return typeof IP === 'string' && IP ? { clientIP: IP } : null;
}
