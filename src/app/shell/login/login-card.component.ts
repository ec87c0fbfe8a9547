import { Component, input } from '@angular/core';

/** The card in which every page before the login stands: the logo, and below it what the page has to say. */
@Component({
  selector: 'app-login-card',
  templateUrl: './login-card.component.html',
  host: { class: 'login__card' },
})
export class LoginCardComponent {
  /** Name of the customer's logo in the folder of pictures; without it the product's own is drawn. */
  readonly logoUrl = input('');
}
