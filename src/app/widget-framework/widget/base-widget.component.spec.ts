import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { UserState } from '@auth/user-state';
import { BaseWidgetComponent } from './base-widget.component';
import { WIDGET_FRAME } from './frame-pieces';
import { ExgStock } from './widget-fields';

const calls: string[] = [];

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
  protected override onInit(): void {
    calls.push(`${this.widgetId ?? ''} init`);
  }
  protected override onViewAppear(): void {
    calls.push(`${this.widgetId ?? ''} appear`);
  }
  protected override onSymbolChange(previous: ExgStock | undefined, current: ExgStock): void {
    calls.push(`${this.widgetId ?? ''} ${previous?.[1] ?? 'none'} > ${current[1]}`);
  }
  protected override onViewDisappear(): void {
    calls.push(`${this.widgetId ?? ''} disappear`);
  }
  protected override onDestroy(): void {
    calls.push(`${this.widgetId ?? ''} destroy`);
  }
}

@Component({
  imports: [QuoteComponent],
  template: `
    <app-quote widgetId="outer" [height]="400"><app-quote [exgStock]="['DFM', 'EMAR']" widgetId="inner" /></app-quote>
  `,
})
class PageComponent {}

describe('BaseWidgetComponent', () => {
  beforeEach(() => {
    calls.length = 0;
    UserState.getInstance().defaultSymbol = { exchangeCode: 'KAD', symbolCode: 'AVRB' };
  });

  it('lives through its hooks in order and follows the symbol, unless its host binds one', async () => {
    const page = TestBed.createComponent(PageComponent);
    await page.whenStable();
    TestBed.inject(NotificationService).notify(NotificationTypes.SymbolChange, {
      exchangeCode: 'KAD',
      symbolCode: 'TLMR',
    });
    await page.whenStable();
    const element = page.nativeElement as HTMLElement;
    expect(element.querySelector('widget-header')?.textContent).toBe('TLMR');
    expect(element.querySelector<HTMLElement>('widget-holder')?.style.height).toBe('400px');
    page.destroy();
    expect(calls).toEqual([
      'outer init',
      'inner init',
      'outer appear',
      'outer none > AVRB',
      'inner appear',
      'inner none > EMAR',
      'outer AVRB > TLMR',
      'inner disappear',
      'inner destroy',
      'outer disappear',
      'outer destroy',
    ]);
  });
});
