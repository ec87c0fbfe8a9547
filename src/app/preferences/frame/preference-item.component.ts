import { Component, computed, inject, input } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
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
  protected readonly texts = injectTexts();

  protected readonly isPopup = computed(() => !this.item().isPrefInvokeFromSettingsPage);
  /** A page of a phone has title and way back in the header of the application. */
  protected readonly hasHead = computed(
    () => !(this.deviceInformationService.isMobileDevice && this.item().hasPageTitle),
  );
  protected readonly hasWayBack = computed(() => {
    const { isPrefInvokeFromSettingsPage, disableBackButton } = this.item();
    return isPrefInvokeFromSettingsPage && !disableBackButton && !this.deviceInformationService.isMobileDevice;
  });
}
