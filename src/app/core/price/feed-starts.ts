import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { PriceMessageTypes } from '@protocol/price/message-types';

/** Feeds that begin, also after a lost line: each of them first tells everything anew. */
@Injectable({ providedIn: 'root' })
export class FeedStarts {
  /** Symbol keys or exchange codes by the type of their request. */
  readonly starts = new Subject<{ readonly type: PriceMessageTypes; readonly items: readonly string[] }>();
}
