import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Theme } from '@app/constants/screens';
import { ConfigService } from '../configuration/config.service';
import { LocalizationService } from '../localization/localization.service';
import { PreferenceService } from '../preferences/preference.service';
import { ThemeService } from './theme.service';

describe('ThemeService', () => {
  const page = document.documentElement;
  const saved: string[] = [];
  let service: ThemeService;

  beforeEach(() => {
    page.className = 'rtl theme-dark';
    saved.length = 0;
    const preferences = {
      getPrefAsString: () => saved.at(-1) ?? '',
      setStringPref: (_key: string, theme: string) => saved.push(theme),
      savePreferences: () => undefined,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: LocalizationService, useValue: { language: { THEME_LADY: 'Mulberry' } } },
        { provide: PreferenceService, useValue: preferences },
      ],
    });
    service = TestBed.inject(ThemeService);
  });

  it('starts with the theme of the page, and changes its class without saving', () => {
    const isDark = computed(() => service.isDarkTheme());
    expect(isDark()).toBe(true);
    service.replaceThemeClass(Theme.LIGHT, Theme.DARK, true);
    expect([isDark(), page.className, saved]).toEqual([false, 'rtl theme-light', []]);
  });

  it('saves a choice once, and only a theme that there is', () => {
    for (const theme of [Theme.LADY, Theme.LADY, '', 'toString']) service.changeThemeAndUpdatePref(theme);
    expect([service.getBaseTheme(), page.className, saved]).toEqual([Theme.LIGHT, 'rtl theme-lady', [Theme.LADY]]);
    expect(service.supportedThemes.LADY?.displayName).toBe('Mulberry');
  });

  it('offers what the institution names, and nothing beside a look of its own', () => {
    const offered = () => Object.keys(service.supportedThemes);
    expect(offered()).toHaveLength(3);
    TestBed.inject(ConfigService).configObj = { customisationConfigs: { supportedThemes: ['LADY', 'LIGHT'] } };
    expect(offered()).toEqual([Theme.LIGHT, Theme.LADY]);
    service.replaceThemeClass(Theme.DARK);
    service.replaceThemeClass(Theme.LIGHT);
    expect(page.className).toBe('rtl theme-light');
    page.classList.add('custom-theme');
    expect(offered()).toEqual([]);
  });
});
