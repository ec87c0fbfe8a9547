import { Observable, Subject, defer, startWith } from 'rxjs';
import { PortfolioDataUpdateEvent } from '@app/constants/portfolio';

/**
 * Answers for a period that the user chose. Screens ask when they listen, and keep what comes on the device under the
 * period they asked for: a notice of the answer before would have them keep that one.
 */
const answersForPeriods: ReadonlySet<PortfolioDataUpdateEvent> = new Set([
  PortfolioDataUpdateEvent.statementChartDataUpdated,
  PortfolioDataUpdateEvent.dividendsDataUpdated,
  PortfolioDataUpdateEvent.pnLListUpdated,
  PortfolioDataUpdateEvent.positionsPnLDataUpdated,
]);

/** One stream for each kind of data: true when it has changed, false when an answer held none. */
export class UpdateNotices {
  private readonly subjects = new Map<PortfolioDataUpdateEvent, Subject<boolean>>();
  private readonly streams = new Map<PortfolioDataUpdateEvent, Observable<boolean>>();
  private readonly latest = new Map<PortfolioDataUpdateEvent, boolean>();

  /** Whoever comes late hears the latest notice first. */
  of(event: PortfolioDataUpdateEvent): Observable<boolean> {
    let stream = this.streams.get(event);
    if (!stream) {
      stream = defer(() => this.fromNow(event));
      this.streams.set(event, stream);
    }
    return stream;
  }

  send(event: PortfolioDataUpdateEvent, isUpdated: boolean): void {
    if (!answersForPeriods.has(event)) this.latest.set(event, isUpdated);
    this.subjectOf(event).next(isUpdated);
  }

  /** Nobody hears of the former customer's data. */
  forget(): void {
    this.latest.clear();
  }

  private fromNow(event: PortfolioDataUpdateEvent): Observable<boolean> {
    const latest = this.latest.get(event);
    const notices = this.subjectOf(event);
    return latest === undefined ? notices : notices.pipe(startWith(latest));
  }

  private subjectOf(event: PortfolioDataUpdateEvent): Subject<boolean> {
    let subject = this.subjects.get(event);
    if (!subject) this.subjects.set(event, (subject = new Subject()));
    return subject;
  }
}
