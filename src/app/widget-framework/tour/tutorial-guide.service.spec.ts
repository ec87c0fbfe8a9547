import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { UserState } from '@auth/user-state';
import { TutorialGuideService } from './tutorial-guide.service';

const late = (): Promise<boolean> => new Promise(resolve => setTimeout(resolve, 50, true));
const TOUR = Preferences.WealthPortfolioTourGuide;

describe('TutorialGuideService', () => {
  const userState = UserState.getInstance();
  let isSigned: boolean;
  let preferences: Record<string, boolean>;
  let saves: boolean[];

  beforeAll(() => import('./guided-tour.component')); // on a busy machine that takes longer than tests wait

  beforeEach(() => {
    [isSigned, preferences, saves] = [true, {}, []];
    userState.isKVR = false;
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'slow', children: [], canActivate: [late] }]),
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: LocalizationService, useValue: { language: { TOUR_DONE: 'Done', TOUR_NEXT: 'Next' } } },
        { provide: TradeHelperService, useValue: { isAgreementSigned: () => isSigned } },
        {
          provide: PreferenceService,
          useValue: {
            getPrefAsBool: (key: string) => preferences[key] ?? false,
            setBoolPref: (key: string, value: boolean) => (preferences[key] = value),
            savePreferences: (immediately: boolean) => saves.push(immediately),
          },
        },
      ],
    });
  });

  afterEach(async () => {
    await TestBed.inject(SessionEndService).endSession();
    userState.isKVR = false;
    vi.unstubAllGlobals();
  });

  const shownTitle = () => document.querySelector('.driver-popover-title')?.textContent;

  function start(title = 'Holdings'): void {
    const steps = [{ element: 'body', popover: { title } }];
    TestBed.inject(TutorialGuideService).startTutorial(TOUR, {}, steps);
  }

  it('shows what it is told as it was written', async () => {
    start('Price < 5 <img src=x> & more');
    await vi.waitFor(() => {
      expect(shownTitle()).toBe('Price < 5 <img src=x> & more');
    });
  });

  it('shows a tour once, also when the user leaves it half-way', async () => {
    start();
    start('Again');
    await vi.waitFor(() => {
      expect(shownTitle()).toBe('Holdings');
    });
    expect([preferences, saves]).toEqual([{ [TOUR]: true }, [true]]);
    document.querySelector<HTMLElement>('.driver-popover-close-btn')?.click();
    await vi.waitFor(() => {
      expect(shownTitle()).toBeUndefined();
    });
    start('Again');
    await new Promise(resolve => setTimeout(resolve, 20));
    expect([shownTitle(), saves.length]).toEqual([undefined, 1]);
  });

  it.each([
    [false, false, undefined],
    [true, false, 'Holdings'],
  ])('waits for the agreement, but not in the group edition (%s)', async (isKVR, signed, title) => {
    userState.isKVR = isKVR;
    isSigned = signed;
    start();
    await vi.dynamicImportSettled();
    expect([shownTitle(), preferences[TOUR]]).toEqual([title, title && true]);
  });

  it('ends as soon as its page is left, and begins on none that is being left', async () => {
    const router = TestBed.inject(Router);
    start();
    await vi.waitFor(() => {
      expect(shownTitle()).toBe('Holdings');
    });
    await router.navigateByUrl('/?tab=2');
    expect(shownTitle()).toBe('Holdings');
    const leaving = router.navigateByUrl('/slow');
    await vi.waitUntil(() => shownTitle() === undefined);
    expect(router.url).toBe('/?tab=2');
    preferences = {};
    start();
    await leaving;
    expect([shownTitle(), preferences]).toEqual([undefined, {}]);
  });

  it('ends with the session, even before it is there', async () => {
    start();
    await TestBed.inject(SessionEndService).endSession();
    await vi.dynamicImportSettled();
    expect([shownTitle(), preferences]).toEqual([undefined, {}]);
  });
});
