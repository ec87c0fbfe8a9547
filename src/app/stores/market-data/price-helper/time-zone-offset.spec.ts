import { timeZoneOffset } from './time-zone-offset';

describe('timeZoneOffset', () => {
  const exchange = { timeZoneId: 'Z', timeZoneOffset: 45 };
  const always = { timeZoneId: 'Z', timeZoneCode: '', offsetMin: 180 };
  const zone = (startDate: string, endDate: string) => ({
    timeZoneId: 'Z',
    timeZoneCode: '',
    offsetMin: -300,
    adjustOffsetMin: 60,
    startDate,
    endDate,
  });
  const northern = zone('20250315', '20251102');
  const southern = zone('20251005', '20260405');

  it.each([
    { name: 'the last day of summer', date: '20251102', zone: northern, offset: -240 },
    { name: 'the day after', date: '20251103', zone: northern, offset: -300 },
    { name: 'a time alone, in the summer of today', date: '093000', zone: northern, offset: -240 },
    { name: 'January in the south', date: '20260110', zone: southern, offset: -240 },
    { name: 'July in the south', date: '20250710', zone: southern, offset: -300 },
    { name: 'a zone without summer time', date: '20250710', zone: zone('', ''), offset: -300 },
    { name: 'a zone that says nothing of summer', date: '20250710', zone: always, offset: 180 },
    { name: 'a zone that nobody knows', date: '20250710', zone: undefined, offset: 45 },
  ])('is right on $name', ({ date, zone: zoneOfCase, offset }) => {
    expect(timeZoneOffset(date, '20250604', exchange, zoneOfCase)).toBe(offset);
  });
});
