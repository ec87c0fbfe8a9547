/*
 * Lists the devices with a login and lets the customer remove those other than the one in use.
 * `load` sends the inquiry, its state feeds `devices`, and the template shows either the list or
 * the state with a way to retry. Removing happens in a dialog, whose outcome decides whether the
 * list is loaded again. There is no `keep`, as nothing here waits to be saved.
 */
import { Component, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { ChangeOutcome } from '@app/stores/trading/submission/change';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { DeviceRecord, readDevices } from './device-record';
import { RemoveDevicePreferenceComponent } from './remove-device-preference.component';

/** Where the customer is logged in, and the way to end that on another device. */
@Component({
  selector: 'app-active-sessions-preference',
  imports: [DataStateComponent, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.ACTIVE_SESSIONS">
      @if (devices(); as devices) {
        <ul>
          @for (device of devices; track device.userDeviceId) {
            <li>
              <span class="grow">
                {{ device.userDeviceName || device.userDeviceId }}
                <small class="muted">{{ device.userDeviceId }}</small>
              </span>
              @if (isOwn(device)) {
                <span class="chip">{{ texts.ACTIVE }}</span>
              } @else {
                <button type="button" class="btn btn--small" (click)="removeDevice(device)">
                  {{ texts.REMOVE_DEVICE }}
                </button>
              }
            </li>
          } @empty {
            <app-data-state state="none" />
          }
        </ul>
      } @else {
        <app-data-state [state]="state()" (retry)="load()" />
      }
    </app-preference-item>
  `,
  styles: `
    li {
      display: flex;
      align-items: center;
      gap: var(--sp-2);
      padding-block: var(--sp-2);
    }
    li + li {
      border-top: 1px solid var(--line-2);
    }
    small {
      display: block;
      overflow-wrap: anywhere;
    }
  `,
})
export class ActiveSessionsPreferenceComponent extends PreferenceItemBase {
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  private readonly sessions = new LatestInquiry();
  protected readonly state = this.sessions.state;
  protected readonly devices = computed(() => {
    const state = this.state();
    // `awaited` is a plain string without a `kind`, so it has to be ruled out first.
    return state !== 'awaited' && state.kind === 'answered' ? readDevices(state.data) : undefined;
  });

  protected override onInit(): void {
    this.load();
  }

  protected load(): void {
    void this.sessions.ask(TradeRequests.ActiveSessions);
  }

  /** Another customer may use the same device. */
  protected isOwn({ customerNumber, userDeviceId }: DeviceRecord): boolean {
    // Both have to match: this device under another customer number gets the button to remove it,
    // not the chip.
    return customerNumber === this.userEntity.userId && userDeviceId === this.userState.userDeviceId;
  }

  protected async removeDevice(device: DeviceRecord): Promise<void> {
    const outcome = await this.dialog.open<ChangeOutcome>(RemoveDevicePreferenceComponent, device).result;
    // A dialog closed without an outcome leaves the list as it is.
    if (outcome) this.load();
    // An unknown outcome loads the list at once, and a second time if `settled` later resolves to
    // something true, since the first answer may have come too early to show the removal.
    if (outcome?.kind === 'unknown' && (await outcome.settled)) this.load();
  }
}
