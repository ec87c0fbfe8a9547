import { Page } from 'playwright-core';

/** The dates, signs and amounts within longer texts that an Arabic line writes back to front: "2026-12-25" for "25-12-2026". */
export function findTurnedFigures(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const figure = /\d{2}-\d{2}-\d{4}|(?<![\d:,.])\d[\d,.]* [A-Z]{3}\b|[+−]\d[\d,.]*/g;
    const range = document.createRange();
    const place = (text: Node, index: number): DOMRect => {
      range.setStart(text, index);
      range.setEnd(text, index + 1);
      return range.getBoundingClientRect();
    };
    const isTurned = (text: Node, { 0: found, index }: RegExpMatchArray): boolean => {
      const [first, last] = [place(text, index ?? 0), place(text, (index ?? 0) + found.length - 1)];
      return last.width > 0 && first.top === last.top && first.left > last.left;
    };
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const turned: string[] = [];
    while (walker.nextNode()) {
      const { currentNode: text } = walker;
      const figures = [...(text.textContent ?? '').matchAll(figure)];
      turned.push(...figures.filter(match => isTurned(text, match)).map(([found]) => found));
    }
    return turned;
  });
}
