import { Directive } from '@angular/core';
import { WidgetFrameDirective } from './widget-frame.directive';

/**
 * The frame of a widget for templates that lay it out themselves, with elements of the classes "widget-header",
 * "widget-options" and "widget-body" inside.
 */
@Directive({
  selector: '[appWidgetContainer]',
  host: { class: 'widget-frame' },
  providers: [{ provide: WidgetFrameDirective, useExisting: WidgetContainerDirective }],
})
export class WidgetContainerDirective extends WidgetFrameDirective {}
