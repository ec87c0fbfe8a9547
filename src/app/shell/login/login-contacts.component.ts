import { Component, computed, inject, input, output } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LoginViewOptionIndex as Index, LoginViewOptionsService } from './login-view-options.service';

const SCHEMES: Readonly<Partial<Record<Index, string>>> = {
  [Index.CallCentrePhone]: 'tel:',
  [Index.CallCentreEmail]: 'mailto:',
};
const PHONE_PLACES: readonly Index[] = [Index.CallCentrePhone, Index.CallCentreEmail, Index.Help];

/** The contact row of the classic look: what is not configured is left out. */
@Component({
  selector: 'app-login-contacts',
  imports: [IconComponent],
  templateUrl: './login-contacts.component.html',
  styles: ':host { display: flex; flex-wrap: wrap; flex: 1; gap: var(--sp-1); }',
})
export class LoginContactsComponent {
  readonly isDisabled = input(false);
  readonly languageChange = output();

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly loginViewOptionsService = inject(LoginViewOptionsService);
  protected readonly texts = injectTexts();

  private readonly options = this.loginViewOptionsService;
  protected readonly language = computed(() => this.options.getloginViewOptions()[Index.Language]?.displayName);
  protected readonly links = computed(() =>
    this.options
      .getloginViewOptions()
      .map((option, place) => ({ ...option, place, address: `${SCHEMES[place as Index] ?? ''}${option.link}` }))
      .filter(({ link, place }) => link && (!this.isPhone || PHONE_PLACES.includes(place))),
  );

  protected get isPhone(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }
}
