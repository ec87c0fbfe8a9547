import { NgModule } from '@angular/core';
import { SymbolInformationPanelComponent } from './symbol-information-panel.component';
import { WidgetSymbolDetailsHeaderComponent } from './widget-symbol-details-header.component';

const parts = [SymbolInformationPanelComponent, WidgetSymbolDetailsHeaderComponent];

/** What a symbol is and how it stands, for modules that show one. */
@NgModule({ imports: parts, exports: parts })
export class SymbolDetailsModule {}
