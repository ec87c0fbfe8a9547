/*
 * Shows one index on a button and offers the others in a menu. The list is loaded at the start and
 * again whenever the preferences change; the shown index is held as a symbol pair, from which the
 * entity is followed. A choice by the user updates the pair and stores the exchange of the index,
 * which later decides where the header starts.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatMenuModule } from '@angular/material/menu';
import { startWith, switchMap } from 'rxjs';
import { SymbolPair } from '@protocol/price/symbol-key';
import { HeaderIndices } from '@app/stores/market-data/price-helper/header-indices.service';
import { Preferences } from '@app/core/preferences/preferences';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { TopPanelCardComponent } from './top-panel-card.component';

/** One index of all markets, for headers that have no room for a whole panel. */
@Component({
  selector: 'app-indices-header',
  imports: [IconComponent, MatMenuModule, TopPanelCardComponent],
  template: `
    @if (selectedIndexObj(); as index) {
      <button type="button" class="choice" [attr.title]="texts.CHOOSE_INDEX" [matMenuTriggerFor]="menu">
        <app-top-panel-card [index]="index" />
        <app-icon name="chevron-down icon--small muted" />
      </button>
    }
    <mat-menu #menu="matMenu">
      <ng-template matMenuContent>
        @for (index of indexList(); track index.exgStock) {
          <button
            mat-menu-item
            role="menuitemradio"
            [attr.aria-checked]="index === selectedIndexObj()"
            (click)="onSelectedIndexChange(index)"
          >
            {{ index.longDesc }}
          </button>
        }
      </ng-template>
    </mat-menu>
  `,
  styleUrl: './price-header.component.scss',
})
export class IndicesHeaderComponent extends BaseWidgetComponent {
  private readonly headerIndices = inject(HeaderIndices);

  protected readonly indexList = signal<readonly StockEntity[]>([]);
  private readonly chosenIndex = signal<SymbolPair | undefined>(undefined);
  /**
   * Derived from the pair, so a change of index goes through chosenIndex and is never set here.
   */
  protected readonly selectedIndexObj = followSymbol({ symbol: this.chosenIndex });

  constructor() {
    super();
    this.preferencesService.preferencesChanged
      .pipe(
        startWith('Save'),
        switchMap(() => this.headerIndices.getAll()),
        takeUntilDestroyed(),
      )
      .subscribe(indices => {
        this.setIndicesList(indices);
      });
  }

  protected onSelectedIndexChange(index: StockEntity): void {
    if (index === this.selectedIndexObj()) return;
    this.show(index);
    // This is the preference that HeaderExchanges writes too. It holds the exchange alone, so a
    // later start finds the first index of that exchange, not necessarily this one.
    this.preferencesService.setStringPref(Preferences.AppHeaderSelectedExchange, index.exchangeCode);
    this.preferencesService.savePreferences(false);
  }

  private setIndicesList(indices: readonly StockEntity[]): void {
    this.indexList.set(indices);
    const shown = this.selectedIndexObj();
    // An index that is still in the new list stays, so reloading does not undo what the user looks
    // at. The comparison is by object, not by code.
    if (shown && indices.includes(shown)) return;
    const exchangeCode = this.preferencesService.getPrefAsString(Preferences.AppHeaderSelectedExchange);
    const first =
      indices.find(index => index.exchangeCode === exchangeCode) ??
      indices.find(index => this.userState.exchangeList.includes(index.exchangeCode)) ?? // the others have no value
      indices[0];
    // An empty list has no first index and leaves the choice as it was.
    if (first) this.show(first);
  }

  private show(index: StockEntity): void {
    this.chosenIndex.set([index.exchangeCode, index.symbolCode]);
  }
}
