/*
 * Guards the pages of the store: the router outlet exists only while StoreMenu reports the store
 * as activated. Otherwise a message takes its place, with a button for an inquiry where inquiries
 * are offered. The events of the outlet are passed to the handlers inherited from
 * LayoutBaseComponent, so an outlet added here needs the same four bindings.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { Inquiries } from '@app/widget-framework/component-util/inquiries.service';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';

/** The place of all pages of the investment store. Who may not use it reads who can change that. */
@Component({
  selector: 'app-store-page',
  imports: [RouterOutlet],
  template: `
    @if (storeMenu.isActivated()) {
      <router-outlet
        (activate)="onActivate($event)"
        (deactivate)="onDeactivate()"
        (attach)="onAttach($event)"
        (detach)="onDetach($event)"
      />
    } @else {
      <div class="state">
        <p class="state__text">{{ texts.STORE_NOT_ACTIVATED }}</p>
        @if (inquiries.isOffered) {
          <button type="button" class="btn btn--primary" (click)="inquiries.open()">{{ texts.SEND_INQUIRY }}</button>
        }
      </div>
    }
  `,
  styles: ':host { display: block; height: 100%; }',
})
export class StorePageComponent extends LayoutBaseComponent {
  protected readonly storeMenu = inject(StoreMenu);
  protected readonly inquiries = inject(Inquiries);
}
