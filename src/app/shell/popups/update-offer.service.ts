import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { exhaustMap } from 'rxjs';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { fileMissing } from '@app/core/navigation/missing-files';
import { FETCH, LOCATION } from '@app/core/platform/browser';

/** Pages that were open during an update miss files that it has taken away: this offers to load the new version. */
@Injectable({ providedIn: 'root' })
export class UpdateOffer {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly document = inject(DOCUMENT);
  private readonly fetch = inject(FETCH);
  private readonly location = inject(LOCATION);
  private readonly texts = injectTexts();

  constructor() {
    fileMissing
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
    const question = { title: VERSION_UPDATE, content: VERSION_UPDATE_RELOAD };
    const isAgreed = await this.dialogRenderService.ask({
      ...question,
      btnLabel1: USE_NEWER_VERSION,
      btnLabel2: LATER,
    });
    if (isAgreed) this.location.reload();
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
