/*
 * Shows the stocks of the store as an option chain in the application's chain grid. The contracts
 * come without strikes, so their order decides: two neighbours form the call and the put of one
 * row, and each row lies one strike above the row before it. The component builds these rows once,
 * when it is created, and then selects all strikes in the state it shares with the grid.
 */
import { Component, inject } from '@angular/core';
import { AllOption } from '@app/constants/filters';
import { chainFields } from '@app/options/chain/chain-columns';
import { OptionChainGridComponent } from '@app/options/chain/option-chain-grid.component';
import { OptionChainState } from '@app/options/chain/option-chain-state';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { FIRST_STRIKE } from '../strike-quotes';
import { applicationPage, fillWindow } from './application-page';
import { StartPage } from './page';

/** All strikes of an expiry. */
@Component({
  selector: 'app-measured-chain',
  imports: [OptionChainGridComponent],
  template: '<app-option-chain-grid [state]="state" [rowData]="rows" />',
  styles: ':host, app-option-chain-grid { flex: 1; } :host { display: flex; }',
})
class MeasuredChainComponent extends BaseWidgetComponent {
  private readonly contracts = [...inject(ExchangeDataStore).stocks()];
  protected readonly state = new OptionChainState(followSymbol(), chainFields);
  /**
   * This initialiser reads the contracts, so it has to stay below them.
   */
  protected readonly rows = this.contracts.flatMap((call, index) => {
    const put = this.contracts[index + 1];
    // Odd places were already used as the put of the contract before them, and a last call without
    // a put gets no row.
    if (!put || index % 2) return [];
    // Six contracts give rows at the places 0, 2 and 4, with the strikes FIRST_STRIKE,
    // FIRST_STRIKE + 1 and FIRST_STRIKE + 2.
    const strikePrice = FIRST_STRIKE + index / 2;
    for (const contract of [call, put]) {
      contract.setReferenceData({ strikePrice, formattedStrikePrice: String(strikePrice) });
    }
    return [new OptionChainRowEntity(call, put, call)];
  });

  constructor() {
    super();
    this.state.selectedStrike.set(AllOption.All);
  }
}

export const startOptionChain: StartPage = (host, feedAddress, symbolKeys) => {
  fillWindow(host);
  return applicationPage(MeasuredChainComponent, 'app-measured-chain')(host, feedAddress, symbolKeys);
};
