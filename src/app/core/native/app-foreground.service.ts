/*
 * Turns the app state events of the phone into `changes` and looks after the session on the way.
 * Going to the background notes the time; coming back either clears it or starts a reconnect.
 */
import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { UserState } from '@auth/user-state';
import { DataService } from '../connections/data.service';
import { CLOCK } from '../platform/browser';
import { AuthService } from '../session/auth.service';
import { NATIVE_APP } from './native-bridge';

export enum AppState {
  Background,
  Foreground,
}

/** Follows the phone app to the background and back, where the connections of a session may be gone. */
@Injectable({ providedIn: 'root' })
export class AppForeground {
  readonly changes = new Subject<AppState>();

  private readonly authService = inject(AuthService);
  private readonly clock = inject(CLOCK);
  private readonly dataService = inject(DataService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly userState = UserState.getInstance();

  listen(): void {
    this.nativeApp?.addListener('appStateChange', ({ isActive }) => {
      // Comes before the emit, so subscribers hear of the foreground when a reconnect has already
      // been started.
      if (isActive) this.resumeSession();
      else this.userState.appBackgroundedTime = this.clock.now();
      this.changes.next(isActive ? AppState.Foreground : AppState.Background);
    });
  }

  private resumeSession(): void {
    const { isAuthenticated, tradeRestApiEnabled } = this.userState;
    // Without a login the connections are not even checked. The time is cleared on this path only;
    // both reconnects leave it set.
    if (!isAuthenticated || this.dataService.checkAllConnectionsConnectedState(true)) {
      this.userState.appBackgroundedTime = 0;
    } else if (tradeRestApiEnabled) this.authService.reconnectMobileRest();
    else this.authService.reconnectMobile();
  }
}
