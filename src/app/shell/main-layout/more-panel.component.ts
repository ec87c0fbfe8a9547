import {
  Component,
  DOCUMENT,
  DestroyRef,
  ElementRef,
  EnvironmentInjector,
  afterNextRender,
  computed,
  inject,
} from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LookChoices } from '../frame/look-choices';
import { UserMenu, UserMenuEntry } from '../frame/user-menu.service';
import { MainMenu } from './main-menu.service';
import { ProviderLineComponent } from './provider-line.component';
import { SideNavigationComponent } from './side-navigation.component';

/** On phones everything that has no tab of its own: further views, the user's own matters, language and theme. */
@Component({
  selector: 'app-more-panel',
  imports: [IconComponent, ProviderLineComponent, SideNavigationComponent],
  templateUrl: './more-panel.component.html',
  styleUrl: './more-panel.component.scss',
  host: {
    role: 'navigation',
    tabindex: '-1',
    '[attr.aria-label]': 'texts.MENU',
  },
})
export class MorePanelComponent {
  protected readonly menu = inject(MainMenu);
  protected readonly userMenu = inject(UserMenu);
  protected readonly texts = injectTexts();

  private readonly look = new LookChoices();
  protected readonly settings = computed(() => [
    { id: 'more-language', name: this.texts.LANGUAGE, choices: this.look.languages() },
    { id: 'more-theme', name: this.texts.THEME, choices: this.look.themes() },
  ]);
  /** What the list above doesn't lead to. */
  protected readonly otherEntries = computed(() => {
    const ids = new Set(this.menu.menuItems().map(({ id }) => id));
    return this.userMenu.entries.filter(({ id }) => !id || !ids.has(id));
  });

  constructor() {
    this.holdFocus();
  }

  protected run(entry: UserMenuEntry): void {
    this.menu.isOpen.set(false);
    this.userMenu.run(entry);
  }

  /** The keyboard begins here, and goes back to where it was unless another page has it. */
  private holdFocus(): void {
    const document = inject(DOCUMENT);
    const injector = inject(EnvironmentInjector);
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const opener = document.activeElement;
    afterNextRender(() => {
      element.focus();
    });
    const goBack = () => {
      if (document.activeElement === document.body && opener instanceof HTMLElement) opener.focus();
    };
    inject(DestroyRef).onDestroy(() => afterNextRender(goBack, { injector }));
  }
}
