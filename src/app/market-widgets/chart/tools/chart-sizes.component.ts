/*
 * Offers the candle sizes as a row of buttons or, in a container of at most 620 pixels, as a menu
 * behind one button. Both read and write the size signal of the shared ChartArrangement, so they
 * mark the same choice without speaking to each other. The names are prepared once and serve the
 * row, the menu and the label of the button.
 */
import { Component, computed, inject } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { spanName } from '@app/widget-framework/charts/span-name';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChartArrangement, chartSizes } from '../frame/chart-arrangement';

/** Chooses how long a candle lasts. */
@Component({
  selector: 'app-chart-sizes',
  imports: [IconComponent, MatMenuTrigger, MenuPanelComponent],
  template: `
    <div class="segments" role="group" [attr.aria-label]="texts.CANDLE_SIZE">
      @for (each of sizes; track each.size) {
        <button
          type="button"
          [attr.aria-pressed]="each.size === arrangement.size()"
          (click)="arrangement.size.set(each.size)"
        >
          {{ each.name }}
        </button>
      }
    </div>
    <button
      type="button"
      class="command"
      [attr.aria-label]="texts.CANDLE_SIZE + ': ' + chosenName()"
      [matMenuTriggerFor]="menu.menu()"
    >
      <span>{{ chosenName() }}</span>
      <app-icon name="chevron-down icon--small" />
    </button>
    <app-menu-panel #menu [entries]="entries()" />
  `,
  styles: `
    /* Words are wider than codes, and the name of the company stands beside them */
    :host-context([dir='rtl']) .segments button {
      padding-inline: 5px;
    }
    .command {
      display: none;
    }
    @container (max-width: 620px) {
      .segments {
        display: none;
      }
      .command {
        display: flex;
      }
    }
  `,
})
export class ChartSizesComponent {
  protected readonly arrangement = inject(ChartArrangement);
  protected readonly texts = injectTexts();
  private readonly language = inject(LocalizationService).activeLanguageCode;
  /**
   * Built once, when the component is created. It must stand below the language, as fields are
   * initialised from top to bottom.
   */
  protected readonly sizes = chartSizes.map(({ size, name }) => ({ size, name: spanName(name, this.language) }));
  /**
   * Empty when the size of the arrangement isn't in the list; the button then shows only its
   * arrow.
   */
  protected readonly chosenName = computed(
    () => this.sizes.find(({ size }) => size === this.arrangement.size())?.name ?? '',
  );
  /**
   * Depends on the chosen size, so the check mark moves whether the choice came from the row, this
   * menu or elsewhere.
   */
  protected readonly entries = computed(() =>
    this.sizes.map(({ size, name }): MenuEntry => ({
      name,
      checked: size === this.arrangement.size(),
      action: () => {
        this.arrangement.size.set(size);
      },
    })),
  );
}
