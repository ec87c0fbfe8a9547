import { Injectable, inject, signal } from '@angular/core';
import { BankRecord } from '@protocol/trade/master-data-records';
import { SessionEndService } from '@app/core/events/session-end.service';
import { CustomerProfile } from './customer-profile.service';

/**
 * The banks at which the customer has accounts. They come with his profile and stay in memory: master data are kept on
 * the device for all who use it.
 */
@Injectable({ providedIn: 'root' })
export class CustomerBanks {
  private readonly profile = inject(CustomerProfile);
  private readonly banks = signal<readonly BankRecord[]>([]);
  readonly customerBankList = this.banks.asReadonly();
  /** For `<app-data-state>`. */
  readonly state = this.profile.state;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.banks.set([]);
    });
  }

  /** To be called by each screen that offers them, and once more by its "Try again". */
  async load(): Promise<void> {
    const profile = await this.profile.load();
    if (profile) this.banks.set(profile.banks);
  }
}
