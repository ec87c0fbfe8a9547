import 'fake-indexeddb/auto';
import { Component, DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { AppConfig } from '@app/core/configuration/app-config';
import { ConfigService } from '@app/core/configuration/config.service';
import { CLOCK, CONSOLE } from '@app/core/platform/browser';
import { configuredScriptOrigins } from '@app/core/platform/script-origins';
import { fakeConsole } from '@app/core/platform/testing';
import { FbPixelService } from './fb-pixel.service';
import { UtilityServicesModule } from './utility-services.module';

interface FakeWindow {
  fbq?: { readonly queue: unknown[][]; readonly disablePushState?: boolean };
  dataLayer?: ArrayLike<unknown>[];
}

@Component({ template: '' })
class PageComponent {}

describe('UtilityServicesModule', () => {
  const console = fakeConsole();
  let scripts: HTMLScriptElement[];
  let window: FakeWindow;

  async function start(config: AppConfig): Promise<void> {
    [scripts, window] = [[], {}];
    console.lines.length = 0;
    configuredScriptOrigins.clear();
    const page = TestBed.inject(DOCUMENT);
    const head = { prepend: (script: HTMLScriptElement) => scripts.unshift(script) };
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      imports: [UtilityServicesModule],
      providers: [
        provideRouter([{ path: '**', component: PageComponent }]),
        { provide: CLOCK, useValue: { now: () => 5 } },
        { provide: CONSOLE, useValue: console },
        { provide: ConfigService, useValue: { getConfigVal: (key: keyof AppConfig) => Promise.resolve(config[key]) } },
      ],
    });
    const createElement = (name: string) => page.createElement(name);
    TestBed.overrideProvider(DOCUMENT, { useValue: { defaultView: window, head, createElement } });
    TestBed.inject(UtilityServicesModule);
    await settle();
  }

  const settle = () => new Promise(resolve => setTimeout(resolve));

  it('counts the visited pages, and nothing that stands in their query', async () => {
    await start({ fbPixelAnalytics: 'px-1' });
    await TestBed.inject(Router).navigateByUrl('/web/secure/quote?SYM=ACME');
    expect(window.fbq?.disablePushState).toBe(true);
    expect(window.fbq?.queue).toEqual([
      ['init', 'px-1'],
      ['track', 'PageView', { page: 'secure/quote' }],
    ]);
    expect(scripts.map(({ src }) => src)).toEqual(['https://connect.facebook.net/en_US/fbevents.js']);
    expect(console.lines.join()).toMatch(/ID: px-1 \| Build environment: dev.*Record Page Visit in GA: secure\/quote/);
  });

  it('hands the id to the tag once its script is there', async () => {
    await start({ googleAnalytics: 'G-1&x' });
    expect([scripts.map(({ src }) => src), window.dataLayer]).toEqual([
      ['https://www.googletagmanager.com/gtag/js?id=G-1%26x'],
      undefined,
    ]);
    scripts[0]?.dispatchEvent(new Event('load'));
    await settle();
    expect(scripts).toHaveLength(2);
    expect(window.dataLayer?.map(command => [...Array.from(command)])).toEqual([
      ['js', new Date(5)],
      ['config', 'G-1&x'],
    ]);
  });

  it('starts the monitoring with the script that the institution has checked, and with no other', async () => {
    const script = 'https://monitor.example/agent.js';
    const monitoring = { clientToken: 'pub1', applicationId: 'app-1', site: 'eu', script, agent: 'watcher' };
    await start({ monitoring });
    expect(scripts).toEqual([]);
    await start({ monitoring: { ...monitoring, integrity: 'sha384-abc' } });
    expect(scripts[0]).toMatchObject({ src: script, integrity: 'sha384-abc', crossOrigin: 'anonymous' });
    const watcher = { init: vi.fn(), startSessionReplayRecording: vi.fn() };
    Object.assign(window, { watcher });
    scripts[0]?.dispatchEvent(new Event('load'));
    await settle();
    expect(watcher.init.mock.calls).toMatchObject([[{ clientToken: 'pub1', defaultPrivacyLevel: 'mask-user-input' }]]);
    expect(watcher.startSessionReplayRecording).toHaveBeenCalledOnce();
  });

  it('goes on without a script that was blocked', async () => {
    await start({ fbPixelAnalytics: 'px-1', googleAnalytics: 'G-1' });
    for (const script of scripts) script.dispatchEvent(new Event('error'));
    await settle();
    expect([scripts.length, window.dataLayer, TestBed.inject(FbPixelService).bServiceLoaded]).toEqual([
      2,
      undefined,
      true,
    ]);
  });

  it('loads nothing, and lets no foreign script in, when nothing is configured', async () => {
    await start({ fbPixelAnalytics: '', googleAnalytics: '' });
    await TestBed.inject(Router).navigateByUrl('/login');
    expect([scripts, window, configuredScriptOrigins.size]).toEqual([[], {}, 0]);
  });
});
