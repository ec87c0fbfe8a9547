import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SymbolSearchMode } from '@app/constants/market-screens';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { TakeSymbol } from '@app/widget-framework/component-util/symbol-search.service';
import { UserState } from '@auth/user-state';
import { ShownPage } from '@app/core/navigation/shown-page.service';

const FUNDS_EXCHANGE = 'CFSFUNDS';
const { FixedIncome, Funds } = InstrumentTypeKey;
const ticketTypes = Object.values(InstrumentTypeKey).filter(type => type !== FixedIncome && type !== Funds);

/** The symbol search of the header. Above an order ticket it offers what the ticket can trade. */
@Injectable()
export class HeaderSearch {
  private readonly componentUtilHelperService = inject(ComponentUtilHelperService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly page = inject(ShownPage);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userState = UserState.getInstance();
  private readonly viewLoaders = inject(VIEW_LOADERS);

  get exchangeList(): readonly string[] | null {
    if (!this.page.isOrderTicket()) return null;
    const others = [...this.userState.fixedIncomeExchangeList, FUNDS_EXCHANGE];
    return this.tradeHelperService.getTradeEnabledExchangeList().filter(code => !others.includes(code));
  }

  get relevantTCL(): readonly InstrumentTypeKey[] | null {
    return this.page.isOrderTicket() ? ticketTypes : null;
  }

  /** False where there is no window for it: the field of the header serves then. Phones answer by `AppSearch`. */
  onSearchSymbol(takeSymbol?: TakeSymbol): boolean {
    if (!(WidgetTypes.SymbolSearch in this.viewLoaders)) return false;
    const { exchangeList, relevantTCL } = this;
    const mode = this.page.isOrderTicket() ? SymbolSearchMode.CommonAppSearch : undefined;
    const { isMobileDevice } = this.deviceInformationService;
    void this.componentUtilHelperService.onSymbolSearch(
      isMobileDevice,
      mode,
      { exchangeList, relevantTCL, isNewsSearchEnable: !this.page.isOrderTicket() },
      takeSymbol,
    );
    return true;
  }
}
