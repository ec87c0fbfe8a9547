/*
 * Shows the selected exchange with its state and time and offers the remaining ones for choice. It
 * holds no selection of its own: the parent passes the exchange in and learns of another one
 * through `chosen`, so the display changes only when the parent binds the new one.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MarketStatus } from '@protocol/codes/market-data';
import { FormatNumberFilterPipe, FormatNumberInMillionsPipe } from '@app/core/formatting/number-pipes';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceFlow } from '@app/core/price/price-flow.service';
import { FormatTimePipe } from '@app/stores/formatting/price-pipes';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { PricesStoppedComponent } from '@app/widget-framework/price-age/prices-stopped.component';
import { UserState } from '@auth/user-state';

/** The market that the header shows, with its state and its clock, and the way to another one. */
@Component({
  selector: 'app-exchange-choice',
  imports: [
    FormatNumberFilterPipe,
    FormatNumberInMillionsPipe,
    FormatTimePipe,
    IconComponent,
    MatMenuModule,
    PricesStoppedComponent,
  ],
  templateUrl: './exchange-choice.component.html',
  styleUrl: './exchange-choice.component.scss',
})
export class ExchangeChoiceComponent {
  /**
   * Required: reading it before the parent has bound it, for instance in the constructor, throws
   * an error.
   */
  readonly selected = input.required<ExchangeEntity>();
  readonly exchanges = input.required<readonly ExchangeEntity[]>();
  readonly chosen = output<ExchangeEntity>();

  protected readonly priceFlow = inject(PriceFlow);
  protected readonly texts = injectTexts();
  /**
   * A template reaches only members of its component, so the constant is repeated here for
   * comparison.
   */
  protected readonly openStatus = MarketStatus.Open;
  /** With its prices its clock is late, too. */
  protected readonly isDelayed = computed(() =>
    UserState.getInstance().isDelayedExchange(this.selected().exchangeCode),
  );
  /**
   * Compared by reference, so `selected` has to be one of the objects in `exchanges`; an equal
   * copy would be offered again beside itself. With a single exchange the list is empty.
   */
  protected readonly others = computed(() => this.exchanges().filter(exchange => exchange !== this.selected()));
}
