/*
 * Opens the dialog of the analysis settings at a click and changes nothing itself. The component
 * of the dialog is imported only then, so that showing the button doesn't need its code, and the
 * import has to be awaited before the class can be handed to the dialog service.
 */
import { Component, inject } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';

/** Changes the period, the index and the exchange of the cards that have it. */
@Component({
  selector: 'app-settings-button',
  imports: [IconButtonComponent],
  template: `
    <button
      appIconButton="uni-settings icon--small"
      [aria-label]="texts.ANALYSIS_SETTINGS"
      (click)="openPreferenceEdit()"
    ></button>
  `,
})
export class SettingsButtonComponent {
  private readonly dialogRenderService = inject(DialogRenderService);
  protected readonly texts = injectTexts();

  protected async openPreferenceEdit(): Promise<void> {
    const { AnalysisSettingsComponent } = await import('./analysis-settings.component');
    this.dialogRenderService.open(AnalysisSettingsComponent, { mainTitle: 'ANALYSIS_SETTINGS' }, 'panel');
  }
}
