import { Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { IconButtonComponent } from '../shared-controls/icon-button.component';

/** A page with a way back above it. */
@Component({
  selector: 'app-back-navigation',
  imports: [IconButtonComponent, RouterOutlet],
  template: `
    <button
      appIconButton="uni-arrow-left"
      class="back-button"
      [aria-label]="texts.BACK"
      (click)="BackToParent()"
    ></button>
    <router-outlet />
  `,
  styles: ':host { display: block; height: 100%; overflow-y: auto; }',
})
export class BackNavigationComponent {
  private readonly navigationService = inject(NavigationService);
  protected readonly texts = injectTexts();

  constructor() {
    const { navigationService } = this;
    const route = inject(ActivatedRoute);
    navigationService.backNavigationComponentRoute = route;
    inject(DestroyRef).onDestroy(() => {
      if (navigationService.backNavigationComponentRoute === route)
        navigationService.backNavigationComponentRoute = null;
    });
  }

  BackToParent(): void {
    void this.navigationService.backToParent();
  }
}
