/*
 * Drives `LatestQuestion` with strings as questions and a sender that records each one joined to
 * its token. Tokens count up from 1 in each new instance, so "oil2" is the second question.
 * `answer` plays the back end, and `used` collects the questions whose answers got through.
 */
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { LatestQuestion } from './latest-question';
import { PriceSurroundings } from './testing';

describe('LatestQuestion', () => {
  let sent: string[];
  let used: string[];
  let searches: LatestQuestion<string>;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: new PriceSurroundings().providers });
    [sent, used] = [[], []];
    searches = TestBed.runInInjectionContext(() => new LatestQuestion((words, token) => sent.push(words + token)));
  });

  const answer = (token: string, status = 200) => {
    searches.take(token, status, words => used.push(words));
  };

  it('uses only the answer to the latest question, in whatever order they come', () => {
    searches.ask('gold');
    searches.ask('oil');
    answer('2');
    answer('1');
    expect([sent, used, searches.state()]).toEqual([['gold1', 'oil2'], ['oil'], 'there']);
    searches.ask('gas');
    expect(searches.state()).toBe('awaited');
  });

  it('tells nothing found from a failure, after which it asks again', () => {
    searches.ask('gold');
    // This status ends in "none" but still reaches the callback, so "gold" is in `used`; the -1
    // below is a failure and adds nothing.
    answer('1', -119);
    expect(searches.state()).toBe('none');
    searches.ask('oil');
    answer('2', -1);
    expect([searches.state(), used]).toEqual(['failed', ['gold']]);
    searches.askAgain();
    expect([searches.state(), sent.at(-1)]).toEqual(['awaited', 'oil3']);
  });

  it('asks again only for the latest when a line is back', () => {
    searches.ask('gold');
    searches.ask('oil');
    // The repeated question keeps token 2, whereas `askAgain` would send it under a new number.
    TestBed.inject(AcceptedLogins).channels.next(Channels.PriceMeta);
    expect(sent).toEqual(['gold1', 'oil2', 'oil2']);
  });
});
