/** What a page shows of the analysts' consensus. */
export enum UsProfileElementKind {
  rating = 'RATING',
  /** The rating with the points that it gives to the score of the company. */
  score = 'SCORE',
  statement = 'STATEMENT',
  summary = 'SUMMARY',
  navButton = 'NAV_BUTTON',
}
