import { Component } from '@angular/core';
import { AgGridAngular } from 'ag-grid-angular';
import { DataStateComponent } from '../data-state/data-state.component';
import { GridComponent } from './grid.component';
import { GridMenuComponent } from './menu/grid-menu.component';

/** What a row of a watchlist stands for. */
export enum GridRowKind {
  symbol = 'symbol',
  holding = 'holding',
  custom = 'custom',
}

/** The grid under the name by which watchlists place it. */
@Component({
  selector: 'app-simple-grid',
  imports: [AgGridAngular, DataStateComponent, GridMenuComponent],
  templateUrl: './grid.component.html',
  styleUrl: './grid.component.scss',
})
export class SimpleGridComponent<Row = unknown> extends GridComponent<Row> {}
