import { Injectable, inject } from '@angular/core';
import { FETCH } from './browser';

/** Reads the JSON files that the server publishes, past the interceptors that sign requests to the back ends. */
@Injectable({ providedIn: 'root' })
export class JsonFiles {
  private readonly fetch = inject(FETCH);

  /** Rejects when the file is missing or is no JSON (a server may answer a missing file with its start page). */
  async read(address: string, signal?: AbortSignal): Promise<unknown> {
    const response = await this.fetch(address, { signal: signal ?? null });
    if (!response.ok) throw new Error(`${address}: HTTP ${response.status}`);
    return response.json();
  }
}
