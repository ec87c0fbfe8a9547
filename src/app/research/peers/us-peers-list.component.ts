/*
 * Lists a company together with its peers in one grid, and opens the profile of a peer that is
 * clicked. The profile supplies both: the company is scored here to get the shape of a peer, and
 * its row goes above the others. The card takes its state from the profile and from whether there
 * are rows, and its retry asks for the profile again.
 */
import { Component, computed, inject } from '@angular/core';
import { isSameSymbol, symbolKey } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { injectTexts } from '@app/core/localization/inject-texts';
import { Peer } from '@app/stores/market-data/profiles/peer-scores';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followProfile } from '../profile/follow-profile';
import { scoreCompany } from '../scores/company-score';
import { followCompanyName } from './company-name';
import { peerColumns } from './peer-columns';

/** The company and its peers, scored alike. A click leads to the profile of a peer. */
@Component({
  selector: 'app-us-peers-list',
  imports: [AnalysisCardComponent, GridComponent],
  template: `
    <app-analysis-card [title]="texts.PEERS" [emptyText]="texts.NO_PEERS" [state]="state()" (retry)="profile.retry()">
      <ng-template>
        <app-grid
          class="us-peer-list-table"
          domLayout="autoHeight"
          [columnDefs]="columns"
          [rowData]="rows()"
          [getRowNodeId]="keyOf"
          [suppressColumnMenu]="true"
          (rowClicked)="onRowClicked($event.data)"
        />
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    app-grid {
      height: auto;
    }
  `,
})
export class UsPeersListComponent {
  private readonly symbolPopups = inject(SymbolPopups);
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  private readonly name = followCompanyName();

  protected readonly columns = peerColumns;
  /**
   * The company comes first, with its name put over whatever the scoring gave. If the scoring
   * returns nothing there are no rows at all, even when the profile has peers.
   */
  protected readonly rows = computed((): readonly Peer[] => {
    const profile = this.profile.item();
    const company = profile && scoreCompany(profile);
    return company ? [{ ...company, name: this.name() }, ...profile.peers] : [];
  });
  /**
   * Looks at the rows as well as at the profile, because a profile can be there and still give
   * none.
   */
  protected readonly state = stateOfPart(this.profile, () => this.rows().length > 0);
  /**
   * The grid tells rows apart by this key, so it joins exchange and code: the same code on two
   * exchanges makes two rows.
   */
  protected readonly keyOf = ({ exchangeCode, symbolCode }: Peer) => symbolKey(exchangeCode, symbolCode);

  /**
   * A row without data is ignored, and so is the company that is already on show, as opening its
   * profile would lead back to the same place.
   */
  protected onRowClicked(peer: Peer | undefined): void {
    if (!peer) return;
    const { exchangeCode, symbolCode } = peer;
    const isShown = isSameSymbol([exchangeCode, symbolCode], this.profile.item()?.exchangeSymbol);
    if (!isShown) this.symbolPopups.openView(WidgetTypes.StockProfile, { exchangeCode, symbolCode });
  }
}
