import { Injectable, inject } from '@angular/core';
import { FETCH } from '../platform/browser';
import { describeLogData } from './log-data';
import { LogEntry } from './log-entry';

const COLLECT_MS = 5000;
const MOST_ENTRIES = 200;

/** Sends log entries in batches. What a server that cannot be reached misses is dropped: the log never costs memory. */
@Injectable({ providedIn: 'root' })
export class LogServer {
  private readonly fetch = inject(FETCH);
  private waiting: object[] = [];

  send(entry: LogEntry, address: string): void {
    if (this.waiting.length >= MOST_ENTRIES) return;
    this.waiting.push({ ...entry, data: describeLogData(entry.data) });
    if (this.waiting.length === 1) setTimeout(() => void this.flush(address), COLLECT_MS);
  }

  private async flush(address: string): Promise<void> {
    const body = JSON.stringify(this.waiting);
    this.waiting = [];
    // A failure is not logged: the entry about it would fail in the same way, for ever.
    const headers = { 'Content-Type': 'application/json' };
    await this.fetch(address, { method: 'POST', headers, body }).catch(() => null);
  }
}
