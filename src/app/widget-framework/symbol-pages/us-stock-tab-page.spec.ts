/*
 * Opens the page through the router with two tabs made from one component class, and checks
 * separately that the container directive sets the height of its widgets. The text of the
 * component joins its tab data with the symbol from the address, so it shows that both have
 * arrived.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { UserState } from '@auth/user-state';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { TabWidgetContainerDirective } from './tab-widget-container.directive';
import { UsStockTabPageComponent } from './us-stock-tab-page.component';

@Component({ selector: 'app-peers', template: '{{ kind }} {{ exgStock?.[1] }}' })
class PeersComponent extends BaseWidgetComponent {
  kind = '';
}

@Component({
  imports: [TabWidgetContainerDirective],
  template: '<div appTabWidgetContainer [widgetHeight]="300"><p class="widget"></p><p></p></div>',
})
class ContainerComponent {}

describe('the page of a US stock', () => {
  it('creates the component of the chosen tab with its data, and of no other', async () => {
    Element.prototype.scrollIntoView = vi.fn();
    // The ids are 0 and 1, so the first tab also proves that an id of 0 counts as chosen.
    const tabs = ['Peers', 'Ratios'].map((kind, id) => ({
      id,
      label: kind,
      component: PeersComponent,
      data: { kind },
    }));
    const routes = [{ path: 'us', component: UsStockTabPageComponent, data: { tabs } }];
    TestBed.configureTestingModule({ providers: [provideRouter(routes)] });
    UserState.getInstance().exchangeList = ['NSDQ'];
    const harness = await RouterTestingHarness.create('/us?EXG=NSDQ&SYM=ABC');
    // Returns one text per component found, so a tab that was left but not removed would show up
    // as a second entry.
    const shown = async () => {
      await harness.fixture.whenStable();
      return [...(harness.routeNativeElement?.querySelectorAll('app-peers') ?? [])].map(
        ({ textContent }) => textContent,
      );
    };
    expect(await shown()).toEqual(['Peers ABC']);
    harness.routeNativeElement?.querySelectorAll<HTMLElement>('app-tab-bar button')[1]?.click();
    expect(await shown()).toEqual(['Ratios ABC']);
  });

  it('gives the widgets of a tab one height', async () => {
    const fixture = TestBed.createComponent(ContainerComponent);
    await fixture.whenStable();
    const heights = [...(fixture.nativeElement as HTMLElement).querySelectorAll('p')].map(({ style }) => style.height);
    // The second paragraph lacks the widget class and keeps its own height.
    expect(heights).toEqual(['300px', '']);
  });
});
