import { Component, computed, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChosenRow, optionChainListMobile } from './contract-menu';
import { OptionChainGridComponent } from './option-chain-grid.component';
import { OptionChainState } from './option-chain-state';

/** The expiries of an underlying, and the strikes of the chosen one: a table for each root symbol. */
@Component({
  selector: 'app-option-chain',
  imports: [DataStateComponent, OptionChainGridComponent],
  templateUrl: './option-chain.component.html',
  styleUrl: './option-chain.component.scss',
})
export class OptionChainComponent {
  readonly state = input.required<OptionChainState>();
  /** For a row. */
  readonly menuItems = input(optionChainListMobile);
  readonly rowSelected = output<ChosenRow>();

  protected readonly texts = injectTexts();
  protected readonly noOptions = computed(() => {
    const symbol = this.state().baseObj()?.live();
    return this.texts.NO_OPTIONS.replace('|SYMBOL|', symbol?.symbolCode ?? '');
  });
}
