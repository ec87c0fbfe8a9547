import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { ResponseStatus } from '@protocol/codes/connections';
import { RovoInternalChannels, RovoRequestTypes } from '@protocol/services/advisory';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { HttpRequestDescriptor } from '../connections/http-requests';
import { DeviceInformationService } from '../device/device-information.service';
import { LocalizationService } from '../localization/localization.service';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { AuthService } from '../session/auth.service';
import { SessionEndService } from '../events/session-end.service';
import { QuestionnaireDataStore } from './questionnaire-data-store';
import { RiskClassDataStore } from './risk-class-data-store';
import { RovoService } from './rovo.service';

const RISK_CLASSES = [{ riskClassId: 1, riskClass: 'Conservative', minScore: 0, maxScore: 9 }];
const PAPER = [{ name: 'Your plans', questionsOfSection: [] }];

describe('The advisory back end', () => {
  const userState = UserState.getInstance();
  const device = { isMobileDevice: false };
  let answers: Record<string, unknown>;
  let requests: HttpRequestDescriptor[];
  let logouts: unknown[];
  let authService: { responseStatus?: ResponseStatus; logOut: (reason: string) => void };

  const good = (DAT: object) => ({ response: { HED: { RES_STS: 1 }, DAT } });
  const paths = () => requests.map(({ url }) => url.replace('https://host/rovo', ''));

  beforeEach(() => {
    vi.useFakeTimers();
    [requests, logouts] = [[], []];
    answers = {
      '/15/12': good({ riskStructure: RISK_CLASSES, customerPaperId: 'Q-9' }),
      '/15/13': good({ questionPaper: PAPER }),
      '/15/16': good({ customerNumber: 4711 }),
      '/2/19': good({}),
    };
    const sendAjaxRequest = (request: HttpRequestDescriptor) => {
      requests.push(request);
      const data = answers[request.url.replace('https://host/rovo', '')];
      return data ? Promise.resolve({ data, status: 200 }) : Promise.reject(new Error('HTTP 500'));
    };
    authService = { logOut: reason => logouts.push(reason) };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: AuthService, useValue: authService },
        { provide: ConfigService, useValue: { getConnectionUrlString: () => Promise.resolve('https://host/rovo') } },
        { provide: DataService, useValue: { sendAjaxRequest } },
        { provide: DeviceInformationService, useValue: device },
        { provide: LocalizationService, useValue: { language: { SESSION_TIMEOUT_MSG: 'timed out' } } },
      ],
    });
  });

  afterEach(() => {
    vi.useRealTimers();
    userState.buildFlavour = '';
  });

  it('is asked by POST, under the group and type of each request', async () => {
    const service = TestBed.inject(RovoService);
    answers['/15/17'] = good({ portfolioList: [] });
    await service.sendToRovo(RovoRequestTypes.VirtualPortfolioList, { customerNumber: '7' });
    expect(requests).toEqual([
      {
        url: 'https://host/rovo/15/17',
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: '{"HED":{"MSG_GRP":15,"MSG_TYP":17,"CHNL_ID":3},"DAT":{"customerNumber":"7","isVirtual":1}}',
      },
    ]);
  });

  it('gives nothing when it fails or does not serve a request', async () => {
    const service = TestBed.inject(RovoService);
    expect(await service.sendToRovo(RovoRequestTypes.PortfolioDetails)).toBeUndefined();
    expect(await service.sendToRovo(RovoRequestTypes.Deposit)).toBeUndefined();
    answers['/15/9'] = { response: 'no answer' };
    expect(await service.sendToRovo(RovoRequestTypes.PortfolioDetails)).toBeUndefined();
    expect(paths()).toEqual(['/15/9', '/15/9']);
  });

  it.each([
    ['RM', false, RovoInternalChannels.RmTerminal],
    ['ROVO', false, RovoInternalChannels.Web],
    ['ROVO', true, RovoInternalChannels.Mobile],
  ])('takes the edition %s (phone: %s) for channel %i', (buildFlavour, isMobileDevice, channel) => {
    userState.buildFlavour = buildFlavour;
    device.isMobileDevice = isMobileDevice;
    expect(TestBed.inject(RovoService).internalChannel).toBe(channel);
  });

  it('gets one pulse a minute once it knows the customer, until he leaves', async () => {
    const service = TestBed.inject(RovoService);
    const answer = await service.sendToRovo(RovoRequestTypes.CustomerCreation, { userName: 'nina' });
    expect(answer?.data.customerNumber).toBe('4711');
    service.generatePulseRequest();
    await vi.advanceTimersByTimeAsync(120_000);
    expect(paths()).toEqual(['/15/16', '/2/19', '/2/19']);
    await TestBed.inject(SessionEndService).endSession();
    await vi.advanceTimersByTimeAsync(120_000);
    expect(requests).toHaveLength(3);
  });

  it.each([
    [{ response: { HED: { RES_STS: 0 } } }, 0],
    [undefined, 0],
    [{ response: { HED: { RES_STS: -3 } } }, 1],
  ])('ends the session for the pulse answer %j: %i', async (answer, ended) => {
    answers['/2/19'] = answer;
    TestBed.inject(RovoService).generatePulseRequest();
    await vi.advanceTimersByTimeAsync(180_000);
    expect(logouts).toEqual(ended ? ['timed out'] : []);
    expect(authService.responseStatus).toBe(ended ? ResponseStatus.Invalid : undefined);
    expect(requests).toHaveLength(ended ? 1 : 3);
  });

  describe('questionnaire', () => {
    it('is asked once, after the paper of the customer is known', async () => {
      const store = TestBed.inject(QuestionnaireDataStore);
      expect(await store.getQuestionnaire()).toEqual(PAPER);
      expect(await store.getQuestionnaire()).toEqual(PAPER);
      expect(await TestBed.inject(RiskClassDataStore).getRiskClassList()).toEqual(RISK_CLASSES);
      expect(paths()).toEqual(['/15/12', '/15/13']);
    });

    it('is another one for the next customer', async () => {
      await TestBed.inject(QuestionnaireDataStore).getQuestionnaire();
      await TestBed.inject(SessionEndService).endSession();
      await TestBed.inject(QuestionnaireDataStore).getQuestionnaire();
      expect(paths()).toEqual(['/15/12', '/15/13', '/15/12', '/15/13']);
    });

    it('keeps nobody waiting when the risk classes are refused', async () => {
      answers['/15/12'] = { response: { HED: { RES_STS: 0 }, DAT: { riskStructure: RISK_CLASSES } } };
      expect(await TestBed.inject(QuestionnaireDataStore).getQuestionnaire()).toBeUndefined();
      expect(await TestBed.inject(RiskClassDataStore).getRiskClassList()).toBeUndefined();
    });

    it('asks again for an empty list of risk classes', async () => {
      const store = TestBed.inject(RiskClassDataStore);
      await store.getRiskClassList();
      store.clearStore();
      expect(await store.getPaperId()).toBe('Q-9');
      await store.getRiskClassList();
      expect(paths()).toEqual(['/15/12', '/15/12']);
    });
  });
});
