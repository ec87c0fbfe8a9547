import { Component, computed, input } from '@angular/core';
import { PasswordPolicyRecord } from '@protocol/trade/user-record';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PasswordKind } from '@app/stores/trading/passwords/password-checks';
import { passwordCriteria } from '@app/stores/trading/passwords/password-criteria';
import { IconComponent } from '../icon/icon.component';

/** What a new password must be like, each rule with a mark that follows the typing. Its id describes the field. */
@Component({
  selector: 'app-password-criteria',
  imports: [IconComponent],
  template: `
    @for (criterion of criteria(); track criterion.displayText) {
      <li>
        <app-icon
          [name]="criterion.isCriteriaMet ? 'uni-check green-text' : 'uni-close red-text index-arrow'"
          [label]="criterion.isCriteriaMet ? texts.RULE_MET : texts.RULE_MISSING"
        />
        {{ criterion.displayText }}
      </li>
    }
  `,
  styleUrl: './password-criteria.component.scss',
  host: { role: 'list' },
})
export class PasswordCriteriaComponent {
  readonly policy = input.required<PasswordPolicyRecord | undefined>();
  readonly password = input.required<string>();
  readonly kind = input(PasswordKind.Login);

  protected readonly texts = injectTexts();

  protected readonly criteria = computed(() =>
    passwordCriteria(this.policy(), this.password(), this.kind(), this.texts),
  );
}
