import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog } from '@angular/material/dialog';
import { By } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { of, throwError } from 'rxjs';
import { SymbolPair } from '@protocol/price/symbol-key';
import { LinkColour } from '@app/constants/layouts';
import { CacheService } from '@app/core/cache/cache.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { UserState } from '@auth/user-state';
import { WidgetLibraryService } from '../workspace/widget-library.service';
import { BaseWidgetComponent } from './base-widget.component';
import { WIDGET_FRAME } from './frame-pieces';
import { MaximisedWidgetDialogComponent } from './maximised-widget-dialog.component';

const calls: string[] = [];
/** Whose prices are subscribed. */
const held = new Map<object, string>();

@Component({
  selector: 'app-quote',
  imports: [WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header>{{ exgStock?.[1] }}</widget-header>
      <widget-body><ng-content /></widget-body>
    </widget-holder>
  `,
})
class QuoteComponent extends BaseWidgetComponent {
  readonly states: unknown[] = [];
  title = '';

  protected override onInit(): void {
    this.note('init');
  }
  protected override onViewAppear(): void {
    this.note('appear');
  }
  protected override onSymbolChange(previous: SymbolPair | undefined, current: SymbolPair): void {
    this.note(`${previous?.[1] ?? 'none'} > ${current[1]}`);
    this.untilNextSymbol(() => held.delete(this));
    held.set(this, current[1]);
  }
  protected override onLayoutUpdate(state: unknown): void {
    this.states.push(state);
  }
  protected override onViewDisappear(): void {
    this.note('disappear');
  }
  protected override onDestroy(): void {
    this.note('destroy');
  }
  private note(call: string): void {
    calls.push(`${this.widgetId ?? 'quote'}: ${call}`);
  }
}

@Component({
  imports: [QuoteComponent],
  template: `
    <app-quote widgetId="outer" [height]="400"><app-quote widgetId="inner" [exgStock]="given()" /></app-quote>
  `,
})
class PageComponent {
  readonly given = signal<SymbolPair>(['DFM', 'EMAR']);
}

@Component({ imports: [QuoteComponent], template: '<app-quote widgetId="nested" />' })
class DetailsComponent extends BaseWidgetComponent {
  title = '';
}

describe('BaseWidgetComponent', () => {
  let bus: NotificationService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'details', component: DetailsComponent, data: { widgetId: 'detailQuote' } }]),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        {
          provide: VIEW_LOADERS,
          useValue: { maximisedWidget: () => Promise.resolve(MaximisedWidgetDialogComponent) },
        },
      ],
    });
    calls.length = 0;
    bus = TestBed.inject(NotificationService);
    UserState.getInstance().defaultSymbol = { exchangeCode: 'KAD', symbolCode: 'AVRB' };
  });

  afterEach(() => {
    UserState.getInstance().enableFaceLift = false;
  });

  async function show(widgetId = 'quote', outletId?: string): Promise<ComponentFixture<QuoteComponent>> {
    const fixture = TestBed.createComponent(QuoteComponent);
    Object.assign(fixture.componentInstance, { widgetId, outletId });
    await fixture.whenStable();
    return fixture;
  }

  it('leaves the choice of a bound symbol to the widget that binds it', async () => {
    const page = TestBed.createComponent(PageComponent);
    await page.whenStable();
    const widgets = page.debugElement.queryAll(By.directive(QuoteComponent));
    const owners = widgets.map(({ componentInstance }) => (componentInstance as QuoteComponent).symbolOwner.widgetId);
    expect(owners).toEqual(['outer', 'outer']);
  });

  it('lives through its hooks in order, and follows the symbol of the application or of its host', async () => {
    const page = TestBed.createComponent(PageComponent);
    await page.whenStable();
    expect(calls.splice(0)).toEqual([
      'outer: init',
      'inner: init',
      'outer: appear',
      'outer: none > AVRB',
      'inner: appear',
      'inner: none > EMAR',
    ]);

    bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'KAD', symbolCode: 'TLMR' });
    page.componentInstance.given.set(['DFM', 'DVRS']);
    await page.whenStable();
    const element = page.nativeElement as HTMLElement;
    expect(element.querySelector('widget-header')?.textContent).toBe('TLMR');
    expect(element.querySelector<HTMLElement>('widget-holder')?.style.height).toBe('400px');

    page.destroy();
    expect(calls).toEqual([
      'outer: AVRB > TLMR',
      'inner: EMAR > DVRS',
      'inner: disappear',
      'inner: destroy',
      'outer: disappear',
      'outer: destroy',
    ]);
  });

  it('shows the first symbol that a new customer gets, whoever chooses it', async () => {
    const userState = UserState.getInstance();
    userState.defaultSymbol = null;
    const widget = TestBed.createComponent(QuoteComponent);
    await widget.whenStable();
    expect(calls).not.toContain('quote: none > AVRB');
    for (const symbolCode of ['AVRB', 'TLMR']) {
      userState.defaultSymbol = { exchangeCode: 'KAD', symbolCode };
      await widget.whenStable();
    }
    expect(calls.filter(call => call.includes('>'))).toEqual(['quote: none > AVRB']);
  });

  it('misses nothing while its page is kept: it comes back with the symbol that is new', async () => {
    const { componentInstance: widget } = await show();
    expect([...held.values()]).toEqual(['AVRB']);
    widget.disappear();
    expect(held.size).toBe(0);
    bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'KAD', symbolCode: 'DVRS' });
    UserState.getInstance().defaultSymbol = { exchangeCode: 'KAD', symbolCode: 'DVRS' };
    calls.length = 0;
    widget.appear();
    expect(calls).toEqual(['quote: appear', 'quote: none > DVRS']);
  });

  it('leaves the appearing of a swipeable widget to its host', () => {
    const fixture = TestBed.createComponent(QuoteComponent);
    fixture.componentInstance.swipeable = true;
    TestBed.tick();
    fixture.componentInstance.appear();
    fixture.destroy();
    expect(held.size).toBe(0);
    expect(calls).toEqual(['quote: init', 'quote: appear', 'quote: none > AVRB', 'quote: destroy']);
  });

  describe('in the workstation', () => {
    const chosen = { exchangeCode: 'KAD', symbolCode: 'TLMR' };
    const watchlist = { widgetId: 'watchList', outletId: 'widget1' };

    it.each<[string, SymbolChange | undefined, string]>([
      ['a sender without a place', chosen, 'TLMR'],
      ['itself', { ...chosen, widgetId: 'chart', outletId: 'widget2' }, 'TLMR'],
      ['a widget of its colour', { ...chosen, ...watchlist, noUpdateNeeded: true }, 'TLMR'],
      ['a widget of another colour', { ...chosen, widgetId: 'news', outletId: 'widget3' }, 'AVRB'],
      ['the default symbol, when nothing is said', undefined, 'DVRS'],
    ])('follows or ignores %s', async (_sender, event, expected) => {
      const links = {
        [LinkColour.Yellow]: ['watchList~widget1', 'chart~widget2'],
        [LinkColour.Cyan]: ['news~widget3'],
      };
      vi.spyOn(TestBed.inject(WidgetLibraryService), 'getLinkedWidgets', 'get').mockReturnValue(links);
      vi.spyOn(TestBed.inject(WidgetLibraryService), 'getWidgetLinkedClourID').mockImplementation(id =>
        id === 'news' ? LinkColour.Cyan : LinkColour.Yellow,
      );
      UserState.getInstance().enableFaceLift = true;
      const { componentInstance: widget } = await show('chart', 'widget2');
      UserState.getInstance().defaultSymbol = { exchangeCode: 'KAD', symbolCode: 'DVRS' };
      bus.notify(NotificationTypes.SymbolChange, event);
      expect(widget.exgStock).toEqual(['KAD', expected]);
    });
  });

  it('gives what the former screen left to the page of the route, and nothing to the widgets in it', async () => {
    UserState.getInstance().exchangeList = ['DFM'];
    const holder = TestBed.inject(DynamicRouterDataService);
    holder.routeData = { childPath: 'details', title: 'Results', settingsIcon: true };
    const harness = await RouterTestingHarness.create();
    const page = await harness.navigateByUrl('/details?exchangeCode=DFM&symbolCode=EMAR', DetailsComponent);
    expect(page).toMatchObject({ title: 'Results', settingsIcon: true, widgetId: 'detailQuote' });
    expect(page.exgStock).toEqual(['DFM', 'EMAR']);
    expect(calls.at(-1)).toBe('nested: none > EMAR');
    expect(holder.routeData).toBeNull();
  });

  it('leaves the settings icon to the widget that registered last', async () => {
    const shown: (boolean | undefined)[] = [];
    bus.listen(NotificationTypes.SettingsIcon, icon => shown.push(icon?.showSettingsIcon), true);
    const [first, second] = [TestBed.createComponent(QuoteComponent), TestBed.createComponent(QuoteComponent)];
    for (const { componentInstance } of [first, second]) componentInstance.settingsIcon = true;
    await second.whenStable();
    first.destroy();
    expect(shown).toEqual([true, true]);
    second.destroy();
    expect(shown).toEqual([true, true, false]);
  });

  it('restores its state, or takes the defaults, and calls no widget that is gone', async () => {
    const cache = TestBed.inject(CacheService);
    vi.spyOn(cache, 'put').mockResolvedValue(false);
    const first = await show();
    first.componentInstance.saveState({ component: 'filters', values: { side: 'buy' } });
    first.destroy();

    const read = vi.spyOn(cache, 'get').mockReturnValue(throwError(() => new Error('no storage')));
    const { componentInstance: widget } = await show();
    await widget.loadState('filters', { side: 'all' });
    await widget.loadState('columns', { count: 3 });
    expect(widget.states).toEqual([{ side: 'buy' }, { count: 3 }]);
    read.mockReturnValue(of(null));
    const late = widget.loadState('late');
    widget.ngOnDestroy();
    await late;
    expect(widget.states).toHaveLength(2);
  });

  it('takes the data of its dialog, and there listens to nobody else', () => {
    const data = { exgStock: ['DFM', 'EMAR'], popupMode: true, widgetHeight: 300, dialog: 'not a field' };
    const { componentInstance: widget } = TestBed.inject(MatDialog).open(QuoteComponent, { data });
    TestBed.tick();
    bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'KAD', symbolCode: 'TLMR' });
    expect(widget).toMatchObject({ exgStock: ['DFM', 'EMAR'], popupMode: true, height: 300, popupData: data });
    expect(widget.dialog).toBe(TestBed.inject(DialogRenderService));
    widget.closeDialog();
  });

  it('shows itself full screen until Escape, and stands in its place again', async () => {
    const fixture = await show();
    const widget = fixture.componentInstance;
    const element = fixture.nativeElement as HTMLElement;
    const place = element.parentElement;
    for (let time = 0; time < 2; time++) {
      const { result: closed } = widget.maximiseWidget();
      await vi.waitFor(() => {
        TestBed.tick();
        expect(element.closest('app-maximised-widget-dialog')).not.toBeNull();
      });
      const escape = new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true, cancelable: true });
      document.body.dispatchEvent(escape);
      await closed;
      await fixture.whenStable();
      expect([escape.defaultPrevented, widget.isMaximised, element.parentElement]).toEqual([true, false, place]);
    }
  });
});
