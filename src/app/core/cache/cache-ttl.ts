/** How long entries stay valid, in seconds. */
export enum CacheTtl {
  upToDate = 0,
  cacheOneMin = 60,
  cache5Min = 300,
  cache15Min = 900,
  cache60Min = 3600,
  cache6Hrs = 21_600,
  cache8Hrs = 28_800,
  cacheOneDay = 86_400,
  cacheOneWeek = 604_800,
}
