import { Component, ElementRef, inject, input, output, signal } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LoginLanguage } from './login-language.service';

/** The languages to choose from, in a menu that opens above its button. */
@Component({
  selector: 'app-language-menu',
  imports: [IconComponent],
  templateUrl: './language-menu.component.html',
  styleUrl: './language-menu.component.scss',
  host: {
    '(document:pointerdown)': 'closeWhenLeft($event)',
    '(document:focusin)': 'closeWhenLeft($event)',
    '(keydown.escape)': 'isOpen.set(false)',
  },
})
export class LanguageMenuComponent {
  readonly isDisabled = input(false);
  readonly languageSelect = output<string>();

  protected readonly loginLanguage = inject(LoginLanguage);
  protected readonly isOpen = signal(false);

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly localizationService = inject(LocalizationService);
  protected readonly texts = injectTexts();

  protected get activeName(): string {
    return this.localizationService.getLongDesc(this.loginLanguage.activeLanguage);
  }

  protected choose(code: string): void {
    this.isOpen.set(false);
    this.languageSelect.emit(code);
  }

  protected closeWhenLeft({ target }: Event): void {
    if (!this.element.contains(target as Node | null)) this.isOpen.set(false);
  }
}
