import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { ClientDeviceInfo } from '../device/client-device-info';
import { LocalizationService } from '../localization/localization.service';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { CommonHelperService } from './common-helper.service';

describe('CommonHelperService', () => {
  const console = fakeConsole();
  const language = {
    BACKGROUND_CONNECTION_ERROR: 'Lost in the background',
    TRADE_CONN_FAILURE: 'No trading',
    NETWORK_ERROR: 'No network',
  };
  let helper: CommonHelperService;

  beforeEach(() => {
    console.lines.length = 0;
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: console },
        { provide: LocalizationService, useValue: { language } },
      ],
    });
    const configService = TestBed.inject(ConfigService);
    configService.configObj = { institutionParams: { passwordHashSalt: 'ABCDEFGH' } };
    configService.config.next(configService.configObj);
    helper = TestBed.inject(CommonHelperService);
  });

  it('is reached without injection', () => {
    expect(CommonHelperService.getInstance().generateKey('GLF', '1010')).toBe('GLF~1010');
    expect(globalThis).toHaveProperty('helper', CommonHelperService.getInstance());
  });

  it('hashes with the salt of the institution, never an empty password, and logs neither', async () => {
    expect(await helper.hashPasswordWithWorker('secret-1')).toMatch(/^ee19a3fc0ad96cc4[0-9a-f]{112}$/);
    expect(await helper.hashPassword('')).toBe('');
    expect(console.lines).toEqual([
      '[PasswordHasher] starting to hash ',
      expect.stringMatching(/^\[PasswordHasher\] hash generated in {2}\d+$/),
      '[PasswordHasher] provided password is empty',
    ]);
  });

  it('says which connection failed, on a phone that came back by its number', () => {
    const userState = UserState.getInstance();
    const messages = () => [Channels.Trade, Channels.RovoBE].map(code => helper.getChannelConnectionErrorMessage(code));
    expect(messages()).toEqual(['No trading', 'No network']);
    userState.fromBackgroundReconnection = true;
    expect(messages()).toEqual(['Lost in the background(0x001)', 'Lost in the background(0x005)']);
    userState.fromBackgroundReconnection = false;
  });

  it('notes the version in use for a known user only', () => {
    const device = ClientDeviceInfo.getInstance();
    helper.liveAppVersionDataSender({}, device, {});
    expect(console.lines).toEqual([]);
    helper.liveAppVersionDataSender({ username: 'sara' }, device, { customisation: 'CVP.DEMO.QVD' });
    expect(console.lines.join()).toMatch(/"username":"sara".*"os":"Web".*"customization":"CVP.DEMO.QVD"/);
  });

  it('keeps the back button on the page until the application leaves it', () => {
    const home = location.href;
    history.pushState(null, '', '/login/password-reset');
    const push = vi.spyOn(history, 'pushState');
    const goBack = () => window.dispatchEvent(new PopStateEvent('popstate'));
    helper.disableBrowserBackNavigation();
    goBack();
    expect(push).toHaveBeenCalledTimes(2);
    history.replaceState(null, '', home);
    goBack();
    history.replaceState(null, '', '/login/password-reset');
    goBack();
    expect(push).toHaveBeenCalledTimes(2);
    history.replaceState(null, '', home);
  });
});
