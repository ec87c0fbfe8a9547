/*
 * Settles which company logo and which country a symbol row is drawn with, and leaves the drawing
 * to the classes that extend it. The exchange and symbol for the logo come from a method that a
 * subclass may override. The country is written back into the row object itself, so the row is
 * changed by being shown. A refresh runs the same setup as the first drawing.
 */
import { Directive, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ImageSize } from '@protocol/codes/market-data';
import { UserState } from '@auth/user-state';
import { GridDisplayMode } from '@app/constants/grids';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { BaseCellRendererComponent } from '../base-cell-renderer.component';
import { CellParams } from '../cell-params';
import { countryOf } from './country-of';
import { SymbolRow } from './symbol-row';

export type SymbolCellParams = CellParams<SymbolRow, string>;

/** What both symbol columns have in common. */
@Directive()
export abstract class SymbolCell extends BaseCellRendererComponent<SymbolRow, string> {
  protected readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly preferencesService = inject(PreferenceService);
  protected readonly priceHelperService = inject(PriceHelperService);
  protected readonly enableFaceLift = UserState.getInstance().enableFaceLift;
  protected readonly GridDisplayMode = GridDisplayMode;

  protected selectedWLFlagType: LogoFlagMode | undefined;
  protected companyImageUrl = '';

  /** A row may arrive after its cell. */
  override _refresh(params: SymbolCellParams): boolean {
    this.init(params);
    return true;
  }

  /** Settles the logo and the country of the row, which other screens read too. */
  loadImage({ data: row }: SymbolCellParams): void {
    // Without both codes nothing is touched: the former logo address and the row's country stay as
    // they were.
    if (!row?.exchangeCode || !row.symbolCode) return;
    const [exchange = '', symbol = ''] = this.logoSymbol(row);
    this.companyImageUrl = this.priceHelperService.getCompanyLogoUrl(ImageSize.Large, exchange, symbol);
    row.countryCode = countryOf(row, this.exchangeDataStore);
  }

  protected isFlagMode(...modes: readonly LogoFlagMode[]): boolean {
    // Compared with undefined and not tested for truth, so that a mode whose number is 0 still
    // counts as chosen.
    return this.selectedWLFlagType !== undefined && modes.includes(this.selectedWLFlagType);
  }

  protected logoSymbol({ exchangeCode, symbolCode }: SymbolRow): readonly (string | undefined)[] {
    return [exchangeCode, symbolCode];
  }
}

export function isOption({ assetClass }: SymbolRow): boolean {
  // The strict comparison needs a number on both sides, hence the conversion. A row without an
  // asset class is no option.
  return assetClass === Number(AssetClassTypes.Options);
}
