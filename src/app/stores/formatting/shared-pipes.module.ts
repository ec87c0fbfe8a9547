/*
 * Gathers the number and text pipes of the core and the pipes that depend on the stores into one
 * Angular module. A new pipe needs both its import and an entry in the list below to reach the
 * templates of modules that import this one. Templates use the name in each pipe's decorator,
 * which can differ from the class name: SubmarketsDisplayCodePipe is written as
 * submarkesDisplayCode.
 */
import { NgModule } from '@angular/core';
import {
  ConditionalClassesPipe,
  FormatNumberFilterPipe,
  FormatNumberInMillionsPipe,
  AutoFormatToLongScaleNumberPipe,
  TrimNumberDecimalsPipe,
  GetRelativePercentagePipe,
} from '@app/core/formatting/number-pipes';
import {
  WildCardSearchPipe,
  HighlightedTextPipe,
  LocalizationKeySuffixPipe,
  GetTypeBasedOnTclLevelPipe,
  GetLabelForIntegrationPipe,
  DaysDiffPipe,
  YearMonthDiffPipe,
  RemoveSpecialCharsPipe,
  ReplaceDisplayStringPipe,
  ValidateEmptyPipe,
  ObjNgForPipe,
} from '@app/core/formatting/text-pipes';
import { CategoryToolTipPipe, DisplayOrderExpireDatePipe, OrderSubmitButtonTextPipe } from './order-pipes';
import {
  ApplyFormatterPipe,
  FormatDecimalPipe,
  FormatToTicksDecimalsFromExgSymPipe,
  FormatBidOfferPipe,
  FormatDatePipe,
  FormatTimePipe,
} from './price-pipes';
import {
  GetCountryPipe,
  DisplayExchangeCodePipe,
  CountryCodePipe,
  SymbolDisplayCodePipe,
  PositionDisplayNamePipe,
  FormatClosedPositionDescriptionPipe,
  SubmarketsDisplayCodePipe,
  DisplayDescriptionPipe,
  WidgetNoDataMessagePipe,
  IsFeatureEnabledForExchangePipe,
} from './symbol-pipes';

/**
 * The entries are in alphabetical order for the reader; Angular doesn't depend on it. They are
 * standalone pipes, which a module takes through its imports, since Angular refuses them as
 * declarations. The same list is exported, because a module's imports alone are not visible to
 * those who import it.
 */
const pipes = [
  ApplyFormatterPipe,
  AutoFormatToLongScaleNumberPipe,
  CategoryToolTipPipe,
  ConditionalClassesPipe,
  CountryCodePipe,
  DaysDiffPipe,
  DisplayDescriptionPipe,
  DisplayExchangeCodePipe,
  DisplayOrderExpireDatePipe,
  FormatBidOfferPipe,
  FormatClosedPositionDescriptionPipe,
  FormatDatePipe,
  FormatDecimalPipe,
  FormatNumberFilterPipe,
  FormatNumberInMillionsPipe,
  FormatTimePipe,
  FormatToTicksDecimalsFromExgSymPipe,
  GetCountryPipe,
  GetLabelForIntegrationPipe,
  GetRelativePercentagePipe,
  GetTypeBasedOnTclLevelPipe,
  HighlightedTextPipe,
  IsFeatureEnabledForExchangePipe,
  LocalizationKeySuffixPipe,
  ObjNgForPipe,
  OrderSubmitButtonTextPipe,
  PositionDisplayNamePipe,
  RemoveSpecialCharsPipe,
  ReplaceDisplayStringPipe,
  SubmarketsDisplayCodePipe,
  SymbolDisplayCodePipe,
  TrimNumberDecimalsPipe,
  ValidateEmptyPipe,
  WidgetNoDataMessagePipe,
  WildCardSearchPipe,
  YearMonthDiffPipe,
];

/** All display pipes, for modules; a standalone component imports the ones that it uses. */
@NgModule({ imports: [pipes], exports: [pipes] })
export class SharedPipesModule {}
