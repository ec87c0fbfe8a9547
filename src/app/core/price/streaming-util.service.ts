import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { ParsedPriceAnswer } from './parsed-price-answer';

/** Answers that are also stored on the device come as a list; a single one under `data` only reaches the stores. */
export type RestResponseItem = readonly ParsedPriceAnswer[] | { readonly data: ParsedPriceAnswer };

/** Leads answers that did not arrive on a price socket to the price response handler. */
@Injectable({ providedIn: 'root' })
export class StreamingUtilService {
  private readonly restResponseStream$ = new Subject<RestResponseItem>();

  getRestResponseStream(): Subject<RestResponseItem> {
    return this.restResponseStream$;
  }
}
