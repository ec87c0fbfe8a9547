import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { LayoutBaseComponent } from '@app/widget-framework/layouts/layout-base.component';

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
        @if (canSendInquiry) {
          <button type="button" class="btn btn--primary" (click)="openInquiry()">{{ texts.SEND_INQUIRY }}</button>
        }
      </div>
    }
  `,
  styles: ':host { display: block; height: 100%; }',
})
export class StorePageComponent extends LayoutBaseComponent {
  protected readonly storeMenu = inject(StoreMenu);
  private readonly inquiries = injectInquiries();
  protected readonly canSendInquiry = this.inquiries.isOffered;

  protected openInquiry(): void {
    this.inquiries.open();
  }
}

/** For pages on which customers may be left with a question. */
export function injectInquiries() {
  const dialogRenderService = inject(DialogRenderService);
  const isHidden = inject(InstConfigService).isOn(InstConfigKey.HideSendInquiry);
  return {
    isOffered: !isHidden && inject(ViewAccess).canOpen(WidgetTypes.SendInquiry),
    open: () => {
      dialogRenderService.open(WidgetTypes.SendInquiry, { mainTitle: 'SEND_INQUIRY' }, 'message');
    },
  };
}
