import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { DeviceBiometricService, SavedTradingPassword } from '@app/core/native/device-biometric.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import {
  TradeError,
  TradeStreamingResponseHandler,
} from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { PasswordValidation } from '@app/stores/trading/user/password-validation';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TradingPassword } from './trading-password';
import { TradingPasswordComponent } from './trading-password.component';

const language = new Proxy({}, { get: (_, key) => String(key) });
const VALID: PasswordValidation = { validTradePassword: true };

/** A phone that recognises its owner, unless told otherwise. */
class FakePhone {
  saved: SavedTradingPassword | undefined;
  isRecognised = true;
  isBiometricSupported = true;
  isEnabledTradingPwBiometric = false;
  readonly questions: string[] = [];

  readonly checkBiometricTradingPwPrefSelected = () => Promise.resolve(this.isEnabledTradingPwBiometric);
  readonly checkTradingPwSavedInDevice = () => Promise.resolve(this.saved !== undefined);
  readonly promptTradingPasswordConfirmation = () => Promise.resolve(this.isRecognised);
  readonly getSavedTradingPw = () => Promise.resolve(this.saved);
  readonly showTradingPwBiometricPreferencePopup = (hash: string) => Promise.resolve(void this.questions.push(hash));

  readonly saveTradinPwToMobileStorage = (hashedTradingPassword: string, plainTradingPassword: string) => {
    this.saved = { hashedTradingPassword, plainTradingPassword };
    return Promise.resolve();
  };

  readonly deleteLocalStoragekey = () => Promise.resolve((this.saved = undefined));
}

describe('TradingPassword', () => {
  let phone: FakePhone;
  let errors: Subject<TradeError>;
  let messages: unknown[];
  let checked: unknown[];
  let validation: PasswordValidation | undefined;
  const userEntity = {
    tradingPasswordValidated: false,
    shouldValidateTradingPassword: () => !userEntity.tradingPasswordValidated,
    shouldPasswordHintShown: () => true,
  };

  beforeEach(() => {
    [phone, errors, messages, checked] = [new FakePhone(), new Subject(), [], []];
    [validation, userEntity.tradingPasswordValidated] = [VALID, false];
    const isValidTradingPassword = (...given: string[]) => {
      checked.push(given);
      return Promise.resolve(validation);
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: CommonHelperService, useValue: { hashPasswordWithWorker: (text: string) => `#${text}` } },
        { provide: DeviceBiometricService, useValue: phone },
        { provide: DeviceInformationService, useValue: { isMobileDevice: true, isNativeApp: true } },
        { provide: LocalizationService, useValue: { language } },
        { provide: TradeHelperService, useValue: { isValidTradingPassword } },
        { provide: TradeStreamingResponseHandler, useValue: { getTradeErrorResponseStream: () => errors } },
        { provide: TradeUserDataStore, useValue: { userEntity } },
      ],
    });
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => {
      if (message) messages.push(message.data);
    });
  });

  const create = () => TestBed.runInInjectionContext(() => new TradingPassword('Screen'));

  async function createWithStored(): Promise<TradingPassword> {
    phone.isEnabledTradingPwBiometric = true;
    phone.saved = { hashedTradingPassword: '#old', plainTradingPassword: 'old' };
    const password = create();
    await vi.waitFor(() => {
      expect(password.isTyped).toBe(false);
    });
    return password;
  }

  it('is refused at once while it is empty', async () => {
    const password = create();
    void password.confirm();
    expect(messages).toEqual(['PASSWORD_FIELD_EMPTY']);
    userEntity.tradingPasswordValidated = true;
    expect(await password.confirm()).toEqual({});
    expect(checked).toEqual([]);
  });

  it.each<[string, PasswordValidation | undefined, string]>([
    ['is wrong', { validTradePassword: false, passwordStatus: 0 }, 'INVALID_TRADING_PASSWORD'],
    ['must be changed', { validTradePassword: false, passwordStatus: 2 }, 'RESET_TRADING_PW'],
    ['can’t be checked', undefined, 'TRADING_PASSWORD_NOT_CHECKED'],
  ])('says so when it %s', async (_case, verdict, message) => {
    validation = verdict;
    const password = create();
    password.form.setValue({ password: 'typed' });
    expect(await password.confirm()).toBeUndefined();
    expect([messages, password.form.value]).toEqual([[message], { password: '' }]);
  });

  it('is offered to be stored once the request has gone well, and stored again when it was typed anew', async () => {
    const password = create();
    for (const kind of ['refused', 'answered'] as const) {
      password.form.setValue({ password: 'typed' });
      expect(await password.confirm()).toEqual({ hash: '#typed' });
      password.settle({ kind, data: {}, reason: '', errorCode: undefined });
    }
    await vi.waitFor(() => {
      expect(phone.questions).toEqual(['#typed']);
    });
    phone.isEnabledTradingPwBiometric = true;
    await password.saveTradingPasswordInDevice('#new', 'new');
    expect([phone.questions.length, phone.saved?.hashedTradingPassword, password.isTyped]).toEqual([1, '#new', false]);
  });

  it('comes from the phone when its owner is recognised, and is typed when he is not', async () => {
    const password = await createWithStored();
    expect(await password.confirm()).toEqual({ hash: '#old' });
    expect(checked).toEqual([['#old', 'old']]);
    phone.isRecognised = false;
    const fixture = TestBed.createComponent(TradingPasswordComponent);
    fixture.componentRef.setInput('password', password);
    fixture.componentRef.setInput('fieldId', 'password');
    await fixture.whenStable();
    expect(await password.confirm()).toBeUndefined();
    await fixture.whenStable();
    expect([password.isTyped, messages, document.activeElement?.id]).toEqual([true, [], 'password']);
    expect(document.activeElement?.getAttribute('aria-invalid')).not.toBe('true');
  });

  it('is removed from the phone and typed again when the stored one is wrong', async () => {
    const password = await createWithStored();
    validation = { validTradePassword: false, passwordStatus: 0 };
    expect(await password.confirm()).toBeUndefined();
    expect([password.isTyped, phone.saved, messages]).toEqual([true, undefined, ['INVALID_TRADING_PASSWORD']]);
  });

  it('is asked for again after a refused request, also from a customer who gives it once a session', async () => {
    const password = await createWithStored();
    userEntity.tradingPasswordValidated = true;
    errors.next({ messageGroup: 5, errorCode: 14 }); // only mistyped
    expect(password.isAsked).toBe(false);
    errors.next({ messageGroup: 1, errorCode: 14 });
    expect([password.isTyped, phone.saved]).toEqual([true, undefined]);
  });
});
