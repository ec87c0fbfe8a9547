import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { UserState } from '@auth/user-state';
import { LoggerService } from '../logging/logger.service';

type Reset = () => void | Promise<void>;

/** Everything that holds state of the user registers its reset here, so that the next user of the page finds none. */
@Injectable({ providedIn: 'root' })
export class SessionEndService {
  /** Emits when the session ends: whatever still comes for the user who leaves is nobody's. */
  readonly ended = new Subject<void>();
  /** Emits before the login page is shown, also while a phone reconnects its user: nothing may stand over it. */
  readonly loginPageDue = new Subject<void>();

  private readonly loggerService = inject(LoggerService);
  private readonly resets: Reset[] = [];

  onEnd(reset: Reset): void {
    this.resets.push(reset);
  }

  /**
   * Runs every reset; one that fails is logged and does not keep the others from running. A phone that reconnects
   * comes back with the same user, so nothing is reset then.
   */
  async endSession(): Promise<void> {
    if (UserState.getInstance().isNativeReconnection) return;
    this.ended.next();
    await Promise.all(this.resets.map(reset => this.run(reset)));
  }

  private async run(reset: Reset): Promise<void> {
    try {
      await reset();
    } catch (error) {
      this.loggerService.logError('A reset at the end of the session failed', 'SessionEndService', error);
    }
  }
}
