import { Directive } from '@angular/core';
import { BaseWidgetComponent } from './base-widget.component';

/** A page whose outlets hold widgets or further layouts. */
@Directive()
export abstract class LayoutBaseComponent extends BaseWidgetComponent {
  /** Its children are drawn as cards. */
  addCardChild = false;

  /** By outlet number; a layout whose outlets have none reports the component alone. */
  readonly #activated = new Map<number | undefined, object>();

  get childrenComponents(): Iterable<object> {
    return this.#activated.values();
  }

  /** Bound to `(activate)` of each outlet: the child has been built, and not yet been initialised. */
  onActivate(component: object, outletNumber?: number): void {
    this.#activated.set(outletNumber, component);
    if (component instanceof BaseWidgetComponent) component.addCardClass = this.addCardChild;
    this.resolveRequests();
  }

  /** Bound to `(deactivate)`. */
  onDeactivate(outletNumber?: number): void {
    this.#activated.delete(outletNumber);
    this.unsubscribeToRequests();
  }

  /** Bound to `(attach)`: a page that was kept in the background comes back. */
  onAttach(component: unknown, outletNumber?: number): void {
    this.onActivate(component as object, outletNumber);
    if (component instanceof BaseWidgetComponent) component.appear();
  }

  /** Bound to `(detach)`: the page stays alive and leaves view. */
  onDetach(component: unknown, outletNumber?: number): void {
    if (component instanceof BaseWidgetComponent) component.disappear();
    this.onDeactivate(outletNumber);
  }

  /** Subscribes data that the children show together; called after each activation. */
  protected resolveRequests(): void {}
  /** Releases them; called after each deactivation. */
  protected unsubscribeToRequests(): void {}
}
