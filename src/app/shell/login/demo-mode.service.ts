import { Injectable, inject } from '@angular/core';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheService } from '@app/core/cache/cache.service';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { DesktopBridgeMessage } from '@app/core/desktop/desktop-bridge-message';
import { DesktopBridgeService } from '@app/core/desktop/desktop-bridge.service';
import { AuthService } from '@app/core/session/auth.service';
import { OpenRequests } from '@app/core/trade/open-requests';
import { UserState } from '@auth/user-state';
import { VeltaInitializerService } from '../initializer/velta-initializer.service';

const CHOICE = { token: 'isDemoMode', category: CacheCategory.Persistant };

/** Leads the login to the live or to the demo environment. */
@Injectable({ providedIn: 'root' })
export class DemoMode {
  private readonly authService = inject(AuthService);
  private readonly cacheService = inject(CacheService);
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly desktopBridgeService = inject(DesktopBridgeService);
  private readonly openRequests = inject(OpenRequests);
  private readonly userState = UserState.getInstance();
  private readonly veltaInitializer = inject(VeltaInitializerService);
  private latestChange = Promise.resolve();

  /** A login that starts now has to wait for this, or it would go to the environment that was left. */
  get settled(): Promise<void> {
    return this.latestChange;
  }

  /** The login page opens as it was left: the same password may open a real account. */
  async wasChosen(): Promise<boolean> {
    return !this.userState.isDemoMode && (await this.cacheService.find(CHOICE)) === true;
  }

  choose(isDemoMode: boolean): void {
    void this.cacheService.put({ ...CHOICE, data: isDemoMode });
    this.userState.isDemoMode = isDemoMode;
    this.chooseTradeForm();
    this.latestChange = this.latestChange.then(() => this.connect());
  }

  /** The start of the application makes connections too: these replace them. */
  private async connect(): Promise<void> {
    await this.authService.whenApplicationReady();
    this.veltaInitializer.registerTradeAuthHandler(true);
    this.setDesktopLoginMode();
    this.dataService.clearConnections();
    this.openRequests.clear();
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
