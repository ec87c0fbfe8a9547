import { Calendar, SessionState } from '../market/exchange';
import { MarketStatus } from '@protocol/codes/market-data';

const sundayToThursday = [0, 1, 2, 3, 4];
const mondayToFriday = [1, 2, 3, 4, 5];
const everyDay = [0, 1, 2, 3, 4, 5, 6];
const usHolidays = ['0101', '0704', '1225'];

function at(time: `${number}:${number}`, status: MarketStatus): SessionState {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return { status, startMin: hours * 60 + minutes };
}

/** Gulf Exchange: morning session with an opening and a closing auction. */
export const gulfCalendar: Calendar = {
  weekdays: sundayToThursday,
  holidays: ['0101', '0225', '0226'],
  states: [
    at('08:30', MarketStatus.PreOpen),
    at('09:00', MarketStatus.Open),
    at('12:30', MarketStatus.PreClose),
    at('12:40', MarketStatus.Close),
  ],
  tradingStates: [MarketStatus.Open],
};

export const sandsCalendar: Calendar = {
  weekdays: sundayToThursday,
  holidays: ['0222', '0923'],
  states: [
    at('09:30', MarketStatus.PreOpen),
    at('10:00', MarketStatus.Open),
    at('15:00', MarketStatus.PreClose),
    at('15:20', MarketStatus.Close),
  ],
  tradingStates: [MarketStatus.Open],
};

/** US shares also trade before and after the regular session. */
export const usCalendar: Calendar = {
  weekdays: mondayToFriday,
  holidays: usHolidays,
  states: [
    at('04:00', MarketStatus.PreOpen),
    at('09:30', MarketStatus.Open),
    at('16:00', MarketStatus.PreClose),
    at('20:00', MarketStatus.Close),
  ],
  tradingStates: [MarketStatus.PreOpen, MarketStatus.Open, MarketStatus.PreClose],
};

/** The night belongs to the day on which it begins. */
export const usOvernightCalendar: Calendar = {
  weekdays: sundayToThursday,
  holidays: usHolidays,
  states: [at('20:00', MarketStatus.OverNight), at('28:00', MarketStatus.Close)],
  tradingStates: [MarketStatus.OverNight],
};

export const usOptionsCalendar: Calendar = {
  weekdays: mondayToFriday,
  holidays: usHolidays,
  states: [at('09:30', MarketStatus.Open), at('16:00', MarketStatus.Close)],
  tradingStates: [MarketStatus.Open],
};

export const bondCalendar: Calendar = {
  weekdays: mondayToFriday,
  holidays: ['0101', '1225'],
  states: [at('08:00', MarketStatus.Open), at('17:00', MarketStatus.Close)],
  tradingStates: [MarketStatus.Open],
};

/** Open round the clock from Monday to Friday. */
export const weekCalendar: Calendar = {
  weekdays: mondayToFriday,
  holidays: ['0101', '1225'],
  states: [at('00:00', MarketStatus.Open), at('24:00', MarketStatus.Close)],
  tradingStates: [MarketStatus.Open],
};

export const alwaysCalendar: Calendar = {
  weekdays: everyDay,
  holidays: [],
  states: [at('00:00', MarketStatus.Open)],
  tradingStates: [MarketStatus.Open],
};
