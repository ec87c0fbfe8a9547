import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Subscription, filter, merge, take, timer } from 'rxjs';
import { ResponseStatus } from '@protocol/codes/connections';
import { parseRecord, textOf } from '@protocol/json';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { plainText, typedCode } from '@app/core/formatting/values';
import { CLOCK, SESSION_STORAGE } from '@app/core/platform/browser';
import { AuthStatus } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { RequestRecord } from '@app/core/trade/request-values';
import { TradeResponse, isRefusal } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { FirstFieldDirective } from '@app/widget-framework/shared-controls/first-field.directive';
import { LoginCardComponent } from '../login/login-card.component';
import { LoginOutcomeComponent } from '../login/login-outcome.component';
import { typedName } from '../login/typed-name';
import { CODE_CONFIRMED } from './password-reset.guard';

/**
 * Phones may load the page anew while the code is read elsewhere: then its field is there again. Not for longer than a
 * login lasts that nobody uses, as whoever comes next needs a code of his own.
 */
const AWAITED_CODE = 'awaited-code';

type Request = TradeRequests.UserNameValidation | TradeRequests.VerifySecurityCode;

/** Lets a user who has forgotten his password show by a code who he is, and leads him to a new one. */
@Component({
  selector: 'app-forgot-password',
  imports: [FIELD, FirstFieldDirective, IconComponent, LoginCardComponent, LoginOutcomeComponent],
  templateUrl: './forgot-password.component.html',
})
export class ForgotPasswordComponent extends BaseWidgetComponent {
  /** First the user says who he is, then he types the code that he was sent. */
  protected readonly isForgetPasswordView = signal(true);
  protected readonly usernameFieldAvailable = signal(true);
  protected readonly userName = signal('');
  protected readonly email = signal('');
  /** Who has forgotten his user name too knows perhaps the number by which his bank knows him. */
  protected readonly isByReference = signal(false);
  protected readonly extRefNo = signal('');
  protected readonly code = signal('');
  protected readonly statusMessage = signal('');
  protected readonly isSuccessStatus = signal(false);
  protected readonly isBusySending = signal(false);

  private readonly authService = inject(AuthService);
  private readonly clock = inject(CLOCK);
  private readonly router = inject(Router);
  private readonly sessionStorage = inject(SESSION_STORAGE);
  private readonly tradeResponseHandler = inject(TradeStreamingResponseHandler);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  private otpId: unknown;
  private answer = Subscription.EMPTY;

  constructor() {
    super();
    const kept = parseRecord(this.sessionStorage.getItem(AWAITED_CODE) ?? '');
    if (!kept || this.clock.now() - Number(kept['sentAt']) > TimeIntervals.idleTimeOut) return;
    this.userName.set(textOf(kept['userName']));
    this.awaitCode(kept['otpId']);
  }

  protected override onDestroy(): void {
    this.sessionStorage.removeItem(AWAITED_CODE);
    this.answer.unsubscribe();
  }

  protected submit(): void {
    if (this.isBusySending()) return;
    if (this.isForgetPasswordView()) this.askForCode();
    else this.confirmCode();
  }

  protected onClickCancel(): void {
    this.authService.authenticationStatus.next({
      authenticated: false,
      reason: '',
      status: AuthStatus.BackFromForgotPassword,
    });
    void this.router.navigate(['login']);
  }

  protected onClickBack(): void {
    if (this.isForgetPasswordView()) {
      this.onClickCancel();
      return;
    }
    this.sessionStorage.removeItem(AWAITED_CODE);
    this.isForgetPasswordView.set(true);
    this.show('', false);
  }

  protected changeWay(): void {
    this.isByReference.update(isByReference => !isByReference);
    this.show('', false);
  }

  /** Empty where only the number is known by which the bank knows him. */
  private get knownName(): string {
    return this.isByReference() ? '' : typedName(this.userName().trim());
  }

  private askForCode(): void {
    const [loginName, email] = [this.knownName, this.email().trim()];
    const referenceId = plainText(this.extRefNo()).trim();
    if (this.isByReference() && !referenceId) {
      this.show(this.texts.ENTER_EXTERNAL_REF_NO, false);
      return;
    }
    if (!this.isByReference() && (!email || (this.usernameFieldAvailable() && !loginName))) {
      this.show(this.texts.ENTER_USER_NAME_AND_EMAIL, false);
      return;
    }
    const identity = this.isByReference() ? { referenceId, loginName: undefined } : { loginName, email };
    this.send(TradeRequests.UserNameValidation, identity, ({ header, data }) => {
      if (isRefusal(header)) {
        this.show(header.rejectReason ?? this.texts.PROBLEM_IN_SERVER_CONNECTIVITY, false);
        return;
      }
      const kept = { otpId: data['otpId'], userName: this.knownName, sentAt: this.clock.now() };
      this.awaitCode(kept.otpId);
      this.sessionStorage.setItem(AWAITED_CODE, JSON.stringify(kept));
    });
  }

  private awaitCode(otpId: unknown): void {
    this.otpId = otpId;
    this.isForgetPasswordView.set(false);
    this.show(this.texts.CODE_SENT_IF_KNOWN, true); // the same for strangers, who must not learn who is a customer
  }

  private confirmCode(): void {
    const pinNumber = typedCode(this.code());
    if (!pinNumber) return;
    this.send(TradeRequests.VerifySecurityCode, { otpId: this.otpId, pinNumber }, ({ header, data }) => {
      const message = data['responseMessage'];
      const reason = header.rejectReason ?? (typeof message === 'string' ? message : '');
      if (header.responseStatus === Number(ResponseStatus.Success)) this.chooseNewPassword(reason);
      else this.show(reason, false);
    });
  }

  private chooseNewPassword(reason: string): void {
    this.userState.username = this.knownName;
    const childPath = 'password-reset';
    this.dynamicRouterDataService.routeData = { childPath, reason, isPasswordSent: true };
    const queryParams = { onlyLoginPwdReset: true };
    void this.router.navigate(['login', childPath], { queryParams, info: CODE_CONFIRMED });
  }

  private send(request: Request, values: RequestRecord, takeAnswer: (answer: TradeResponse) => void): void {
    const clientRequestId = crypto.randomUUID();
    this.isBusySending.set(true);
    this.show('', false);
    this.answer.unsubscribe();
    this.answer = merge(
      this.tradeResponseHandler
        .getTradeResponseStream()
        .pipe(filter(({ header }) => header.clientRequestId === clientRequestId)),
      timer(TimeIntervals.FifteenSeconds),
    )
      .pipe(take(1))
      .subscribe(answer => {
        this.isBusySending.set(false);
        if (typeof answer === 'number') this.show(this.texts.PROBLEM_IN_SERVER_CONNECTIVITY, false);
        else takeAnswer(answer);
      });
    void this.authService.whenApplicationReady().then(() => {
      this.tradeService.sendToTrade(request, TradeBackends.TRS, { ...values, clientRequestId });
    });
  }

  private show(message: string, isSuccess: boolean): void {
    this.statusMessage.set(message);
    this.isSuccessStatus.set(isSuccess);
  }
}
