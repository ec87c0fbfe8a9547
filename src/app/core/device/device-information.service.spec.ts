/*
 * Builds the service from a faked window, navigator and bridges, then checks three things: how a
 * device is classified, how it reacts to resizing, and what it passes on to the back ends. The
 * last goes through `ClientDeviceInfo`, a singleton that creating the service fills and
 * `wrapperInfoUpdate` fills again, so its values are read after those calls.
 */
import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ClientChannelIds } from '@protocol/codes/connections';
import { ScreenSize } from '@app/constants/screens';
import { NAVIGATOR } from '../platform/browser';
import { DESKTOP_BRIDGE, NATIVE_BRIDGE } from '../platform/host-bridges';
import { ClientDeviceInfo } from './client-device-info';
import { DeviceInformationService } from './device-information.service';

const agents = {
  windows: 'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 Chrome/140.0 Safari/537.36',
  iPhone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148',
  iPad: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Version/18.0 Safari/605.1.15',
  android: 'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 Chrome/140.0 Mobile Safari/537.36',
  androidTablet: 'Mozilla/5.0 (Linux; Android 15; SM-X910) AppleWebKit/537.36 Chrome/140.0 Safari/537.36',
};

/**
 * A real event target, because the service listens with `fromEvent`. It has no `innerHeight`, so
 * the service takes the height as 0.
 */
class FakeWindow extends EventTarget {
  innerWidth = 1500;

  resize(width: number): void {
    // The width must change before the event goes out: the listener reads it while the event is
    // being dispatched.
    this.innerWidth = width;
    this.dispatchEvent(new Event('resize'));
  }
}

describe('DeviceInformationService', () => {
  let window: FakeWindow;

  function create(agent: keyof typeof agents, bridges: { native?: object; desktop?: object } = {}) {
    window = new FakeWindow();
    // The iPad's agent names a Macintosh, so its text alone doesn't tell it from a desktop
    // computer.
    const maxTouchPoints = agent === 'windows' ? 0 : 5;
    // The service compares a bridge with undefined and nothing else: one left out counts as
    // absent, and an empty object is enough to be present.
    TestBed.configureTestingModule({
      providers: [
        { provide: DOCUMENT, useValue: { defaultView: window, querySelectorAll: () => [] } },
        { provide: NAVIGATOR, useValue: { userAgent: agents[agent], maxTouchPoints, platform: 'any' } },
        { provide: NATIVE_BRIDGE, useValue: bridges.native },
        { provide: DESKTOP_BRIDGE, useValue: bridges.desktop },
      ],
    });
    return TestBed.inject(DeviceInformationService);
  }

  it.each([
    ['windows', {}, false, false, ClientChannelIds.Web],
    ['windows', { desktop: {} }, false, false, ClientChannelIds.Desktop],
    ['iPhone', {}, true, false, ClientChannelIds.MobileWeb],
    ['iPhone', { native: {} }, true, false, ClientChannelIds.iPhone],
    ['iPad', { native: {} }, false, true, ClientChannelIds.iPad],
    ['android', { native: {} }, true, false, ClientChannelIds.AndroidPhone],
    ['androidTablet', { native: {} }, false, true, ClientChannelIds.AndroidTab],
  ] as const)('knows %s in %j', (agent, bridges, isMobileDevice, isTabletDevice, channel) => {
    expect(create(agent, bridges)).toMatchObject({ isMobileDevice, isTabletDevice });
    expect(ClientDeviceInfo.getInstance().channel).toBe(channel);
  });

  it('follows the width of the window', () => {
    const device = create('windows');
    const changes: [ScreenSize, ScreenSize][] = [];
    device.screenSizeObserver.subscribe(change => changes.push(change));
    // `toObservable` emits from an effect, which runs on a tick. This first one delivers the
    // starting size, without which the first change would have no former value to pair with.
    TestBed.tick();
    for (const width of [1350, 1399, 500]) {
      window.resize(width);
      // A tick after each width keeps the steps apart; one tick at the end would show just the
      // last size.
      TestBed.tick();
    }
    // Three widths give two pairs, since 1350 and 1399 fall into the same size class and the
    // computed value doesn't change.
    expect(changes).toEqual([
      [ScreenSize.XlScreen, ScreenSize.LgScreen],
      [ScreenSize.LgScreen, ScreenSize.XsScreen],
    ]);
    // The agent is still that of a computer; the width of 500 alone brings the phone layout.
    expect(device.isMobileDevice).toBe(true);
    // The width of 500 equals the lower bound and still belongs to the range.
    expect([device.isResolutionBetween(500, 600), device.isResolutionBetween(1300, 1400)]).toEqual([true, false]);
  });

  it('tells the back ends the version of the app around the page', () => {
    const device = create('androidTablet', { native: {} });
    // The agent says tablet, but the wrapper's `false` takes precedence, so the channel moves from
    // `AndroidTab` to `AndroidPhone`.
    const info = { os: 'Android', osVersion: '15', model: 'fold', wrapperVersion: '5.2.1', isTabletDevice: false };
    device.wrapperInfoUpdate(info);
    expect(ClientDeviceInfo.getInstance()).toMatchObject({ channel: ClientChannelIds.AndroidPhone, os: 'Android' });
    expect(ClientDeviceInfo.getInstance().deviceVersionWithWrapperInfo).toMatch(/^\d+\.\d+\.\d+\/5\.2\.1$/);
    device.isFoldableDeviceOpened = true;
    // The flag is set after `deviceData` was built, so a getter must supply it. The trip through
    // JSON also needs that getter to be enumerable, or the property would be dropped.
    expect(JSON.parse(JSON.stringify(device.deviceData))).toMatchObject({
      isNativeApp: true,
      isFoldableDeviceOpened: true,
    });
  });
});
