import { Directive } from '@angular/core';
import { LayoutBaseComponent } from './layout-base.component';

/** A layout that subscribes the data of its children while they are shown. */
@Directive()
export abstract class RequestAwareLayoutComponent extends LayoutBaseComponent {
  override onActivate(component: object, outletNumber?: number): void {
    super.onActivate(component, outletNumber);
    this.resolveRequests();
  }

  override onDeactivate(outletNumber?: number): void {
    super.onDeactivate(outletNumber);
    this.unsubscribeToRequests();
  }

  protected resolveRequests(): void {}
  protected unsubscribeToRequests(): void {}
}
