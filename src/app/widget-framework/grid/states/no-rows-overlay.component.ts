/*
 * Fills the empty area of a grid with the shared data-state display. The grid library hands its
 * params to agInit, which puts them in a signal; a computed value takes the owning grid from their
 * context. The template reads state, text and retry option from that grid and sends a retry back
 * to it.
 */
import { Component, computed, signal } from '@angular/core';
import { INoRowsOverlayAngularComp } from 'ag-grid-angular';
import { INoRowsOverlayParams } from 'ag-grid-community';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { GridContext } from '../grid-owner';

/** Stands in the place of rows: what is missing, what is on its way, or what went wrong. */
@Component({
  selector: 'wuz-no-rows-overlay',
  imports: [DataStateComponent],
  template: `
    @if (grid(); as grid) {
      <app-data-state
        [state]="emptyState(grid.state)"
        [message]="grid.noRowsText"
        [canRetry]="grid.canRetry"
        (retry)="grid.tryAgain()"
      />
    }
  `,
  styles: ':host { display: block; width: 100%; height: 100%; pointer-events: auto; }',
})
export class NoRowsOverlayComponent implements INoRowsOverlayAngularComp {
  private readonly params = signal<INoRowsOverlayParams<unknown, GridContext> | undefined>(undefined);
  protected readonly emptyState = emptyState;
  /**
   * Undefined before agInit has run, when the context holds no grid, or when isFilled() is false;
   * the template then draws nothing.
   */
  protected readonly grid = computed(() => {
    const grid = this.params()?.context.baseGridComponent;
    return grid?.isFilled() ? grid : undefined;
  });

  agInit(params: INoRowsOverlayParams<unknown, GridContext>): void {
    this.params.set(params);
  }
}
