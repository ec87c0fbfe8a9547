/*
 * Decides which values of a symbol are listed, from which entity they are read and which ranges
 * are drawn. `stock` follows the symbol; `details` derives from it and takes one of three ways:
 * the profile of a bond, the terms of a contract or the columns of a quote. `ranges` depends on
 * both, since the terms of a contract have no ranges. Data handed to a popup are read once in the
 * constructor for the layout flags, and again whenever the columns are chosen.
 */
import { Component, Input, computed, inject, untracked } from '@angular/core';
import { AssetCategory, AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SliderMode } from '@app/constants/controls';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { FormatNumberInMillionsPipe, PercentTextPipe } from '@app/core/formatting/number-pipes';
import { LiveEntity } from '@app/core/live/live-entity';
import { ContractSpecificationDataStore } from '@app/stores/market-data/contracts/contract-specification-data-store';
import { StoreFixedIncomeProfileDataStore } from '@app/stores/market-data/profiles/store-fixed-income-profile-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { RangeSliderComponent } from '@app/widget-framework/range-slider/range-slider.component';
import { WidgetSymbolDetailsHeaderComponent } from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { QuoteColumn, bondColumns, contractColumns, quoteColumns } from './quote-columns';
import { QuoteFactsComponent } from './quote-facts.component';

/** The currency amount that the financing in points refers to. */
const FINANCED_AMOUNT = '10,000';

interface DetailQuoteData {
  /**
   * As soon as there are popup data, this alone decides between terms and quote; left out, it
   * counts as false.
   */
  readonly isContractSpecification?: boolean;
  readonly isOneStopTrade?: boolean;
  readonly isQvdHighlightMode?: boolean;
  readonly isUSStockProfile?: boolean;
}

/** The values that are listed, and whose they are. */
interface Details {
  readonly entity: LiveEntity;
  readonly columns: readonly QuoteColumn[];
  readonly isContractSpecification?: boolean;
  /**
   * Keyed by the `field` of a column, not by its label, as QuoteFactsComponent looks them up that
   * way.
   */
  readonly hints?: Readonly<Record<string, string>>;
}

/** Everything that is quoted of one symbol: its ranges and its figures, or the terms of its contract. */
@Component({
  selector: 'app-detail-quote',
  imports: [
    FormatNumberInMillionsPipe,
    PercentTextPipe,
    QuoteFactsComponent,
    RangeSliderComponent,
    WIDGET_FRAME,
    WidgetSymbolDetailsHeaderComponent,
  ],
  templateUrl: './detail-quote.component.html',
  styleUrl: './detail-quote.component.scss',
})
export class DetailQuoteComponent extends WidgetModeComponent {
  /** Beside other blocks that have no room for the ranges. */
  @Input() isOneStopTrade = false;
  /** Part of the profile of a share of the United States: phones show its volume in place of its figures. */
  @Input() isUSStockProfile = false;

  /**
   * Only narrows the type. `declare` creates no field, so a value that the base class has set is
   * not overwritten with undefined.
   */
  declare readonly popupData: DetailQuoteData | undefined;

  private readonly contractSpecificationDataStore = inject(ContractSpecificationDataStore);
  private readonly fixedIncomeProfileDataStore = inject(StoreFixedIncomeProfileDataStore);

  protected readonly noNumber = NO_NUMBER;
  protected readonly stock = followSymbol();
  /** Undefined until it is known what kind of symbol it is. */
  protected readonly details = computed(() => {
    const stock = this.stock();
    // Bonds do not wait for `isKnown`: the exchange alone tells what they are, and bondDetails
    // waits for the profile instead.
    if (stock && this.userState.fixedIncomeExchangeList.includes(stock.exchangeCode)) return this.bondDetails(stock);
    // Untracked, so that what loadColumns reads, and the entity it writes to, do not make this
    // computed run again. The values themselves stay live, because QuoteFactsComponent reads them
    // from the entity.
    return stock && this.stock.isKnown() ? untracked(() => this.loadColumns(stock)) : undefined;
  });
  /**
   * Reading live() here makes the ranges follow each update of the prices.
   */
  protected readonly ranges = computed(() => this.rangesOf(this.stock()?.live()));

