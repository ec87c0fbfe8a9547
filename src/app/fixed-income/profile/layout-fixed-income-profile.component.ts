import { Component, ElementRef, computed, inject, linkedSignal, untracked, viewChild } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { symbolInAddress, symbolOf } from '@app/widget-framework/widget/symbol-of';
import { ProfilePreview } from './document/profile-preview';
import { FixedIncomeCashFlowComponent } from './fixed-income-cash-flow.component';
import { FixedIncomeFactsComponent } from './fixed-income-facts.component';
import { FixedIncomeIndicativePriceComponent } from './fixed-income-indicative-price.component';
import { FixedIncomePriceHistoryChartComponent } from './fixed-income-price-history-chart.component';
import { FixedIncomeProfileHeaderComponent } from './fixed-income-profile-header.component';
import { followBond } from './followed-bond';

/** Everything about one bond or sukuk: its prices beside their history, what it still pays, and its terms. */
@Component({
  selector: 'app-layout-fixed-income-profile',
  imports: [
    DataStateComponent,
    FixedIncomeCashFlowComponent,
    FixedIncomeFactsComponent,
    FixedIncomeIndicativePriceComponent,
    FixedIncomePriceHistoryChartComponent,
    FixedIncomeProfileHeaderComponent,
    IconButtonComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './layout-fixed-income-profile.component.html',
  styleUrls: ['../../widget-framework/layouts/profile-page.scss', './layout-fixed-income-profile.component.scss'],
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class LayoutFixedIncomeProfileComponent extends BaseWidgetComponent {
  declare readonly popupData: { readonly isPreviewMode?: boolean } | undefined;

  private readonly productPurchases = inject(ProductPurchases);

  /**
   * The one with which it was opened, until another one is looked for here; what is chosen elsewhere changes nothing. On the
   * page of a symbol it is that one.
   */
  private readonly chosen = linkedSignal((): SymbolPair | undefined =>
    this.tabHeaderPageId
      ? this.exgStock
      : (symbolOf(this.popupData) ?? symbolInAddress(this.queryParams) ?? this.rememberedBond()),
  );
  protected readonly bond = followBond(this.chosen);
  protected readonly hasSearch = computed(() => !this.popupData && !this.isMobileDevice && !this.tabHeaderPageId);
  private readonly screen = viewChild<ElementRef<HTMLElement>>('screen');
  /** The profile as it will stand on paper. */
  protected readonly preview: ProfilePreview | undefined;

  constructor() {
    super();
    if (this.popupData?.isPreviewMode) this.preview = new ProfilePreview(this.screen);
  }

  /** The search within the profile has found another one. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    this.chosen.set([exchangeCode, symbolCode]);
  }

  protected onBuyClick(bond: SymbolReference): void {
    void this.productPurchases.buy(bond);
  }

  protected onPreviewPDF(): void {
    const data = { mainTitle: 'PROFILE_PREVIEW', exgStock: this.chosen(), isPreviewMode: true };
    this.dialog.open(WidgetTypes.FixedIncomeStoreProfile, data, 'product', { mustAnswer: true });
  }

  protected async onClickDownload(): Promise<void> {
    if (await this.preview?.saveProfile()) this.closeDialog();
  }

  protected maximiseProfile(): void {
    this.maximiseWidget();
  }

  /** Whoever opens a profile has it remembered first. */
  private rememberedBond(): SymbolPair | undefined {
    const product = untracked(() => symbolOf(this.userState.defaultStoreSymbol));
    return product && this.userState.fixedIncomeExchangeList.includes(product[0]) ? product : undefined;
  }
}
