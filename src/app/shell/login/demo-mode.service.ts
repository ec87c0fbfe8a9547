import { Injectable, inject } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { DesktopBridgeMessage } from '@app/core/desktop/desktop-bridge-message';
import { DesktopBridgeService } from '@app/core/desktop/desktop-bridge.service';
import { UserState } from '@auth/user-state';
import { VeltaInitializerService } from '../initializer/velta-initializer.service';

/** Leads the login to the live or to the demo environment. */
@Injectable({ providedIn: 'root' })
export class DemoMode {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly desktopBridgeService = inject(DesktopBridgeService);
  private readonly userState = UserState.getInstance();
  private readonly veltaInitializer = inject(VeltaInitializerService);

  async choose(isDemoMode: boolean): Promise<void> {
    this.userState.isDemoMode = isDemoMode;
    this.chooseTradeForm();
    this.veltaInitializer.registerTradeAuthHandler(true);
    this.setDesktopLoginMode();
    this.dataService.clearConnections();
    const connections = await this.configService.getConnectionConfig();
    for (const connection of connections) this.dataService.initConnection(connection);
  }

  /** The demo environment knows the socket only; the REST form comes back with the live one. */
  private chooseTradeForm(): void {
    const { isDemoMode, tradeRestApiEnabled, tradeRestApiForceDisabled } = this.userState;
    if (isDemoMode && tradeRestApiEnabled) {
      Object.assign(this.userState, { tradeRestApiEnabled: false, tradeRestApiForceDisabled: true });
    } else if (tradeRestApiForceDisabled) {
      Object.assign(this.userState, { tradeRestApiEnabled: true, tradeRestApiForceDisabled: false });
    }
  }

  private setDesktopLoginMode(): void {
    this.desktopBridgeService.send(DesktopBridgeMessage.MODE, { isDemoMode: this.userState.isDemoMode });
  }
}
