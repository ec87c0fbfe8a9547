import { ApplicationInitStatus, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { WebSocket as NodeSocket } from 'ws';
import { UserState } from '@auth/user-state';
import { CONSOLE, FETCH, SOCKET_FACTORY } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { AuthService } from '@app/core/session/auth.service';
import { AppModule } from '@app/shell/app.module';
import { VeltaInitializerService } from '@app/shell/initializer/velta-initializer.service';
import appConfig from '../app-config.json';
import english from '../assets/localization/en.json';
import { BrokerageProcess, useBrokerage } from './brokerage-process';

@Component({ template: '' })
class EmptyPage {}

/** The whole application but its screens, in front of a simulated brokerage. */
export class HeadlessClient {
  readonly log = fakeConsole();

  constructor(private readonly brokerage: BrokerageProcess) {}

  /** Starts the application as a browser does and logs in; resolves when everything is ready. */
  async logIn(userName: string): Promise<void> {
    TestBed.configureTestingModule({
      imports: [AppModule],
      providers: [
        { provide: CONSOLE, useValue: this.log },
        { provide: FETCH, useValue: this.fetch },
        { provide: SOCKET_FACTORY, useValue: (address: string) => new NodeSocket(address) },
        provideRouter([{ path: '**', component: EmptyPage }]),
      ],
    });
    await TestBed.inject(ApplicationInitStatus).donePromise;
    await TestBed.inject(VeltaInitializerService).initializeCritical();
    await this.authenticate(userName);
  }

  /** Logs in on a page on which another user may have been before. */
  async authenticate(userName: string): Promise<void> {
    const statuses = UserState.getInstance().getAppInitializeStatus();
    const isReady = firstValueFrom(statuses.pipe(filter(({ appInitCompleted }) => appInitCompleted)));
    TestBed.inject(AuthService).authenticate({ userName, password: 'Demo1234' });
    await isReady;
  }

  logOut(): Promise<void> {
    return TestBed.inject(AuthService).logOut();
  }

  /** The files that are published beside the application; what else is asked for goes to the brokerage. */
  private readonly fetch: typeof fetch = (input, init) => {
    const address = input instanceof Request ? input.url : String(input);
    if (address.startsWith('http')) return globalThis.fetch(input, init);
    if (address.endsWith('app-config.json')) return answer(this.config());
    return address.endsWith('/en.json') ? answer(english) : Promise.resolve(new Response(null, { status: 404 }));
  };

  private config(): object {
    const text = JSON.stringify(appConfig).replaceAll('localhost:7001', this.brokerage.host);
    return JSON.parse(text.replaceAll('127.0.0.1:7001', this.brokerage.host)) as object;
  }
}

function answer(content: object): Promise<Response> {
  return Promise.resolve(new Response(JSON.stringify(content)));
}

/**
 * One brokerage for the tests around, whose market stands still, and the application in front of it. Before each test the
 * given customer logs in; after each test whoever is there logs out.
 */
export function useHeadlessClient(userName?: string): {
  readonly brokerage: BrokerageProcess;
  readonly client: HeadlessClient;
} {
  const brokerage = useBrokerage();
  const client = new HeadlessClient(brokerage);
  beforeEach(async () => {
    await brokerage.control('market', { rate: 0 });
    if (userName) await client.logIn(userName);
  });
  afterEach(() => client.logOut());
  return { brokerage, client };
}
