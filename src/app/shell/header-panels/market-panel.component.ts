/*
 * Switches between the two header panels. The preferred market decides the first panel; after that
 * the notification sent by HeaderExchanges does, and the panel that goes is destroyed and gives up
 * its own subscriptions.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { HeaderExchanges } from './header-exchanges.service';
import { MarketStatusHeaderComponent } from './market-status-header.component';
import { HeaderPanelType, panelTypeOf } from './panel-exchange';
import { PriceHeaderComponent } from './price-header.component';

/** Shows the panel that belongs to the market which the user looks at. */
@Component({
  selector: 'app-market-panel',
  imports: [MarketStatusHeaderComponent, PriceHeaderComponent],
  template: `
    @if (type() === Type.PriceHeader) {
      <app-price-header />
    } @else {
      <app-market-status-header />
    }
  `,
  styles: ':host { display: contents; }',
})
export class MarketPanelComponent {
  protected readonly Type = HeaderPanelType;
  protected readonly type = signal(panelTypeOf(inject(HeaderExchanges).preferredCode()));

  constructor() {
    const listening = inject(NotificationService).listen(NotificationTypes.SelectedHeaderTypeChanged, type => {
      // A notification without a type keeps the current panel.
      if (type) this.type.set(type);
    });
    // The listener is not tied to the component by itself, so it is ended here.
    inject(DestroyRef).onDestroy(() => {
      listening.unsubscribe();
    });
  }
}
