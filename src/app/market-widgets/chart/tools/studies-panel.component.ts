/*
 * Lists the studies of the chart with their periods, and offers those that can be added. The list
 * belongs to the shared ChartArrangement, and each action replaces it with a changed copy, from
 * which the rows and the offer are derived anew. Rows are addressed by place and not by id, since
 * one kind may occur several times with different periods.
 */
import { Component, computed, inject } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { readTypedNumber } from '@app/stores/trading/tickets/typed-number';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { ChartArrangement } from '../frame/chart-arrangement';
import { Study, StudyId, kindOf, studyKinds } from '../frame/studies';

/**
 * Larger numbers are cut to this.
 */
const LONGEST_PERIOD = 500;
/** Of these one is enough; averages and others may stand there with several periods. */
const isSingle = (id: StudyId): boolean => kindOf({ id }).period === undefined;

/** The studies of the chart: takes some away, adds others, and says over how many candles they count. */
@Component({
  selector: 'app-studies-panel',
  imports: [IconButtonComponent, IconComponent],
  template: `
    @for (study of arrangement.studies(); track $index) {
      @let kind = kindOf(study);
      <div class="row">
        <span class="grow cut">{{ texts[kind.text] }}</span>
        @if (kind.period) {
          <input
            #period
            class="input input--small num period"
            autocomplete="off"
            inputmode="numeric"
            [attr.aria-label]="texts.PERIOD + ': ' + texts[kind.text]"
            [value]="study.period ?? kind.period"
            (change)="setPeriod($index, period, study.period ?? kind.period)"
          />
        }
        <button
          appIconButton="uni-close icon--small"
          [aria-label]="texts.REMOVE + ': ' + texts[kind.text]"
          (click)="remove($index)"
        ></button>
      </div>
    }
    <p class="title">{{ texts.ADD_INDICATOR }}</p>
    @for (id of others(); track id) {
      <button type="button" class="menu__item" (click)="add(id)">
        <app-icon name="plus icon--small" /><span>{{ texts[studyKinds[id].text] }}</span>
      </button>
    }
  `,
  styleUrl: './panel.scss',
})
export class StudiesPanelComponent {
  protected readonly arrangement = inject(ChartArrangement);
  protected readonly texts = injectTexts();
  protected readonly kindOf = kindOf;
  protected readonly studyKinds = studyKinds;
  /**
   * A kind without a period disappears from the offer once it is present; a kind with one, such as
   * 'sma', stays.
   */
  protected readonly others = computed(() => {
    const present = new Set(this.arrangement.studies().map(({ id }) => id));
    return (Object.keys(studyKinds) as StudyId[]).filter(id => !isSingle(id) || !present.has(id));
  });

  /**
   * Stores no period: the row shows that of the kind until another is typed.
   */
  protected add(id: StudyId): void {
    this.arrangement.studies.update(studies => [...studies, { id }]);
  }

  /**
   * Takes out one place only, so a second average of the same kind stays. An update needs a new
   * array, which toSpliced gives.
   */
  protected remove(index: number): void {
    this.arrangement.studies.update(studies => studies.toSpliced(index, 1));
  }

  /** What is no number leaves the former one. */
  protected setPeriod(index: number, field: HTMLInputElement, former: number): void {
    // A number read as 900 becomes 500, and 12.6 becomes 13. Empty text, or anything that rounds
    // to 0, is falsy and gives way to the former period.
    const period = Math.min(LONGEST_PERIOD, Math.round(readTypedNumber(field.value) ?? 0)) || former;
    // Written by hand, because the binding doesn't touch the field when the period is unchanged:
    // an emptied field would stay empty.
    field.value = String(period);
    // Only the study at this place is copied; the others remain the same objects.
    const change = (study: Study, place: number) => (place === index ? { ...study, period } : study);
    this.arrangement.studies.update(studies => studies.map(change));
  }
}
