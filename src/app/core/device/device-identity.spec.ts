/*
 * Covers the two sources of a device's name: an identity already in the shared user state, or a
 * random one kept in the cache. It also checks how a browser's name is read from its user agent.
 */
import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { CacheService } from '../cache/cache.service';
import { browserName } from './browser-name';
import { DeviceIdentity } from './device-identity.service';

describe('DeviceIdentity', () => {
  const userState = UserState.getInstance();
  // The user state is a singleton that outlives the test bed, so its values would leak into the
  // next test.
  const forget = () => Object.assign(userState, { userDeviceId: '', userDeviceName: '' });
  afterEach(forget);

  it('keeps the random name of a browser, and leaves a phone its own', async () => {
    const kept = new Map<string, unknown>();
    const find = ({ token }: { token: string }) => Promise.resolve(kept.get(token) ?? null);
    const put = ({ token, data }: { token: string; data: unknown }) => Promise.resolve(kept.set(token, data));
    TestBed.configureTestingModule({ providers: [{ provide: CacheService, useValue: { find, put } }] });
    const identity = TestBed.inject(DeviceIdentity);
    const first = await identity.load();
    // With the state emptied, the second load can get the same name back from the cache alone.
    forget();
    expect(first.deviceId).toMatch(/.{30}/);
    expect(await identity.load()).toEqual(first);
    Object.assign(userState, { userDeviceId: 'phone-1', userDeviceName: '15' });
    expect(await identity.load()).toEqual({ deviceId: 'phone-1', deviceName: '15' });
  });

  // The first agent also contains Chrome and Safari, and the second Linux, so these rows depend on
  // the order of the lists. Without a match the name is empty.
  it.each([
    ['Mozilla/5.0 (Windows NT 10.0; Win64; x64) Chrome/140.0 Safari/537.36 Edg/140.0', 'Edge, Windows'],
    ['Mozilla/5.0 (Linux; Android 15; Pixel 9) Chrome/140.0 Mobile Safari/537.36', 'Chrome, Android'],
    ['Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) Version/18.0 Safari/604.1', 'Safari, iOS'],
    ['something else', ''],
  ])('knows %s', (userAgent, name) => {
    expect(browserName(userAgent)).toBe(name);
  });
});
