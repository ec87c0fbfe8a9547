import { Directive, ElementRef, Injector, afterNextRender, inject } from '@angular/core';

/** Buttons above a field that say how it is filled in: whoever has pressed one types there next. */
@Directive({ selector: '[appFieldModes]', host: { class: 'ticket__modes', role: 'group', '(click)': 'leadToField()' } })
export class FieldModesDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected leadToField(): void {
    afterNextRender(() => this.element.closest('app-field')?.querySelector('input')?.focus(), {
      injector: this.injector,
    });
  }
}
