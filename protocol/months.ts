/** The same day some months later, or earlier for a number below 0. Months without that day take their last one. */
export function monthsLater(time: number, months: number): number {
  const date = new Date(time);
  const day = date.getUTCDate();
  date.setUTCMonth(date.getUTCMonth() + months);
  // The day did not exist, so that the date has run on into the month after.
  if (date.getUTCDate() !== day) date.setUTCDate(0);
  return date.getTime();
}
