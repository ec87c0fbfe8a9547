/*
 * Opens the popup with two empty and two filled lists and follows it from the offered intervals to
 * the press of its button. Preferences and navigation are replaced by mocks, so the effects of the
 * press can be read from their calls.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { wireDay } from '@app/widget-framework/shared-controls/day-span';
import { UpcomingCorporateActionEventsComponent } from './upcoming-corporate-action-events.component';

/**
 * A reference alone is enough for a record to get through the guard of the component.
 */
const events = (...names: string[]) => names.map(name => ({ corporateActionEventReference: name }));

describe('UpcomingCorporateActionEventsComponent', () => {
  it('begins with what comes first, and leads to the list', async () => {
    const close = vi.fn();
    // One week stands before same day here, so the order expected below can't come from the data;
    // it has to come from the component's own table.
    const data = {
      corporateActionsAsItsReceivedRecordList: [],
      corporateActionsOneDayRecordList: [],
      corporateActionsOneWeekRecordList: events('week'),
      corporateActionsSameDayRecordList: events('today', 'also today'),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close } },
        { provide: MAT_DIALOG_DATA, useValue: data },
      ],
    });
    const desk = new TradingDesk();
    const [setBoolPref, setStringPref, savePreferences] = [vi.fn(), vi.fn(), vi.fn()];
    // Changes the shared instance itself, so the popup that is opened next meets the mocks.
    Object.assign(TestBed.inject(PreferenceService), { setBoolPref, setStringPref, savePreferences });
    const popup = (await desk.open(UpcomingCorporateActionEventsComponent)).componentInstance;
    expect(popup.notificationIntervalList().map(({ viewValue }) => viewValue)).toEqual([
      'PERIOD_SAME_DAY',
      'PERIOD_ONE_WEEK',
    ]);
    expect(popup.rowData().map(row => row.corporateActionEventReference)).toEqual(['today', 'also today']);

    const navigate = vi.spyOn(TestBed.inject(NavigationService), 'openPage').mockReturnValue();
    popup.onShowClick();
    expect(setStringPref).toHaveBeenCalledWith(expect.any(String), wireDay(new Date()));
    // Comparing the whole lists of calls also proves the count: `[[true]]` is one call with the
    // argument true.
    expect([savePreferences.mock.calls, navigate.mock.calls]).toEqual([[[true]], [['corporateActions']]]);
    expect(close).toHaveBeenCalledOnce();
  });
});
