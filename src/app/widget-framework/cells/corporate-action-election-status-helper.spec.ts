/*
 * Checks that one status yields a matching text and pair of colours, for states with a look of
 * their own and for those that fall back to the common one.
 */
import { ElectionStatus } from '@protocol/codes/corporate-actions';
import { Translations } from '@app/core/localization/translations';
import { CorporateActionElectionStatusHelper } from './corporate-action-election-status-helper';

/**
 * Answers any key with its own name, so the expectations compare keys and need no language.
 */
const texts = new Proxy({}, { get: (_, key) => String(key) }) as Translations;

describe('CorporateActionElectionStatusHelper', () => {
  it.each([
    [ElectionStatus.NOT_ELECTED, 'NOT_ELECTED', 'not-elected'],
    [ElectionStatus.EXECUTED, 'EXECUTED', 'executed'],
    [ElectionStatus.NO_ELECTION, 'NO_ELECTION', 'other'],
    [4, 'NO_ELECTION', 'other'],
    ['1' as unknown as ElectionStatus, 'PENDING', 'pending'],
  ])('reads the state %s as %s', (status, text, colours) => {
    // Taken off the object on purpose: columns pass the style function on by itself, so neither
    // may rely on `this`.
    const { electionStatuStyle, getCAElectionStatus } = CorporateActionElectionStatusHelper;
    expect(getCAElectionStatus(Number(status), texts)).toBe(text);
    expect(electionStatuStyle({ data: { status } })).toEqual({
      color: `var(--ca-${colours}-fg)`,
      background: `var(--ca-${colours}-bg)`,
    });
    expect(electionStatuStyle({ data: undefined })).toBeUndefined();
  });
});
