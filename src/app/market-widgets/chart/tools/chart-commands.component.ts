import { Component, inject, input, model } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { ChartForm } from '../frame/arrangement-data';
import { ChartArrangement } from '../frame/chart-arrangement';
import { ChartPanel, chartPanels } from './chart-panel';

const forms: readonly { readonly type: ChartForm; readonly text: TranslationKey }[] = [
  { type: 'candle_solid', text: 'FORM_CANDLES' },
  { type: 'candle_stroke', text: 'FORM_HOLLOW' },
  { type: 'ohlc', text: 'FORM_BARS' },
  { type: 'area', text: 'FORM_AREA' },
];

/** The commands of a chart, in a row; what has no room there stands in a menu. */
@Component({
  selector: 'app-chart-commands',
  imports: [IconButtonComponent, IconComponent, MatMenuModule],
  template: `
    <button
      class="wide"
      appIconButton="uni-chart"
      [aria-label]="texts.CHART_FORM"
      [matMenuTriggerFor]="formMenu"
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
    <button class="narrow" appIconButton="ellipsis" [aria-label]="texts.MORE" [matMenuTriggerFor]="moreMenu"></button>

    <mat-menu #formMenu="matMenu">
      <ng-template matMenuContent>
        @for (form of forms; track form.type) {
          @let isChosen = form.type === arrangement.form();
          <button
            mat-menu-item
            role="menuitemradio"
            [attr.aria-checked]="isChosen"
            (click)="arrangement.form.set(form.type)"
          >
            <span class="grow">{{ texts[form.text] }}</span>
            @if (isChosen) {
              <app-icon name="uni-check icon--small" />
            }
          </button>
        }
      </ng-template>
    </mat-menu>
    <mat-menu #moreMenu="matMenu">
      <ng-template matMenuContent>
        <button mat-menu-item [matMenuTriggerFor]="formMenu">
          <app-icon name="uni-chart" /><span>{{ texts.CHART_FORM }}</span>
        </button>
        @for (panel of panels(); track panel) {
          <button mat-menu-item (click)="toggle(panel)">
            <app-icon [name]="chartPanels[panel].icon" /><span>{{ texts[chartPanels[panel].text] }}</span>
          </button>
        }
      </ng-template>
    </mat-menu>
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
  readonly open = model.required<ChartPanel | undefined>();

  protected readonly arrangement = inject(ChartArrangement);
  protected readonly texts = injectTexts();
  protected readonly chartPanels = chartPanels;
  protected readonly forms = forms;

  protected toggle(panel: ChartPanel): void {
    this.open.update(open => (open === panel ? undefined : panel));
  }
}
