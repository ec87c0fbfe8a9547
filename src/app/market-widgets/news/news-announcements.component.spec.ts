/*
 * Checks the list of headlines against a played back end: a test shows a symbol, waits until the
 * request for it is out, answers it and reads the page. The wait is needed because the widget
 * holds its question back for a moment after a change of symbol. The last tests call the widget's
 * methods instead and look at what ends up in the preferences.
 */
import { TestBed } from '@angular/core/testing';
import { SymbolPair } from '@protocol/price/symbol-key';
import { NewsType } from '@app/constants/news';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { WidgetStage } from '../../../testing/widget-stage';
import { NewsAnnouncementsComponent } from './news-announcements.component';

const BANK: SymbolPair = ['GLF', '1010'];
const WALL: SymbolPair = ['GLF', '1011'];

describe('NewsAnnouncementsComponent', () => {
  let stage: WidgetStage<NewsAnnouncementsComponent>;

  beforeEach(() => {
    stage = new WidgetStage(NewsAnnouncementsComponent);
  });

  // The tokens of the requests that carry `apm`, in the order they were sent; other requests are
  // passed over.
  const asked = () => stage.price.requests.flatMap(({ parameters: { apm, token } }) => (apm ? [token] : []));
  const isAsked = (...tokens: string[]) =>
    vi.waitFor(() => {
      // Compares the whole row of requests, so one too many fails just like one that is missing.
      expect(asked()).toEqual(tokens);
    });
  async function answer(TKN: string, titles: readonly string[], more: object = {}): Promise<void> {
    // The title serves as the id too, so the titles within one answer should differ.
    const items = titles.map(title => ({ id: title, title, dateTime: '20250604111500' }));
    stage.price.receive({ MT: 55, TKN, NOR: items.length, STC: 200, NEWS_SEARCH: items, ...more });
    await stage.fixture.whenStable();
  }

  it('shows the news of the symbol in view, whichever answer comes first', async () => {
    await stage.show(BANK);
    await isAsked('GLF~1010');
    await stage.choose(WALL);
    await isAsked('GLF~1010', 'GLF~1011');
    // The late answer for the symbol just left: it must not show up under the one in view.
    await answer('GLF~1010', ['Bank reports profit']);
    expect(stage.text).not.toContain('Bank');
    await answer('GLF~1011', ['Wall opens a plant']);
    expect(stage.text).toContain('Wall opens a plant3 hours ago | -');
    // Back at the first symbol, the news of the other must be gone at once. Those of the bank come
    // from the answer kept earlier, as the count of two requests confirms.
    await stage.choose(BANK);
    expect(stage.text).not.toContain('Wall');
    await vi.waitFor(() => {
      expect(stage.text).toContain('Bank reports profit');
    });
    expect(asked()).toHaveLength(2);
  });

  it('says that there is nothing only when the back end has said so', async () => {
    await stage.show(BANK);
    await isAsked('GLF~1010');
    expect(stage.text).not.toContain('NO_NEWS_SINCE');
    // A failure is not an empty list: the page offers another try, which asks with the same token
    // again. Only the answer with `NOR` 0 further down brings the text that there is no news.
    stage.price.receive({ MT: 99, TYP: 15, TKN: 'GLF~1010', STC: -1 });
    await stage.fixture.whenStable();
    expect(stage.text).toContain('DATA_NOT_LOADED');
    const buttons = (stage.fixture.nativeElement as HTMLElement).querySelectorAll('button');
    [...buttons].find(({ textContent }) => textContent.includes('TRY_AGAIN'))?.click();
    await isAsked('GLF~1010', 'GLF~1010');
    stage.price.receive({ MT: 55, TKN: 'GLF~1010', STC: -119, NOR: 0 });
    await stage.fixture.whenStable();
    expect(stage.text).toContain('NO_NEWS_SINCE');
  });

  it.each([
    [NewsType.MarketNews, ['KW'], ['1']],
    [NewsType.CompanyNews, ['SA'], ['9']],
  ] as const)(
    'keeps what is searched in all news, and empties nothing that is kept: %s',
    async (type, countries, categories) => {
      const preferences = TestBed.inject(PreferenceService);
      // Read from the preferences and not from the widget, so that it shows what would outlast it.
      const kept = () =>
        [Preferences.NewsFilterCountry, Preferences.NewsFilterCategory].map(name =>
          preferences.getPrefAsStringArray(name),
        );
      preferences.setStringPrefArray(Preferences.NewsFilterCountry, ['SA']);
      preferences.setStringPrefArray(Preferences.NewsFilterCategory, ['9']);
      await stage.show(BANK);
      const { componentInstance: widget, componentRef } = stage.fixture;
      componentRef.setInput('type', type);
      widget.choices.choose({ categories: ['1'], source: 'WIRE' });
      // For market news this replaces the stored SA by KW, as `choose` did with category 9 and 1.
      // For the news of a company both stored values have to stay.
      widget.onClickSearch({ countries: ['KW'] });
      expect(kept()).toEqual([countries, categories]);
      // Goes back to the kept categories, not to none: 1 for market news, 9 for a company. Even so
      // the list must not count as filtered afterwards.
      widget.resetFilteredData();
      expect(kept()).toEqual([countries, categories]);
      expect(widget.choices.current()).toMatchObject({ categories });
      expect(widget.choices.isFiltered()).toBe(false);
    },
  );
});
