import { inject } from '@angular/core';
import { SessionEndService } from '@app/core/events/session-end.service';
import { DataStoreUtilService } from './data-store-util.service';

/** For stores whose texts are in the user's language: the next user, or the next language, finds them empty. */
export function resetWithUserOrLanguage(reset: () => void): void {
  inject(SessionEndService).onEnd(reset);
  inject(DataStoreUtilService).onLanguageChange(reset);
}
