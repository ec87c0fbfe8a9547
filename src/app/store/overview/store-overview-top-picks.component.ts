/*
 * Lists the compared entries in a table with their colour, name, kind and return over a year.
 * Names, colours and symbols come ready from outside, so what is left to decide here is what a
 * click opens. An entry with a symbol has a button for its name, one without it plain text.
 * Products lead to their profile and an index leads to a chart.
 */
import { Component, inject, input } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ChartMode } from '@app/constants/charts';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { ProductActions } from '../actions/product-actions';
import { ProductMenuComponent } from '../actions/product-menu.component';
import { NamedEntry } from './compared-entries';

/** What is compared, by the colours of the charts above it. */
@Component({
  selector: 'app-store-overview-top-picks',
  imports: [ProductMenuComponent],
  template: `
    <table class="grid">
      <thead>
        <tr>
          <th scope="col">{{ texts.NAME }}</th>
          <th scope="col" class="kind">{{ texts.KIND }}</th>
          <th scope="col" class="n figure">{{ texts.TOTAL_RETURN_1Y }}</th>
          <td class="more"></td>
        </tr>
      </thead>
      <tbody>
        @for (entry of entries(); track entry.key) {
          <tr (contextmenu)="menu.open($event)">
            <td [title]="entry.note">
              <div class="name">
                <i [style.background]="entry.colour"></i>
                @if (entry.symbol; as symbol) {
                  <button type="button" class="cut" (click)="openProfile(entry, symbol)">{{ entry.name }}</button>
                } @else {
                  <span class="cut">{{ entry.name }}</span>
                }
              </div>
            </td>
            <td class="muted" [title]="entry.kindText">{{ entry.kindText }}</td>
            <td class="n" [class]="colourOf(entry.return)">{{ signedPercentText(entry.return) }}</td>
            <td class="more">
              <app-product-menu #menu [product]="entry.kind === 'index' ? undefined : entry.symbol" />
            </td>
          </tr>
        }
      </tbody>
    </table>
  `,
  styleUrl: './store-overview-top-picks.component.scss',
})
export class StoreOverviewTopPicksComponent {
  /**
   * The rows are tracked by the key of the entry, so no two entries may share one.
   */
  readonly entries = input.required<readonly NamedEntry[]>();

  private readonly actions = inject(ProductActions);
  private readonly device = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly symbolPopups = inject(SymbolPopups);
  protected readonly texts = injectTexts();
  /**
   * The template can call the function only through a member of the class.
   */
  protected readonly signedPercentText = signedPercentText;

  /**
   * The symbol is passed separately because an entry may lack one. The template calls this only
   * where it has found a symbol, so no check is needed here.
   */
  protected openProfile({ kind, name }: NamedEntry, symbol: SymbolReference): void {
    // An index is kept apart from products in the menu as well, which gets undefined as its
    // product.
    if (kind !== 'index') this.actions.openProfile(symbol);
    else if (this.device.isTouchDevice) this.symbolPopups.openView(WidgetTypes.Chart, symbol);
    else {
      const chart = { chartID: 'chartOnPriceH', chartMode: ChartMode.Basic, showHeader: true, popupMode: true };
      // The exchange comes first and the symbol second; swapped, the pair would name something
      // else.
      const exgSym = [symbol.exchangeCode, symbol.symbolCode];
      this.dialogRenderService.open(
        WidgetTypes.Chart,
        { mainTitle: 'CHART', secondaryTitle: name, ...chart, exgSym },
        'chart',
      );
    }
  }

  protected colourOf(value: number): string {
    // These are the classes that the summary uses too, so a return has the same colour in both
    // places.
    return conditionalClasses(value, 'green-text', 'red-text', 'blue-text');
  }
}
