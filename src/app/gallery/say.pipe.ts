import { Directionality } from '@angular/cdk/bidi';
import { Pipe, PipeTransform, inject } from '@angular/core';

/** A sample text in the language of the page's direction: `{{ 'Save' | say: 'حفظ' }}`. */
@Pipe({ name: 'say', pure: false })
export class SayPipe implements PipeTransform {
  private readonly directionality = inject(Directionality);

  transform(english: string, arabic: string): string {
    return this.directionality.valueSignal() === 'rtl' ? arabic : english;
  }
}
