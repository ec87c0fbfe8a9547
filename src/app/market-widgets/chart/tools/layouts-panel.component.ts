/*
 * Saves the current chart or its studies under a typed name, and opens or deletes saved ones. Both
 * ways of saving share one path: it asks before replacing an entry of the same name, then runs the
 * saving it was given. What is saved is read from the ChartArrangement, and opening writes it back
 * there before the parent hears which symbol to show. SavedCharts holds the lists, which are
 * loaded when the panel is created.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { SymbolKey, readSymbolKey } from '@protocol/price/symbol-key';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ChartLayouts } from '@app/core/price/profile.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { TextDirective } from '@app/widget-framework/shared-controls/field.component';
import { ChartArrangement } from '../frame/chart-arrangement';
import { SavedCharts } from '../saved/saved-charts.service';
import { SavedChart, VERSION } from '../saved/saved-entries';

/** Saves the chart as it is arranged, or its indicators alone, and brings back what was saved. */
@Component({
  selector: 'app-layouts-panel',
  imports: [DataStateComponent, IconButtonComponent, TextDirective],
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
  /**
   * A name of spaces alone doesn't count, and a running save blocks a second one.
   */
  protected readonly canSave = computed(() => !!this.name().trim() && !this.isSaving());

  constructor() {
    void this.saved.load(); // another page may have saved something since
  }

  protected saveChart(): Promise<void> {
    // The spread comes first so that version, name and symbol win over fields of the same name in
    // the arrangement.
    const chart = { ...this.arrangement.data, version: VERSION, name: this.name().trim(), symbol: this.symbol() };
    return this.save('normalLayouts', chart.name, () => this.saved.saveChart(chart));
  }

  protected saveStudies(): Promise<void> {
    const set = { version: VERSION, name: this.name().trim(), studies: this.arrangement.studies() };
    return this.save('studyTemplates', set.name, () => this.saved.saveStudies(set));
  }

  /**
   * The arrangement is in place by the time the parent learns of the symbol.
   */
  protected open(chart: SavedChart): void {
    this.arrangement.data = chart;
    this.opened.emit(chart.symbol);
  }

  /**
   * The caller supplies the removal, so one question serves charts and studies alike. Nothing is
   * removed unless the user agrees.
   */
  protected async delete(name: string, remove: () => Promise<boolean>): Promise<void> {
    const { DELETE, DELETE_SAVED_CHART } = this.texts;
    if (await this.confirm(DELETE, DELETE_SAVED_CHART, name)) await remove();
  }

  /**
   * The second part of the key is the symbol code; a key that can't be read gives an empty text.
   */
  protected codeOf(symbol: SymbolKey): string {
    return readSymbolKey(symbol)?.[1] ?? '';
  }

  private async save(list: keyof ChartLayouts, name: string, save: () => Promise<boolean>): Promise<void> {
    const { REPLACE, REPLACE_SAVED_CHART } = this.texts;
    this.isSaving.set(true);
    // The question is asked only if the name is taken, as a free name settles the condition at
    // once.
    const isWanted =
      !(await this.saved.isTaken(list, name)) || (await this.confirm(REPLACE, REPLACE_SAVED_CHART, name));
    // The name is cleared only after a successful save. If the user declines or saving reports
    // false, it stays for another try.
    if (isWanted && (await save())) this.name.set('');
    this.isSaving.set(false);
  }

  private confirm(action: string, question: string, name: string): Promise<boolean> {
    // A function, because replace gives '$' patterns in a plain string a meaning of their own: a
    // chart called 'A$&B' would otherwise show as 'A|NAME|B'.
    const content = question.replace('|NAME|', () => name);
    return this.dialog.ask({ title: action, content, btnLabel1: action, btnLabel2: this.texts.BTN_CANCEL });
  }
}
