/*
 * Offers a list of idle times and hands the picked one to IdleLogout. The time saved in userState
 * seeds a signal in milliseconds, the select field writes into that signal, and keep passes it on.
 * Nothing outside the component changes until keep runs. The value 0 stands for the brokerage's
 * own time.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { LocalizationService } from '@app/core/localization/localization.service';
import { AuthService } from '@app/core/session/auth.service';
import { IdleLogout } from '@app/core/session/idle-logout.service';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

const MINUTES = [5, 15, 30, 60];
/**
 * Choices are written in minutes but kept in milliseconds, so this factor is used both to divide
 * the saved time and to multiply the options.
 */
const MINUTE_MS = 60 * TimeIntervals.OneSecond;

/** How long this device waits for an idle customer before it signs him out. */
@Component({
  selector: 'app-idle-timeout-preference',
  imports: [PreferenceItemComponent, SelectFieldComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.IDLE_TIMEOUT">
      <app-select-field [aria-label]="texts.IDLE_TIMEOUT" [options]="choices()" [(value)]="chosenMs" />
    </app-preference-item>
  `,
})
export class IdleTimeoutPreferenceComponent extends PreferenceItemBase {
  private readonly authService = inject(AuthService);
  private readonly idleLogout = inject(IdleLogout);
  private readonly language = inject(LocalizationService).activeLanguageCode.toLowerCase();

  /** An earlier edition may have offered other times. */
  private readonly savedMs = this.userState.customIdleTimeout || 0;
  /**
   * Starts at the saved time, so that keeping without a change hands the same value on.
   */
  protected readonly chosenMs = signal(this.savedMs);
  /** In Arabic the word depends on the number. */
  private readonly minutesText = new Intl.NumberFormat(`${this.language}-u-nu-latn`, {
    style: 'unit',
    unit: 'minute',
    unitDisplay: 'long',
  });
  /**
   * The saved time joins the fixed ones, so that the field has an option for it. With 10 minutes
   * saved the list reads 5, 10, 15, 30, 60; with 15 the Set drops the duplicate. A saved 0 is
   * filtered out, because the brokerage's entry above already has that value.
   */
  protected readonly choices = computed(() => [
    { value: 0, viewValue: this.texts.AS_THE_BROKERAGE },
    ...[...new Set([...MINUTES, this.savedMs / MINUTE_MS])]
      .filter(minutes => minutes > 0)
      .sort((one, other) => one - other)
      .map(minutes => ({ value: minutes * MINUTE_MS, viewValue: this.minutesText.format(minutes) })),
  ]);

  /** It holds at once. */
  override keep(): void {
    // The timer starts after choose has resolved, so that it doesn't begin before the new time is
    // taken over.
    void this.idleLogout.choose(this.chosenMs()).then(() => {
      this.authService.startIdleTimer();
    });
  }
}
