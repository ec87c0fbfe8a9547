import { Injectable, inject } from '@angular/core';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { groupBy } from '@app/core/collections/group-by';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { HoldingEntity } from '../holdings/holding-entity';
import { sumOf } from '../money/amounts';
import { AllocatedValue, AllocationType } from './allocation';
import { Valuer, isCounted, worthOf } from './holding-sums';

type Group = Omit<AllocatedValue, 'allocationValue'>;

/** Sorts holdings into the groups of an allocation. */
@Injectable({ providedIn: 'root' })
export class AllocationGroups {
  private readonly texts = injectTexts();
  private readonly priceHelperService = inject(PriceHelperService);

  /** What of an instrument is owed counts like what is owned: both are money at risk in the group. */
  sort(holdings: readonly HoldingEntity[], type: AllocationType, valueOf: Valuer): readonly AllocatedValue[] {
    const groups = groupBy(holdings.filter(isCounted), holding => this.groupKey(holding, type));
    return [...groups.values()].flatMap(([first, ...others]) => {
      if (!first?.stockObject) return [];
      const values = [first, ...others].map(holding => Math.abs(worthOf(valueOf(holding))));
      return { ...this.describe(first, first.stockObject, type), allocationValue: sumOf(values) };
    });
  }

  private groupKey(holding: HoldingEntity, type: AllocationType): string {
    const { stockObject: stock, exchange, symbol } = holding;
    if (!stock || type === AllocationType.Holdings) return `${exchange}~${symbol}`;
    return this.describe(holding, stock, type).description;
  }

  private describe(holding: HoldingEntity, stock: StockEntity, type: AllocationType): Group {
    if (type !== AllocationType.Holdings) {
      const name = this.nameGroup(holding, stock, type);
      const description = isKnownText(name) && name !== NO_NUMBER ? name : this.texts.OTHER;
      return { description, symbolDescription: description, exgSymbol: [] };
    }
    const { exchange, symbol, displaySymbol } = holding;
    const description = displaySymbol || symbol;
    const symbolDescription = isKnownText(stock.shortDesc) ? stock.shortDesc : description;
    return { description, symbolDescription, exgSymbol: [exchange, symbol] };
  }

  private nameGroup(
    { currency }: HoldingEntity,
    stock: StockEntity,
    type: Exclude<AllocationType, AllocationType.Holdings>,
  ): string {
    switch (type) {
      case AllocationType.Sector:
        return this.priceHelperService.getDisplayDescription(stock.sectorCode, StoreMasterDataType.gicsL1);
      case AllocationType.Country:
        return this.priceHelperService.getCountryName(stock.country);
      case AllocationType.AssetClass:
        return this.priceHelperService.getDisplayDescription(stock.assetClass, StoreMasterDataType.assetClasses);
      case AllocationType.Currency:
        return currency;
    }
  }
}
