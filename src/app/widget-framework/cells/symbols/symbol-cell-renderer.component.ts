/*
 * Prepares what the template of the symbol column shows: the display mode, the logo, the place of
 * the flag and the tooltip of a closed position. `init` lets the base class take the parameters
 * first, then sets the user's stored choice and loads the image. The getters turn that state into
 * plain values for the template.
 */
import { Component } from '@angular/core';
import { GridDisplayMode } from '@app/constants/grids';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { injectTexts } from '@app/core/localization/inject-texts';
import { Preferences } from '@app/core/preferences/preferences';
import {
  DisplayDescriptionPipe,
  DisplayExchangeCodePipe,
  FormatClosedPositionDescriptionPipe,
  PositionDisplayNamePipe,
} from '@app/stores/formatting/symbol-pipes';
import { ClosedPosition, closedPositionTooltip } from './closed-position';
import { MarketSummarySymbolComponent } from './market-summary-symbol.component';
import { SymbolCell, SymbolCellParams } from './symbol-cell';
import { FlagPlace, SymbolLineComponent } from './symbol-line.component';

const { Both, CompanyLogo, CountryFlag, None } = LogoFlagMode;
/**
 * For these widgets the mode is fixed, whatever the column's parameters say.
 */
const summaryWidgets: readonly (string | undefined)[] = ['GMS', 'QVD_GMS'];

/** The symbol column of lists that share the user's one choice between logo and flag. */
@Component({
  selector: 'app-symbol-cell-renderer',
  imports: [
    DisplayDescriptionPipe,
    DisplayExchangeCodePipe,
    FormatClosedPositionDescriptionPipe,
    MarketSummarySymbolComponent,
    PositionDisplayNamePipe,
    SymbolLineComponent,
  ],
  templateUrl: './symbol-cell-renderer.component.html',
})
export class SymbolCellRendererComponent extends SymbolCell {
  protected readonly texts = injectTexts();

  override init(params: SymbolCellParams): void {
    super.init(params);
    // 0 stands for a choice that was never made, so it shows neither.
    const chosen = this.preferencesService.getPrefAsInt(Preferences.SelectedWatchlistFlagType);
    // `||` rather than `??`, because 0 has to become `None` as well as a missing value.
    this.selectedWLFlagType = chosen || None;
    this.loadImage(params);
  }

  getFIToolTipInfo({ data }: SymbolCellParams): string {
    // The cast checks nothing at run time; a row without the fields of a position gives a tooltip
    // of labels without values.
    return closedPositionTooltip(data as unknown as ClosedPosition, this.texts);
  }

  protected get mode(): GridDisplayMode | undefined {
    const { mode, widget } = this.params;
    // A column without a widget is not in the list and keeps the mode of its parameters.
    return summaryWidgets.includes(widget) ? GridDisplayMode.GMSMode : mode;
  }

  protected get logo(): string {
    // `Both` is named here and in `flag`, so that choice can show the two together; an empty
    // address stands for no logo.
    return this.isFlagMode(CompanyLogo, Both) ? this.companyImageUrl : '';
  }

  protected get flag(): FlagPlace {
    return this.isFlagMode(CountryFlag, Both) ? 'among-icons' : 'none';
  }

  protected get valueKind(): StoreMasterDataType {
    return this.params.type as StoreMasterDataType;
  }

  protected get position(): ClosedPosition {
    // The same unchecked view of the row as in the tooltip, so it is meaningful only for rows that
    // are closed positions.
    return this.row as unknown as ClosedPosition;
  }
}
