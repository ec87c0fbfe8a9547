import { DOCUMENT, Injectable, inject } from '@angular/core';
import { configuredScriptOrigins } from '@app/core/platform/script-origins';

/** Loads the scripts of outside services that the institution uses. Its security policy has to name their origins. */
@Injectable({ providedIn: 'root' })
export class ProviderScripts {
  private readonly document = inject(DOCUMENT);

  /** Resolves when the script has run; false when it could not be loaded, for instance because it was blocked. */
  load(address: string, check: Partial<Pick<HTMLScriptElement, 'integrity' | 'crossOrigin'>> = {}): Promise<boolean> {
    configuredScriptOrigins.add(new URL(address).origin);
    const script = Object.assign(this.document.createElement('script'), check);
    script.async = true;
    script.src = address;
    return new Promise(resolve => {
      script.onload = () => {
        resolve(true);
      };
      script.onerror = () => {
        resolve(false);
      };
      this.document.head.prepend(script);
    });
  }
}
