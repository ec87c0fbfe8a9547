import { Injectable, inject, signal } from '@angular/core';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { TradeRecord } from '@protocol/trade/data';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { CustomerProfile } from '@app/stores/trading/user/customer-profile.service';
import { UserState } from '@auth/user-state';
import { AdvisoryRequests } from './advisory-requests.service';

/** Makes the customer known to the advisory back end, which answers nothing before that. */
@Injectable({ providedIn: 'root' })
export class AdvisoryCustomer {
  private readonly advisoryRequests = inject(AdvisoryRequests);
  private readonly customerProfile = inject(CustomerProfile);
  private readonly userState = UserState.getInstance();
  private readonly knownNumber = signal<string | undefined>(undefined);
  private readonly answerState = signal<AnswerState>('awaited');
  private attempt: symbol | undefined;

  /** By which the advisory back end knows him; nothing until it does. */
  readonly number = this.knownNumber.asReadonly();
  readonly state = this.answerState.asReadonly();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.attempt = undefined;
      this.knownNumber.set(undefined);
      this.answerState.set('awaited');
    });
  }

  /** Whoever needs him known says so; it is done once a session. */
  register(): void {
    if (!this.attempt) void this.customerCreation();
  }

  /** After a failure, or when nobody answers: he gets the same number each time. */
  tryAgain(): void {
    if (this.answerState() !== 'there') void this.customerCreation();
  }

  private async customerCreation(): Promise<void> {
    const attempt = (this.attempt = Symbol('registration'));
    this.answerState.set('awaited');
    const profile = await this.customerProfile.load();
    const customer = profile && this.customerObject(profile.customerRecord);
    const answer = customer?.userName
      ? await this.advisoryRequests.ask(RovoRequestTypes.CustomerCreation, customer)
      : undefined;
    if (this.attempt !== attempt) return; // asked again since, or the session has ended
    const { customerNumber } = answer?.data ?? {};
    if (answer && customerNumber) {
      this.userState.rovoCustomerNumber = customerNumber;
      this.userState.rovoInstId = answer.header.institutionID ?? null;
      this.userState.rovoInstCode = answer.header.institutionCode ?? null;
      this.knownNumber.set(customerNumber);
    }
    this.answerState.set(customerNumber ? 'there' : 'failed');
  }

  private customerObject({ email, primaryMobile }: TradeRecord) {
    const { tradeDetails, username } = this.userState;
    const { firstName, lastName, userId } = tradeDetails;
    return {
      userName: username,
      omsCustomerNumber: userId,
      email: typeof email === 'string' ? email : '',
      mobile: typeof primaryMobile === 'string' ? primaryMobile : '',
      firstName,
      lastName,
    };
  }
}
