import { Injectable, inject } from '@angular/core';
import { ClosedPositionRecord } from '@protocol/trade/history-records';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { MINUS, NumberInput, formatPriceValue } from '@app/core/formatting/number-text';
import { ExcelExportService } from '@app/core/spreadsheets/excel-export.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';

/** Customers feed the file to sheets of their own: its titles are the same in every language. */
const titles: Readonly<Record<string, string>> = {
  transactionDateTime: 'Closing Date',
  symbol: 'Symbol',
  exchange: 'Exchange',
  qty: 'Quantity',
  orderPrice: 'Closing Price/ Share',
  netOrdVal: 'Net Closing Value',
  avgCost: 'Weighted Av Cost / Share',
  netAverageCost: 'W.A. Cost',
  realProfOrLoss: 'Realized P/L',
  realProfOrLossPerc: '% Realized P/L',
};
const amounts = [
  'orderPrice',
  'netOrdVal',
  'avgCost',
  'netAverageCost',
  'realProfOrLoss',
  'realProfOrLossPerc',
] as const;
const AMOUNT_DECIMALS = 2;

/** Writes closed positions to a spreadsheet, as the back end has delivered them. */
@Injectable({ providedIn: 'root' })
export class ClosedPositionExport {
  private readonly dateTexts = inject(DateTexts);
  private readonly excelExportService = inject(ExcelExportService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  exportToExcel(positions: readonly ClosedPositionRecord[]): Promise<void> {
    const rows = positions.map(position => {
      const entries = Object.entries(this.written(position));
      return Object.fromEntries(entries.map(([field, value]) => [titles[field] ?? field, value]));
    });
    return this.excelExportService.exportExcel(rows, 'closed-positions');
  }

  private written(position: ClosedPositionRecord) {
    const { exchange, symbol, transactionDateTime } = position;
    const texts = amounts.map(field => [field, amountText(position[field])]);
    return {
      ...position,
      transactionDateTime: this.dateTexts.formatDate(transactionDateTime, dateTimeFormats.defaultDateFormat),
      ...(Object.fromEntries(texts) as Readonly<Record<string, string>>),
      Description: this.exchangeDataStore.getOrAddStock([exchange, symbol]).shortDesc,
    };
  }
}

/** Sheets take a text for a number only with the minus sign of the keyboard: losses would be missing from their sums. */
function amountText(amount: NumberInput): string {
  return formatPriceValue(amount, AMOUNT_DECIMALS).replace(MINUS, '-');
}
