import { TestBed } from '@angular/core/testing';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { ConfigService } from '../configuration/config.service';
import { SessionEndService } from '../events/session-end.service';
import { EntitlementService } from './entitlement.service';
import { InstConfigService } from './inst-config.service';

describe('EntitlementService', () => {
  it('tells a refused feature from one without an entry, and forgets both with the user', async () => {
    const service = TestBed.inject(EntitlementService);
    service.addEntitlements([
      ['portfolio', 1],
      ['news', 0],
    ]);
    const state = () =>
      ['portfolio', 'news', 'chart'].map(key => [
        service.hasEntitlement(key),
        service.isEntitled(key),
        service.isRefused(key),
      ]);
    expect(state()).toEqual([
      [true, true, false],
      [true, false, true],
      [false, false, false],
    ]);
    await TestBed.inject(SessionEndService).endSession();
    expect(state().flat()).not.toContain(true);
  });
});

describe('InstConfigService', () => {
  it('reads overrides by their path, and flags of searches written as texts', () => {
    const overRides = {
      settings: { searchSettings: { defaultSearchConfigs: { stock: 'true', fixedIncome: 'false', index: true } } },
      optionChain: { enableOptionProfile: 'false' },
    };
    TestBed.inject(ConfigService).configObj = { instConfig: { overRides } };
    const service = TestBed.inject(InstConfigService);
    expect(service.getInstConfigurations(InstConfigKey.EnableOptionProfileConfig)).toBe('false');
    expect(service.isOn(InstConfigKey.EnableOptionProfileConfig)).toBe(false);
    expect(service.getInstConfigurations(InstConfigKey.HideSendInquiry)).toBeUndefined();
    expect(service.getInstConfigurations('overRides|optionChain|enableOptionProfile|length')).toBeUndefined();
    expect(service.getInstConfigurations('constructor|name')).toBeUndefined();
    expect(service.getSearchSettingDefaultConfig()).toEqual({ stock: true, fixedIncome: false, index: true });
  });
});
