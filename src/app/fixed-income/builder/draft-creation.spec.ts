/*
 * Runs DraftCreation against a stubbed advisory service and records which pages it opens and which
 * messages it shows. The real investment data store is used, so the tests can see what is kept for
 * the next steps and what is wiped. They cover success, a page that was left while its request was
 * open, a slow answer and three kinds of failure.
 */
import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ResponseStatus } from '@protocol/codes/connections';
import { RovoService } from '@app/core/advisory/rovo.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { DraftCreation } from './draft-creation';
import { InvestmentDataService } from './investment-data.service';

describe('DraftCreation', () => {
  const failedLater = 'Later';
  const notAnswered = 'Silence';
  let answer: object | undefined;
  // Stands for the request. Tests replace it when the moment of the answer matters, and otherwise
  // set only the answer.
  let awaited: () => Promise<object | undefined>;
  let messages: unknown[];
  let pages: string[];
  let store: InvestmentDataService;

  beforeEach(() => {
    [messages, pages] = [[], []];
    // The answer is read when the request is made, so a test may set it after this setup.
    awaited = () => Promise.resolve(answer);
    const rovoService = { sendToRovo: () => awaited() };
    // Cuts off the common start of the address, so the first page of the builder is recorded as an
    // empty text and other pages as their step.
    const navigateToRootView = (_view: unknown, { navUrl }: { readonly navUrl: string }) =>
      pages.push(navUrl.replace(/^secure\/investment-portfolio-builder\/?/, ''));
    const language = { DRAFT_NOT_ANSWERED: notAnswered, ERROR_SENDING_RESPONSE_RETRY_LATER: failedLater };
    // The address of the stubbed router never changes, so in these tests only a destroyed injector
    // can tell that the page was left.
    TestBed.configureTestingModule({
      providers: [
        { provide: RovoService, useValue: rovoService },
        { provide: NavigationService, useValue: { navigateToRootView } },
        { provide: Router, useValue: { url: '/universe' } },
        { provide: LocalizationService, useValue: { language } },
      ],
    });
    TestBed.inject(NotificationService).listenAlways(NotificationTypes.SnackBar, message => {
      if (message) messages.push(message.data);
    });
    store = TestBed.inject(InvestmentDataService);
  });

  // Makes a new instance for each call, as a newly opened page would, so the guard against a
  // second call on the same instance plays no part.
  const create = () =>
    TestBed.runInInjectionContext(() => new DraftCreation()).create('sharia', { modelPortfolioName: 'Mine' });

  it('keeps the draft for the next steps until the session ends', async () => {
    answer = { header: { responseStatus: ResponseStatus.Success }, data: { actionStatus: 1, draftPortfolioId: 7 } };
    await create();
    expect([pages, messages]).toEqual([['sharia/expected-performance'], []]);
    expect(store.hpCreateResponseData).toMatchObject({ draftPortfolioId: 7 });
    // The store has to forget the draft with the session, or the next user would find it.
    await TestBed.inject(SessionEndService).endSession();
    expect(store.hpCreateResponseData).toBeUndefined();
  });

  it('takes the draft that he wants now, not that of a page which he has left and opened again', async () => {
    // A child injector stands for the page: destroying it marks the DestroyRef that DraftCreation
    // has injected as destroyed.
    const page = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const answers: ((answer: object) => void)[] = [];
    awaited = () => new Promise(resolve => answers.push(resolve));
    const former = runInInjectionContext(page, () => new DraftCreation()).create('sharia', { modelPortfolioName: 'A' });
    page.destroy();
    const wanted = create();
    // Answers come in the order of the requests, so the page that was left gets draft 1 and the
    // present one draft 2. Only draft 2 may be stored, and only one page may be opened.
    answers.forEach((resolve, index) => {
      resolve({ data: { draftPortfolioId: index + 1 } });
    });
    await Promise.all([former, wanted]);
    expect([pages, store.hpCreateResponseData]).toEqual([['sharia/expected-performance'], { draftPortfolioId: 2 }]);
  });

  it('waits for as long as a portfolio takes', async () => {
    // Has to come before create(), so that the timers started there run on the fake clock too.
    vi.useFakeTimers();
    // The answer takes 45 seconds, which must lie within the time that create() allows for the
    // request.
    awaited = () => new Promise(resolve => setTimeout(resolve, 45_000, { data: { draftPortfolioId: 7 } }));
    const created = create();
    await vi.advanceTimersByTimeAsync(45_000);
    await created;
    vi.useRealTimers();
    expect(pages).toEqual(['sharia/expected-performance']);
  });

  it.each([
    ['no answer', undefined, notAnswered],
    ['an answer without a draft', { data: {} }, failedLater],
    ['a refusal', { data: { actionStatus: -1, draftPortfolioId: 7, narration: 'No shares' } }, 'No shares'],
  ])('keeps nothing after %s, and says why', async (_, given, reason) => {
    // Set beforehand to show that a new request wipes what an earlier draft left behind, even if
    // it fails.
    store.investmentAmount = 5000;
    answer = given;
    await create();
    expect([pages, messages]).toEqual([[''], [reason]]);
    expect([store.hpCreateResponseData, store.investmentAmount]).toEqual([undefined, undefined]);
  });
});
