import { Component, computed, input, output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MarketStatus } from '@protocol/codes/market-data';
import { WatchlistKind } from '@app/constants/watchlists';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FlagComponent } from '@app/widget-framework/cells/images/flag.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OfferedList } from '../lists/offered-list';

/** The name of the list that is shown, and the way to another one. Markets say whether they are open. */
@Component({
  selector: 'app-list-choice',
  imports: [FlagComponent, IconComponent, MatMenuModule],
  templateUrl: './list-choice.component.html',
  styleUrl: './list-choice.component.scss',
})
export class ListChoiceComponent {
  readonly lists = input.required<readonly OfferedList[]>();
  readonly selected = input.required<OfferedList>();
  readonly chosen = output<OfferedList>();
  readonly newWanted = output();

  protected readonly texts = injectTexts();
  protected readonly openStatus = MarketStatus.Open;
  protected readonly market = computed(() => marketOf(this.selected()));
  protected readonly marketOf = marketOf;
  protected readonly flagOf = flagOf;
  protected readonly iconOf = iconOf;
}

/** Tells shares, the customer's bonds and all that there are apart; the others have a flag. */
function iconOf({ type, isForBonds }: OfferedList): string {
  if (!isForBonds) return 'uni-watchlist';
  return type === WatchlistKind.Custom ? 'landmark' : 'layers';
}

/** Of the market, or of the country that a list of the brokerage is about. */
function flagOf(list: OfferedList): string {
  return list.type === WatchlistKind.Defined ? list.cssCountryCode : (marketOf(list)?.live().cssCountryCode ?? '');
}

function marketOf(list: OfferedList) {
  return list.type === WatchlistKind.FullMarket ? list.exchange : undefined;
}
