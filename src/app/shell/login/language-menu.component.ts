import { Component, ElementRef, Injector, afterNextRender, inject, input, output, signal } from '@angular/core';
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
    '(keydown.escape)': 'close()',
  },
})
export class LanguageMenuComponent {
  readonly isDisabled = input(false);
  readonly languageSelect = output<string>();

  protected readonly loginLanguage = inject(LoginLanguage);
  protected readonly isOpen = signal(false);

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly localizationService = inject(LocalizationService);
  protected readonly texts = injectTexts();

  protected get activeName(): string {
    return this.localizationService.getLongDesc(this.loginLanguage.activeLanguage);
  }

  protected open(): void {
    this.isOpen.set(true);
    this.focus('[aria-checked=true]');
  }

  protected close(): void {
    this.isOpen.set(false);
    this.focus('[aria-haspopup]');
  }

  protected choose(code: string): void {
    this.languageSelect.emit(code);
    this.close();
  }

  protected walk(event: Event, step: 1 | -1): void {
    event.preventDefault();
    const items = [...this.element.querySelectorAll<HTMLElement>('[role=menuitemradio]')];
    items.at((items.indexOf(event.currentTarget as HTMLElement) + step) % items.length)?.focus();
  }

  protected closeWhenLeft({ target }: Event): void {
    if (!this.element.contains(target as Node | null)) this.isOpen.set(false);
  }

  private focus(control: string): void {
    afterNextRender(() => this.element.querySelector<HTMLElement>(control)?.focus(), { injector: this.injector });
  }
}
