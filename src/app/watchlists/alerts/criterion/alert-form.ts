/*
 * Holds an alert while the customer words it and turns it into a draft for the store. His choices
 * are signals, started from the stored alert or from the usual settings; the watched symbol, the
 * unit, the value and the problem are derived from them. A typed value goes before a proposed
 * figure, and another symbol discards both. The store's edit mode is read once, on creation, so it
 * has to be set before, and creating the form needs an injection context.
 */
import { computed, inject, linkedSignal, signal } from '@angular/core';
import { AlertChannel, AlertPriceField, AlertTypeCode, AlertUniverse } from '@protocol/codes/alerts';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TranslationKey } from '@app/core/localization/translations';
import {
  AlertCriterion,
  AlertSettingValues,
  criterionOf,
  fieldsWithoutUnit,
  priceCriterion,
} from '@app/stores/market-data/alerts/alert-criteria';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { AlertSettings, settingsOf } from '@app/stores/market-data/alerts/alert-settings';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { AlertDraft } from '@app/stores/market-data/alerts/new-alerts.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { HostWidgetDirective } from '@app/widget-framework/widget/host-widget.directive';

/** What a price alert compares, as it stands now. */
const figures: Readonly<Record<string, (quote: StockEntity) => number>> = {
  [AlertPriceField.Change]: quote => quote.change,
  [AlertPriceField.PercentChange]: quote => quote.perChange,
  [AlertPriceField.Close]: quote => quote.closePrice || quote.lastTradePrice, // none before the market closes
  [AlertPriceField.High]: quote => quote.highPrice,
  [AlertPriceField.Last]: quote => quote.lastTradePrice,
  [AlertPriceField.Low]: quote => quote.lowPrice,
  [AlertPriceField.Open]: quote => quote.openPrice,
  [AlertPriceField.Volume]: quote => quote.volume,
  [AlertPriceField.Vwap]: quote => quote.vwap,
};

/**
 * In these fields zero and negative values count too; in the others a value must be above zero.
 */
const signedFields: readonly unknown[] = [AlertPriceField.Change, AlertPriceField.PercentChange];

/** An alert as the customer words it: a new one, or the one that he changes. */
export class AlertForm {
  private readonly alertDataStore = inject(AlertsDataStore);
  private readonly priceHelperService = inject(PriceHelperService);

  /**
   * Undefined means a new alert. The window also decides by this between save and update.
   */
  readonly editAlert = this.alertDataStore.getIsEditPerformed() ? this.alertDataStore.getEditAlert() : undefined;
  /**
   * Kept whole, because draft starts from it: settings that the form doesn't know survive a change
   * that way.
   */
  private readonly stored: AlertSettings = this.editAlert ? settingsOf(this.editAlert) : {};
  private readonly host = inject(HostWidgetDirective);
  /** An alert keeps its own, also one without an exchange, until the customer chooses another one. */
  readonly chosenSymbol = signal(this.editAlert && symbolOfAlert(this.editAlert));
  /**
   * Without a choice the form follows the symbol of its host, also when that one changes.
   */
  readonly stock = followSymbol({ symbol: () => this.chosenSymbol() ?? this.host.widget?.exgStock });
  readonly selectedCriterion = signal(this.firstCriterion());
  /**
   * Another criterion brings its own universe, but for a stored alert the stored universe comes
   * back.
   */
  readonly selectedAlertUniverse = linkedSignal(
    () => this.editAlert?.alertUniverse ?? this.selectedCriterion().universe,
  );
  readonly selectedWatchList = signal(this.stored.watchLists?.[0]);
  /**
   * Choosing another criterion discards what was set and starts from that criterion's settings.
   */
  readonly settings = linkedSignal(() => startSettings(this.selectedCriterion(), this.editAlert && this.stored));
  /**
   * The usual true is for a new alert only; a stored alert without push gives false, which ??
   * leaves alone.
   */
  readonly pushNotif = signal(this.editAlert?.channels.includes(AlertChannel.Push) ?? true);
  readonly email = signal(this.editAlert?.channels.includes(AlertChannel.Email) ?? false);

