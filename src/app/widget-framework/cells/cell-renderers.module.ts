/*
 * Lets an NgModule use these cell renderers, and the chart, slider, controls and pipes that go
 * with them, in its templates through a single import. It holds no logic and no providers of its
 * own.
 */
import { NgModule } from '@angular/core';
import { SharedPipesModule } from '@app/stores/formatting/shared-pipes.module';
import { LineChartTopPanelComponent } from '../line-chart/line-chart-top-panel.component';
import { RangeSliderComponent } from '../range-slider/range-slider.component';
import { SharedControlsModule } from '../shared-controls/shared-controls.module';
import { ChangeCellRendererComponent } from './change-cell-renderer.component';
import { ChartCellRendererComponent } from './chart-cell-renderer.component';
import { MobOrderSideCellRendererComponent } from './mob-order-side-cell-renderer.component';
import { SymbolDescriptionCellRendererComponent } from './symbol-description-cell-renderer.component';
import { SymbolCellRendererComponent } from './symbols/symbol-cell-renderer.component';
import { WatchlistSymbolCellRendererComponent } from './symbols/watchlist-symbol-cell-renderer.component';

/**
 * One list serves as imports and exports, because Angular lets a module export a standalone
 * component only if it imports it as well. An entry added here therefore reaches both; a component
 * that is not standalone can't stand here.
 */
const parts = [
  LineChartTopPanelComponent,
  RangeSliderComponent,
  SharedControlsModule,
  SharedPipesModule,
  ChangeCellRendererComponent,
  ChartCellRendererComponent,
  MobOrderSideCellRendererComponent,
  SymbolCellRendererComponent,
  SymbolDescriptionCellRendererComponent,
  WatchlistSymbolCellRendererComponent,
];

/** For modules whose screens make cells of their own. Grids know all renderers by name without it. */
@NgModule({ imports: parts, exports: parts })
export class CellRenderersModule {}
