/*
 * Stacks the items of one settings page in named router outlets and tells each item that it stands
 * on a page. The router fills an outlet, the outlet's event reaches `onActivate`, and that sets
 * the two flags from which the item's frame works out its title and its way back. The subclasses
 * share the template and the styles, and one of them changes the list of outlets.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { PreferenceItemBase } from './preference-item-base';

const template = `
  @for (outlet of outlets; track outlet) {
    <div class="item">
      <router-outlet
        [name]="'outlet' + outlet"
        (activate)="onActivate($event, outlet)"
        (deactivate)="onDeactivate(outlet)"
        (attach)="onAttach($event, outlet)"
        (detach)="onDetach($event, outlet)"
      />
    </div>
  }
`;
/**
 * An outlet without an item leaves its wrapper empty; hiding it keeps the column's gap from being
 * counted for nothing.
 */
const styles = `
  :host {
    display: flex;
    flex-direction: column;
    gap: var(--gap-card);
    width: 100%;
    max-width: 720px;
    margin-inline: auto;
  }
  .item:not(:has(> :not(router-outlet))) {
    display: none;
  }
`;

/** The items of one page of the settings, one under the other. The first one has the way back. */
@Component({ selector: 'app-preference-items', imports: [RouterOutlet], template, styles })
export class PreferenceItemsComponent extends LayoutBaseComponent {
  /**
   * The numbers become the names `outlet1` to `outlet5`, which have to match those that
   * `pageRoute` gives to the items.
   */
  protected readonly outlets: readonly number[] = [1, 2, 3, 4, 5];

  override onActivate(component: object, outletNumber?: number): void {
    super.onActivate(component, outletNumber);
    if (!(component instanceof PreferenceItemBase)) return;
    component.isPrefInvokeFromSettingsPage = true;
    // With items in outlets 1 and 3, the one in 1 gets false and the one in 3 true.
    component.disableBackButton = outletNumber !== 1;
  }
}

@Component({ selector: 'app-preferences-notifications', imports: [RouterOutlet], template, styles })
export class PreferencesNotificationsComponent extends PreferenceItemsComponent {}

/** The passwords, and where the device has a sensor for it, fingerprint or face in their place. */
@Component({ selector: 'app-preferences-security', imports: [RouterOutlet], template, styles })
export class PreferencesSecurityComponent extends PreferenceItemsComponent {
  protected override readonly outlets = inject(DeviceBiometricService).isBiometricSupported ? [1, 2, 3] : [1, 2];
}
