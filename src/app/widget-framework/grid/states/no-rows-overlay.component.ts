import { Component, computed, signal } from '@angular/core';
import { INoRowsOverlayAngularComp } from 'ag-grid-angular';
import { INoRowsOverlayParams } from 'ag-grid-community';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
import { GridContext } from '../grid-owner';

/** Stands in the place of rows: what is missing, what is on its way, or what went wrong. */
@Component({
  selector: 'wuz-no-rows-overlay',
  imports: [IconComponent, NoDataAvailableComponent],
  templateUrl: './no-rows-overlay.component.html',
  styleUrl: './no-rows-overlay.component.scss',
})
export class NoRowsOverlayComponent implements INoRowsOverlayAngularComp {
  protected readonly texts = injectTexts();

  private readonly params = signal<INoRowsOverlayParams<unknown, GridContext> | undefined>(undefined);
  protected readonly grid = computed(() => this.params()?.context.baseGridComponent);
  /** Widths in percent. */
  protected readonly ghosts = [64, 100, 88, 96, 76, 92];

  agInit(params: INoRowsOverlayParams<unknown, GridContext>): void {
    this.params.set(params);
  }
}
