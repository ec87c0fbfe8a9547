import { Component, Injector, computed, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { BondProfileEntity } from '@app/stores/market-data/profiles/bond-profile-entity';
import { accruedName } from '@app/stores/market-data/profiles/accrued-name';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { date, moneyWithCurrency, percent, readFacts, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

const isUnsetAtZero = true;
const HIGHEST_RATING = 10;

const facts: readonly GridColumn<BondProfileEntity>[] = [
  text('issuer', 'ISSUER'),
  text('isin', 'ISIN'),
  text('figi', 'FIGI'),
  text('currency', 'CURRENCY'),
  date('maturity', 'MATURITY'),
  date('nextCallDate', 'NEXT_CALL_DATE'),
  moneyWithCurrency('minInvest', 'MIN_INVEST', { isUnsetAtZero }),
  moneyWithCurrency('minIncrement', 'MIN_INCREMENT', { isUnsetAtZero }),
];

/** The terms of a bond, and how safe it is. */
@Component({
  selector: 'app-fixed-income-facts',
  imports: [FactComponent],
  template: `
    <dl class="facts">
      @for (fact of shown(); track fact.name) {
        <div [appFact]="fact.name">{{ fact.text }}</div>
      }
      @if (storeObj().live().rating; as rating) {
        <div [appFact]="texts.RATING">
          <span role="img" [attr.aria-label]="rating + ' / ' + marks.length">
            @for (mark of marks; track mark) {
              <i [class.is-reached]="mark <= rating"></i>
            }
          </span>
        </div>
      }
    </dl>
  `,
  styles: `
    /* Values of facts run from left to right, but marks are no number. */
    span {
      display: inline-flex;
    }
    span:dir(rtl) {
      direction: rtl;
    }
    i {
      display: inline-block;
      width: 5px;
      height: 5px;
      margin-inline: 1.5px;
      transform: rotate(45deg);
      background: var(--line-control);
    }
    .is-reached {
      background: var(--accent);
    }
  `,
})
export class FixedIncomeFactsComponent {
  readonly storeObj = input.required<BondProfileEntity>();
  readonly stock = input.required<StockEntity>();

  private readonly injector = inject(Injector);
  protected readonly texts = injectTexts();
  protected readonly marks = Array.from({ length: HIGHEST_RATING }, (_, index) => index + 1);
  protected readonly shown = computed(() => {
    const accrued = percent<BondProfileEntity>('accruedInterest', accruedName(this.stock().live()));
    return readFacts([...facts, accrued], this.storeObj().live(), this.injector);
  });
}
