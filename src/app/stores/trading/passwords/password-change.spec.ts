import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeAuthResponseTypes } from '@protocol/trade/response-types';
import { LoginKind } from '@app/constants/customer';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { RememberedCredentials } from '@app/core/native/remembered-credentials.service';
import { AuthService } from '@app/core/session/auth.service';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { PasswordChange } from './password-change.service';

const passwords = {
  currPassword: 'Old-1234',
  newPassword: 'New-5678',
  currTradingPassword: '',
  newTradingPassword: '',
};

describe('PasswordChange', () => {
  const answers = new Subject<TradeResponse>();
  let held: string[];
  let isRemembered: boolean;
  let change: PasswordChange;

  const answer = (data: TradeRecord, messageGroup = TradeMetaGroups.Authentication, clientRequestId?: string) => {
    const { ChangePassword: messageType } = TradeAuthResponseTypes;
    answers.next(new TradeResponse({ header: { messageGroup, messageType, clientRequestId }, data }));
  };

  beforeEach(() => {
    vi.useFakeTimers();
    [held, isRemembered] = [[], true];
    const forget = () => Promise.resolve().then(() => (isRemembered = false));
    TestBed.configureTestingModule({
      providers: [
        { provide: AuthService, useValue: { takeNewPassword: (password: string) => held.push(password) } },
        { provide: CommonHelperService, useValue: { isFeatureDisabledForCustomisation: () => true } },
        { provide: NativeShellService, useValue: { deleteLocalStoragekey: () => Promise.resolve() } },
        { provide: RememberedCredentials, useValue: { remove: forget } },
        { provide: TradeService, useValue: { sendToTrade: () => undefined } },
        { provide: TradeStreamingResponseHandler, useValue: { getTradeResponseStream: () => answers } },
        { provide: TradeUserDataStore, useValue: {} },
      ],
    });
    change = TestBed.inject(PasswordChange);
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it('leaves the old password nowhere once the server has taken the new one', async () => {
    const outcome = change.change(LoginKind.Login, passwords, '1');
    answer({ changePasswordStatus: 1 }, TradeMetaGroups.CustomInquiry);
    expect(held).toEqual([]);
    answer({ changePasswordStatus: 1 });
    expect(await outcome).toEqual({ kind: 'changed' });
    expect([held, isRemembered, TestBed.inject(TradeUserDataStore).loginPassword]).toEqual([
      ['New-5678'],
      false,
      'New-5678',
    ]);
  });

  it('keeps it when the change is refused', async () => {
    const outcome = change.change(LoginKind.Login, passwords, '1');
    answer({ changePasswordStatus: 0, changePasswordMessage: 'Too simple' });
    expect(await outcome).toEqual({ kind: 'refused', reason: 'Too simple' });
    expect([held, isRemembered]).toEqual([[], true]);
  });

  it('takes the late answer to a former change for no answer to this one', async () => {
    const outcome = change.change(LoginKind.Login, passwords, '1');
    answer({ changePasswordStatus: 1 }, TradeMetaGroups.Authentication, 'former');
    answer({ changePasswordStatus: 0, changePasswordMessage: 'Wrong password' });
    expect(await outcome).toEqual({ kind: 'refused', reason: 'Wrong password' });
  });

  it('calls silence unknown, remembers no password that may be old, and follows an answer that comes later', async () => {
    const waiting = change.change(LoginKind.Login, passwords, '1');
    await vi.advanceTimersByTimeAsync(30_000);
    const outcome = await waiting;
    expect([outcome?.kind, isRemembered]).toEqual(['unknown', false]);
    answer({ changePasswordStatus: 1 });
    expect(outcome?.kind === 'unknown' && (await outcome.late)).toEqual({ kind: 'changed' });
    expect(held).toEqual(['New-5678']);
  });
});
