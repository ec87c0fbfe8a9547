import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { MainLayoutComponent } from './main-layout.component';

describe('The classic frame', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('says so when what the pages need is late', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const DATA_IS_LATE = 'Your data takes longer than usual';
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue({ DATA_IS_LATE } as never);
    const frame = TestBed.createComponent(MainLayoutComponent);
    const page = frame.nativeElement as HTMLElement;
    frame.detectChanges();
    expect(page.textContent).not.toContain(DATA_IS_LATE);
    await vi.advanceTimersByTimeAsync(10_000);
    frame.detectChanges();
    expect(page.querySelector('main')?.textContent).toContain(DATA_IS_LATE);
  });

  it('names the setting without which no prices come, and does not blame the line', () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const SERVICE_NOT_SET_UP = 'Please tell your institution';
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue({ SERVICE_NOT_SET_UP } as never);
    TestBed.inject(ConfigService).getPriceConnectionConfig('');
    const frame = TestBed.createComponent(MainLayoutComponent);
    frame.detectChanges();
    const page = frame.nativeElement as HTMLElement;
    expect(page.textContent).toContain(`${SERVICE_NOT_SET_UP} (connectionConfig.price)`);
  });

  it('leads on from the address of a view that the customer is refused', async () => {
    const routes = [
      { path: 'secure/orders', children: [], data: { widgetId: WidgetTypes.Orders } },
      { path: '**', children: [] },
    ];
    TestBed.configureTestingModule({ providers: [provideRouter(routes)] });
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/secure/orders');
    const frame = TestBed.createComponent(MainLayoutComponent);
    frame.detectChanges();
    await vi.advanceTimersByTimeAsync(0);
    expect(router.url).toBe('/secure/orders');
    TestBed.inject(EntitlementService).addEntitlement(WidgetTypes.Orders, 0);
    frame.detectChanges();
    await vi.advanceTimersByTimeAsync(0);
    expect(router.url).not.toBe('/secure/orders');
  });
});
