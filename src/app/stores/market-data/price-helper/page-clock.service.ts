import { Injectable, computed, inject, signal, untracked } from '@angular/core';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { TimeIntervals } from '@app/config/time-intervals';
import { SessionEndService } from '@app/core/events/session-end.service';
import { writeDate } from '@app/core/formatting/date-pattern';
import { CLOCK } from '@app/core/platform/browser';
import { UserState } from '@auth/user-state';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceHelperService } from './price-helper.service';

const TIME = 'HH:mm';

/** The clock of the page: that of the market in its header. Lists over several markets tell the time by it. */
@Injectable({ providedIn: 'root' })
export class PageClock {
  private readonly clock = inject(CLOCK);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userState = UserState.getInstance();
  private readonly shownExchange = signal('');

  /** Market and day by which times are told now: with either, lists write all of theirs anew. */
  readonly day = computed(() => {
    const { exchangeCode } = this;
    if (!exchangeCode) return '';
    this.exchangeDataStore.getOrAddExchange(exchangeCode).live(); // its clock goes on with every message
    const now = writeDate(this.clock.now(), 'YYYYMMDDHHmmss');
    return `${exchangeCode} ${this.priceHelperService.formatDateByExchange(now, 'YYYYMMDD', exchangeCode)}`;
  });

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.shownExchange.set('');
    });
  }

  /** Pages without a header, as on phones, go by the user's own market. */
  get exchangeCode(): string {
    const { defaultExchange, defaultExchangeList, exchangeList } = this.userState;
    return [this.shownExchange(), defaultExchange, ...defaultExchangeList, ...exchangeList].find(Boolean) ?? '';
  }

  /**
   * A moment of today, for days that the customer chooses. Where the device is behind, as abroad, its calendar shows the
   * day of the page at it: lists that end today must not miss what was traded since midnight.
   */
  today(): number {
    const now = this.clock.now();
    const behindMin = untracked(() => this.offsetOf(this.exchangeCode)) + new Date(now).getTimezoneOffset();
    return now + Math.max(behindMin, 0) * TimeIntervals.OneMinute;
  }

  /** The market that the customer works with: the one that he has chosen last on a page, or that of the header. */
  get chosenExchange(): string {
    return this.userState.defaultExchange ?? this.exchangeCode;
  }

  /** The header shows another market. */
  follow(exchangeCode: string): void {
    this.shownExchange.set(exchangeCode);
  }

  /** Names the clock of a market, such as "GMT+3", where it is not that of the page. */
  zoneOf(exchangeCode: string): string {
    const offset = this.offsetOf(exchangeCode);
    return offset === this.offsetOf(this.exchangeCode) ? '' : zoneName(offset);
  }

  /** Day and time as lists tell them, and what the clocks of the market showed where they are others. */
  writeTime(value: string, exchangeCode: string): string {
    const { defaultDateTimeFormatWithSeconds } = dateTimeFormats;
    const write = (format: string, exchange: string) =>
      this.priceHelperService.formatDateByExchange(value, format, exchange);
    const time = write(defaultDateTimeFormatWithSeconds, this.exchangeCode);
    const zone = this.zoneOf(exchangeCode);
    return zone ? `${time} (${write(TIME, exchangeCode)} ${zone})` : time;
  }

  /** Minutes between UTC and the clocks of a market. */
  private offsetOf(exchangeCode: string): number {
    const exchange = this.exchangeDataStore.getExchange(exchangeCode)?.live();
    return this.priceHelperService.getTimeZoneOffSetByExchange('', exchange);
  }
}

function zoneName(offsetMin: number): string {
  const [hours, minutes] = [Math.floor(Math.abs(offsetMin) / 60), Math.abs(offsetMin) % 60];
  const sign = offsetMin < 0 ? '\u2212' : '+';
  return offsetMin ? `GMT${sign}${hours}${minutes ? `:${String(minutes).padStart(2, '0')}` : ''}` : 'GMT';
}
