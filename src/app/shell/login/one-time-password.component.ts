import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { LocalizationService } from '@app/core/localization/localization.service';
import { AuthService } from '@app/core/session/auth.service';
import { LoginRequests } from '@app/stores/trading/login/login-requests.service';
import { LoginFrameComponent } from './login-frame.component';
import { loginMessage } from './login-message';

/** Takes the code that ends a login. */
@Component({
  selector: 'app-one-time-password',
  imports: [FormsModule, LoginFrameComponent, RouterLink],
  templateUrl: './one-time-password.component.html',
})
export class OneTimePasswordComponent {
  private readonly authService = inject(AuthService);
  private readonly localizationService = inject(LocalizationService);
  private readonly loginRequests = inject(LoginRequests);

  /** The answer that asked for the code; later ones say how the code was taken. */
  private readonly request = this.authService.authenticationStatus.value;
  private readonly latest = toSignal(this.authService.authenticationStatus, { requireSync: true });

  protected readonly code = signal('');
  protected readonly message = computed(() => loginMessage(this.latest(), this.texts)?.text);

  protected get texts() {
    return this.localizationService.language;
  }

  protected confirm(): void {
    if (this.code()) this.loginRequests.confirm(this.request, this.code());
  }
}
