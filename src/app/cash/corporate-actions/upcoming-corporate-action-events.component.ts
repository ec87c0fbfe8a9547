/*
 * Shows the corporate action events that a popup was opened with, one notification interval at a
 * time. The four lists of the dialog data are checked and cut down to the filled ones while the
 * component is created. What remains feeds both the choice of interval and the rows of the grid,
 * and a signal with the key of the chosen list links the two. The button notes the visit in the
 * preferences, opens the corporate actions page and closes the popup.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogTitle } from '@angular/material/dialog';
import { NotificationPeriodText } from '@protocol/codes/corporate-actions';
import { isCorporateActionRecord, recordsOf } from '@protocol/trade/record-guards';
import { WidgetTypes } from '@app/config/views/widget-types';
import { CLOCK } from '@app/core/platform/browser';
import { Preferences } from '@app/core/preferences/preferences';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { wireDay } from '@app/widget-framework/shared-controls/day-span';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { tradedRows } from '@app/widget-framework/widget/traded-rows';
import { upcomingEventColumns } from './corporate-action-columns';

/** In the order in which they are offered: what is new first, then what comes next. */
const intervals = [
  { list: 'corporateActionsAsItsReceivedRecordList', text: NotificationPeriodText.AsItsRecieved },
  { list: 'corporateActionsSameDayRecordList', text: NotificationPeriodText.SameDay },
  { list: 'corporateActionsOneDayRecordList', text: NotificationPeriodText.OneDay },
  { list: 'corporateActionsOneWeekRecordList', text: NotificationPeriodText.OneWeek },
] as const;

/**
 * Derived from the table above, so that an interval added there also becomes a required key of
 * `popupData`.
 */
type EventList = (typeof intervals)[number]['list'];

/** What companies are about to do. It comes after each login until the customer has looked at it that day. */
@Component({
  selector: 'app-upcoming-corporate-action-events',
  imports: [ChoiceFieldComponent, GridComponent, IconButtonComponent, MatButton, MatDialogTitle],
  templateUrl: './upcoming-corporate-action-events.component.html',
  styleUrl: './upcoming-corporate-action-events.component.scss',
})
export class UpcomingCorporateActionEventsComponent extends BaseWidgetComponent {
  /**
   * Narrows the type of the inherited property and, thanks to `declare`, emits no field that would
   * reset it. The values stay unknown until the guard below has looked at them.
   */
  declare readonly popupData: Readonly<Record<EventList, unknown>>;

  private readonly clock = inject(CLOCK);
  /**
   * Has to stand above the fields that start from it, since fields are initialised from top to
   * bottom. With 0, 2, 0 and 1 records in the order of the table, same day and one week remain.
   */
  private readonly lists = intervals
    .map(({ list, text }) => ({ list, text, records: recordsOf(this.popupData[list], isCorporateActionRecord) }))
    .filter(({ records }) => records.length > 0);

  readonly notificationIntervalList = computed(() =>
    this.lists.map(({ list, text }) => ({ value: list, viewValue: this.texts[text] })),
  );
  /**
   * Starts with the first filled interval. With no filled list it is undefined, nothing is found
   * for it and the grid gets an empty array.
   */
  readonly selectedNotificationIntervalType = signal(this.lists[0]?.list);
  readonly rowData = tradedRows(
    () => this.lists.find(({ list }) => list === this.selectedNotificationIntervalType())?.records ?? [],
  );

  protected readonly columns = upcomingEventColumns;

  onShowClick(): void {
    // Read at the press, so a popup left open past midnight notes the new day.
    const today = wireDay(new Date(this.clock.now()));
    this.preferencesService.setBoolPref(Preferences.CorporateActionsUpcomingEventsViewed, true);
    this.preferencesService.setStringPref(Preferences.CorporateActionsUpcomingEventsViewedDate, today);
    this.preferencesService.savePreferences(true);
    this.navigationService.openPage(WidgetTypes.CorporateActions);
    this.closeDialog();
  }
}
