import { Injectable, inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router, UrlTree } from '@angular/router';
import { LocalizationService } from '@app/core/localization/localization.service';

const FALLBACK = 'en';

/** Takes the language out of an address like "/ar" and goes on to the login page. */
@Injectable({ providedIn: 'root' })
export class LanguageGuard {
  private readonly localizationService = inject(LocalizationService);
  private readonly router = inject(Router);

  /** Never the address that is guarded, or a language without texts would lead here for ever. */
  async canActivate({ params, queryParams }: ActivatedRouteSnapshot): Promise<true | UrlTree> {
    const asked = params['lan'] as string | undefined;
    if (asked === undefined) return true;
    const language = asked.toUpperCase();
    const isAvailable = this.localizationService.availableLanguages.includes(language);
    if (isAvailable) this.localizationService.activeLanguageCode = language;
    if (isAvailable || asked.toLowerCase() === FALLBACK) return this.router.createUrlTree(['login'], { queryParams });
    const hasTexts = await this.localizationService.init();
    const path = hasTexts ? this.localizationService.activeLanguageCode.toLowerCase() : FALLBACK;
    return this.router.createUrlTree([path], { queryParams });
  }
}
