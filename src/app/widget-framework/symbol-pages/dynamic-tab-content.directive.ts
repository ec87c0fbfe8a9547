import { Directive, ViewContainerRef, inject } from '@angular/core';

/** The place where a page creates the component of the chosen tab. */
@Directive({ selector: '[appDynamicTabContent]' })
export class DynamicTabContentDirective {
  readonly viewContainerRef = inject(ViewContainerRef);
}
