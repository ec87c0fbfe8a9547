/** Header of requests that carry a body to the search services. */
export interface SearchServicesHeader {
  readonly VER: 'CORVANE_JSON_1.0';
  readonly CHANNEL: number;
  readonly LNG: string;
  readonly RES_STS: number;
  readonly STS: number;
  readonly INST_ID: string;
  readonly INST_CODE: string;
}

export function searchServicesHeader(
  language: string,
  institutionId: string,
  institutionCode: string,
): SearchServicesHeader {
  return {
    VER: 'CORVANE_JSON_1.0',
    CHANNEL: -1,
    LNG: language,
    RES_STS: 0,
    STS: -1,
    INST_ID: institutionId,
    INST_CODE: institutionCode,
  };
}

/** The parts of the user's preferences, each with a version of its own. */
export const preferenceNodes = ['watchList', 'sharedPreferences', 'WEB', 'MOB'] as const;
export type PreferenceNode = (typeof preferenceNodes)[number];

/** Paths below the address of the search services. */
export const searchServicesPaths = {
  symbols: 'symbols',
  chartHistory: 'chart/history',
  chartIntraday: 'chart/intraday',
  corporateActions: 'corporate-actions',
  preferences: 'preferences',
} as const;
