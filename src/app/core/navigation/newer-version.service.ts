import { DOCUMENT, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationError, Router } from '@angular/router';
import { EMPTY, Subject, exhaustMap, filter, fromEvent, merge } from 'rxjs';
import { FETCH, LOCATION } from '../platform/browser';
import { fileMissing } from './missing-files';

/** Pages that were open during an update miss files that it has taken away: only the new version helps them. */
@Injectable({ providedIn: 'root' })
export class NewerVersion {
  /** Tells each time that such a file was missed. */
  readonly missed = new Subject<void>();
  /** From the first such file on. */
  readonly isNeeded = signal(false);

  private readonly document = inject(DOCUMENT);
  private readonly fetch = inject(FETCH);
  private readonly location = inject(LOCATION);

  constructor() {
    const window = this.document.defaultView;
    // Tabs within a page, and what a click loads, have no view of their own.
    const lostPages = inject(Router).events.pipe(filter(event => event instanceof NavigationError));
    const lostParts = window ? fromEvent(window, 'unhandledrejection') : EMPTY;
    merge(fileMissing, lostPages, lostParts)
      .pipe(
        exhaustMap(() => this.check()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** For whom a part of the program is missing: the line may be cut as well. */
  async check(): Promise<void> {
    if (!(await this.isPublished())) return;
    this.isNeeded.set(true);
    this.missed.next();
  }

  load(): void {
    this.location.reload();
  }

  /** The start page names the program's files, whose names change with their content. */
  private async isPublished(): Promise<boolean> {
    const scripts = [...this.document.querySelectorAll('script[type="module"][src]')];
    const names = scripts.map(script => script.getAttribute('src') ?? '');
    const page = await this.fetch(new URL('index.html', this.document.baseURI), { cache: 'no-cache' })
      .then(response => (response.ok ? response.text() : undefined))
      .catch(() => undefined);
    return page !== undefined && names.some(name => !page.includes(name));
  }
}
