/*
 * Follows the campaign through trading, a change of user and a postponement, with a clock the
 * tests move by hand. The import of the fake IndexedDB comes first so that its globals exist
 * before other modules load. No stored state is cleared between tests, so each test logs in with
 * user ids of its own.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { InvestmentKind } from '@app/constants/investment-store';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { CLOCK, CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { StoreNewFeatureService } from './store-new-feature.service';

const WEEK = 604_800_000;

describe('StoreNewFeatureService', () => {
  const { FIXED_INCOME, FUNDS } = InvestmentKind;
  let now: number;
  let service: StoreNewFeatureService;

  const logIn = (userId: string) => {
    // UserState is a singleton outside the injector; the service reads the user id at each access,
    // so a new login takes effect at once.
    UserState.getInstance().setTadeValues({ userId });
  };

  beforeEach(() => {
    now = 10 * WEEK;
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: CLOCK, useValue: { now: () => now } },
      ],
    });
    // Only FIXED_INCOME is listed as new, and the three weeks replace the service's default of
    // two.
    TestBed.inject(ConfigService).configObj = {
      instConfig: {
        features: { storeNewFeatureArray: [FIXED_INCOME] },
        overRides: { investmentStore: { newAssetClassServiceCampain: { reminderTimeInWeeks: 3 } } },
      },
    };
    service = TestBed.inject(StoreNewFeatureService);
  });

  it('campaigns for new kinds until the user has traded them', async () => {
    logIn('700123');
    expect([await service.isCampaignDue(FIXED_INCOME), await service.isCampaignDue(FUNDS)]).toEqual([true, false]);
    await service.onUserTradeNewAssestClass(FIXED_INCOME);
    expect(await service.isCampaignDue(FIXED_INCOME)).toBe(false);
    logIn('700124');
    expect(await service.isCampaignDue(FIXED_INCOME)).toBe(true);
  });

  it('waits as long as the institution says when the user puts it off', async () => {
    logIn('700125');
    await service.remindLater();
    // The reminder falls at 10 + 3 = 13 weeks; one millisecond earlier it is not due, at the exact
    // time it is.
    now += 3 * WEEK - 1;
    expect(await service.isCampaignDue(FIXED_INCOME)).toBe(false);
    now++;
    expect(await service.isCampaignDue(FIXED_INCOME)).toBe(true);
  });
});
