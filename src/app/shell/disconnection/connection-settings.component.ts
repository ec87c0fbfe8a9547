import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ConfigService } from '@app/core/configuration/config.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoginCardComponent } from '../login/login-card.component';

/** For support: the back ends that this build speaks to. */
@Component({
  selector: 'app-connection-settings',
  imports: [LoginCardComponent, RouterLink],
  template: `
    <app-login-card>
      <dl class="login__text">
        @for (connection of connections(); track connection.name) {
          <dt class="label">{{ connection.name }}</dt>
          <dd class="num">{{ connection.addresses }}</dd>
        }
      </dl>
      <footer class="login__foot">
        <a class="command" routerLink="/login">{{ texts.BTN_GO_BACK }}</a>
      </footer>
    </app-login-card>
  `,
  host: { class: 'widget' },
})
export class ConnectionSettingsComponent {
  private readonly configService = inject(ConfigService);
  protected readonly texts = injectTexts();

  protected readonly connections = computed(() =>
    Object.entries(this.configService.configObj.connectionConfig ?? {})
      .map(([name, hosts]) => ({ name, addresses: [hosts].flat().join(', ') }))
      .filter(({ addresses }) => addresses),
  );
}
