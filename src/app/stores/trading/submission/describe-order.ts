import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { Translations } from '@app/core/localization/translations';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { codeText } from '@app/core/formatting/code-text';
import { isolate } from '@app/core/formatting/isolate';
import { formatQtyValue, withUnit } from '@app/core/formatting/number-text';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { multilegStrategyName } from '../../market-data/price-helper/strategy-names';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { symbolName } from '../../market-data/quotes/symbol-name';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { OrderEntity } from '../orders/order-entity';
import { isProtectiveSale } from '../tickets/order-terms';
import { isSentByAmount } from '../rules/order-value';
import { isExercise } from './exercise-requests.service';

/** Of contracts it says whether a position is opened or closed. */
export function sideText(
  { side, stockEntity }: Pick<OrderEntity, 'side'> & Partial<Pick<OrderEntity, 'stockEntity'>>,
  language: Translations,
): string {
  const ofOption = stockEntity?.assetClass === Number(AssetClassTypes.Options) && language[`OPT_ORD_SIDE_${side}`];
  if (ofOption) return ofOption;
  return codeText(LocalizationKeyPrefix.OrderSide, side, language);
}

export function quantityText(order: OrderEntity): string {
  const quantity = formatQtyValue(order.orderQuantity);
  return isSentByAmount(order) ? `≈ ${quantity}` : quantity;
}

type OrderCondition = Pick<OrderEntity, 'condOrderField' | 'condOrderOpperator' | 'condOrderValue'> & {
  readonly stockEntity?: Pick<StockEntity, 'assetClass' | 'dispCode' | 'symbolCode'> | null | undefined;
};

/** Such as "Last price at or above 250". With a contract it says whose price that is: not that of the share behind it. */
export function conditionText(order: OrderCondition, language: Translations, unit?: string): string {
  const { condOrderField, condOrderOpperator, condOrderValue, stockEntity } = order;
  const price = language[`COND_ORDER_FIELD_${condOrderField}`] ?? '';
  const isOfContract = stockEntity?.assetClass === Number(AssetClassTypes.Options);
  const watched = isOfContract
    ? (language.PRICE_OF_SYMBOL ?? '')
        .replace('|PRICE|', price)
        .replace('|SYMBOL|', () => isolate(symbolName(stockEntity)))
    : price;
  const parts = [watched, language[`OPERATOR_${condOrderOpperator}`]];
  return [...parts, isolate(withUnit(String(condOrderValue ?? ''), unit))].map(part => part ?? '').join(' ');
}

type Currencies = Pick<PriceHelperService, 'getMajorCurrencyFromSymbolCurrency' | 'moneyText'>;

/**
 * Names an order in a message: "Buy 500 Olive Wall (1011)", "Buy 50.00 USD AVRB", or "Amend order: Buy 500 AVRB", whose
 * refusal leaves the order as it was. The parts keep their own direction within Arabic text.
 */
export function describeOrder(order: OrderEntity, language: Translations, currencies: Currencies): string {
  const change = changeText(order, language);
  const name = [
    isExercise(order) ? language.EXERCISE : sideText(order, language),
    sizeText(order, currencies),
    shareText(order),
  ]
    .map(isolate)
    .join(' ');
  return change ? `${change}: ${name}` : name;
}

function changeText(order: OrderEntity, language: Translations): string | undefined {
  if (order.isAmendOrder) return language.AMEND_ORDER;
  if (order.isCancelOrder) return language.CANCEL_ORDER;
  // It sells nothing yet.
  return isProtectiveSale(order) ? language.TP_SL : undefined;
}

/** On some exchanges codes are mere numbers. Contracts are named by their code alone. */
function shareText(order: OrderEntity): string {
  const { displaySymbol, symbolCode, stockEntity } = order;
  const code = [displaySymbol, stockEntity?.dispCode].find(isKnownText) ?? symbolCode;
  if (order instanceof OptionOrderEntity) return strategyName(order) ?? code;
  const name = stockEntity?.shortDesc;
  return isKnownText(name) && name.toUpperCase() !== code.toUpperCase() ? `${name} (${code})` : code;
}

/** A new order for several contracts has no name of its own yet. */
function strategyName({ legsList, selectedStrategy }: OptionOrderEntity): string | undefined {
  if (!selectedStrategy) return undefined;
  const [first, second] = legsList.map(leg => leg.stockEntity);
  return first && second && multilegStrategyName(first, second, selectedStrategy);
}

/** Amounts are in the money of the market, whose prices may be quoted in its hundredths. */
function sizeText(order: OrderEntity, currencies: Currencies): string {
  const { investmentAmount, orderQuantity, orderVal, currency, stockEntity } = order;
  // The quantity of a strategy that is given back is money.
  const isRedemption = order.orderSubmissionType === OrderSubmissionType.RedeemInvestmentOrder;
  const invested = isRedemption ? orderQuantity : orderQuantity ? undefined : investmentAmount;
  if (!invested && !isSentByAmount(order)) return quantityText(order);
  const quoted = invested && currency ? currency : (stockEntity?.currency ?? '');
  return currencies.moneyText(invested ?? orderVal, currencies.getMajorCurrencyFromSymbolCurrency(quoted));
}
