import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';

/** Where customers may be left with a question that only customer service can answer. */
@Injectable({ providedIn: 'root' })
export class Inquiries {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly instConfigService = inject(InstConfigService);
  private readonly viewAccess = inject(ViewAccess);

  get isOffered(): boolean {
    return (
      !this.instConfigService.isOn(InstConfigKey.HideSendInquiry) && this.viewAccess.canOpen(WidgetTypes.SendInquiry)
    );
  }

  open(): void {
    this.dialogRenderService.open(WidgetTypes.SendInquiry, { mainTitle: 'SEND_INQUIRY' }, 'message', { isForm: true });
  }
}
