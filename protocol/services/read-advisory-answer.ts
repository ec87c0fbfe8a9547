import { isRecord } from '../json';
import { ResponseStatus } from '../codes/connections';
import { NivraFieldType } from './advisory';
import { AdvisoryAnswer } from './advisory-answers';

type Fields = Readonly<Record<string, unknown>>;

/** Fields that callers rely on, by what they are; any other field comes through as it is. */
const fieldsByType: readonly (readonly [NivraFieldType, readonly string[]])[] = [
  [NivraFieldType.number, ['actionStatus', 'riskScore', 'riskClassId', 'draftPortfolioId', 'minPortfolioSize']],
  [NivraFieldType.string, ['narration', 'customerNumber', 'customerPaperId', 'currency', 'portfolioId']],
  [NivraFieldType.array, ['riskStructure', 'questionPaper', 'shariaSymbolList', 'summary', 'dataList']],
  [NivraFieldType.array, ['portfolioList', 'orderList', 'tickerBreakdowns', 'decisionData', 'holdingData']],
  [NivraFieldType.array, ['sectorData', 'countryData']],
  [NivraFieldType.map, ['portfolioChartData', 'samplePortfolioChartData', 'performanceData', 'pnlData', 'backTest']],
  [NivraFieldType.map, ['benchmarkChartData', 'sampleBenchmarkChartData', 'industryBreakdown', 'assetClassBreakdown']],
];

const fieldTypes = new Map(fieldsByType.flatMap(([type, names]) => names.map(name => [name, type] as const)));

const readers: Readonly<Record<NivraFieldType, (value: unknown) => unknown>> = {
  [NivraFieldType.string]: readText,
  [NivraFieldType.number]: readNumber,
  [NivraFieldType.boolean]: value => ['true', '1'].includes(String(value).toLowerCase()),
  [NivraFieldType.map]: readMap,
  [NivraFieldType.array]: readList,
  [NivraFieldType.json]: readJson,
  [NivraFieldType.verThreeHeaderArray]: readList,
  [NivraFieldType.verThreeDataArray]: readList,
  [NivraFieldType.verThreeDataString]: readText,
  [NivraFieldType.rovoDataArray]: readList,
  [NivraFieldType.stringDataArray]: value => readList(value)?.map(String),
  [NivraFieldType.rovoUnprocessedDataArray]: readList,
};

/** Reads an answer of the advisory back end, which comes as an object or as its text. Throws when it is none. */
export function readAdvisoryAnswer(response: unknown): AdvisoryAnswer {
  const answer = readMap(readJson(response));
  const header = readMap(answer?.['HED']);
  if (!header) throw new Error('The answer has no header');
  const fields = Object.entries(readMap(answer?.['DAT']) ?? {});
  return {
    header: {
      responseStatus: readNumber(header['RES_STS']) ?? ResponseStatus.Fail,
      institutionID: readText(header['INST_ID']),
      institutionCode: readText(header['INST_CODE']),
    },
    data: Object.fromEntries(fields.map(([name, value]) => [name, readField(name, value)])),
  };
}

/** A value of another kind than its readers rely on counts as missing. */
function readField(name: string, value: unknown): unknown {
  const type = fieldTypes.get(name);
  return type === undefined ? value : readers[type](value);
}

function readText(value: unknown): string | undefined {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
}

function readNumber(value: unknown): number | undefined {
  const text = readText(value)?.trim();
  return text && Number.isFinite(Number(text)) ? Number(text) : undefined;
}

function readList(value: unknown): readonly unknown[] | undefined {
  return Array.isArray(value) ? value : undefined;
}

function readMap(value: unknown): Fields | undefined {
  return isRecord(value) ? value : undefined;
}

function readJson(value: unknown): unknown {
  return typeof value === 'string' ? JSON.parse(value) : value;
}
