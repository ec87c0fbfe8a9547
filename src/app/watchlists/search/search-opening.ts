import { InstrumentTypeKey } from '@app/constants/instruments';
import { SearchLimits } from '@app/widget-framework/symbol-search-field/search-scope.service';
import { FRAME_SEARCHER } from '@app/widget-framework/widget/widget-notifications';

/** What the opener of the search wants, read from the data of a dialog or from the address of a phone's page. */
export interface SearchOpening {
  readonly token: string;
  readonly limits: SearchLimits;
  readonly searcher: string;
  readonly hideAddToWLIcon: boolean;
  readonly hasNews: boolean;
  /** In the investment store customers choose among products whose names they don't know yet. */
  readonly listsAll: boolean;
  /** Of the investment store, sent with every search. */
  readonly filters: { readonly sharia?: string; readonly risk?: string; readonly currency?: string };
}

const types: readonly string[] = Object.values(InstrumentTypeKey);

export function readOpening(parameters: Readonly<Record<string, unknown>>): SearchOpening {
  const { token, searcher, hideAddToWLIcon, isNewsSearchEnable, selectedAstClass, sharia, risk, currency } = parameters;
  const isType = (key: string): key is InstrumentTypeKey => types.includes(key);
  return {
    token: text(token) ?? 'app-search',
    limits: {
      exchangeList: texts(parameters['customExchangeList']),
      types: texts(parameters['selectedTCL'])?.filter(isType),
      assetClass: Number(selectedAstClass) || null,
    },
    searcher: text(searcher) ?? FRAME_SEARCHER,
    hideAddToWLIcon: String(hideAddToWLIcon) === 'true',
    hasNews: String(isNewsSearchEnable) === 'true',
    listsAll: String(parameters['invokeFromStore']) === 'true',
    filters: { sharia: text(sharia), risk: text(risk), currency: text(currency) },
  };
}

function text(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}

/** A list, or its JSON text in an address. */
function texts(value: unknown): readonly string[] | undefined {
  const list = typeof value === 'string' ? parse(value) : value;
  return Array.isArray(list) ? list.filter(entry => typeof entry === 'string') : undefined;
}

function parse(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return undefined; // anybody can write an address
  }
}
