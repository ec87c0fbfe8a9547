import { Injectable, inject } from '@angular/core';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides, TifTypes } from '@protocol/codes/orders';
import { HoldingType } from '@protocol/codes/accounts';
import { generateKey } from '@app/core/formatting/keys';
import { isolate } from '@app/core/formatting/isolate';
import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { chainSymbolOf } from '../../market-data/options/underlying';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { symbolName } from '../../market-data/quotes/symbol-name';
import { freeQuantity } from '../holdings/sellable-quantity';
import { sumOf, toNumber, valueAtPrice } from '../money/amounts';
import { readWallClock } from '../orders/order-records';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { orderedStrategy } from '../orders/ordered-strategy';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { AmendedOrders } from './amended-orders.service';
import { isForShares, isOnMargin } from './submission-kinds';

export interface WrittenContracts {
  readonly strategy: OptionStrategyType | undefined;
  readonly contract: StockEntity;
  /** The share behind it. */
  readonly underlying: StockEntity | undefined;
  /** Its last day. */
  readonly expiry: string | undefined;
  readonly quantity: number;
}

export interface SellerDuty {
  /** Shares or money that can't be used for anything else meanwhile; undefined where only the brokerage knows how much. */
  readonly heldBack?: string;
  readonly text: string;
}

/** What a seller takes on who sells short: every ticket says it before such an order leaves. */
@Injectable({ providedIn: 'root' })
export class SellerDuties {
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);

  /** Of an order for a share, or for a contract that is told like one. */
  ofOrder(order: OrderTicketEntity): SellerDuty | undefined {
    const stock = this.exchangeDataStore.getOrAddStock([order.exchangeCode, order.symbolCode]).live();
    const quantity = toNumber(order.orderQuantity);
    if (order.side === OrderSides.Sell && isOnMargin(order)) return this.ofContracts(order, quantity, stock);
    if (order.side !== OrderSides.ShortSell) return undefined;
    const strategy = orderedStrategy(order);
    if (strategy) {
      const underlying = this.exchangeDataStore.getOrAddStock(chainSymbolOf(stock));
      return this.ofWriter({ strategy, contract: stock, underlying, expiry: stock.optionDate, quantity });
    }
    return isForShares(order) ? { text: fill(this.texts.DUTY_TO_BUY_BACK, quantity, stock) } : undefined;
  }

  ofWriter({ strategy, contract, underlying, expiry, quantity }: WrittenContracts): SellerDuty | undefined {
    const { texts, priceHelperService: helper } = this;
    const unit = Math.max(contract.lotSize, 1);
    const shares = valueAtPrice(quantity, 1, { unit });
    const priceFactor = helper.getPriceFactorFromSymbolCurrency(contract.currency);
    const currency = helper.getMajorCurrencyFromSymbolCurrency(contract.currency);
    const money = helper.moneyText(valueAtPrice(quantity, contract.strikePrice, { unit, priceFactor }), currency);
    const day = readWallClock(expiry);
    const write = (text: string | undefined) =>
      fill(text, shares, underlying)
        .replace('|PRICE|', formatPriceValue(contract.strikePrice, Math.max(contract.decimalPlaces, 0)))
        .replace('|AMOUNT|', isolate(money))
        .replace('|DATE|', day ? isolate(this.writeDay(day)) : '');
    if (strategy === OptionStrategyType.ShortPut) return { heldBack: money, text: write(texts.DUTY_TO_BUY) };
    if (strategy !== OptionStrategyType.CoveredCall) return undefined;
    return { heldBack: `${helper.sizeText(shares)} ${symbolName(underlying)}`, text: write(texts.DUTY_TO_DELIVER) };
  }

  /** On margin more can be sold than is held and not on sale yet. */
  private ofContracts(order: OrderTicketEntity, quantity: number, stock: StockEntity): SellerDuty | undefined {
    const key = generateKey(order.exchangeCode, order.symbolCode, HoldingType.Long);
    const holding = this.portfolioDataStore.getHoldingEntity(order.securityAccountNumber, key)?.live();
    const sold = sumOf([quantity, -freeQuantity(holding), -this.amendedOrders.quantityOf(order)]);
    return sold > 0 ? { text: fill(this.texts.SALE_OPENS_SHORT, sold, stock) } : undefined;
  }

  private writeDay(day: Date): string {
    return this.tradeHelperService.getOrderExpireDate(TifTypes.GOOD_TILL_DATE, undefined, day);
  }
}

function fill(text = '', shares: number, share: StockEntity | undefined): string {
  return text.replace('|SHARES|', formatQtyValue(shares)).replace('|SYMBOL|', () => isolate(symbolName(share)));
}
