import { Injectable, inject, signal } from '@angular/core';
import { filter, merge } from 'rxjs';
import { CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceFieldId } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { AllOption } from '@app/constants/filters';
import { PortfolioDataUpdateEvent as Event } from '@app/constants/portfolio';
import { PriceService } from '@app/core/price/price.service';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { AccountSummaryDataStore, HeldKind } from '@app/stores/trading/accounts/account-summary-data-store';
import { ownedIn } from '@app/stores/trading/accounts/valuation';
import { percentageOf, sumOf } from '@app/stores/trading/money/amounts';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';

/** What isn't known, or has no exchange rate, is no number. */
export interface AccountValues {
  /** Cash without the holdings, or they without it, are no worth. */
  readonly isKnown: boolean;
  readonly buyingPowerVal: number;
  readonly accountNetWorth: number;
  readonly cash: number;
  readonly holdings: number;
  /** Managed products. */
  readonly wealth: number;
  /** In treasury bills. */
  readonly savings: number;
  /** All of it. */
  readonly held: number;
  /** Cash as a share of the whole. */
  readonly cashHoldingPcnt: number;
}

/** What the header says of accounts, current also before the user has opened a list of his holdings. */
@Injectable({ providedIn: 'root' })
export class AccountValuesService {
  private readonly accountInquiries = inject(AccountInquiries);
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceService = inject(PriceService);
  /** Counts up with every change, so that computations follow it. */
  private readonly changes = signal(0);

  constructor() {
    const attributions = this.portfolioDataStore.getDataStoreUpdateNotify(Event.attributionCalculated);
    merge(this.accountSummaryDataStore.getDataLoadedObserver(), attributions.pipe(filter(Boolean))).subscribe(() => {
      this.changes.update(count => count + 1);
    });
    const holdings = this.portfolioDataStore.getDataStoreUpdateNotify(Event.portfolioSymbolListLoaded);
    holdings.pipe(filter(Boolean)).subscribe(() => {
      this.askForPrices();
    });
    this.askForPrices();
  }

  /** Of one security account, or of all of them ("ALL"). */
  valuesOf(account: string, currency: string): AccountValues {
    this.changes();
    const valuation = this.accountSummaryDataStore.getSelectedPortfolioValuation(account, currency);
    const { cash, holdings, wealth, savings } = valuation;
    const accountNetWorth = ownedIn(valuation);
    const buyingPower = this.accountSummaryDataStore.getBuyingPowerRawValue(account, currency);
    const isCashTold = this.accountInquiries.cashState() === 'there';
    const isCashKnown = isCashTold && this.accountSummaryDataStore.canConvertCash(account, currency);
    const held = (kind: HeldKind, amount: number) =>
      this.accountInquiries.isHeldKnown(kind, account, currency) ? amount : NaN;
    return {
      isKnown: this.accountInquiries.isWorthKnown(account, currency),
      buyingPowerVal: isCashKnown ? buyingPower : NaN,
      accountNetWorth,
      cash: isCashKnown ? cash : NaN,
      holdings: held('regular', holdings),
      wealth: held('managed', wealth),
      savings: this.accountSummaryDataStore.canConvertSavings(account, currency) ? savings : NaN,
      held: sumOf([holdings, wealth, savings]),
      cashHoldingPcnt: percentageOf(cash, accountNetWorth),
    };
  }

  /** The last price of everything that is held: without a feed nobody else tells it. */
  private askForPrices(): void {
    const exgSyms = this.portfolioDataStore.getPortfolioSymbolTupleList(AllOption.All);
    if (!exgSyms.length) return;
    const parameters = { exgSyms, type: PriceFieldId.LastTradePrice, token: CommonDataTokens.BacklogSnap };
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.BacklogSnap);
  }
}
