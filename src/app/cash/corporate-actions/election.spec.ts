/*
 * Checks the rules of an election without any component: how a choice is worded, which option
 * comes first and with what amount, and which amounts are refused. The options are built from the
 * three records below, as the ticket's data would be.
 */
import { ElectionStatus } from '@protocol/codes/corporate-actions';
import { CorporateActionRecord, ElectionOptionRecord } from '@protocol/trade/records';
import { Translations } from '@app/core/localization/translations';
import { choiceText, electionOptions, findFault, firstOption } from './election';

/**
 * With 1000 shares held, the rates below give entitlements of 1000, 500 and 290.
 */
const event: CorporateActionRecord = { corporateActionEventReference: 'E1', eligibleHoldings: 1000 };
const records: readonly ElectionOptionRecord[] = [
  { corporateActionOptionEventID: '1', isDefault: 1, optionRate: 1 },
  { corporateActionOptionEventID: '2', isDefault: 0, optionRate: 0.5 },
  { corporateActionOptionEventID: '3', isDefault: 0, optionRate: 0.29 },
];
/**
 * Written with zeros in front, yet it must match option '2', as ids are compared as numbers.
 */
const elected = { electedAmount: 50, corporateActionOptionEventID: '002' };

describe('What a holder can choose', () => {
  it.each([
    ['New shares', 30, '30 new shares'],
    ['3.400 KWD', 0, '3.400 KWD'],
    [undefined, 30, '30'],
  ])('is told with its amount: %s', (name, amount, text) => {
    expect(choiceText({ CHOICE_AMOUNT: '|AMOUNT| |OPTION|' } as Translations, name, amount)).toBe(text);
  });

  // The amounts stand in the order of the records. Only a pending choice brings its 50 back; a
  // rejected one starts at 0 on the usual option.
  it.each([
    ['begins with what comes by itself', { status: ElectionStatus.NOT_ELECTED }, '1', [0, 0, 0]],
    ['begins with his former choice', { status: ElectionStatus.PENDING, ...elected }, '2', [0, 50, 0]],
    ['takes up no choice that was rejected', { status: ElectionStatus.REJECTED, ...elected }, '1', [0, 0, 0]],
  ])('%s', (_case, state, id, amounts) => {
    const options = electionOptions(records, { ...event, ...state });
    expect(firstOption(options, { ...event, ...state })?.corporateActionOptionEventID).toBe(id);
    expect(options.map(({ amount }) => amount)).toEqual(amounts);
  });

  // Option 1 is usual and needs no amount. For option 2 an empty field counts as 0, while NaN is
  // neither above nor within the limit and gets a text of its own.
  it.each([
    ['1', 0, undefined],
    ['2', 500, undefined],
    ['2', 501, 'ELC_QTY_LESS_THAN_MAX_ENT'],
    ['2', 0, 'ELC_QTY_GREATER_THAN_ZERO'],
    ['2', undefined, 'ELC_QTY_GREATER_THAN_ZERO'],
    ['2', NaN, 'NUMBER_UNREADABLE'],
    ['3', 290, undefined], // 0.29 * 1000 is a little less
  ])('takes option %s with the amount %s: %s', (id, amount, fault) => {
    // `electionOptions` starts each amount at 0 here, so the tested one is put in afterwards.
    const option = electionOptions(records, event).find(each => each.corporateActionOptionEventID === id);
    expect(option && findFault({ ...option, amount })).toBe(fault);
  });
});
