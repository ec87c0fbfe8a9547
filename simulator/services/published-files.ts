/*
 * Offers the system segments of the reference data as one JSON file for each of two languages. The
 * body is put together anew at each request.
 */
import type { ReferenceData } from '../reference-data/reference-data';
import { systemSegments } from '../reference-data/segments';
import type { Language } from '../reference-data/text';
import type { HttpRoute } from '../server/routes';

/** Files beside the application that repeat the tables of the reference data; first starts read them. */
export function publishedFiles(reference: ReferenceData): HttpRoute[] {
  return (['EN', 'AR'] as const).map(language => ({
    method: 'GET',
    path: `/shared-remote-resources/master-data-sys-${language.toLowerCase()}.json`,
    answer: () => ({ body: masterData(reference, language) }),
  }));
}

function masterData(reference: ReferenceData, language: Language): Readonly<Record<string, unknown>> {
  // A segment without records in this language is missing from both the list and the body, so the
  // two agree.
  const segments = Object.keys(systemSegments).flatMap(code => {
    const records = reference.segment(code, language);
    return records ? [[code, records] as const] : [];
  });
  // Segments A and B give TKN ['SYS', 'A,B'], followed by the keys A and B.
  return { TKN: ['SYS', segments.map(([code]) => code).join(',')], ...Object.fromEntries(segments) };
}