  constructor() {
    super();
    // Without popup data both flags become false. Values bound in a template are set after the
    // constructor and so still win.
    const { isOneStopTrade, isQvdHighlightMode, isUSStockProfile } = this.popupData ?? {};
    this.isUSStockProfile = !!isUSStockProfile;
    this.isOneStopTrade = !!isOneStopTrade;
    if (isOneStopTrade) this.widgetId = WidgetTypes.DetailQuoteNoHeader;
    // Comes second on purpose of order: when both flags are set, this identifier is the one that
    // stays.
    if (isQvdHighlightMode) this.widgetId = WidgetTypes.DetailQuote;
  }

  /** Dialogs in which nothing else names the symbol do it here. */
  protected get showHeader(): boolean {
    // Without popup data, within a share's profile or beside a symbol input, no header is needed.
    // With { isQvdHighlightMode: true } in a popup the next line yields true, with {} in a popup
    // false.
    if (!this.popupData || this.isUSStockProfile || this.hasSymbolInput) return false;
    return !this.isPopup || !!this.popupData.isQvdHighlightMode;
  }

  protected get isVolumeBlock(): boolean {
    return this.isUSStockProfile && this.isMobileDevice;
  }

  protected get sliderMode(): SliderMode {
    return this.enableFaceLift ? SliderMode.RangeSliderMode : SliderMode.DefaultMode;
  }

  private bondDetails({ exchangeCode, symbolCode }: StockEntity): Details | undefined {
    // The lookup may add an entry to the store and is kept untracked. The live() below is tracked,
    // so the columns appear once the profile arrives.
    const entity = untracked(() => this.fixedIncomeProfileDataStore.getOrAddItem([exchangeCode, symbolCode]));
    const isKnown = entity.live().tcl1 === Number(StoreProfileType.fixedIncome);
    return isKnown ? { entity, columns: bondColumns(entity) } : undefined;
  }

  private loadColumns(stock: StockEntity): Details {
    const { tcl1, assetClass } = stock;
    const isContract = tcl1 === Number(AssetCategory.CFD) || assetClass === Number(AssetClassTypes.Forex);
    // A contract for difference opened with popup data {} gets the columns of a quote; the same
    // symbol without popup data gets its terms.
    const isContractSpecification = this.popupData ? !!this.popupData.isContractSpecification : isContract;
    if (!isContractSpecification) return { entity: stock, columns: quoteColumns(assetClass) };
    const entity = this.contractSpecificationDataStore.getOrAddContractSpecification(stock);
    // Tests tcl1, whereas a contract is also recognised by its asset class. The wording and the
    // hint of the financing type depend on this test alone.
    const isCurrency = tcl1 === Number(AssetCategory.Currencies);
    const { FINANCINGTYPE_TOOLTIP, IN_PERCENTAGE_TERMS, IN_POINTS } = this.texts;
    // Written onto the entity, because the column 'financingType' reads its value from there like
    // any other field.
    entity.financingType = isCurrency ? IN_POINTS : IN_PERCENTAGE_TERMS;
    // A string pattern replaces the first occurrence only, so the text may hold the placeholder
    // once.
    const financingType = FINANCINGTYPE_TOOLTIP.replace('|TOOLTIP_AMOUNT|', FINANCED_AMOUNT);
    return { entity, columns: contractColumns, isContractSpecification, hints: isCurrency ? { financingType } : {} };
  }

  private rangesOf(stock: StockEntity | undefined) {
    // While `details` is still undefined the ranges are given all the same; they vanish if the
    // symbol turns out to be a contract.
    if (!stock || this.details()?.isContractSpecification) return [];
    const { DAY_RANGE, FIFTY_TWO_WK_RANGE, WEEK_RANGE } = this.texts;
    const { lowPrice, highPrice, low52, high52, weeklyLow, weeklyHigh } = stock;
    // The range of the day is listed even at zero, the others only with a high above zero. With
    // high52 at 333.5 and no weekly high, two entries result.
    return [
      { title: DAY_RANGE, low: lowPrice, high: highPrice },
      ...(high52 > 0 ? [{ title: FIFTY_TWO_WK_RANGE, low: low52, high: high52 }] : []),
      ...(weeklyHigh > 0 ? [{ title: WEEK_RANGE, low: weeklyLow, high: weeklyHigh }] : []),
    ];
  }
}
