import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { BehaviorSubject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { NATIVE_APP } from '@app/core/native/native-bridge';
import { RememberedCredentials } from '@app/core/native/remembered-credentials.service';
import { FakeNativeApp } from '@app/core/native/testing';
import { CONSOLE } from '@app/core/platform/browser';
import { NATIVE_BRIDGE } from '@app/core/platform/host-bridges';
import { fakeConsole } from '@app/core/platform/testing';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { UserState } from '@auth/user-state';
import { VeltaInitializerService } from '../initializer/velta-initializer.service';
import { DemoMode } from './demo-mode.service';
import { LoginStandardInput } from './login-standard-input.component';

/** The login page in the phone app. */
describe('LoginStandardInput on a phone', () => {
  const userState = UserState.getInstance();
  const idle: AuthenticationResult = { authenticated: false, reason: '', status: AuthStatus.Initiate };
  let phone: FakeNativeApp;
  let logins: unknown[];
  let status: BehaviorSubject<AuthenticationResult>;

  async function open(): Promise<HTMLElement> {
    const initializer = {
      authenticateWithSSO: (parameters: object) => logins.push({ sso: parameters }),
      authenticateWithCivilID: (parameters: object) => logins.push({ civil: parameters }),
    };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: NATIVE_APP, useValue: phone },
        { provide: NATIVE_BRIDGE, useValue: phone },
        { provide: VeltaInitializerService, useValue: initializer },
        { provide: RememberedCredentials, useValue: { load: () => Promise.resolve(null) } },
        {
          provide: AuthService,
          useValue: {
            authenticationStatus: status,
            authenticate: (parameters: object) => logins.push(parameters),
          },
        },
      ],
    });
    const fixture = TestBed.createComponent(LoginStandardInput);
    await fixture.whenStable();
    return fixture.nativeElement as HTMLElement;
  }

  beforeEach(() => {
    phone = new FakeNativeApp();
    logins = [];
    status = new BehaviorSubject(idle);
  });

  afterEach(() => {
    userState.clearInstance(true);
    Object.assign(userState, { deepLinkConfig: null, oAuthConfig: null });
  });

  it('enters once with the login of an address that opened the app, also when another login runs just then', async () => {
    const page = await open();
    userState.deepLinkConfig = { isDeeplinkSSO: true, ssoToken: 'first' };
    TestBed.tick();
    userState.deepLinkConfig = { isDeeplinkSSO: true, isRedirector: true, CIVILID: '42' };
    TestBed.tick();
    expect(logins).toEqual([{ sso: { ssoToken: 'first' } }]);
    expect(page.querySelector('form')).toBeNull();
    status.next({ ...idle, status: AuthStatus.ServerError, reason: 'Refused', channel: Channels.Trade });
    TestBed.tick();
    expect(logins.at(-1)).toEqual({ civil: expect.objectContaining({ CIVILID: '42' }) as unknown });
    expect([logins.length, userState.deepLinkConfig]).toEqual([2, null]);
  });

  it('keeps what is typed while it finds out how it was left', async () => {
    let tell: (wasDemo: boolean) => void = () => undefined;
    vi.spyOn(DemoMode.prototype, 'wasChosen').mockReturnValueOnce(new Promise(resolve => (tell = resolve)));
    const page = await open();
    const field = page.querySelector<HTMLInputElement>('[name=username]');
    if (field) field.value = 'omar';
    field?.dispatchEvent(new Event('input'));
    TestBed.tick();
    tell(false);
    await new Promise(resolve => setTimeout(resolve));
    TestBed.tick();
    expect(field?.value).toBe('omar');
  });

  it.each([
    ['\u2066\u0661\u0662\u0663\u2069', '123'],
    ['\u2067\u0633\u0627\u200c\u0631\u0629\u0661\u2069', '\u0633\u0627\u200c\u0631\u0629\u0661'],
  ])(
    'knows a customer by his number as Arabic keyboards write it, but takes only marks of direction off a name: %s',
    async (typed, userName) => {
      const page = await open();
      for (const [name, text] of Object.entries({ username: typed, password: typed })) {
        const field = page.querySelector<HTMLInputElement>(`[name=${name}]`);
        if (field) field.value = text;
        field?.dispatchEvent(new Event('input'));
      }
      page.querySelector('form')?.dispatchEvent(new Event('submit'));
      await expect.poll(() => logins).toEqual([{ userName, password: typed }]);
    },
  );

  it('logs in with what the device gives out to its user, and keeps no password', async () => {
    const page = await open();
    Object.assign(userState, { username: 'sara', password: 'secret' });
    status.next({ ...idle, status: AuthStatus.BiometricLoginInitiate });
    TestBed.tick();
    expect(logins).toEqual([{ userName: 'sara', password: 'secret' }]);
    expect(userState.password).toBeNull();
    status.next({ ...idle, status: AuthStatus.BiometricCancel });
    TestBed.tick();
    expect(page.querySelector('[role=status]')).toBeNull();
    expect(page.querySelector<HTMLButtonElement>('[type=submit]')?.disabled).toBe(false);
  });
});
