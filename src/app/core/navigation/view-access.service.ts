import { Injectable, inject } from '@angular/core';
import { ViewId, viewList } from '@app/config/views/view-list';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { EntitlementService } from '../entitlements/entitlement.service';
import { VIEW_LOADERS } from './view-loaders';

/** Which views the user gets. Whoever offers one asks here; templates and `computed()` follow what is refused later. */
@Injectable({ providedIn: 'root' })
export class ViewAccess {
  private readonly configService = inject(ConfigService);
  private readonly entitlementService = inject(EntitlementService);
  private readonly userState = UserState.getInstance();
  private readonly viewLoaders = inject(VIEW_LOADERS);

  /** This version has the view, and nobody refuses it to the user. */
  canOpen(view: ViewId): boolean {
    return view in this.viewLoaders && !this.isRefused(view);
  }

  /** The same for the view with this address. */
  canOpenPage(url: string | null): boolean {
    return (Object.keys(viewList) as ViewId[]).some(id => viewList[id].url === url && this.canOpen(id));
  }

  isRefused(view: ViewId): boolean {
    return this.entitlementService.isRefused(view) || (view === 'signals' && !this.hasSignals());
  }

  /** An outside service finds them, for the markets of the United States. */
  private hasSignals(): boolean {
    const { enableSignalsDashboard, signals } = this.configService.configObj;
    return !!enableSignalsDashboard && !!signals?.url && this.userState.isUsEnabled();
  }
}
