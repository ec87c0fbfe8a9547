/*
 * Puts together the commands that a menu offers the user and carries out the chosen one. Each
 * reading of `entries` asks FrameActions anew which commands apply now, and drops the others
 * without changing the order. An entry carries no function, only the name of a method of
 * FrameActions, which `run` looks up and calls. A menu therefore shows an entry by its icon and
 * label and hands the same entry back to `run`.
 */
import { Injectable, inject } from '@angular/core';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { UserState } from '@auth/user-state';
import { FrameActions } from './frame-actions.service';

export interface UserMenuEntry {
  /**
   * Each name must be a method of FrameActions that can be called without arguments: `run` calls
   * it by this name, and the compiler checks the whole union there.
   */
  readonly action:
    | 'openPreferences'
    | 'openAdminMessages'
    | 'openInquiry'
    | 'switchApp'
    | 'openReleaseNotePreview'
    | 'switchVersion'
    | 'openHelp'
    | 'openAboutUs'
    | 'logoutApplication';
  readonly icon: string;
  readonly label: string;
  /** The view that it opens: a menu that names the view itself leaves the entry out. */
  readonly id?: ViewId;
}

/** What belongs to the user rather than to a page, for the menus of every frame. Signing out comes last. */
@Injectable({ providedIn: 'root' })
export class UserMenu {
  private readonly actions = inject(FrameActions);
  private readonly texts = injectTexts();
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();

  get userName(): string {
    const { firstName, lastName } = this.tradeUserDataStore.userEntity;
    // A missing part leaves no stray space: without a last name the result is the first name
    // alone, and without both it is an empty string.
    return [firstName, lastName].filter(Boolean).join(' ');
  }

  get logoutLabel(): string {
    // An empty button text counts as none here, which `??` would let through as a blank label.
    return this.actions.returnToClientButtonText || this.texts.LOGOUT;
  }

  get entries(): readonly UserMenuEntry[] {
    const { actions } = this;
    const { texts } = this;
    const market = actions.marketSwitchLabel;
    // The label names the version to switch to, not the current one: with `enableFaceLift` set it
    // is the V2 text.
    const version = this.userState.enableFaceLift ? texts.V2_SWITCH_LABEL : texts.V3_SWITCH_LABEL;
    const entries: readonly (UserMenuEntry | false)[] = [
      actions.hasPreferences && {
        id: 'preferences',
        action: 'openPreferences',
        icon: 'uni-settings',
        label: texts.PREFERENCES,
      },
      actions.hasAdminMessages && {
        id: WidgetTypes.AdminMessages,
        action: 'openAdminMessages',
        icon: 'mail',
        label: texts.ADMIN_MESSAGES,
      },
      actions.canSendInquiry && {
        id: WidgetTypes.SendInquiry,
        action: 'openInquiry',
        icon: 'mail',
        label: texts.SEND_INQUIRY,
      },
      market !== null && { action: 'switchApp', icon: 'arrow-up-right', label: texts[market] },
      actions.showNewReleasedFeatures() && {
        action: 'openReleaseNotePreview',
        icon: 'sparkles',
        label: texts.NEW_IN,
      },
      actions.canSwitchVersion && { action: 'switchVersion', icon: 'history', label: version },
      actions.hasAboutUs && {
        id: WidgetTypes.AboutUs,
        action: 'openAboutUs',
        icon: 'uni-info',
        label: texts.ABOUT_US,
      },
      { id: WidgetTypes.Logout, action: 'logoutApplication', icon: 'log-out', label: this.logoutLabel },
    ];
    // Only `false` is taken out, so each condition above must yield a real boolean; the comparison
    // also narrows the type to UserMenuEntry.
    return entries.filter(entry => entry !== false);
  }

  run({ action }: UserMenuEntry): void {
    void this.actions[action]();
  }
}
