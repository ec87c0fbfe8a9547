import { Component, computed, inject, input, output, signal } from '@angular/core';
import { SymbolKey, readSymbolKey } from '@protocol/price/symbol-key';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { ChartArrangement } from '../frame/chart-arrangement';
import { SavedCharts } from '../saved/saved-charts.service';
import { SavedChart, VERSION } from '../saved/saved-entries';

/** Saves the chart as it is arranged, or its indicators alone, and brings back what was saved. */
@Component({
  selector: 'app-layouts-panel',
  imports: [DataStateComponent, IconButtonComponent],
  templateUrl: './layouts-panel.component.html',
  styleUrl: './panel.scss',
})
export class LayoutsPanelComponent {
  readonly symbol = input.required<SymbolKey>();
  /** A saved chart was opened: it belongs to this symbol. */
  readonly opened = output<SymbolKey>();

  private readonly dialog = inject(DialogRenderService);
  protected readonly arrangement = inject(ChartArrangement);
  protected readonly saved = inject(SavedCharts);
  protected readonly texts = injectTexts();
  protected readonly name = signal('');
  protected readonly isSaving = signal(false);
  protected readonly canSave = computed(() => !!this.name().trim() && !this.isSaving());

  constructor() {
    void this.saved.load(); // another page may have saved something since
  }

  protected saveChart(): Promise<void> {
    const chart = { ...this.arrangement.data, version: VERSION, name: this.name().trim(), symbol: this.symbol() };
    return this.save(() => this.saved.saveChart(chart));
  }

  protected saveStudies(): Promise<void> {
    const set = { version: VERSION, name: this.name().trim(), studies: this.arrangement.studies() };
    return this.save(() => this.saved.saveStudies(set));
  }

  protected open(chart: SavedChart): void {
    this.arrangement.data = chart;
    this.opened.emit(chart.symbol);
  }

  protected async delete(name: string, remove: () => Promise<boolean>): Promise<void> {
    const { BTN_CANCEL, DELETE, DELETE_SAVED_CHART } = this.texts;
    const content = DELETE_SAVED_CHART.replace('|NAME|', name);
    const message = { title: DELETE, content, btnLabel1: DELETE, btnLabel2: BTN_CANCEL };
    if ((await this.dialog.open('dialogBox', message).result) === DialogBoxResult.First) await remove();
  }

  protected codeOf(symbol: SymbolKey): string {
    return readSymbolKey(symbol)?.[1] ?? '';
  }

  private async save(save: () => Promise<boolean>): Promise<void> {
    this.isSaving.set(true);
    if (await save()) this.name.set('');
    this.isSaving.set(false);
  }
}
