/*
 * Answers a customer's requests to list, save, change, delete and acknowledge alerts, working on
 * an alert book. The returned handler looks up an operation by name, runs it under the customer's
 * user id, and then calls `changed` unless the operation is a listing. Listings are filtered by
 * period, type and one flag, then cut to a single page. Nothing is kept here between requests: the
 * book holds the state.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { Alert, AlertNotification } from '../../content/alerts/alert';
import { readAlertDraft } from '../../content/alerts/alert';
import type { AlertBook } from '../../content/alerts/alert-book';
import { failure, MetaHandler, nothingFound, pageIndexOf, pageSizeOf, Sections } from '../meta/meta-handler';
import { readMoment } from '../wire-time';

const DAY_MS = 86_400_000;
const USUAL_ROWS = 10;
const MAX_ALERTS = 500;

type Parameters = Readonly<Record<string, unknown>>;
type Operation = (userId: string, parameters: Parameters, request: PriceRequest) => Sections;

/** The alert manager: the operation stands in `APM.MTYPE`, what it needs in `APM.PARAM`. */
export function alerts(book: AlertBook, changed: () => void): MetaHandler {
  const operations: Readonly<Record<string, Operation>> = {
    LIST: (userId, parameters, request) => listAlerts(book.alertsOf(userId), parameters, request),
    NOTIFLIST: (userId, parameters, request) => listNotifications(book.notificationsOf(userId), parameters, request),
    SAVE: (userId, parameters) => {
      const draft = readAlertDraft(parameters);
      // The limit is checked before the add: with 499 alerts one more is accepted, with 500 it is
      // refused. It also comes before the draft check, so a customer at the limit hears of the
      // limit even when the draft cannot be read.
      if (book.alertsOf(userId).length >= MAX_ALERTS) return failure('You have too many alerts');
      return draft ? saved(book.add(userId, draft)) : failure('The alert cannot be read');
    },
    UPDATE: (userId, parameters) => {
      const draft = readAlertDraft(parameters);
      // An unreadable draft ends the expression before the book is touched, and it gets the same
      // answer as an unknown id.
      const alert = draft && book.update(userId, idOf(parameters, 'alertID', 'alertId'), draft);
      return alert ? saved(alert) : failure('The alert is not known');
    },
    DLT: (userId, parameters) => {
      const alertID = idOf(parameters, 'alertID', 'alertId');
      return book.remove(userId, alertID)
        ? { STC: PriceAnswerStatus.Good, DELETE: [{ alertID, status: PriceAnswerStatus.Good }] }
        : failure('The alert is not known');
    },
    NOTIFACK: (userId, parameters) => {
      const notificationId = idOf(parameters, 'notificationId');
      return book.acknowledge(userId, notificationId)
        ? { STC: PriceAnswerStatus.Good, notificationId }
        : failure('The notification is not known');
    },
  };
  return (request, { customer }) => {
    const name = String(request.APM?.['MTYPE']);
    // The own-property check keeps inherited names such as "toString" from being taken for
    // operations. A missing MTYPE becomes the text "undefined", which is no operation either.
    const operation = Object.hasOwn(operations, name) ? operations[name] : undefined;
    if (!operation) return nothingFound;
    const answer = operation(customer.userId, readParameters(request), request);
    // This relies on the names: LIST and NOTIFLIST end in LIST and skip the callback, so a new
    // operation that only reads needs that ending too. A failed change still calls it.
    if (!name.endsWith('LIST')) changed();
    return answer;
  };
}

function readParameters(request: PriceRequest): Parameters {
  const parameters = request.APM?.['PARAM'];
  // `typeof null` is "object" as well, hence the second test. The empty object lets the operations
  // read parameters without checking for their absence.
  return typeof parameters === 'object' && parameters !== null ? (parameters as Parameters) : {};
}

function idOf(parameters: Parameters, ...names: readonly string[]): string {
  // The names are tried in the order given, and the first with a string or a number wins. Numbers
  // become text, so 17 and "17" name the same alert.
  const value = names.map(name => parameters[name]).find(each => typeof each === 'string' || typeof each === 'number');
  return value === undefined ? '' : String(value);
}

function saved({ alertID }: Alert): Sections {
  return { STC: PriceAnswerStatus.Good, CONTENT: [{ alertID }] };
}

function listAlerts(all: readonly Alert[], parameters: Parameters, request: PriceRequest): Sections {
  const matches = all.filter(
    alert =>
      isInPeriod(alert, parameters) && isOfType(alert, parameters) && passesFlag(alert.active, parameters['STATUS']),
  );
  // Only an explicit false turns the order round. `reverse` works in place, which is harmless
  // because `filter` has just made a new array, so the book's own list keeps its order.
  const sorted = parameters['SORT-ASC'] === false ? matches.reverse() : matches;
  // The added `id` gives `page` one name to search by for alerts and notifications alike; `page`
  // takes it out again before answering.
  const records = sorted.map(alert => ({ ...alert, id: alert.alertID }));
  return page(records, parameters, request);
}

function listNotifications(all: readonly AlertNotification[], parameters: Parameters, request: PriceRequest): Sections {
  const matches = all.filter(
    each =>
      isInPeriod(each, parameters) &&
      isOfType(each, parameters) &&
      passesFlag(each.acknowledged, parameters['ACKNOWLEDGED']),
  );
  return page(
    matches.map(each => ({ ...each, id: each.notificationId })),
    parameters,
    request,
  );
}

/** A last day without a time of day counts whole. */
function isInPeriod({ created }: { readonly created: number }, parameters: Parameters): boolean {
  const end = parameters['END-DATE'];
  // Eight characters are a bare date, so 86,399,999 ms are added to reach the last millisecond of
  // that day. Anything longer gets 999 ms, which takes in the whole second. Without an end date
  // the sum stays Infinity.
  const last = (readMoment(end) ?? Infinity) + (String(end).length === 8 ? DAY_MS - 1 : 999);
  return created >= (readMoment(parameters['START-DATE']) ?? -Infinity) && created <= last;
}

function isOfType({ type }: { readonly type: string }, parameters: Parameters): boolean {
  const wanted = parameters['TYPE'];
  return wanted === undefined || wanted === 'ALL' || wanted === type;
}

function passesFlag(flag: boolean, wanted: unknown): boolean {
  return typeof wanted !== 'boolean' || flag === wanted;
}

/** Pages go on behind the entry that "NEXT-ID" names, or by number, where 0 and 1 are both the first. */
function page(
  records: readonly (Readonly<Record<string, unknown>> & { readonly id: string })[],
  parameters: Parameters,
  request: PriceRequest,
): Sections {
  const size = pageSizeOf(request, USUAL_ROWS);
  const previous = records.findIndex(({ id }) => id === idOf(parameters, 'NEXT-ID'));
  // An entry found at index 9 starts the page at 10, whatever page number was sent. Otherwise, at
  // 10 rows, page 3 starts at 20, and pages 0 and 1 at 0. An id that is no longer in the list
  // falls back to the page number.
  const start = previous >= 0 ? previous + 1 : Math.max(0, pageIndexOf(request) - 1) * size;
  // The number is worked out from the start, so a page that begins behind entry 13 of size 10 is
  // still number 2. An empty list has 0 pages but number 1.
  const PAGE = {
    size,
    number: Math.floor(start / size) + 1,
    totalPages: Math.ceil(records.length / size),
    totalElements: records.length,
  };
  return {
    STC: PriceAnswerStatus.Good,
    PAGE,
    CONTENT: records.slice(start, start + size).map(({ id: _id, ...record }) => record),
  };
}
