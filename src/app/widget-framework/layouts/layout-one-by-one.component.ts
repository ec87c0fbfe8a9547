/*
 * Shows one routed widget and keeps a gap free below its height. The outlet reports each change to
 * handlers under the number 1. On activation the base class sizes the child first, then a widget
 * also learns whether it stands alone. subWidgetHeight sets the height of the widget and, through
 * widgetHeight, that of the element around the outlet.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutDimension } from '@app/constants/layouts';
import { PhoneDisplay } from '@app/core/native/phone-display.service';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { whileInView } from '../widget/while-in-view';
import { SizedLayoutComponent } from './sized-layout.component';

/** A page of one widget, in the route's own outlet. With `unlockOrientation` in the route's data it turns with a phone. */
@Component({
  selector: 'app-layout-one-by-one',
  imports: [RouterOutlet],
  template: `
    <div class="cap-h-100 layout-one-by-one" [class.pb-3]="!isMobileDevice" [style.height.px]="widgetHeight">
      <router-outlet
        (activate)="onActivate($event, 1)"
        (deactivate)="onDeactivate(1)"
        (attach)="onAttach($event, 1)"
        (detach)="onDetach($event, 1)"
      />
    </div>
  `,
  styles: `
    :host {
      flex: 1 1 0;
      overflow: hidden;
    }
    .layout-one-by-one {
      display: flex;
      flex: 1 1 auto;
      flex-direction: column;
      min-height: 0;
    }
  `,
})
export class LayoutOneByOneComponent extends SizedLayoutComponent {
  override addCardChild = true;

  constructor() {
    super();
    // Injected here because inject works only during construction, while the callback below may
    // run later.
    const phoneDisplay = inject(PhoneDisplay);
    whileInView(release => {
      const { unlockOrientation } = this.route.snapshot.data;
      // What unlockOrientation returns is handed to release, so that the lock comes back when the
      // page leaves the view.
      if (unlockOrientation && this.isMobileDevice) release(phoneDisplay.unlockOrientation());
    });
  }

  /** The widget stands alone where its page does. */
  override onActivate(component: object, outletNumber?: number): void {
    super.onActivate(component, outletNumber);
    if (component instanceof BaseWidgetComponent) component.isSingleWidget = this.isSingleWidget;
  }

  override get subWidgetHeight(): number | undefined {
    // Without a height the result stays undefined instead of becoming NaN. With a gap of 15, a
    // height of 400 leaves 385.
    return this.height === undefined ? undefined : this.height - LayoutDimension.cardGap;
  }
}
