import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { UserState } from '@auth/user-state';

/** Says that nothing here is real, while the user is in the demo environment: in frames and on buttons that send orders. */
@Component({
  selector: 'app-demo-mark',
  template: `
    @if (userState.isDemoMode) {
      <span class="chip chip--demo">{{ texts.DEMO }}</span>
    }
  `,
  styles: ':host { display: contents; }',
})
export class DemoMarkComponent {
  protected readonly userState = UserState.getInstance();
  protected readonly texts = injectTexts();
}
