/*
 * Shows three variants of the empty notice side by side and, below them, a content card with two
 * actions. The card reports a chosen action as an event; its name goes into a signal that the
 * status line displays, and then a document dialog opens.
 */
import { Component, inject, signal } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { ContentAction } from '@app/widget-framework/small-screens/content-actions';
import { ContentDisplayCardComponent } from '@app/widget-framework/small-screens/content-display-card.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { PdfPopupComponent } from '@app/widget-framework/small-screens/pdf-popup.component';
import { SayPipe } from '../say.pipe';

/**
 * The grid gives the three notices equal columns and a fixed height of 120px. Of the card's event
 * the template passes on only the action name.
 */
@Component({
  selector: 'app-small-screens-section',
  imports: [ContentDisplayCardComponent, NoDataAvailableComponent, SayPipe],
  template: `
    <h2>{{ 'Nothing to show, content with actions, a document' | say: 'لا شيء للعرض، ومحتوى مع أوامر، ومستند' }}</h2>
    <div class="places">
      <app-no-data-available [message]="'There are no trades yet.' | say: 'لا توجد صفقات بعد.'" />
      <app-no-data-available [isSearchImage]="true" [message]="'No symbol matches.' | say: 'لا يوجد رمز مطابق.'" />
      <app-no-data-available
        [isOrderBook]="true"
        [message]="'Subscribe to the order book' | say: 'اشترك في سجل الأوامر'"
      />
    </div>
    <app-content-display-card
      [title]="'<b>Annual report 2026</b>' | say: '<b>التقرير السنوي 2026</b>'"
      [fullDescription]="'Averra Bank has published its results.' | say: 'نشر بنك أفيرا نتائجه.'"
      [footerDes]="'12 March 2026' | say: '12 مارس 2026'"
      [actions]="actions"
      [contentData]="'report'"
      (chosen)="onChosen($event.action)"
    />
    <p role="status">{{ chosen() }}</p>
  `,
  styles: `
    .places {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      height: 120px;
    }
  `,
})
export class SmallScreensSectionComponent {
  private readonly dialog = inject(DialogRenderService);

  /**
   * Download is disabled and view is not, so the card gets one action of each kind.
   */
  protected readonly actions: readonly ContentAction[] = [{ type: 'download', disabled: true }, { type: 'view' }];
  /**
   * Empty until the first choice; the status role lets screen readers announce the text when it
   * changes.
   */
  protected readonly chosen = signal('');

  /**
   * Does not look at which action came in beyond displaying it: each one opens the same popup with
   * the same data. An action that must not open the popup would need a branch here.
   */
  protected onChosen(action: string): void {
    this.chosen.set(action);
    const data = { title: 'Annual report', pdfUrl: 'shared-remote-resources/about-us-en.html' };
    this.dialog.open(PdfPopupComponent, data, 'table');
  }
}
