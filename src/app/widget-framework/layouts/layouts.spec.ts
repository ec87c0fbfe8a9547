/*
 * Tests how layouts hand their height to routed children, when they subscribe and release data,
 * and when a page may turn with the phone. Small components stand in for a widget, a child that is
 * no widget, and a page. Most tests navigate with a router harness and then look at the children,
 * at the recorded calls or at what the fake native app was asked.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RouterOutlet, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NATIVE_BRIDGE } from '@app/core/platform/host-bridges';
import { FakeNativeApp } from '@app/core/native/testing';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { LayoutOneByOneComponent } from './layout-one-by-one.component';
import { SizedLayoutComponent } from './sized-layout.component';

/**
 * Shared by all tests of the module, so it is emptied before each one; the order of entries
 * matters.
 */
const calls: string[] = [];
/**
 * What the widget finds in onInit, which shows that the height is there when it starts and not
 * only afterwards.
 */
let heightAtStart: number | undefined;

@Component({ template: '' })
class QuoteComponent extends BaseWidgetComponent {
  protected override onInit(): void {
    heightAtStart = this.height;
  }
}

@Component({ template: '' })
class PlainComponent {
  /**
   * Not a BaseWidgetComponent, so the layout assigns this property directly and gives the whole
   * height.
   */
  height = 0;
}

@Component({
  imports: [RouterOutlet],
  template: '<router-outlet (activate)="onActivate($event, 1)" (deactivate)="onDeactivate(1)" />',
})
class PageComponent extends SizedLayoutComponent {
  override addCardChild = true;
  override get subWidgetHeight(): number | undefined {
    // Leaves undefined and 0 as they are; 400 becomes 385.
    return this.height && this.height - 15;
  }
  protected override resolveRequests(): void {
    calls.push('subscribe');
  }
  protected override unsubscribeToRequests(): void {
    calls.push('release');
  }
}

describe('Layouts', () => {
  let harness: RouterTestingHarness;
  let phone: FakeNativeApp;

  beforeEach(async () => {
    calls.length = 0;
    const children = [
      { path: 'quote', component: QuoteComponent },
      { path: 'plain', component: PlainComponent },
    ];
    const turning = {
      path: 'turning',
      component: LayoutOneByOneComponent,
      data: { unlockOrientation: true },
      children,
    };
    // Records the requests for an orientation in place of a real phone.
    phone = new FakeNativeApp();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'page', component: PageComponent, children }, turning]),
        { provide: NATIVE_BRIDGE, useValue: phone },
      ],
    });
    harness = await RouterTestingHarness.create();
  });

  it('gives a widget what is left of its height, and any other child the whole', async () => {
    const page = await harness.navigateByUrl('/page', PageComponent);
    // Set before a child exists, so the child must get it on activation; the later change to 500
    // tests the setter instead.
    page.height = 400;
    await harness.navigateByUrl('/page/quote');
    const [quote] = page.childrenComponents;
    expect(heightAtStart).toBe(385);
    expect(quote).toMatchObject({ height: 385, autoAdjust: true, navLinks: false, addCardClass: true });
    page.height = 500;
    expect(quote).toMatchObject({ height: 485 });

    await harness.navigateByUrl('/page/plain');
    expect([...page.childrenComponents]).toMatchObject([{ height: 500 }]);
    // The first entry belongs to the widget, the release to leaving it, and the last to the plain
    // child.
    expect(calls).toEqual(['subscribe', 'release', 'subscribe']);
  });

  it('draws the place of the one widget as high as the widget', () => {
    const fixture = TestBed.createComponent(LayoutOneByOneComponent);
    fixture.componentInstance.height = 400;
    // No route is active here: the height of 385 comes from the layout's own binding.
    TestBed.tick();
    expect((fixture.nativeElement as HTMLElement).querySelector('div')?.style.height).toBe('385px');
  });

  it('lets a page turn with the phone as long as it is shown', async () => {
    // Must come before the navigation, since the layout asks for an orientation only on a mobile
    // device.
    vi.spyOn(TestBed.inject(DeviceInformationService), 'isMobileDevice', 'get').mockReturnValue(true);
    const asked = () => phone.calls.map(([, orientation]) => orientation);
    await harness.navigateByUrl('/page/quote');
    // This route has no unlockOrientation in its data, so nothing is asked even on a phone.
    expect(asked()).toEqual([]);
    await harness.navigateByUrl('/turning/quote');
    expect(asked()).toEqual(['any']);
    await harness.navigateByUrl('/page/quote');
    // Leaving the page runs its release, which asks for portrait again.
    expect(asked()).toEqual(['any', 'portrait']);
  });
});
