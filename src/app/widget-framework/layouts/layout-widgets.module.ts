import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { FormsModule, ReactiveFormsModule } from '@angular/forms';
import { SharedPipesModule } from '@app/stores/formatting/shared-pipes.module';
import { SharedCommonModule } from '../shared-controls/shared-common.module';
import { SharedControlsModule } from '../shared-controls/shared-controls.module';
import { WidgetSymbolSearchComponent } from '../symbol-search-field/widget-symbol-search.component';
import { LayoutOneByOneComponent } from './layout-one-by-one.component';

/** The layouts, with what the templates around them use. */
@NgModule({
  imports: [
    CommonModule,
    FormsModule,
    ReactiveFormsModule,
    SharedCommonModule,
    SharedControlsModule,
    SharedPipesModule,
    LayoutOneByOneComponent,
    WidgetSymbolSearchComponent,
  ],
  exports: [LayoutOneByOneComponent, WidgetSymbolSearchComponent],
})
export class LayoutWidgetsModule {}