  readonly isPrice = computed(() => this.selectedCriterion() === priceCriterion);
  /** Orders are the customer's own: no list of symbols leads to them. */
  readonly isForOrders = computed(() => this.selectedCriterion().code === AlertTypeCode.TradingTransactions);
  /**
   * A volume is a whole number. Elsewhere the symbol decides, with 0 until it is known and also
   * where it gives a negative number.
   */
  readonly decimals = computed(() => {
    const isCount = this.settings()['field'] === AlertPriceField.Volume;
    return isCount ? 0 : Math.max(0, this.stock()?.live().decimalPlaces ?? 0);
  });
  readonly isSigned = computed(() => signedFields.includes(this.settings()['field']));

  /**
   * Undefined for lists, portfolios and orders, which therefore have no unit, no proposed figure
   * and empty codes in the draft.
   */
  private readonly watched = computed(() => {
    const isSymbol = !this.isForOrders() && this.selectedAlertUniverse() === String(AlertUniverse.Symbol);
    return isSymbol ? this.stock() : undefined;
  });
  /** What the value counts, where that isn't the currency in which the symbol is paid. */
  readonly unit = computed(() => {
    const stock = fieldsWithoutUnit.includes(this.settings()['field']) ? undefined : this.watched()?.live();
    return stock && this.priceHelperService.getPriceUnit(stock);
  });
  /**
   * Reduced to a text, so that only another code, and not a new quote, resets the values that
   * depend on it.
   */
  private readonly watchedCode = computed(() => this.watched()?.symbolCode ?? '');
  /** The customer has typed the value that stands there. */
  readonly isTyped = linkedSignal({ source: this.watchedCode, computation: () => false });
  /** A price means nothing for another symbol. */
  private readonly typedValue = linkedSignal<string, number | undefined>({
    source: this.watchedCode,
    // At first, and when the code arrives after having been empty, the stored value stands. From
    // '1010' to 'ACME' it becomes undefined, and the proposed figure takes over.
    computation: (_, previous) => (previous?.source ? undefined : this.stored.value),
  });
  /** Where the figure stood when the customer began: it must not move on while he reads it. */
  private readonly proposedValue = linkedSignal<{ subject: string; figure: number | undefined }, number | undefined>({
    // The quote is part of the source, so this is worked out anew as it moves; the subject tells a
    // mere move from another question.
    source: () => ({
      subject: `${this.watchedCode()} ${String(this.settings()['field'])}`,
      figure: this.figure(),
    }),
    // 'ACME LAST' keeps 101.25 when the price goes to 102. If there was no figure yet, the first
    // one that comes is taken, and with 'ACME PERCHANGE' the current one.
    computation: ({ subject, figure }, previous) =>
      previous?.source.subject === subject ? (previous.value ?? figure) : figure,
  });
  /**
   * A wrong entry is stored as NaN, which ?? doesn't skip, so the proposed figure can't slip in
   * for it.
   */
  readonly value = computed(() => this.typedValue() ?? this.proposedValue());
  readonly hasValue = computed(() => {
    // A missing value becomes NaN and fails the test below, like a wrong entry.
    const value = this.value() ?? NaN;
    return Number.isFinite(value) && (this.isSigned() || value > 0);
  });

  /** What the customer has yet to say. */
  readonly problem = computed((): TranslationKey | undefined => {
    // The first problem found is the one that is told. Alerts on orders need neither a symbol nor
    // a list.
    if (!this.isForOrders()) {
      const universe = this.selectedAlertUniverse();
      if (universe === String(AlertUniverse.Symbol) && !this.watched()?.symbolCode) return 'CHOOSE_SYMBOL';
      if (universe === String(AlertUniverse.Watchlist) && !this.selectedWatchList()) return 'SELECT_A_WATCHLIST';
    }
    if (this.isPrice() && !this.hasValue()) return 'ENTER_ALERT_VALUE';
    if (!this.speaks()) return 'CHOOSE_ALERT_TRIGGER';
    return this.channels().length ? undefined : 'CHOOSE_ALERT_CHANNEL';
  });

  set(name: string, value: string | boolean): void {
    // A new object is needed: changing the old one in place would not notify those who read the
    // signal.
    this.settings.update(settings => ({ ...settings, [name]: value }));
  }

