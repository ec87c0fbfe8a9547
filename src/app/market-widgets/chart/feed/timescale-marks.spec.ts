/*
 * Checks which corporate actions become marks and what their tooltips say, with times as small
 * numbers around a present moment of 2.
 */
import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { Translations } from '@app/core/localization/translations';
import { CorporateActionMark } from '@app/stores/market-data/corporate-actions/corporate-action-entity';
import { getTimescaleMarks } from './timescale-marks';

describe('getTimescaleMarks', () => {
  // The dates for the tooltip are empty, so each is expected as '--'.
  const action = (type: CorporateActionType, time: number): CorporateActionMark => ({
    date: '20260101',
    type,
    convertedEffectiveDate: time,
    effectiveDate: '',
    paymentDate: '',
    color: 'red',
    displayLetter: 'D',
    description: 'What happens',
    announcedDate: '',
    dividendAmount: '',
    dividendPeriod: '',
    factor: '',
    terms: '',
    displayType: '',
  });
  // Only these two texts are read, hence the cast instead of a full set of translations.
  const texts = { DATE: 'Date', PAYMENT: 'Payment' } as Translations;

  it('explains what has happened, cash dividends with their payment, and leaves out what is planned', () => {
    const { CashDividend, StockSplit } = CorporateActionType;
    // The split at 2 is due exactly now and is kept, while the one at 3 is still to come. Only the
    // dividend has a line for its payment.
    const marks = getTimescaleMarks([action(CashDividend, 1), action(StockSplit, 2), action(StockSplit, 3)], 2, texts);
    expect(marks.map(({ id, tooltip }) => [id, ...tooltip])).toEqual([
      [`20260101~${CashDividend}`, 'What happens', 'Date: --', 'Payment: --'],
      [`20260101~${StockSplit}`, 'What happens', 'Date: --'],
    ]);
  });
});
