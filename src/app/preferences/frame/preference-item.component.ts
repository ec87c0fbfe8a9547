import { Component, computed, inject, input } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PreferenceItemBase } from './preference-item-base';

/**
 * The frame of an item: its title with the ways out, its body, and the button to save. What is marked `itemTool` stands
 * beside the title, what is marked `itemAction` before the button.
 */
@Component({
  selector: 'app-preference-item',
  imports: [IconButtonComponent],
  templateUrl: './preference-item.component.html',
  styleUrl: './preference-item.component.scss',
  host: { class: 'widget-frame', '[class.widget-frame--card]': '!isPopup()' },
})
export class PreferenceItemComponent {
  readonly item = input.required<PreferenceItemBase>();
  readonly title = input.required<string>();

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly navigationService = inject(NavigationService);
  protected readonly texts = injectTexts();

  protected readonly isPopup = computed(() => !this.item().isPrefInvokeFromSettingsPage);
  /** On phones the header of the application has the way back, and mostly the title too. */
  protected readonly hasHead = computed(() => {
    const isPhonePage = this.deviceInformationService.isMobileDevice && !this.isPopup();
    const shown = this.navigationService.title();
    return !isPhonePage || this.title() !== (this.texts[shown] ?? shown);
  });
  protected readonly hasWayBack = computed(() => {
    const { isPrefInvokeFromSettingsPage, disableBackButton } = this.item();
    return isPrefInvokeFromSettingsPage && !disableBackButton && !this.deviceInformationService.isMobileDevice;
  });
}
