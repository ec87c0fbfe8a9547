/*
 * Stores one record of chart layouts for each logged-in customer and gives it back on request.
 * Records live in memory, and the environment's state takes snapshots of them and restores them. A
 * POST replaces the customer's whole record; nothing is merged.
 */
import { isRecord } from '@protocol/json';
import type { Environment, SavedPart } from '../server/environment';
import type { HttpRoute } from '../server/routes';
import { forCustomers, httpFailure, readBody } from './http-answers';

const MAX_LENGTH = 1_000_000;

/** The one record of saved charts of each customer, kept as it comes. */
class ChartLayouts implements SavedPart {
  private readonly records = new Map<string, Readonly<Record<string, unknown>>>();

  read(userId: string): Readonly<Record<string, unknown>> | undefined {
    return this.records.get(userId);
  }

  save(userId: string, record: Readonly<Record<string, unknown>>): void {
    this.records.set(userId, record);
  }

  snapshot(): unknown {
    return Object.fromEntries(this.records);
  }

  restore(data: unknown): void {
    // Throwing before the clear keeps the present records when the saved data has the wrong shape.
    if (!isRecord(data)) throw new TypeError('Chart layouts are a record by user');
    this.records.clear();
    // An entry that isn't a record is dropped by itself, and the other customers keep theirs.
    for (const [userId, record] of Object.entries(data)) if (isRecord(record)) this.records.set(userId, record);
  }
}

/** The profile service. */
export function profileRoutes(environment: Environment): HttpRoute[] {
  const layouts = new ChartLayouts();
  // With StateFile, add restores at once, so saved layouts are in place before the routes are
  // returned.
  environment.state.add('chart-layouts', layouts);
  const path = '/profile/chart-layouts';
  return [
    {
      method: 'GET',
      path,
      answer: forCustomers(environment, (_request, { userId }) => {
        const record = layouts.read(userId);
        return record ? { body: record } : httpFailure(404, 'Nothing saved yet');
      }),
    },
    {
      method: 'POST',
      path,
      answer: forCustomers(environment, (request, { userId }) => {
        // The length is checked before parsing, so a body that is too long is never parsed and
        // gets the same 400 as an unreadable one.
        const record = request.body.length <= MAX_LENGTH ? readBody(request) : undefined;
        if (!record) return httpFailure(400, 'The charts cannot be read');
        layouts.save(userId, record);
        // save changes only the memory; this call reports that there is something to write.
        environment.state.changed();
        return { body: record };
      }),
    },
  ];
}
