/*
 * Checks which names and figures a row of the legend holds, in a high and a low chart and in both
 * directions of reading.
 */
import { LineLegend } from './legend';

const texts = (legends: LineLegend, id: string) =>
  legends
    .rowOf(id, () => [{ text: '247.1', colour: 'green' }])
    .legends.map(({ title, value }) =>
      [title, value].map(part => (typeof part === 'string' ? part : part.text)).join(''),
    );

describe('LineLegend', () => {
  const legendOf = (isLow: boolean, isRtl = false) => {
    const legend = new LineLegend(
      () => isLow,
      () => isRtl,
    );
    legend.add('one', { name: () => 'Moving average 20', colour: 'green' });
    legend.add('two', { name: () => 'ACME', colour: 'blue' });
    return legend;
  };

  it('names each line in a row with its figures, in the direction of the page', () => {
    expect(texts(legendOf(false), 'two')).toEqual(['ACME', '● 247.1']);
    // From right to left the entries are reversed and the mark moves from title to value, so '●
    // 247.1' becomes '247.1 ●' and comes first.
    expect(texts(legendOf(false, true), 'two')).toEqual(['247.1 ●', 'ACME']);
  });

  it('names all lines in one row where several would hide the candles, also when the first has gone', () => {
    const legend = legendOf(true);
    expect([texts(legend, 'one'), texts(legend, 'two')]).toEqual([['● Moving average 20', '● ACME'], []]);
    // The map keeps the order of adding, so 'two' is now its first key.
    legend.delete('one');
    expect(texts(legend, 'two')).toEqual(['● ACME']);
  });
});
