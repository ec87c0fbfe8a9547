/*
 * Passes the height of a layout on to its children. This happens when a child is activated and
 * again whenever the height is set, so either may come first. Widgets get widgetHeight, which a
 * subclass changes by overriding subWidgetHeight; other children get the full height.
 */
import { Directive, Input } from '@angular/core';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';

/** A layout that divides its height among its children. */
@Directive()
export abstract class SizedLayoutComponent extends LayoutBaseComponent {
  @Input()
  override get height(): number | undefined {
    return super.height;
  }

  override set height(height: number | undefined) {
    super.height = height;
    // Runs after the base has stored the height, because #giveHeight reads it back.
    for (const child of this.childrenComponents) this.#giveHeight(child);
  }

  /** What each child widget gets. */
  get widgetHeight(): number | undefined {
    return this.subWidgetHeight;
  }

  override get subWidgetHeight(): number | undefined {
    return this.height;
  }

  override onActivate(component: object, outletNumber?: number): void {
    super.onActivate(component, outletNumber);
    Object.assign(component, { autoAdjust: true, navLinks: false });
    this.#giveHeight(component);
  }

  /** A layout within this one divides the full height itself. */
  #giveHeight(child: object): void {
    if (child instanceof BaseWidgetComponent) {
      // While no height is known, a widget keeps its own.
      if (this.widgetHeight !== undefined) child.setWidgetHeight(this.widgetHeight);
    } else {
      Object.assign(child, { height: this.height });
    }
  }
}
