/*
 * Offers the filters of the signals list as groups of checkboxes and keeps the choice in the query
 * signal of the store. Boxes hold no ticks of their own: `isChecked` reads them from the query,
 * and so does the summary. A click goes to `onCheckboxChange`, which either puts the tick back or
 * passes the box on to `onScreenResults`, the one place here that writes the query.
 */
import { Component, computed, inject } from '@angular/core';
import { MatCheckbox, MatCheckboxChange } from '@angular/material/checkbox';
import { MatTooltip } from '@angular/material/tooltip';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SearchFormComponent } from '@app/widget-framework/shared-controls/search-form.component';
import { SignalVocabulary, SignalsQuery } from './signal-vocabulary';
import { SignalsScreenerDataStore } from './signals-screener-data-store';

interface Box {
  /** The list of the query that it feeds, and with what. */
  readonly name: keyof SignalsQuery;
  /**
   * Compared strictly with the entries of the query, so it needs their type as well: 1 is not "1".
   */
  readonly value: number | string;
  readonly id: string;
  readonly label: string;
  readonly tooltip?: string;
  readonly icon?: string;
  readonly colour?: string;
}

/**
 * A group is what the eye sees, not a list of the query: the boxes for patterns feed both `klp`
 * and `chp`.
 */
interface BoxGroup {
  readonly name: string;
  readonly label: TranslationKey;
  readonly boxes: readonly Box[];
}

/** Which signals the list shows. Each change counts at once; the last box of a group stays ticked. */
@Component({
  selector: 'app-signal-filter-panel',
  imports: [IconComponent, MatCheckbox, MatTooltip, SearchFormComponent],
  templateUrl: './signal-filter-panel.component.html',
  styleUrl: './signal-filter-panel.component.scss',
})
export class SignalFilterPanelComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly store = inject(SignalsScreenerDataStore);
  protected readonly texts = injectTexts();

  /**
   * The signal of the store itself, not a copy: what is written here is seen by whoever else reads
   * it.
   */
  protected readonly query = this.store.filterQuery;
  protected readonly groups = computed((): readonly BoxGroup[] => [
    { name: 'chp_klp', label: 'PATTERN', boxes: this.patternBoxes() },
    { name: 'direction', label: 'DIRECTION', boxes: this.directionBoxes() },
    { name: 'intervals', label: 'INTERVAL', boxes: this.intervalBoxes() },
    { name: 'exchanges', label: 'EXCHANGE', boxes: this.exchangeBoxes() },
  ]);
  /** What is left out, for the line of a phone. */
  protected readonly summary = computed(() => {
    const ofGroup = ({ boxes }: BoxGroup) => boxes.filter(box => this.isChecked(box));
    // Groups with all boxes ticked say nothing about what is left out and are skipped. With two of
    // three intervals ticked and the rest complete, the summary is just those two labels; with
    // everything ticked it is empty.
    const narrowed = this.groups().filter(group => ofGroup(group).length < group.boxes.length);
    return narrowed
      .map(group =>
        ofGroup(group)
          .map(({ label }) => label)
          .join(', '),
      )
      .join(' · ');
  });

  protected isChecked({ name, value }: Box): boolean {
    return (this.query()[name] as readonly (number | string)[]).includes(value);
  }

  protected onCheckboxChange({ checked, source }: MatCheckboxChange, { boxes }: BoxGroup, box: Box): void {
    // The query still holds the state before the click, so the box being unticked is among those
    // counted, and a count of 1 means it is the last. The count runs over the whole group: with
    // `klp` [0] and `chp` [1], either may go, but not both.
    const isLast = !checked && boxes.filter(each => this.isChecked(each)).length <= 1;
    // The checkbox has already changed itself, and as the query stays the same, no new value would
    // come from there to correct it.
    if (isLast) source.checked = true;
    else this.onScreenResults(box, checked);
  }

  private onScreenResults({ name, value }: Box, isWanted: boolean): void {
    this.query.update(query => {
      // Taking the value out first keeps it from standing twice. A value ticked again goes to the
      // end: [1440, 240, 60] becomes [1440, 60], then [1440, 60, 240].
      const others = (query[name] as readonly (number | string)[]).filter(each => each !== value);
      // A new object is needed, as a signal given the same one back would not report a change.
      return { ...query, [name]: isWanted ? [...others, value] : others };
    });
  }

  private patternBoxes(): readonly Box[] {
    const { chartPatternStates, keyLevelStates } = SignalVocabulary;
    return [
      ...keyLevelStates.map(({ value, text, tooltip }, index) => {
        // The digit before the index, 0 here and 1 for chart patterns, keeps the ids apart, since
        // both lists count from 0.
        return {
          name: 'klp' as const,
          value,
          id: `chp_klp__0${index}`,
          label: this.texts[text],
          tooltip: this.texts[tooltip],
        };
      }),
      ...chartPatternStates.map(({ value }, index) => {
        return { name: 'chp' as const, value, id: `chp_klp__1${index}`, label: this.texts.COMPLETED_CHART_PATTERNS };
      }),
    ];
  }

  private directionBoxes(): readonly Box[] {
    return SignalVocabulary.directions.map(({ value, text, icon, colour }, index) => {
      return { name: 'direction', value, id: `direction__1${index}`, label: this.texts[text], icon, colour };
    });
  }

  private intervalBoxes(): readonly Box[] {
    return SignalVocabulary.periodicities.map(({ value, text }, index) => {
      return { name: 'intervals', value, id: `intervals__${index}`, label: this.texts[text] };
    });
  }

  private exchangeBoxes(): readonly Box[] {
    // The query gets the code of the exchange; the display code serves as the label only.
    return this.store.applicableExchanges().map(value => {
      return {
        name: 'exchanges',
        value,
        id: `exchanges__${value}`,
        label: this.exchangeDataStore.getOrAddExchange(value).live().dispExgCode,
      };
    });
  }
}
