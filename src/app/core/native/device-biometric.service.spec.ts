/*
 * Runs the biometric service against a fake phone whose secrets, settings and recorded calls the
 * tests inspect, with a cipher that merely puts a `#` in front. The cases go through login, the
 * offer after a login by password, the trading password and its owner, forgetting, failures of the
 * device, and a browser without the native app. The user state is a singleton that outlives each
 * test, so it is cleared before every one.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { UserState } from '@auth/user-state';
import { DeviceCipher } from '../formatting/device-cipher';
import { LocalizationService } from '../localization/localization.service';
import { CONSOLE } from '../platform/browser';
import { NATIVE_BRIDGE } from '../platform/host-bridges';
import { fakeConsole } from '../platform/testing';
import { AuthStatus } from '../session/auth-status';
import { AuthService } from '../session/auth.service';
import { BiometricOffer } from './biometric-offer.service';
import { DeviceBiometricService } from './device-biometric.service';
import { FakeNativeApp } from './testing';

const BASE = 'https://broker.example';

describe('DeviceBiometricService', () => {
  const userState = UserState.getInstance();
  // Shared by all the tests, so its lines pile up over the whole suite.
  const console = fakeConsole();
  let phone: FakeNativeApp;
  let authService: { authenticationStatus: BehaviorSubject<unknown>; isBiometricAuthEnabled?: boolean };
  let service: DeviceBiometricService;

  function create(bridge: FakeNativeApp | undefined): void {
    authService = { authenticationStatus: new BehaviorSubject<unknown>(null) };
    // Answers every text with its own key, which is why a reason such as `AUTHENTICATING` can be
    // expected literally.
    const language = new Proxy({}, { get: (_, key) => String(key) });
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: console },
        { provide: AuthService, useValue: authService },
        {
          provide: DeviceCipher,
          useValue: {
            encrypt: (text: string) => Promise.resolve(`#${text}`),
            // Null stands for a text that can't be decrypted; here that is any without the `#`.
            decrypt: (text: string) => Promise.resolve(text.startsWith('#') ? text.slice(1) : null),
          },
        },
        { provide: LocalizationService, useValue: { language } },
        { provide: NATIVE_BRIDGE, useValue: bridge },
      ],
    });
    service = TestBed.inject(DeviceBiometricService);
  }

  beforeEach(() => {
    phone = new FakeNativeApp();
    userState.clearInstance(true);
    // The credentials are stored under this address, so it must be set before anything is saved or
    // read.
    userState.baseUrl = BASE;
    create(phone);
  });

  const status = () => authService.authenticationStatus.value;

  it('logs in with what the device has kept, and keeps it encrypted', async () => {
    await service.saveAuthCredentials('sara', 'secret');
    expect(phone.secrets[BASE]).toBe('{"username":"#sara","password":"#secret"}');
    await service.biometricLogin();
    expect([userState.username, userState.password]).toEqual(['sara', 'secret']);
    expect(authService.isBiometricAuthEnabled).toBe(true);
    expect(status()).toEqual({
      authenticated: false,
      reason: 'AUTHENTICATING',
      status: AuthStatus.BiometricLoginInitiate,
    });
  });

  it.each([
    [true, '{"username":"#sara","password":"#another"}'],
    [false, undefined],
  ])('is offered once after a login by password, and uses the one that was good last (%s)', async (isWanted, kept) => {
    const offer = TestBed.inject(BiometricOffer);
    // Without biometrics the offer ends before the question and stores no choice, so it is still
    // open for the next login.
    phone.biometrics.isAvailable = false;
    userState.username = 'sara';
    await offer.make('secret');
    expect(phone.count('Dialog.confirm')).toBe(0);
    phone.biometrics.isAvailable = true;
    phone.confirms = isWanted;
    // The first round asks and stores the answer. After a yes the second finds the choice and
    // replaces `#secret` by `#another`; after a no it does nothing.
    for (const password of ['secret', 'another']) await offer.make(password);
    // The stored name decrypts to sara, not omar, so his password must not replace hers.
    userState.username = 'omar'; // has borrowed the phone
    await offer.make('his');
    // One question in all, and the password lent to the popup is null again.
    expect([phone.count('Dialog.confirm'), phone.secrets[BASE], userState.password]).toEqual([1, kept, null]);
  });

  it.each<[string, () => void]>([
    ['the device has no biometrics', () => (phone.biometrics.isAvailable = false)],
    ['nothing is stored', () => Reflect.deleteProperty(phone.secrets, BASE)],
    ['the user does not pass', () => (phone.passesCheck = false)],
    ['the record is unreadable', () => (phone.secrets[BASE] = '{"username":"x","password":"y"}')],
    ['the record is broken', () => (phone.secrets[BASE] = '{"username')],
  ])('frees the login page when %s', async (_, prepare) => {
    await service.saveAuthCredentials('sara', 'secret');
    // Comes after saving, so that each row spoils a record that was good.
    prepare();
    await service.biometricLogin();
    // A status must be emitted in every case of failure, or the login page would hear nothing.
    expect(status()).toEqual({ authenticated: false, reason: '', status: AuthStatus.BiometricCancel });
    expect([userState.username, userState.password]).toEqual([null, null]);
  });

  it('offers the login only with both the credentials and the choice', async () => {
    await service.saveAuthCredentials('sara', 'secret');
    // The credentials alone are not enough: a question not yet answered counts as no.
    expect(await service.checkBiometricPrefSelected()).toBe(false);
    await service.saveBiometricPreference(true);
    expect(await service.checkBiometricPrefSelected()).toBe(true);
    // `user` names the login record; the choice stays true, but without credentials it has no
    // effect.
    await service.deleteLocalStoragekey('user');
    expect(await service.checkBiometricPrefSelected()).toBe(false);
  });

  it('asks in the words of the device, and keeps the credentials only on a yes', async () => {
    Object.assign(userState, { username: 'sara', password: 'secret' });
    phone.confirms = false;
    await service.showBiometricPreferencePopup();
    // The no is stored as well, which keeps `BiometricOffer` from asking again.
    expect([phone.secrets, phone.settings]).toEqual([{}, { biometricPrefSelected: '{"biometricEnabled":false}' }]);
    phone.confirms = true;
    await service.showBiometricPreferencePopup();
    // The key is wrapped in an array because a plain string with dots would be taken for a nested
    // path.
    expect(phone.secrets).toHaveProperty([BASE]);
  });

  it.each([
    [1, 'FINGERPRINT'],
    [2, 'FACE_ID'],
    [4, 'FACE_ID'],
  ])('calls biometry %i %s', async (biometryType, name) => {
    phone.biometrics = { isAvailable: true, biometryType };
    const language = {
      BIOMETRIC_TRADING_PW_CONFIRM: 'by |BIOMETRIC_TYPE|',
      FACE_ID: 'FACE_ID',
      FINGERPRINT: 'FINGERPRINT',
    };
    // The service exists already, so this works only if it looks up its texts at the time of use.
    Object.assign(TestBed.inject(LocalizationService), { language });
    await service.promptTradingPasswordConfirmation();
    // The title is undefined because these texts have no `BIOMETRIC_AUTH`.
    expect(phone.calls).toEqual([['NativeBiometric.verifyIdentity', { reason: `by ${name}`, title: undefined }]]);
  });

  it('keeps the trading password for a user who wants that, apart from his login', async () => {
    const selections: boolean[] = [];
    // A `Subject` does not replay, so the subscription has to precede the popup.
    service.tradingPwBiometricSelection$.subscribe(isSelected => selections.push(isSelected));
    expect(await service.checkBiometricTradingPwPrefSelected()).toBe(false);
    await service.showTradingPwBiometricPreferencePopup('hash', 'plain');
    expect(selections).toEqual([true]);
    // True means that the question was answered; whether with a yes, the next line checks.
    expect(await service.checkBiometricTradingPwPrefSelected()).toBe(true);
    expect(service.isEnabledTradingPwBiometric).toBe(true);
    expect(await service.promptTradingPasswordConfirmation()).toBe(true);
    expect(await service.getSavedTradingPw()).toEqual({ hashedTradingPassword: 'hash', plainTradingPassword: 'plain' });
    // The trading password has a key of its own below the base address, so forgetting it leaves
    // the login alone.
    expect(Object.keys(phone.secrets)).toEqual([`${BASE}/tradingPw`]);
  });

  it('gives nobody the trading password of who has used the phone before', async () => {
    userState.setTadeValues({ userId: '700126' });
    await service.showTradingPwBiometricPreferencePopup('hash', 'plain');
    expect(await service.checkTradingPwSavedInDevice()).toBe(true);
    userState.setTadeValues({ userId: '700124' });
    // Reading is what clears: the owner kept in the record differs from the present one, so the
    // password and the choice are both deleted.
    expect(await service.getSavedTradingPw()).toBeUndefined();
    expect([phone.secrets, phone.settings]).toEqual([{}, {}]);
  });

  it('takes a cancelled confirmation as a no', async () => {
    phone.passesCheck = false;
    // Not awaited yet, since the flag is set before the first await and must be seen while the
    // check runs.
    const confirmation = service.promptTradingPasswordConfirmation();
    expect(userState.isBioTradingPasswordInitiated).toBe(true);
    expect(await confirmation).toBe(false);
    expect(userState.isBioTradingPasswordInitiated).toBe(false);
  });

  it('forgets the trading password alone, or everything', async () => {
    const store = async () => {
      await service.saveAuthCredentials('sara', 'secret');
      await service.saveTradinPwToMobileStorage('hash', 'plain');
      await service.saveBiometricPreference(true);
      await service.saveBiometricTradingPwPreference(true);
    };
    await store();
    await service.clearBiometricPreference(true);
    expect([Object.keys(phone.secrets), Object.keys(phone.settings)]).toEqual([[BASE], ['biometricPrefSelected']]);
    // The login is still there, but the trading password and its choice must be stored anew for
    // the second case.
    await store();
    await service.clearBiometricPreference(false);
    expect([phone.secrets, phone.settings]).toEqual([{}, {}]);
  });

  it('tells a device that fails from one that says no', async () => {
    // Records that biometrics are available; the failure below then rejects with this last known
    // true. A choice that can't be read rejects with false instead.
    await service.isBiometricSupportedDevice();
    phone.plugins.NativeBiometric.isAvailable = () => Promise.reject(new Error('busy'));
    await expect(service.isBiometricSupportedDevice()).rejects.toBe(true);
    phone.plugins.Preferences.get = () => Promise.reject(new Error('locked'));
    await expect(service.checkBiometricTradingPwPrefSelected()).rejects.toBe(false);
    expect(console.lines.join()).not.toMatch(/secret|plain/);
  });

  it('is off in a browser', async () => {
    // `beforeEach` has already created the service with a phone, and a test module in use can't be
    // configured again.
    TestBed.resetTestingModule();
    create(undefined);
    expect(await service.isBiometricSupportedDevice()).toBe(false);
    expect(await service.promptTradingPasswordConfirmation()).toBe(false);
    // With no dialog there is no answer, so the popup returns without storing a choice.
    await service.showBiometricPreferencePopup();
    await service.biometricLogin();
    expect(status()).toMatchObject({ status: AuthStatus.BiometricCancel });
  });
});
