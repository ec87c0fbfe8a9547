/*
 * Drives the localization service against files held in memory. create() builds a fresh injector
 * around a given configuration and path, loads the configuration and readies the service; the
 * tests then call init() for the active language and, where they need the others, await
 * setInactiveLocalizationObject(). Storage and the user state live outside the injector, so they
 * last from one create() to the next, and beforeEach prepares them anew.
 */
import 'fake-indexeddb/auto';
import { Directionality } from '@angular/cdk/bidi';
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { AppConfig } from '../configuration/app-config';
import { ConfigService } from '../configuration/config.service';
import { CONSOLE, FETCH, LOCAL_STORAGE, LOCATION, NAVIGATOR } from '../platform/browser';
import { MemoryStorage } from '../platform/memory-storage';
import { FakeFiles, fakeConsole } from '../platform/testing';
import { injectTexts } from './inject-texts';
import { LocalizationService } from './localization.service';

const file = (code: string, table: Record<string, string>) => ({ TRANSLATIONS: { [code]: table } });
const folder = 'assets/localization/';
const languages = {
  EN: { LANG_DIR: 'ltr', LANG_DES: 'English' },
  AR: { LANG_DIR: 'rtl', LANG_DES: 'العربية' },
} as const;
const customisationConfigs = { titles: { EN: '', AR: 'فيلتا' } };

describe('LocalizationService', () => {
  const storage = new MemoryStorage();
  let service: LocalizationService;
  let files: FakeFiles;

  async function create(config: AppConfig = { languages, customisationConfigs }, pathname = '/'): Promise<void> {
    files = new FakeFiles({
      'app-config.json': config,
      [`${folder}en.json`]: file('EN', { VIEW: 'base', YES: 'base', NO: 'base' }),
      [`${folder}en_gen.json`]: file('EN', { VIEW: 'flavour', YES: 'flavour' }),
      [`${folder}en_gen_qvd.json`]: file('EN', { VIEW: 'institution' }),
      [`${folder}ar.json`]: file('AR', { VIEW: 'عرض' }),
    });
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: FETCH, useValue: files.fetch },
        { provide: LOCAL_STORAGE, useValue: storage },
        { provide: LOCATION, useValue: { pathname } },
        { provide: NAVIGATOR, useValue: { languages: ['fr-FR', 'en-GB'] } },
      ],
    });
    // Awaited here because a test may ask for the languages without init(), as the one with three
    // languages does.
    await TestBed.inject(ConfigService).loadConfig();
    service = TestBed.inject(LocalizationService);
  }

  beforeEach(() => {
    storage.clear();
    // The third part of the customisation names the institution: GEN with CVP.DEMO.QVD leads to
    // the overrides en_gen.json and en_gen_qvd.json, written in that order.
    Object.assign(UserState.getInstance(), { buildFlavour: 'GEN', customisation: 'CVP.DEMO.QVD' });
  });

  it('writes the texts of flavour and institution over the base, also in a table that is held already', async () => {
    await create();
    expect(await service.init()).toBe(true);
    const held = service.language;
    expect(held.VIEW).toBe('institution'); // from the first screen on
    const shown = computed(() => service.language.VIEW);
    shown();
    await service.setInactiveLocalizationObject();
    // The table taken before is still the one in use, as overrides are assigned into it. VIEW is
    // in all three files, so the last one wins; NO is only in the base.
    expect(held).toMatchObject({ VIEW: 'institution', YES: 'flavour', NO: 'base' });
    expect(shown()).toBe('institution');
  });

  it('asks for no file of an institution that the customisation does not name', async () => {
    UserState.getInstance().customisation = 'CVP.EGY';
    await create();
    await service.init();
    await service.setInactiveLocalizationObject();
    // ar_gen.json does not exist, yet it is asked for: a missing override shows only on trying and
    // is passed over. A set, because the number and order of requests don't matter here.
    expect(new Set(files.requested)).toEqual(
      new Set(['app-config.json', ...['en', 'en_gen', 'ar', 'ar_gen'].map(name => `${folder}${name}.json`)]),
    );
  });

  it('turns the page and remembers the choice for the next start', async () => {
    await create();
    await service.init();
    // init() does not wait for the other languages. Without this the Arabic table could still be
    // missing at the switch, and the English texts would stay.
    await service.setInactiveLocalizationObject();
    const texts = TestBed.runInInjectionContext(injectTexts);
    const label = computed(() => texts.VIEW);
    expect(label()).toBe('institution');
    service.changeLangFromPref('ar');
    service.changeLangFromPref('fr'); // not on offer
    expect(service.language.VIEW).toBe('عرض');
    expect(label()).toBe('عرض');
    expect(service.isRTLMode).toBe(true);
    expect([document.documentElement.dir, document.documentElement.lang, document.title]).toEqual([
      'rtl',
      'ar',
      'فيلتا',
    ]);
    expect(TestBed.inject(Directionality).value).toBe('rtl');

    // A second create() stands for a restart: the path names no language, so the remembered AR
    // goes before the browser's en-GB.
    await create();
    await service.init();
    expect(service.activeLanguageCode).toBe('AR');
  });

  it('starts with the language of the address', async () => {
    await create(undefined, '/ar/login');
    await service.init();
    expect(service.activeLanguageCode).toBe('AR');
  });

  it('settles when the texts can not be loaded, and tries again', async () => {
    await create();
    const texts = files.contents[`${folder}en.json`];
    // Overrides alone make no table, so the first init() gives false although en_gen.json is
    // there; it also forgets its promise, which lets the second one load again.
    delete files.contents[`${folder}en.json`];
    expect(await service.init()).toBe(false);
    files.contents[`${folder}en.json`] = texts;
    expect(await service.init()).toBe(true);
  });

  it('names the other language where there are two', async () => {
    await create();
    await service.init();
    expect(service.getOtherLanguageDesc()).toBe('العربية');
    await create({ languages: { ...languages, FR: { LANG_DIR: 'ltr', LANG_DES: 'Français' } } });
    expect(() => service.getOtherLanguageDesc()).toThrow('can only be used when there are 2 supported languages');
  });

  // One Arabic letter is enough, even among Latin ones.
  it.each([
    ['acme', 'EN'],
    ['بنك acme', 'AR'],
  ])('finds the language of the typed text "%s"', async (text, code) => {
    await create();
    expect(service.getLanguageKeyForInputString(text)).toBe(code);
  });
});
