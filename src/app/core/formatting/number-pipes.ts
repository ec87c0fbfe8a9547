import { Pipe, PipeTransform } from '@angular/core';
import { autoFormatToLongScaleNumber } from './long-scale';
import {
  conditionalClasses,
  formatNumberFilter,
  formatNumberInMillions,
  isZero,
  relativePercentage,
} from './number-display';
import { NO_NUMBER, NumberInput, formatNumberTrimDecimals, percentText } from './number-text';

@Pipe({ name: 'conditionalClasses' })
export class ConditionalClassesPipe implements PipeTransform {
  transform(value: NumberInput, positive: string, negative: string, zero?: string, decimals?: number): string {
    return conditionalClasses(value, positive, negative, zero, decimals);
  }
}

@Pipe({ name: 'formatNumberFilter' })
export class FormatNumberFilterPipe implements PipeTransform {
  transform(value: NumberInput, decimals: number | undefined, zeroText?: string, signed?: boolean): string {
    return formatNumberFilter(value, decimals, zeroText, signed);
  }
}

@Pipe({ name: 'percentText' })
export class PercentTextPipe implements PipeTransform {
  transform(value: NumberInput): string {
    return percentText(value);
  }
}

@Pipe({ name: 'formatNumberInMillions' })
export class FormatNumberInMillionsPipe implements PipeTransform {
  transform(value: NumberInput, decimals?: number, zeroText?: string): string {
    return formatNumberInMillions(value, decimals, zeroText);
  }
}

@Pipe({ name: 'autoFormatToLongScaleNumber' })
export class AutoFormatToLongScaleNumberPipe implements PipeTransform {
  transform(value: number, productKind?: number): string {
    return isZero(value) ? NO_NUMBER : autoFormatToLongScaleNumber(value, productKind);
  }
}

@Pipe({ name: 'trimNumberDecimals' })
export class TrimNumberDecimalsPipe implements PipeTransform {
  transform(value: NumberInput, decimals: number): string {
    return formatNumberTrimDecimals(value, decimals);
  }
}

/** Width of a bar in percent. */
@Pipe({ name: 'getRelativePercentage' })
export class GetRelativePercentagePipe implements PipeTransform {
  transform(value: number, maximum: number): number {
    return relativePercentage(value, maximum);
  }
}
