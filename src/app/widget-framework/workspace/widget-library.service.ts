import { Injectable, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LinkColour } from '@app/constants/layouts';

/** The linking ids of the widgets of each colour. */
export type LinkedWidgets = Readonly<Partial<Record<LinkColour, readonly string[]>>>;

/** The widgets of the workstation and how they are linked. */
@Injectable({ providedIn: 'root' })
export class WidgetLibraryService {
  private readonly links = signal<LinkedWidgets>({});

  get getLinkedWidgets(): LinkedWidgets {
    return this.links();
  }

  generateWidgetLinkingId(widgetId: string, outletId: string): string {
    return `${widgetId}~${outletId}`;
  }

  getWidgetLinkedClourID(widgetId: string, outletId: string): LinkColour | undefined {
    const id = this.generateWidgetLinkingId(widgetId, outletId);
    return Object.values(LinkColour).find(colour => this.links()[colour]?.includes(id));
  }

  widgetLinkExist(widgetId: string, outletId: string): boolean {
    return this.getWidgetLinkedClourID(widgetId, outletId) !== undefined;
  }

  /** The order ticket that the workspaces of the institution use. */
  getInstEnabledOrderTicketType(): Promise<WidgetTypes> {
    return Promise.resolve(WidgetTypes.OrderTicket);
  }
}
