/*
 * Asks for confirmation, then restores the listed preferences and brings what already runs into
 * line with them: the theme, the preferred symbol and the idle timer. The order matters, because
 * the theme is read back from the restored preferences and the timer starts after its time is
 * chosen.
 */
import { Component, inject } from '@angular/core';
import { Preferences } from '@app/core/preferences/preferences';
import { AuthService } from '@app/core/session/auth.service';
import { IdleLogout } from '@app/core/session/idle-logout.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { resetSettings } from './reset-settings';

/** Gives everything that can be set here its default again. */
@Component({
  selector: 'app-reset-profile-preference',
  imports: [PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.RESET_PROFILE">
      <p>{{ texts.RESET_PROFILE_HINT }}</p>
      <button itemAction type="button" class="btn" [disabled]="isSaving()" (click)="reset()">
        {{ texts.RESET_PROFILE }}
      </button>
    </app-preference-item>
  `,
})
export class ResetProfilePreferenceComponent extends PreferenceItemBase {
  private readonly authService = inject(AuthService);
  private readonly idleLogout = inject(IdleLogout);
  private readonly themeService = inject(ThemeService);

  protected async reset(): Promise<void> {
    const { RESET_PROFILE, RESET_PROFILE_CONFIRM, BTN_CANCEL } = this.texts;
    const buttons = { btnLabel1: RESET_PROFILE, btnLabel2: BTN_CANCEL };
    const question = { title: RESET_PROFILE, content: RESET_PROFILE_CONFIRM, ...buttons };
    // Everything below changes state, so a refusal has to end here.
    if (!(await this.dialog.ask(question))) return;
    this.preferencesService.restoreDefaults(resetSettings);
    // Read after restoreDefaults; read before it, the old theme would be applied again.
    this.themeService.replaceThemeClass(this.preferencesService.getPrefAsString(Preferences.ActiveTheme));
    // The preference is restored by its key, but userState holds a copy of its own that has to be
    // cleared as well.
    this.userState.preferredSymbol = null;
    // The idle time isn't among resetSettings. 0 is the value that the idle timeout preference
    // offers for following the brokerage.
    await this.idleLogout.choose(0);
    this.authService.startIdleTimer();
    // Comes last, when all the defaults are in place.
    await this.onClickSave();
  }
}
