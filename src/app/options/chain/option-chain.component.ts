import { Component, ElementRef, computed, inject, input, output, viewChild } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DomChangeDirective } from '@app/widget-framework/dom-change/dom-change.directive';
import { ScrolledRowComponent } from '@app/widget-framework/scrolled-row/scrolled-row.component';
import { ChosenRow, optionChainListMobile } from './contract-menu';
import { OptionChainGridComponent } from './option-chain-grid.component';
import { OptionChainState } from './option-chain-state';

/** The expiries of an underlying, and the strikes of the chosen one: a table for each root symbol. */
@Component({
  selector: 'app-option-chain',
  imports: [DataStateComponent, DomChangeDirective, OptionChainGridComponent, ScrolledRowComponent],
  templateUrl: './option-chain.component.html',
  styleUrl: './option-chain.component.scss',
})
export class OptionChainComponent {
  readonly state = input.required<OptionChainState>();
  /** For a row. */
  readonly menuItems = input(optionChainListMobile);
  readonly rowSelected = output<ChosenRow>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly expiryRow = viewChild(ScrolledRowComponent);
  protected readonly texts = injectTexts();
  protected readonly message = computed(() => {
    const { baseObj, expiries, isClosed } = this.state();
    if (isClosed()) return this.texts.NO_ACCOUNT_FOR_PRODUCT;
    if (expiries().length) return this.texts.NO_DATA_AVAILABLE;
    return this.texts.NO_OPTIONS.replace('|SYMBOL|', baseObj()?.live().symbolCode ?? '');
  });

  /** One that was chosen before a phone's page was left may stand far behind. */
  protected showChosenExpiry(): void {
    this.expiryRow()?.show(this.element.querySelector('[aria-pressed=true]'));
  }
}
