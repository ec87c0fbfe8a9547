/*
 * Edits the language, the theme and the informative icons in one item. Each field works on a local
 * signal that starts from the value in force, so a choice changes nothing until it is saved.
 * `keep` passes on icons and theme, and the base class then has the preferences saved. The
 * language goes its own way, through `LanguageChange`, after that save has finished.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Preferences } from '@app/core/preferences/preferences';
import { ThemeService } from '@app/core/theme/theme.service';
import { LanguageChange } from '@app/stores/trading/login/language-change.service';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** The language, the look, and the signs beside symbols. */
@Component({
  selector: 'app-general-preference',
  imports: [ChoiceFieldComponent, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="title()">
      @if (!userState.isSSORedirector && languages().length > 1) {
        <app-choice-field [label]="texts.PREFERRED_LANGUAGE" [options]="languages()" [(value)]="selectedLanguage" />
      }
      @if (supportedThemeArray().length > 1) {
        <app-choice-field [label]="texts.PREFERRED_THEME" [options]="supportedThemeArray()" [(value)]="selectedTheme" />
      }
      <app-choice-field [label]="texts.SHOW_INFORMATIVE_ICONS" [options]="yesOrNo()" [(value)]="showInformativeIcons" />
    </app-preference-item>
  `,
})
export class GeneralPreferenceComponent extends PreferenceItemBase {
  private readonly languageChange = inject(LanguageChange);
  private readonly themeService = inject(ThemeService);

  protected readonly selectedLanguage = signal(this.localizationService.activeLanguageCode);
  protected readonly selectedTheme = linkedSignal<string>(() => this.themeService.activeTheme);
  private readonly savedIcons = computed(() => {
    // Read only for the dependency: a new revision makes this computation run again and fetch the
    // preference anew.
    this.preferencesService.revision();
    return this.preferencesService.getPrefAsBool(Preferences.EnableInformativeIcons);
  });
  /**
   * The customer can change it locally; it goes back to the saved value only when that value
   * itself changes. A revision that leaves the preference the same doesn't undo an unsaved choice.
   */
  protected readonly showInformativeIcons = linkedSignal(() => this.savedIcons());

  protected readonly languages = computed(() =>
    this.localizationService.availableLanguages.map(code => ({
      value: code,
      viewValue: this.localizationService.getLongDesc(code),
    })),
  );
  /**
   * The key of each theme is the value that `keep` hands to the theme service; the display name is
   * only shown.
   */
  protected readonly supportedThemeArray = computed(() =>
    Object.entries(this.themeService.supportedThemes).map(([value, { displayName }]) => ({
      value,
      viewValue: displayName,
    })),
  );
  protected readonly yesOrNo = computed(() => [
    { value: true, viewValue: this.texts.YES },
    { value: false, viewValue: this.texts.NO },
  ]);
  /**
   * The first case that fits wins. On a mobile device with one theme and no `isSSORedirector`, the
   * title is that of the language alone; with two themes it names both.
   */
  protected readonly title = computed(() => {
    if (this.enableFaceLift && !this.isMobileDevice) return this.texts.GENERAL;
    if (this.userState.isSSORedirector) return this.texts.PREFERRED_THEME;
    return this.supportedThemeArray().length > 1
      ? this.texts.PREFERRED_LANGUAGE_AND_THEME
      : this.texts.PREFERRED_LANGUAGE;
  });

  override keep(): void {
    const isShown = this.showInformativeIcons();
    // Written only when it differs from what was read. Someone who leaves the field alone doesn't
    // turn an unset preference into a set one.
    if (isShown !== this.savedIcons()) this.preferencesService.setBoolPref(Preferences.EnableInformativeIcons, isShown);
    this.themeService.changeThemeAndUpdatePref(this.selectedTheme());
  }

  /** Another language ends the session, so it comes last; who doesn't want that keeps the one he has. */
  override async onClickSave(): Promise<void> {
    await super.onClickSave();
    await this.languageChange.changeLanguage(this.selectedLanguage());
    // If the change didn't happen, the field returns to the active language: with `en` active and
    // `fr` chosen, it shows `en` again.
    this.selectedLanguage.set(this.localizationService.activeLanguageCode);
  }
}
