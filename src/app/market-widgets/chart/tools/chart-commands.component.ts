/*
 * Draws the buttons that open the chart's panels and the menu that chooses how its candles are
 * drawn. The wide buttons and the narrow menu are both rendered, and a container query at 620
 * pixels hides one or the other, so no code measures the width. The form of the candles is kept in
 * the shared ChartArrangement, while the open panel is a two-way model bound by the parent. Panel
 * buttons and panel entries of the menu both end in toggle, which keeps the two renderings in
 * step.
 */
import { Component, computed, inject, input, model } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { ChartForm } from '../frame/arrangement-data';
import { ChartArrangement } from '../frame/chart-arrangement';
import { ChartPanel, chartPanels } from './chart-panel';

/**
 * The menu keeps this order. Texts are held as keys and looked up when the entries are built.
 */
const forms: readonly { readonly type: ChartForm; readonly text: TranslationKey }[] = [
  { type: 'candle_solid', text: 'FORM_CANDLES' },
  { type: 'candle_stroke', text: 'FORM_HOLLOW' },
  { type: 'ohlc', text: 'FORM_BARS' },
  { type: 'area', text: 'FORM_AREA' },
];

/** The commands of a chart, in a row; what has no room there stands in a menu. */
@Component({
  selector: 'app-chart-commands',
  imports: [IconButtonComponent, MatMenuTrigger, MenuPanelComponent],
  template: `
    <button
      class="wide"
      appIconButton="uni-chart"
      [aria-label]="texts.CHART_FORM"
      [matMenuTriggerFor]="formMenu.menu()"
    ></button>
    @for (panel of panels(); track panel) {
      <button
        class="wide"
        [appIconButton]="chartPanels[panel].icon"
        [class.is-open]="panel === open()"
        [aria-label]="texts[chartPanels[panel].text]"
        [attr.aria-expanded]="panel === open()"
        (click)="toggle(panel)"
      ></button>
    }
    <button
      class="narrow"
      appIconButton="ellipsis"
      [aria-label]="texts.MORE"
      [matMenuTriggerFor]="moreMenu.menu()"
    ></button>
    <app-menu-panel #formMenu [entries]="forms()" />
    <app-menu-panel #moreMenu [entries]="commands()" />
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
    }
    .narrow {
      display: none;
    }
    @container (max-width: 620px) {
      .wide {
        display: none;
      }
      .narrow {
        display: inline-flex;
      }
    }
  `,
})
export class ChartCommandsComponent {
  readonly panels = input.required<readonly ChartPanel[]>();
  /**
   * Undefined while no panel is open.
   */
  readonly open = model.required<ChartPanel | undefined>();

  private readonly arrangement = inject(ChartArrangement);
  protected readonly texts = injectTexts();
  protected readonly chartPanels = chartPanels;
  /**
   * Reads the form of the arrangement, so the check mark also follows a change made elsewhere.
   * With 'area' set, the fourth entry alone is checked.
   */
  protected readonly forms = computed(() =>
    forms.map(({ type, text }): MenuEntry => ({
      name: this.texts[text],
      checked: type === this.arrangement.form(),
      action: () => {
        this.arrangement.form.set(type);
      },
    })),
  );
  /**
   * The entries for the forms become a submenu here, so both menus share one list.
   */
  protected readonly commands = computed((): readonly MenuEntry[] => [
    { name: this.texts.CHART_FORM, icon: 'uni-chart', subMenu: this.forms() },
    ...this.panels().map(panel => ({
      name: this.texts[chartPanels[panel].text],
      icon: chartPanels[panel].icon,
      action: () => {
        this.toggle(panel);
      },
    })),
  ]);

  /**
   * One value holds the open panel, so two can't be open together. With 'studies' open, toggling
   * 'studies' gives undefined and closes it, while toggling 'layouts' puts that in its place.
   */
  protected toggle(panel: ChartPanel): void {
    this.open.update(open => (open === panel ? undefined : panel));
  }
}
