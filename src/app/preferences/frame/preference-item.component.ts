import { Component, computed, inject, input } from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { returnFocus } from '@app/widget-framework/shared-controls/first-wrong-field';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PreferenceItemBase } from './preference-item-base';

/**
 * The frame of an item: its title with the ways out, its body, and the button to save. What is marked `itemTool` stands
 * beside the title, what is marked `itemAction` before the button.
 */
@Component({
  selector: 'app-preference-item',
  imports: [IconButtonComponent, MatDialogTitle],
  templateUrl: './preference-item.component.html',
  styleUrl: './preference-item.component.scss',
  host: { class: 'widget-frame', '[class.widget-frame--card]': '!isPopup()' },
})
export class PreferenceItemComponent {
  readonly item = input.required<PreferenceItemBase>();
  readonly title = input.required<string>();

  /** The header of the application, which the workstation doesn't have. */
  private readonly shownPage = inject(ShownPage, { optional: true });
  protected readonly texts = injectTexts();

  protected readonly isPopup = computed(() => !this.item().isPrefInvokeFromSettingsPage);
  /** The header of the application has mostly said it already. */
  protected readonly hasTitle = computed(() => this.isPopup() || this.title() !== this.shownPage?.title());
  protected readonly hasWayBack = computed(() => {
    const { isPrefInvokeFromSettingsPage, disableBackButton } = this.item();
    return isPrefInvokeFromSettingsPage && !disableBackButton && !this.shownPage?.isBackButtonVisible();
  });

  constructor() {
    returnFocus(() => this.item().isSaving());
  }
}
