import { Component, computed, inject, input } from '@angular/core';
import { ViewId } from '@app/config/views/view-list';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';

/** Leads to a section of the investment store, where the customer has that section. */
@Component({
  selector: 'app-section-link',
  template: `
    @if (isOffered()) {
      <button type="button" class="btn btn--quiet btn--small" (click)="open()">{{ text() || texts.FULL_LIST }}</button>
    }
  `,
  styles: ':host { flex: none; }',
})
export class SectionLinkComponent {
  readonly section = input.required<ViewId>();
  /** "Full list" unless it says otherwise. */
  readonly text = input<string>();

  private readonly navigationService = inject(NavigationService);
  private readonly storeMenu = inject(StoreMenu);
  private readonly viewAccess = inject(ViewAccess);
  protected readonly texts = injectTexts();
  protected readonly isOffered = computed(
    () => this.storeMenu.isOffered(this.section()) && this.viewAccess.canOpen(this.section()),
  );

  protected open(): void {
    this.navigationService.openPage(this.section());
  }
}
