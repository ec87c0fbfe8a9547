import { Injectable } from '@angular/core';
import { SearchServicesHeader, searchServicesHeader } from '@protocol/services/search-services';
import { UserState } from '@auth/user-state';

/** Writes what the search services expect around a request. */
@Injectable({ providedIn: 'root' })
export class SearchApiRestRequestHandler {
  private readonly userState = UserState.getInstance();

  generateRequest(language: string): { readonly LANGUAGE_ID: string } {
    return this.generateRequestBody(language);
  }

  generateRequestBody(language: string): { readonly LANGUAGE_ID: string } {
    return { LANGUAGE_ID: language };
  }

  genearteRequestHeader(language: string): SearchServicesHeader {
    const { institutionId, institutionCode } = this.userState;
    return searchServicesHeader(language, institutionId, institutionCode);
  }

  generateApiQueryHeaders(): Readonly<Record<string, string>> {
    return { 'Content-Type': 'application/json' };
  }
}
