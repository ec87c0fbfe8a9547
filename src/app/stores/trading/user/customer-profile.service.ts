import { Injectable } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';
import { recordsIn } from '@protocol/price/answer-sections';
import { TradeRecord } from '@protocol/trade/data';
import { BankRecord } from '@protocol/trade/master-data-records';
import { TradeRequests } from '@protocol/trade/requests';
import { LatestInquiry } from '../response-handler/latest-inquiry';

export interface LoadedProfile {
  /** Who the customer is, and how he can be reached. */
  readonly customerRecord: TradeRecord;
  readonly banks: readonly BankRecord[];
}

/** What the brokerage knows of the customer himself. Screens ask anew when they open: he may have changed it elsewhere. */
@Injectable({ providedIn: 'root' })
export class CustomerProfile {
  private readonly inquiry = new LatestInquiry();
  private readonly answers = new Subject<LoadedProfile | undefined>();
  private latest: Promise<TradeRecord | undefined> | undefined;

  /** For `<app-data-state>`. */
  readonly state = this.inquiry.state;

  /** Nothing when it didn't come. Who has asked before gets the newest answer too. */
  load(): Promise<LoadedProfile | undefined> {
    const answer = firstValueFrom(this.answers);
    void this.ask();
    return answer;
  }

  private async ask(): Promise<void> {
    const question = this.inquiry.ask(TradeRequests.InquireUserProfile);
    this.latest = question;
    const answer = await question;
    if (question === this.latest) this.answers.next(answer && readProfile(answer));
  }
}

function readProfile({ customerBankList, customerRecord }: TradeRecord): LoadedProfile {
  return { customerRecord: (customerRecord ?? {}) as TradeRecord, banks: recordsIn<BankRecord>(customerBankList) };
}
