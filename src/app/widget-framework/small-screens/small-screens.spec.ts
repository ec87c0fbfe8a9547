import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { ActivatedRoute, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BackNavigationComponent } from './back-navigation.component';
import { ContentDisplayCardComponent } from './content-display-card.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { PdfPages } from './pdf-pages.service';
import { PdfPopupComponent } from './pdf-popup.component';
import { PdfViewerComponent } from './pdf-viewer.component';

describe('small screens', () => {
  afterEach(() => {
    vi.restoreAllMocks();
  });

  async function show<T>(component: Type<T>, inputs: Readonly<Record<string, unknown>> = {}) {
    const fixture = TestBed.createComponent(component);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return { fixture, element: fixture.nativeElement as HTMLElement };
  }

  it.each([
    { inputs: {}, widget: false, phone: false, picture: true, link: false },
    { inputs: {}, widget: false, phone: true, picture: false, link: false },
    { inputs: { isSearchImage: true }, widget: false, phone: true, picture: true, link: false },
    { inputs: { isOrderBook: true }, widget: false, phone: false, picture: true, link: true },
    { inputs: { isOrderBook: true }, widget: true, phone: false, picture: false, link: false },
  ])('an empty place: $inputs, widget $widget, phone $phone', async ({ inputs, widget, phone, picture, link }) => {
    vi.spyOn(DeviceInformationService.prototype, 'isMobileDevice', 'get').mockReturnValue(phone);
    TestBed.inject(ConfigService).isWidgetMode = widget;
    const { element } = await show(NoDataAvailableComponent, { message: 'Nothing', ...inputs });
    expect(element.textContent).toContain('Nothing');
    expect([!!element.querySelector('svg'), !!element.querySelector('button')]).toEqual([picture, link]);
  });

  it('a card shows its title without scripts and tells which action was chosen', async () => {
    const title = '<b>News</b><img src="x" onerror="alert(1)"><script>alert(1)</script>';
    const actions = [{ type: 'view' }, { type: 'download', disabled: true }];
    const { fixture, element } = await show(ContentDisplayCardComponent, { title, actions, contentData: 7 });
    const chosen: unknown[] = [];
    fixture.componentInstance.chosen.subscribe(choice => chosen.push(choice));
    for (const button of element.querySelectorAll('button')) button.click();
    expect(element.querySelector('.strong')?.innerHTML).toBe('<b>News</b><img src="x">');
    expect(chosen).toEqual([{ data: 7, action: 'view' }]);
  });

  it.each([
    ['blob:', `blob:${location.origin}/1`, `blob:${location.origin}/1`],
    ['a foreign page', 'https://evil.example/a.pdf', 'about:blank'],
    ['a script', 'javascript:alert(1)', 'about:blank'],
  ])('a document dialog given %s', async (_, pdfUrl, expected) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: MAT_DIALOG_DATA, useValue: { title: 'Report', pdfUrl } },
        { provide: MatDialogRef, useValue: {} },
      ],
    });
    const { element } = await show(PdfPopupComponent);
    expect(element.querySelector('iframe')?.src).toBe(expected);
  });

  it('the viewer draws the document of its page, if that can be trusted', async () => {
    const shown: string[] = [];
    let arrive: (release: () => void) => void = () => undefined;
    const show = (address: string) => {
      shown.push(address);
      if (address.includes('slow')) return new Promise<() => void>(resolve => (arrive = resolve));
      return address.includes('broken')
        ? Promise.reject(new Error('broken'))
        : Promise.resolve(() => shown.push('end'));
    };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'pdf', component: PdfViewerComponent }]),
        { provide: PdfPages, useValue: { show } },
      ],
    });
    const harness = await RouterTestingHarness.create('/pdf');
    await harness.navigateByUrl('/pdf?pdfSrc=https://evil.example/a.pdf');
    expect(shown).toEqual([]);
    await harness.navigateByUrl('/pdf?pdfSrc=/report.pdf');
    await harness.navigateByUrl('/pdf?pdfSrc=/broken.pdf');
    await harness.fixture.whenStable();
    expect(shown).toEqual([`${location.origin}/report.pdf`, `${location.origin}/broken.pdf`, 'end']);
    const said = (selector: string) => harness.routeNativeElement?.querySelector(selector);
    expect(said('[role=alert]')).not.toBeNull();
    await harness.navigateByUrl('/pdf?pdfSrc=/slow.pdf');
    expect(said('app-data-state[aria-busy]')).not.toBeNull();
    arrive(() => undefined);
    await vi.waitFor(() => {
      expect(said('app-data-state')).toBeNull();
    });
  });

  it('a way back registers its page as long as it is shown', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const navigationService = TestBed.inject(NavigationService);
    const { fixture } = await show(BackNavigationComponent);
    expect(navigationService.backNavigationComponentRoute).toBe(TestBed.inject(ActivatedRoute));
    fixture.destroy();
    expect(navigationService.backNavigationComponentRoute).toBeNull();
  });
});
