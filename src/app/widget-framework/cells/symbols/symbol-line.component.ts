/*
 * Prepares one symbol for its template: the key pair, the live row, the second line and what the
 * flag needs. The parent decides by inputs which pictures and marks appear and where the flag
 * goes; nothing here reads preferences. Values that may change while the row stays the same are
 * getters on the live row, and the host classes follow from them.
 */
import { Component, computed, input } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { CountryCodePipe } from '@app/stores/formatting/symbol-pipes';
import { CompanyLogoComponent } from '../images/company-logo.component';
import { DelayedChipComponent } from '../../price-age/delayed-chip.component';
import { FlagComponent } from '../images/flag.component';
import { liveRow } from '../live-row';
import { SymbolIconsComponent } from './symbol-icons.component';
import { SymbolRow } from './symbol-row';

export type FlagPlace = 'before' | 'among-icons' | 'none';

/** A symbol as lists show it: pictures, its code or name, icons, and in taller rows its name below. */
@Component({
  selector: 'app-symbol-line',
  imports: [CompanyLogoComponent, CountryCodePipe, DelayedChipComponent, FlagComponent, SymbolIconsComponent],
  templateUrl: './symbol-line.component.html',
  styleUrl: './symbol-line.component.scss',
  host: { '[class.fifty-symbol-true]': 'hasRecord', '[class.is-tall]': 'isTall()' },
})
export class SymbolLineComponent {
  readonly item = input.required<SymbolRow>();
  readonly text = input<string | null>();
  readonly logo = input<string>();
  readonly assetIcon = input<string>();
  readonly flag = input<FlagPlace>('none');
  /** With a second line. */
  readonly isTall = input(false);
  readonly showsDelay = input(false);
  readonly showsSharia = input(true);
  readonly showsOvernight = input(false);

  /**
   * A computed value hands out the same array until the item changes, where a getter would make a
   * new one at each check. It is undefined unless both codes are there.
   */
  protected readonly symbolPair = computed((): SymbolPair | undefined => {
    const { exchangeCode, symbolCode } = this.item();
    return exchangeCode && symbolCode ? [exchangeCode, symbolCode] : undefined;
  });

  protected get symbol(): SymbolRow {
    return liveRow(this.item());
  }

  protected get hasRecord(): boolean {
    // Rows without alerts fall back to an empty object and so have no record.
    const { high52, low52 } = this.symbol.alerts ?? {};
    return !!high52 || !!low52;
  }

  /** Options say all in their code. */
  protected get secondLine(): string {
    const { assetClass, shortDesc, longDesc } = this.symbol;
    if (!this.isTall() || assetClass === Number(AssetClassTypes.Options)) return '';
    // Avoids saying the same twice. If the first line is the code 1010, the short name goes below;
    // if the first line is already the short name, the long one does. Where that name is missing
    // the line is empty.
    return (this.text() === shortDesc ? longDesc : shortDesc) ?? '';
  }

  protected get flaggedItem() {
    const { exchangeCode = '', symbolCode, country } = this.symbol;
    // The live row's "country" is passed on under the name "countryCode". The field of that name
    // which the cell writes into the row is not used here.
    return { exchangeCode, symbolCode, countryCode: country };
  }
}
