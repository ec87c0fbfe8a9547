/*
 * Turns the state of a followed book into a single message. The template asks in a fixed order and
 * the first case that holds wins: no known symbol, a stated reason, a missing right, an answer
 * still awaited, and last an answer that came without rows. The right is asked about before the
 * answer, so a user without it is told at once and isn't left waiting.
 */
import { Component, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { FollowedBook } from './followed-book';

/** Stands where a book has no rows, and says why. */
@Component({
  selector: 'app-missing-book',
  imports: [DataStateComponent, NoDataAvailableComponent],
  template: `
    @let followed = book();
    @if (!followed.stock()) {
      <app-data-state state="noSymbol" />
    } @else if (followed.reason(); as reason) {
      <app-no-data-available [message]="texts.MARKET_DEPTH + ': ' + reason" />
    } @else if (followed.isWithoutRight()) {
      <app-no-data-available
        [isOrderBook]="hasSubscriptions"
        [message]="
          hasSubscriptions ? texts.SUBSCRIBE_TO_DEPTH : texts.MARKET_DEPTH + ': ' + texts.CONTACT_CUST_SUPP_ACTIVATE
        "
      />
    } @else if (!followed.table()?.live()?.isReceived) {
      <app-data-state state="awaited" [canRetry]="false" />
    } @else {
      <app-no-data-available [message]="texts.MARKET_DEPTH + ': ' + texts.NO_DATA_AVAILABLE" />
    }
  `,
  styles: ':host { display: contents; }',
})
export class MissingBookComponent {
  /**
   * The template reads the signals of this object, so the message follows a change of stock,
   * reason or right without a new input.
   */
  readonly book = input.required<FollowedBook>();

  protected readonly texts = injectTexts();
  /** Where the user subscribes to market data. */
  protected readonly hasSubscriptions = 'marketDataSubscriptions' in inject(VIEW_LOADERS);
}
