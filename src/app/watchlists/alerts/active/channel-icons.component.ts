/*
 * Draws a bell for an alert that comes by push and an envelope for one that comes by mail. One
 * component takes the alert itself and can stand anywhere; the other is a thin grid cell that
 * passes on the alert of its row. Whether the envelope is crossed out depends on a flag in the
 * alerts store, which holds for all alerts alike.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AlertChannel } from '@protocol/codes/alerts';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { BaseCellRendererComponent } from '@app/widget-framework/cells/base-cell-renderer.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ActiveAlertRow } from './active-alert-row';

/** How an alert reaches the customer. Mails are crossed out while nobody has confirmed their address. */
@Component({
  selector: 'app-channel-icons',
  imports: [IconComponent],
  template: `
    @if (hasPush()) {
      <app-icon name="bell icon--small" [label]="texts.ALERT_BY_PUSH" />
    }
    @if (hasEmail()) {
      @let isVerified = alertDataStore.isEmailVerified;
      <span [class.is-off]="!isVerified">
        <app-icon name="mail icon--small" [label]="isVerified ? texts.ALERT_BY_EMAIL : texts.EMAIL_NOT_VERIFIED" />
      </span>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: var(--sp-2);
      height: 100%;
    }
    span {
      position: relative;
      display: inline-flex;
    }
    .is-off {
      color: var(--text-3);
    }
    .is-off::after {
      content: '';
      position: absolute;
      inset: 50% -1px auto;
      border-top: 1px solid var(--down);
      rotate: -45deg;
    }
  `,
})
export class ChannelIconsComponent {
  /**
   * Being required, it must be bound by the parent; Angular throws when it is read before that.
   */
  readonly alert = input.required<AlertEntity>();

  protected readonly alertDataStore = inject(AlertsDataStore);
  protected readonly texts = injectTexts();
  /**
   * The two channels are independent: an alert may show both icons, one or none.
   */
  protected readonly hasPush = computed(() => this.alert().channels.includes(AlertChannel.Push));
  protected readonly hasEmail = computed(() => this.alert().channels.includes(AlertChannel.Email));
}

/**
 * The grid hands a cell its row, not an alert, hence this wrapper. Without a row it draws nothing,
 * which also keeps the required input from being left unset.
 */
@Component({
  selector: 'app-channel-icons-cell',
  imports: [ChannelIconsComponent],
  template: `
    @if (row; as row) {
      <app-channel-icons [alert]="row.alertobj" />
    }
  `,
})
export class ChannelIconsCellComponent extends BaseCellRendererComponent<ActiveAlertRow> {}
