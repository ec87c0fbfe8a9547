import { Injectable, signal } from '@angular/core';

/** An entry of the contact row: a telephone number, an e-mail address or a page. */
export interface LoginViewOption {
  /** Translation key; for the language switch the name of the other language. */
  readonly displayName: string;
  readonly link: string;
  readonly icon: string;
}

/** What stands at which place of the list. */
export enum LoginViewOptionIndex {
  CallCentrePhone,
  Language,
  CallCentreEmail,
  Contact,
  Help,
}

/** Contacts and links of the pages before the login. */
@Injectable({ providedIn: 'root' })
export class LoginViewOptionsService {
  private readonly options = signal<readonly LoginViewOption[]>([]);

  getloginViewOptions(): readonly LoginViewOption[] {
    return this.options();
  }

  /** Appends one option. */
  setloginViewOptions(option: LoginViewOption): void {
    this.options.update(options => [...options, option]);
  }

  resetLoginViewOptions(): void {
    this.options.set([]);
  }
}