  /** What is no number counts, so that the customer reads what is wrong. */
  type(value: number | undefined): void {
    this.typedValue.set(value ?? NaN);
    this.isTyped.set(true);
  }

  /** To be stored. */
  draft(): AlertDraft {
    // Without a watched symbol both codes are empty texts. A symbol such as '1010' without an
    // exchange sends undefined for it, so the gap stays visible.
    const { exchangeCode = '', symbolCode = '' } = this.watched() ?? {};
    const isForList = !this.isForOrders() && this.selectedAlertUniverse() === String(AlertUniverse.Watchlist);
    const watchLists = isForList ? this.watchLists() : undefined;
    // Other criteria add no value of their own, so one that was stored isn't overwritten.
    const value = this.isPrice() ? { value: this.value() } : {};
    // In the values the later parts win over the stored ones. An undefined watchLists removes the
    // stored lists, since JSON leaves such a key out, when the alert no longer watches a list.
    return {
      type: this.selectedCriterion().code,
      alertUniverse: this.selectedAlertUniverse(),
      exchange: symbolCode && !exchangeCode ? undefined : exchangeCode,
      symbolCode,
      active: true,
      values: JSON.stringify({ ...this.stored, ...this.settings(), ...value, watchLists }),
      channels: this.channels(),
    };
  }

  private channels(): readonly AlertChannel[] {
    // For orders the ticks don't count: the stored channels stay, and a new alert goes out by
    // push.
    if (this.isForOrders()) return this.editAlert?.channels ?? [AlertChannel.Push];
    return [...(this.pushNotif() ? [AlertChannel.Push] : []), ...(this.email() ? [AlertChannel.Email] : [])];
  }

  private watchLists(): AlertSettings['watchLists'] {
    const [name, { watchLists }] = [this.selectedWatchList() ?? '', this.stored];
    // The window shows only the first list. While it stays chosen, stored lists ['A', 'B'] are
    // kept whole; choosing 'C' makes them ['C'].
    return watchLists?.[0] === name ? watchLists : [name];
  }

  private speaks(): boolean {
    const needed = this.selectedCriterion().tickGroups.filter(({ isNeeded }) => isNeeded);
    // One tick in each needed group is enough, and a criterion without such groups passes. Only a
    // real true counts, because settings may also be texts.
    return needed.every(({ ticks }) => ticks.some(({ id }) => this.settings()[id] === true));
  }

  /** Nothing until the symbol has traded. */
  private figure(): number | undefined {
    const quote = this.watched()?.live();
    // A figure of 0 is treated like a missing one, so an unchanged price proposes no change.
    const figure = quote?.lastTradePrice ? figures[String(this.settings()['field'])]?.(quote) : 0;
    return figure === 0 ? undefined : figure;
  }

  private firstCriterion(): AlertCriterion {
    // A stored type that isn't known opens as a price alert.
    return (this.editAlert && criterionOf(this.editAlert.type)) ?? priceCriterion;
  }
}

/**
 * An empty exchange still makes a pair, ['', '1010'], which keeps the host's symbol from stepping
 * in. For other universes there is no pair.
 */
function symbolOfAlert({ alertUniverse, exchange, symbolCode }: AlertEntity): SymbolPair | undefined {
  return alertUniverse === String(AlertUniverse.Symbol) ? [exchange, symbolCode] : undefined;
}

/** Those of the stored alert; one that it lacks stays away until the customer chooses it. */
function startSettings({ settings }: AlertCriterion, stored: object | undefined): AlertSettingValues {
  // A new alert takes the usual settings as they are.
  if (!stored) return settings;
  const known = stored as Readonly<Record<string, string | boolean | null | undefined>>;
  const read = (name: string, usual: string | boolean | undefined) => {
    // Stored true and 'true' both read as true. A missing tick becomes false even where true is
    // usual, and a missing text becomes undefined, which the draft's JSON leaves out.
    const text = String(known[name] ?? '');
    return typeof usual === 'boolean' ? text === 'true' : text || undefined;
  };
  // Only the names that the criterion has are read; the rest reaches the draft through the stored
  // settings.
  return Object.fromEntries(Object.entries(settings).map(([name, usual]) => [name, read(name, usual)]));
}
