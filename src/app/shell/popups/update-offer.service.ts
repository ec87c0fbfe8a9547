import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationError, Router } from '@angular/router';
import { EMPTY, exhaustMap, filter, fromEvent, merge } from 'rxjs';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { fileMissing } from '@app/core/navigation/missing-files';
import { FETCH, LOCATION } from '@app/core/platform/browser';
import { DialogBoxComponent } from '@app/widget-framework/message-dialog/dialog-box.component';

/** Pages that were open during an update miss files that it has taken away: this offers to load the new version. */
@Injectable({ providedIn: 'root' })
export class UpdateOffer {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly document = inject(DOCUMENT);
  private readonly fetch = inject(FETCH);
  private readonly location = inject(LOCATION);
  private readonly texts = injectTexts();

  constructor() {
    const window = this.document.defaultView;
    // Tabs within a page, and what a click loads, have no view of their own.
    const lostPages = inject(Router).events.pipe(filter(event => event instanceof NavigationError));
    const lostParts = window ? fromEvent(window, 'unhandledrejection') : EMPTY;
    merge(fileMissing, lostPages, lostParts)
      .pipe(
        exhaustMap(() => this.offer()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** What the customer has typed would be lost: he says when. */
  private async offer(): Promise<void> {
    if (!(await this.isReplaced())) return;
    const { LATER, USE_NEWER_VERSION, VERSION_UPDATE, VERSION_UPDATE_RELOAD } = this.texts;
    const message = { title: VERSION_UPDATE, content: VERSION_UPDATE_RELOAD };
    const answers = { btnLabel1: USE_NEWER_VERSION, btnLabel2: LATER };
    // The update has taken the file of this window away too, so it came with this one.
    const { result } = this.dialogRenderService.open(DialogBoxComponent, { ...message, ...answers });
    if ((await result) === DialogBoxResult.First) this.location.reload();
  }

  /** The start page names the program's files, whose names change with their content. */
  private async isReplaced(): Promise<boolean> {
    const scripts = [...this.document.querySelectorAll('script[type="module"][src]')];
    const names = scripts.map(script => script.getAttribute('src') ?? '');
    const page = await this.fetch(new URL('index.html', this.document.baseURI), { cache: 'no-cache' })
      .then(response => (response.ok ? response.text() : undefined))
      .catch(() => undefined);
    return page !== undefined && names.some(name => !page.includes(name));
  }
}
