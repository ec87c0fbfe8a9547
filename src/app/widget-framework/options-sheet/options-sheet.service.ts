import { Injectable, inject } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { MenuEntry } from '../grid/grid-owner';

/** For a finger what the menu of the right click is for a pointer. */
@Injectable({ providedIn: 'root' })
export class OptionsSheet {
  private readonly dialogRenderService = inject(DialogRenderService);

  /** The title names what the finger has touched. */
  async open(title: string, entries: readonly MenuEntry[]): Promise<void> {
    const { OptionsSheetComponent } = await import('./options-sheet.component');
    this.dialogRenderService.open(OptionsSheetComponent, { title, entries }, 'options');
  }
}
