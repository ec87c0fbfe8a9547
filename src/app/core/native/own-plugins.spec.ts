import { TestBed } from '@angular/core/testing';
import { CONSOLE } from '../platform/browser';
import { NATIVE_BRIDGE } from '../platform/host-bridges';
import { fakeConsole } from '../platform/testing';
import { OWN_PLUGINS, OwnPlugins } from './own-plugins';
import { FakeNativeApp } from './testing';
import { VpnDetectorWeb } from './web-plugins/vpn-detector-web';

describe('OWN_PLUGINS', () => {
  function plugins(bridge: unknown): OwnPlugins {
    TestBed.configureTestingModule({
      providers: [
        { provide: NATIVE_BRIDGE, useValue: bridge },
        { provide: CONSOLE, useValue: fakeConsole() },
      ],
    });
    return TestBed.inject(OWN_PLUGINS);
  }

  it('make a browser a plain device', async () => {
    const browser = plugins(undefined);
    expect(
      await Promise.all([
        browser.CapDetectAndroidTablet.isAndroidTablet(),
        browser.CapFoldableDector.checkIffoldableDeviceOpened(),
        browser.CapOrientation.lockOrientation('portrait'),
        browser.CapOrientation.lockOrientation(1),
        browser.RateApp.requestReview(),
        browser.ScreenCaptureSwitch.disableScreenCapture(),
        browser.VersionChecker.getAppDetails(),
        browser.VersionChecker.getCurrentVersionCode(),
      ]),
    ).toEqual([
      { isTablet: false },
      { foldableDeviceOpened: false },
      { value: 'portrait' },
      { value: '1' },
      undefined,
      undefined,
      { liveVersion: '', url: '' },
      { currentVersion: '' },
    ]);
  });

  it('say nothing of a VPN', async () => {
    const log = vi.fn();
    const detector = new VpnDetectorWeb({ log });
    expect([detector.detectVpnConnection(), await detector.echo(7)]).toEqual([undefined, 7]);
    expect(log.mock.calls).toEqual([['detectVpnConnection implemented'], ['ECHO', 7]]);
  });

  it('are those of the phone app where there is one', async () => {
    const phone = new FakeNativeApp();
    phone.isTablet = true;
    expect(await plugins(phone).CapDetectAndroidTablet.isAndroidTablet()).toEqual({ isTablet: true });
  });
});
