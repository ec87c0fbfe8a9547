import { Page } from 'playwright-core';

/**
 * The figures and buttons on a page that are seen in part only, cut by what they stand in or by the edge of the screen. What
 * can be slid into view may be out of it, but not half of it: a number without its first digit is another number.
 */
export function findCutFigures(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const figure = /^[\s\d.,:%()+\-−]*\d[\s\d.,:%()+\-−]*(?: ?[A-Z]{3})?$/;

    const isCut = (element: Element, box: DOMRect): boolean => {
      for (let place: Element | null = element; place && place !== document.body; place = place.parentElement) {
        const style = getComputedStyle(place);
        const { overflowX, visibility, position, textOverflow, whiteSpace } = style;
        if (visibility === 'hidden') return false;
        const { left, right, width } = place.getBoundingClientRect();
        if (position === 'absolute' && width < 2) return false; // for screen readers alone
        if (overflowX === 'visible') continue;
        if (box.right <= left + 1 || box.left >= right - 1) return false;
        if (box.left < left - 1.5 || box.right > right + 1.5) return true;
        if (textOverflow !== 'ellipsis' || whiteSpace !== 'nowrap') continue;
        // Dots take the place of whole digits as soon as the padding is touched.
        const room = [
          left + parseFloat(style.borderLeftWidth) + parseFloat(style.paddingLeft),
          right - parseFloat(style.borderRightWidth) - parseFloat(style.paddingRight),
        ] as const;
        if (box.left < room[0] - 0.1 || box.right > room[1] + 0.1) return true;
      }
      return box.left < -1.5 || box.right > innerWidth + 1.5;
    };

    const range = document.createRange();
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const found: string[] = [];
    while (walker.nextNode()) {
      const { currentNode: text } = walker;
      const element = text.parentElement;
      if (!element || !figure.test(text.textContent ?? '')) continue;
      range.selectNodeContents(text);
      const box = range.getBoundingClientRect();
      if (box.width && isCut(element, box)) found.push(text.textContent?.trim() ?? '');
    }
    const names = [...document.querySelectorAll('.ag-cell.has-two-lines:not(.num)')]; // of options, with their strike
    const cutNames = names.filter(name => name.scrollHeight > name.clientHeight + 2);
    const buttons = [...document.querySelectorAll('.ag-cell button')];
    const cutButtons = buttons.filter(button => isCut(button, button.getBoundingClientRect()));
    return [...found, ...[...cutNames, ...cutButtons].map(element => element.textContent?.trim() ?? '')];
  });
}
