/*
 * Draws the performance of a share and its peers as lines with a legend, and lets symbols be added
 * or removed. The profile gives the group, the group gives the list to compare, and a list with
 * unanswered symbols gives a question. Answers are gathered by symbol key, and the legend joins
 * them with names and colours. A new group starts list and answers afresh; a new period clears
 * only the answers. Symbols that were added and turn out to have no prices leave the list again.
 */
import { Component, computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { ChartPeriod } from '@protocol/codes/market-data';
import { SymbolKey, readSymbolKey, readSymbolKeys, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SymbolReference, SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { PerformancePoint, UsProfileDataStore } from '@app/stores/market-data/profiles/us-profile-data-store';
import { UsProfileRequestKind } from '@app/stores/market-data/profiles/us-profile-kinds';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { seriesColour } from '@app/widget-framework/charts/series-colour';
import { SymbolSearch } from '@app/widget-framework/component-util/symbol-search.service';
import { DataState, emptyState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { followProfile } from '../profile/follow-profile';
import { MOST_COMPARED, addSymbol, compareSymbols } from './comparison-list';
import { followComparison } from './follow-comparison';

/**
 * A key that is missing has had no answer; a key with an empty list has had one, without prices.
 * The checks for completeness rely on this difference.
 */
type Series = ReadonlyMap<string, readonly PerformancePoint[]>;

const { Stock, Index, Commodities } = InstrumentTypeKey;

/** How the share has done beside its peers, and beside whatever else the customer adds. */
@Component({
  selector: 'app-us-peers-comparison',
  imports: [
    AnalysisCardComponent,
    ChoiceFieldComponent,
    DataStateComponent,
    DayLinesComponent,
    IconButtonComponent,
    IconComponent,
  ],
  templateUrl: './us-peers-comparison-chart.component.html',
  styleUrl: './us-peers-comparison-chart.component.scss',
})
export class UsPeersComparisonChartComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly notificationService = inject(NotificationService);
  private readonly performance = inject(UsProfileDataStore).performance;
  private readonly symbolSearch = inject(SymbolSearch);
  private readonly profile = followProfile();
  protected readonly texts = injectTexts();

  protected readonly period = signal<string>(ChartPeriod.OneYear);
  protected readonly periods = computed(() => [
    { value: ChartPeriod.OneMonth, viewValue: this.texts.PERIOD_1_MONTH },
    { value: ChartPeriod.ThreeMonths, viewValue: this.texts.PERIOD_3_MONTHS },
    { value: ChartPeriod.SixMonths, viewValue: this.texts.PERIOD_6_MONTHS },
    { value: ChartPeriod.OneYear, viewValue: this.texts.ONE_YEAR },
  ]);

  /** The share itself, then its peers. */
  private readonly group = computed(
    (): readonly SymbolKey[] => {
      const profile = this.profile.item();
      return profile ? [profile.key, ...profile.peers.map(keyOf)] : [];
    },
    { equal: (one, other) => one.join() === other.join() },
  );
  /**
   * Can be changed by the customer, but starts again from the group when that changes. The group
   * compares its keys and not its objects, so a profile that arrives again with the same peers
   * leaves the customer's additions alone.
   */
  protected readonly compareSymbolList = linkedSignal(() => compareSymbols(this.group()));
  /** By symbol key; what is there stays while more is on its way. */
  private readonly chartSeriesData = linkedSignal<unknown, Series>({
    source: () => [this.group(), this.period()],
    computation: () => new Map(),
  });
  /**
   * Names from the profile, for peers whose quote brings no usable name.
   */
  private readonly names = computed(() => {
    const peers = this.profile.item()?.peers ?? [];
    return new Map(peers.map(peer => [keyOf(peer), peer.name]));
  });
  /**
   * Goes through the list and not through the answers, so the order stays the same however the
   * answers arrive. A symbol without an answer is in the legend already, with no points.
   */
  protected readonly legend = computed(() =>
    this.compareSymbolList().map(({ key, colour }) => {
      const values = this.chartSeriesData().get(key) ?? [];
      const points = values.map(({ time, value }) => [time * TimeIntervals.OneSecond, value] as const);
      const last = signedPercentText(values.at(-1)?.value);
      return { key, name: this.nameOf(key), colour: seriesColour(colour), points, last };
    }),
  );
  protected readonly hasLines = computed(() => this.legend().some(({ points }) => points.length > 0));
  protected readonly form = { write: signedPercentText };
  /** Of the latest question. */
  protected readonly answerState = computed((): DataState => {
    return this.group().length ? this.performance.state() : emptyState(this.profile.state());
  });
  /**
   * One line with points is enough to keep the chart up, also while a further question is open or
   * has failed.
   */
  protected readonly state = computed(() => (this.hasLines() ? 'there' : emptyState(this.answerState())));
  /** Some of the symbols have no answer yet. */
  protected readonly isIncomplete = computed(() =>
    this.compareSymbolList().some(({ key }) => !this.chartSeriesData().has(key)),
  );

  constructor() {
    // Follows the symbols themselves without any feeds; the list is read inside the function, so
    // added symbols are followed too.
    followSymbols(() => readSymbolKeys(this.compareSymbolList().map(({ key }) => key)), {
      feeds: () => [],
    });
    // Asks for the whole list as soon as one symbol lacks an answer, and for nothing when all have
    // one. Removing a symbol therefore causes no question.
    const request = computed(() => {
      const [baseSymbol, symbolList] = [readSymbolKey(this.group()[0] ?? ''), this.compareSymbolList()];
      // Read untracked so that an answer does not set off the next question. Otherwise a peer that
      // an answer leaves out would be asked for again after each answer. A new group or period
      // still counts, as the emptied map is what is read here.
      const series = untracked(this.chartSeriesData);
      const period = this.period();
      const isComplete = symbolList.every(({ key }) => series.has(key));
      if (!baseSymbol || isComplete) return undefined;
      return { customSymbolList: true, symbolList: symbolList.map(({ key }) => key), baseSymbol, period };
    });
    followComparison(UsProfileRequestKind.PerfomanceChartOnly, request, ({ dataMap }) => {
      // Adds to what is there: symbols in the answer get their new points, the others keep theirs.
      this.chartSeriesData.update(series => new Map([...series, ...dataMap]));
      this.dropUnknown(dataMap);
    });
  }

  protected openSearch(): void {
    const filters = { relevantTCL: [Stock, Index, Commodities], hideAddToWLIcon: true };
    void this.symbolSearch.openDialog(undefined, filters, symbol => {
      this.onSelectSymbol(symbol);
    });
  }

  /**
   * The limit includes the share itself. It is tested first, so with a full list even a symbol
   * that is already in it brings the notice. Below the limit, addSymbol returns the same list for
   * a duplicate, and nothing is asked.
   */
  protected onSelectSymbol(symbol: SymbolReference): void {
    if (this.compareSymbolList().length >= MOST_COMPARED) this.tell('EXCEED_MAX_COMPARISON_LIMIT', 'snack-fail');
    else this.compareSymbolList.update(list => addSymbol(list, keyOf(symbol)));
  }

  /**
   * The points stay in chartSeriesData, so a symbol that is added again for the same group and
   * period needs no question. Its colour becomes free for the next one.
   */
  protected onRemoveComparison(key: SymbolKey): void {
    this.compareSymbolList.update(list => list.filter(symbol => symbol.key !== key));
  }

  /** Back to the peers. */
  protected onRefreshClicked(): void {
    // Peers that were removed return, additions go, and colours are given out anew from the first.
    this.compareSymbolList.set(compareSymbols(this.group()));
  }

  /**
   * Repeats the step that is missing: the performance once there is a group, before that the
   * profile.
   */
  protected retry(): void {
    if (this.group().length) this.performance.askAgain();
    else this.profile.retry();
  }

  /** What the customer has added, and nobody has prices of. */
  private dropUnknown(answer: Series): void {
    // Members of the group stay even without prices. An added symbol must have at least one point
    // in this very answer, which works because each question names the whole list.
    const isKnown = (key: SymbolKey) => this.group().includes(key) || !!answer.get(key)?.length;
    // Leaves before the update, so that the notice appears only when something is really taken
    // out.
    if (this.compareSymbolList().every(({ key }) => isKnown(key))) return;
    this.compareSymbolList.update(list => list.filter(({ key }) => isKnown(key)));
    this.tell('NO_DATA_AVAILABLE', 'snack-warning');
  }

  /**
   * Prefers the name from the quote, then the one from the profile, and last the bare symbol code.
   */
  private nameOf(key: SymbolKey): string {
    const [exchangeCode = '', symbolCode = ''] = readSymbolKey(key) ?? [];
    const { shortDesc } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live();
    return isKnownText(shortDesc) ? shortDesc : (this.names().get(key) ?? symbolCode);
  }

  private tell(text: TranslationKey, panelClass: SnackBarPanelClass): void {
    const interval = TimeIntervals.TwoSeconds;
    this.notificationService.notify(NotificationTypes.SnackBar, { data: this.texts[text], panelClass, interval });
  }
}

function keyOf({ exchangeCode, symbolCode }: SymbolReference): SymbolKey {
  return symbolKey(exchangeCode, symbolCode);
}
