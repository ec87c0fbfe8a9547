import { Component, computed, inject, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PriceFlow } from '@app/core/price/price-flow.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { PricesStoppedComponent } from '@app/widget-framework/price-age/prices-stopped.component';
import { UserState } from '@auth/user-state';

/** Says before an order leaves that the prices on screen stand still, or come late. */
@Component({
  selector: 'app-price-notes',
  imports: [IconComponent, PricesStoppedComponent],
  template: `
    @if (priceFlow.hasStopped()) {
      <p class="note">
        <app-icon name="triangle-alert icon--small" />
        <app-prices-stopped [exchange]="exchange()" [isWarning]="true" />
      </p>
    }
    @if (isDelayed()) {
      <p class="note">
        <app-icon name="triangle-alert icon--small" />
        <span>
          {{ texts.DISCLAIMER }}: {{ texts.DELAYED_ORDER_CONFIRM_DISCLAIMER_TXT }}
          @if (canSubscribe) {
            <button type="button" class="link" (click)="onSubscribeLInkClicked()">{{ texts.CLICK_HERE }}</button>
          }
        </span>
      </p>
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    .link {
      color: var(--accent-text);
    }
  `,
})
export class PriceNotesComponent {
  readonly exchange = input.required<string>();
  /** The customer goes to order live prices. */
  readonly left = output();

  protected readonly canSubscribe = 'preferences' in inject(VIEW_LOADERS);
  private readonly navigationService = inject(NavigationService);
  protected readonly priceFlow = inject(PriceFlow);
  protected readonly texts = injectTexts();

  protected readonly isDelayed = computed(() => UserState.getInstance().isDelayedExchange(this.exchange()));

  protected onSubscribeLInkClicked(): void {
    this.left.emit();
    this.navigationService.navigateToRootView('preferences', { navUrl: '/secure/preferences/subscriptions' });
  }
}
