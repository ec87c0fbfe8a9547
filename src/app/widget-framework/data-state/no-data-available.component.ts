import { Component, computed, inject, input } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';

/** Stands where a list, a chart or a page has nothing to show. */
@Component({
  selector: 'app-no-data-available',
  imports: [IconComponent],
  template: `
    <div class="state" role="status">
      @if (icon(); as name) {
        <app-icon [name]="name" />
      }
      @if (isLink()) {
        <button type="button" class="btn btn--quiet" (click)="onClick()">{{ text() }}</button>
      } @else {
        <p class="state__text">{{ text() }}</p>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    :host(.is-line) {
      height: auto;
    }
    .btn {
      height: auto;
      text-align: center;
      white-space: normal;
    }
  `,
  host: { '[class.is-line]': 'isLine()' },
})
export class NoDataAvailableComponent {
  /** What is missing, in the user's language; without it a general sentence. */
  readonly message = input<string>();
  /** A search has found nothing. */
  readonly isSearchImage = input(false);
  /** The user lacks the data of an order book: the message leads to where he subscribes to it. */
  readonly isOrderBook = input(false);

  /** Stands beside something that there is. */
  readonly isLine = input(false);

  private readonly configService = inject(ConfigService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  /** Would cover the page to which the message leads. */
  private readonly window = inject<Partial<MatDialogRef<unknown>>>(MatDialogRef, { optional: true });
  protected readonly texts = injectTexts();
  private readonly navigationService = inject(NavigationService);

  protected readonly text = computed(() => this.message() ?? this.texts.NO_DATA_AVAILABLE);
  protected readonly isLink = computed(() => this.isOrderBook() && !this.configService.isWidgetMode);
  /** A phone and an embedded widget have no room for the general picture. */
  protected readonly icon = computed(() => {
    if (this.isSearchImage()) return 'search';
    const hasRoom = !this.isLine() && !this.deviceInformationService.isMobileDevice && !this.configService.isWidgetMode;
    return hasRoom ? 'inbox' : undefined;
  });

  onSubscribeLInkClicked(): void {
    const navUrl = '/secure/preferences/subscriptions';
    this.navigationService.navigateToRootView('preferences', { navUrl, isOrderBook: true });
  }

  onSubscribeLInkClickedMob(): void {
    void this.navigationService.navigateToChildView('preferences', { page: 'subscriptions', isOrderBook: true });
  }

  protected onClick(): void {
    this.window?.close?.();
    if (this.deviceInformationService.isMobileDevice) this.onSubscribeLInkClickedMob();
    else this.onSubscribeLInkClicked();
  }
}
