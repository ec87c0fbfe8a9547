/*
 * Checks the detail view of a news item by its rendered page: a test plays the back end through
 * `stage.price.receive`, presses buttons by name and reads text or attributes back. The view
 * starts with the first of two items open and its text not yet there, so a test that needs the
 * text has to deliver it. Both helpers wait until the fixture is stable, as the page isn't up to
 * date before.
 */
import { TestBed } from '@angular/core/testing';
import { PageActions } from '@app/core/platform/page-actions.service';
import { WidgetStage } from '../../../testing/widget-stage';
import { LiveContentDetails } from './live-content-details.component';

const one = { id: 'n1', type: 'NEWS', language: 'EN', heading: 'One' } as const;
/**
 * Differs from the first in type and language, so one step covers an announcement as well as text
 * from right to left.
 */
const two = { id: 'a2', type: 'ANNS', language: 'AR', heading: 'Two' } as const;

describe('LiveContentDetails', () => {
  let stage: WidgetStage<LiveContentDetails>;
  let page: HTMLElement;

  beforeEach(async () => {
    stage = new WidgetStage(LiveContentDetails);
    await stage.show(['GLF', '1010'], { content: one, contentList: [one, two] });
    page = stage.fixture.nativeElement as HTMLElement;
  });

  async function press(name: string): Promise<void> {
    // A button is found by its `ariaLabel` or by its text. A name that no button has presses
    // nothing and raises no error, so a test notices it only by what it expects afterwards.
    const button = [...page.querySelectorAll('button')].find(
      ({ ariaLabel, textContent }) => ariaLabel === name || textContent.trim() === name,
    );
    button?.click();
    await stage.fixture.whenStable();
  }
  async function receive(id: string, text: string, url = ''): Promise<void> {
    const detail = { id, body: text, url, containsUrl: !!url };
    stage.price.receive({ MT: 99, TYP: 17, TKN: id, STC: 200, NEWS_DETAILS: [detail] });
    await stage.fixture.whenStable();
  }

  it('waits for the text of its own item, and shows it without what could run', async () => {
    // A text for an id that isn't open must leave the placeholder where it is.
    await receive('n9', 'Another one');
    expect([stage.text, page.querySelector('.ghosts') !== null]).toEqual(['1 OF 2One', true]);
    await receive('n1', '<b onclick="alert(1)">Text</b><script>alert(1)</script><img src="x">');
    expect(page.querySelector('.body')?.innerHTML).toBe('<b>Text</b>');
  });

  it('steps through the list, each text in the direction of its language', async () => {
    await press('NEXT');
    // Announcements come in a message of another shape than the one `receive` builds: the items
    // stand under `ANNS`, not under `NEWS_DETAILS`.
    stage.price.receive({ MT: 44, TKN: 'a2', ANNS: [{ id: 'a2', body: 'نص' }] });
    await stage.fixture.whenStable();
    expect(page.querySelector('article')).toMatchObject({ dir: 'rtl', lang: 'ar' });
    expect(stage.text).toBe('2 OF 2Twoنص');
    // The second item is the last, so this step has to leave it there; one step back is then
    // enough to reach the first.
    await press('NEXT');
    await press('PREVIOUS');
    expect(stage.text).toBe('1 OF 2One');
  });

  it.each([
    { url: 'https://news.example/r', opened: ['https://news.example/r'] },
    { url: 'javascript:alert(1)', opened: [] },
  ])('opens the article at $url: $opened', async ({ url, opened }) => {
    const openInNewTab = vi.spyOn(TestBed.inject(PageActions), 'openInNewTab').mockReturnValue();
    await receive('n1', 'Text', url);
    await press('CONTINUE_READING');
    expect(openInNewTab.mock.calls.flat()).toEqual(opened);
  });

  it('enlarges the text up to 25 pixels', async () => {
    const article = page.querySelector<HTMLElement>('article');
    article?.style.setProperty('font-size', '24px');
    await press('LARGER_TEXT');
    // From 24 the first press reaches 25 and this one is held there. That the step down gives 24
    // shows that nothing beyond 25 was counted.
    await press('LARGER_TEXT');
    expect(article?.style.fontSize).toBe('25px');
    await press('SMALLER_TEXT');
    expect(article?.style.fontSize).toBe('24px');
  });
});
