import { Injectable, inject } from '@angular/core';
import { ViewId } from '@app/config/views/view-list';
import { ViewComponents } from '@app/core/navigation/view-components.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import type { GridColumnDefinitions } from '@app/widget-framework/grid/column-settings-data';
import type { AreaBar } from '../workspace/area-bar';

/** What a widget says about itself, as statics of its class. */
export interface WidgetDeclarations {
  readonly areaBar?: AreaBar;
  readonly gridColumnDefinitions?: GridColumnDefinitions;
}

/** Reads what widgets declare: nobody outside their area has to know them by name. */
@Injectable({ providedIn: 'root' })
export class DeclaredWidgets {
  private readonly viewComponents = inject(ViewComponents);
  private readonly viewLoaders = inject(VIEW_LOADERS);

  /** Undefined for a view that has no component yet. */
  async find(view: ViewId): Promise<WidgetDeclarations | undefined> {
    if (!(view in this.viewLoaders)) return undefined;
    return (await this.viewComponents.load(view)) as WidgetDeclarations | undefined;
  }
}
