import { Injectable, inject } from '@angular/core';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { DataStoreUtilService } from '@app/stores/market-data/data-store-util.service';

/** The languages before the login. What is chosen here wins over the language that the server knows of the user. */
@Injectable({ providedIn: 'root' })
export class LoginLanguage {
  private readonly cacheService = inject(CacheService);
  private readonly dataStoreUtilService = inject(DataStoreUtilService);
  private readonly localizationService = inject(LocalizationService);

  get activeLanguage(): string {
    return this.localizationService.activeLanguageCode;
  }

  get languagesList(): readonly { readonly LANG_CODE: string; readonly LANG_DES: string }[] {
    const { availableLanguages } = this.localizationService;
    return availableLanguages.map(code => ({ LANG_CODE: code, LANG_DES: this.localizationService.getLongDesc(code) }));
  }

  /** Undefined unless there are exactly two languages to switch between. */
  get otherLanguage(): { readonly LANG_CODE: string; readonly LANG_DES: string } | undefined {
    const { languagesList } = this;
    return languagesList.length === 2
      ? languagesList.find(({ LANG_CODE }) => LANG_CODE !== this.activeLanguage)
      : undefined;
  }

  select(code: string): void {
    if (code !== this.activeLanguage) {
      this.localizationService.changeLangFromPref(code);
      this.dataStoreUtilService.clearOnLanguageChange();
      for (const token of [CacheKeys.priceMetaVer, CacheKeys.priceSysVer]) {
        void this.cacheService.put({ token, category: CacheCategory.Extended, data: null });
      }
    }
    this.localizationService.overrideServerLanguage = true;
  }

  toggle(): void {
    const { otherLanguage } = this;
    if (otherLanguage) this.select(otherLanguage.LANG_CODE);
  }
}
