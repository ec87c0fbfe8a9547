import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { exhaustMap, filter } from 'rxjs';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NewerVersion } from '@app/core/navigation/newer-version.service';
import { FirstScreen } from '@app/core/session/first-screen.service';
import { DialogBoxComponent } from '@app/widget-framework/message-dialog/dialog-box.component';

/** Offers to load the new version to pages that can't go on without it. */
@Injectable({ providedIn: 'root' })
export class UpdateOffer {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly newerVersion = inject(NewerVersion);
  private readonly texts = injectTexts();

  constructor() {
    const firstScreen = inject(FirstScreen);
    this.newerVersion.missed
      .pipe(
        filter(() => !firstScreen.isDue()), // the login page has an offer of its own
        exhaustMap(() => this.offer()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** What the customer has typed would be lost: he says when. */
  private async offer(): Promise<void> {
    const { LATER, USE_NEWER_VERSION, VERSION_UPDATE, VERSION_UPDATE_RELOAD } = this.texts;
    const message = { title: VERSION_UPDATE, content: VERSION_UPDATE_RELOAD };
    const answers = { btnLabel1: USE_NEWER_VERSION, btnLabel2: LATER };
    // The update has taken the file of this window away too, so it came with this one.
    const { result } = this.dialogRenderService.open(DialogBoxComponent, { ...message, ...answers });
    if ((await result) === DialogBoxResult.First) this.newerVersion.load();
  }
}
