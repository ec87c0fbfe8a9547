import { ActionCellRendererComponent } from './action-cell-renderer.component';
import { ButtonCellRendererComponent } from './button-cell-renderer.component';
import { ChangeCellRendererComponent } from './change-cell-renderer.component';
import { ChangeLinesCellRendererComponent } from './change-lines-cell-renderer.component';
import { ChartCellRendererComponent } from './chart-cell-renderer.component';
import { DateFormatCellRendererComponent } from './date-format-cell-renderer.component';
import { DateMilisecondsCellRendererComponent } from './date-miliseconds-cell-renderer.component';
import { ImageCellRendererComponent } from './images/image-cell-renderer.component';
import { ImgCellRendererComponent } from './images/img-cell-renderer.component';
import { MarketHoursCellRendererComponent } from './market-hours-cell-renderer.component';
import { MobOrderSideCellRendererComponent } from './mob-order-side-cell-renderer.component';
import { PaymentPlanCellRenderer } from './payment-plan-cell-renderer.component';
import { PriceCell } from './price-cell';
import { RangeCell } from './range-cell';
import { SideCellRendererComponent } from './side-cell-renderer.component';
import { StoreWatchlistRiskRendererComponent } from './store-watchlist-risk-renderer.component';
import { StoreWlSymbolCellRendererComponent } from './store-wl-symbol-cell-renderer.component';
import { StringFormatCellRendererComponent } from './string-format-cell-renderer.component';
import { SymbolCodeCellRendererComponent } from './symbol-code-cell-renderer.component';
import { SymbolDescriptionCellRendererComponent } from './symbol-description-cell-renderer.component';
import { SymbolLongDescriptionCellRendererComponent } from './symbol-long-description-cell-renderer.component';
import { SymbolCellRendererComponent } from './symbols/symbol-cell-renderer.component';
import { WatchlistSymbolCellRendererComponent } from './symbols/watchlist-symbol-cell-renderer.component';
import { TickCellRendererComponent } from './tick-cell-renderer.component';
import { WatchlistCheckCellRenderer } from './watchlist-check-cell-renderer';
import { WealthPortfolioClassTypeCellRendererComponent } from './wealth-portfolio-class-type-cell-renderer.component';

/** Every cell renderer by the name that columns call it by: `{ field: 'lastTradePrice', cellRenderer: 'price' }`. */
export const cellRenderers = {
  action: ActionCellRendererComponent,
  button: ButtonCellRendererComponent,
  change: ChangeCellRendererComponent,
  changeLines: ChangeLinesCellRendererComponent,
  chart: ChartCellRendererComponent,
  check: WatchlistCheckCellRenderer,
  companyLogo: ImageCellRendererComponent,
  date: DateFormatCellRendererComponent,
  exerciseStatus: MarketHoursCellRendererComponent,
  managerLogo: ImgCellRendererComponent,
  milliseconds: DateMilisecondsCellRendererComponent,
  orderSide: MobOrderSideCellRendererComponent,
  paymentPlan: PaymentPlanCellRenderer,
  price: PriceCell,
  productSymbol: StoreWlSymbolCellRendererComponent,
  range: RangeCell,
  riskClass: StoreWatchlistRiskRendererComponent,
  side: SideCellRendererComponent,
  symbol: SymbolCellRendererComponent,
  symbolCode: SymbolCodeCellRendererComponent,
  symbolDescription: SymbolDescriptionCellRendererComponent,
  symbolLongDescription: SymbolLongDescriptionCellRendererComponent,
  text: StringFormatCellRendererComponent,
  tick: TickCellRendererComponent,
  watchlistSymbol: WatchlistSymbolCellRendererComponent,
  wealthClassType: WealthPortfolioClassTypeCellRendererComponent,
} as const;
