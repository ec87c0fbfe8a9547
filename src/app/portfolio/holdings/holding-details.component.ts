/*
 * Shows one holding as a list of facts, worked out again as the signals behind them change. The
 * popup data or the query parameters name a portfolio, a key and a currency; the row found by
 * these feeds both the facts and the symbol to follow. Most facts come from the column definitions
 * of the portfolio, and a few are worded here instead.
 */
import { Component, Injector, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SymbolPair } from '@protocol/price/symbol-key';
import { AllOption } from '@app/constants/filters';
import { isMissing } from '@app/core/formatting/number-display';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { readFacts } from '@app/widget-framework/grid/columns';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { HoldingActions, HoldingPlace } from './holding-actions';
import { portfolioColumns } from './portfolio-columns';

/** In the list they say whether a row is of that kind at all. */
const OWN_ROWS: ReadonlySet<string> = new Set(['dayMarginNotifyLevel', 'totalCoveredCallHoldingQty', 'displaySymbol']);

/** One holding in full, live, with all that can be done with it. */
@Component({
  selector: 'app-holding-details',
  imports: [DataStateComponent, FactComponent, MatButton],
  templateUrl: './holding-details.component.html',
  styleUrl: './holding-details.component.scss',
})
export class HoldingDetailsComponent extends BaseWidgetComponent {
  /**
   * With `declare` no field is created here, so a value that the base class has set isn't
   * overwritten with undefined.
   */
  declare readonly popupData: HoldingPlace | undefined;

  /**
   * Handed on to `readFacts`, because a computed runs outside an injection context, where
   * `inject()` throws.
   */
  private readonly injector = inject(Injector);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);
  protected readonly actions = inject(HoldingActions);

  /**
   * Missing parts of the place become all portfolios and empty strings. Without a row the facts
   * are an empty list and no symbol is followed.
   */
  protected readonly row = computed(() => {
    const { portfolio = AllOption.All, key = '', currency = '' } = this.place;
    return this.portfolioDataStore.getHoldingRow(portfolio, key, currency);
  });
  protected readonly facts = computed(() => {
    const row = this.row();
    if (!row) return [];
    const { decimalPlaces } = this.place; // a text in the address of a phone
    // "2" becomes 2. Undefined is kept as it is, since `Number(undefined)` would give NaN.
    const decimals = decimalPlaces === undefined ? undefined : Number(decimalPlaces);
    const columns = portfolioColumns(decimals).columnDefs.filter(({ field }) => !OWN_ROWS.has(String(field)));
    const currency = { name: this.texts.CURRENCY, text: row.currency, classes: '' };
    return [currency, ...readFacts<HoldingRow>(columns, row, this.injector), ...this.ownFacts(row)];
  });

  constructor() {
    super();
    followSymbols(() => {
      const row = this.row();
      return row ? [[row.exchange, row.symbol] satisfies SymbolPair] : [];
    });
  }

  /**
   * One source is taken whole: with popup data present, the query parameters fill no gaps in it.
   */
  private get place(): Partial<HoldingPlace> {
    return this.popupData ?? this.queryParams;
  }

  /**
   * A blocked quantity of 5 gives "5", while 0 gives an empty text; `isMissing` then decides which
   * facts drop out. A strategy of "NONE" counts as no strategy.
   */
  private ownFacts({ totalCoveredCallHoldingQty: blocked, dayMarginNotifyLevel: level, ...row }: HoldingRow) {
    const { BLOCKED_QTY, DAY_MARGIN_CALL_TITLE, STRATEGY_ID, POS_ID } = this.texts;
    const warning = this.tradeHelperService.getStringDayMarginNotifyLevelValue(level);
    const strategy = row.uniqueStrategyID === 'NONE' ? '' : (row.uniqueStrategyID ?? '');
    return [
      { name: BLOCKED_QTY, text: blocked > 0 ? String(blocked) : '', classes: '' },
      { name: DAY_MARGIN_CALL_TITLE, text: level > 0 ? warning : '', classes: 'red-text' },
      { name: STRATEGY_ID, text: strategy, classes: '' },
      { name: POS_ID, text: row.positionId ?? '', classes: '' },
    ].filter(({ text }) => !isMissing(text));
  }
}
