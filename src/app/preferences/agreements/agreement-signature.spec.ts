/*
 * Runs AgreementSignature against a brokerage made of a single ask function, which logs each
 * request and answers from a table that a test fills beforehand. What counts is the order of
 * requests, which exchanges end up as signed, and whether a failure is reported. No real request
 * leaves, and time plays no part except for one answer that the test holds back itself.
 */
import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { LocalizationService } from '@app/core/localization/localization.service';
import { RequestRecord } from '@app/core/trade/request-values';
import {
  InquiryAnswer,
  InquiryOutcome,
  TradeInquiries,
} from '@app/stores/trading/response-handler/trade-inquiries.service';
import { AgreementSignature } from './agreement-signature';

const taken: InquiryAnswer = { kind: 'answered', data: {} };
const refused: InquiryAnswer = { kind: 'refused', reason: 'No', errorCode: undefined, data: {} };

describe('AgreementSignature', () => {
  let outcomes: Record<string, InquiryOutcome>;
  let sent: string[];
  let signature: AgreementSignature;

  beforeEach(() => {
    [outcomes, sent] = [{}, []];
    // Reads outcomes and sent at the time of each call, so a test may replace both between two
    // rounds of signing. Keys look like 'form NYSE' or 'signature NYSE'; what has no entry is
    // taken.
    const ask = (request: TradeRequests, { exchange }: RequestRecord) => {
      const name = `${request === TradeRequests.ExchangeAgreement ? 'signature' : 'form'} ${String(exchange)}`;
      sent.push(name);
      return Promise.resolve(outcomes[name] ?? taken);
    };
    const language = { AGREEMENT_TAKEN: 'Signed', AGREEMENT_NOT_TAKEN: 'Not signed', REQUEST_NOT_ANSWERED: 'Unknown' };
    TestBed.configureTestingModule({
      providers: [
        { provide: TradeInquiries, useValue: { ask } },
        { provide: LocalizationService, useValue: { language } },
      ],
    });
    // The fields of the class call inject, which works only in such a context.
    signature = TestBed.runInInjectionContext(() => new AgreementSignature());
  });

  const sign = () => signature.sign(['NSDQ', 'NYSE', 'AMEX'], exchange => ({ exchange }));

  it('counts what was taken, and sends only that again', async () => {
    // NYSE fails at its signature, AMEX already at its form, so no 'signature AMEX' is sent. A
    // refusal doesn't end the round: AMEX has its turn after NYSE.
    outcomes = { 'signature NYSE': refused, 'form AMEX': refused };
    await sign();
    expect([signature.signed(), signature.hasFailed()]).toEqual([['NSDQ'], true]);
    expect(sent).toEqual(['form NSDQ', 'signature NSDQ', 'form NYSE', 'signature NYSE', 'form AMEX']);
    [outcomes, sent] = [{}, []];
    await sign();
    expect(sent).toEqual(['form NYSE', 'signature NYSE', 'form AMEX', 'signature AMEX']);
    expect([signature.signed(), signature.hasFailed()]).toEqual([['NSDQ', 'NYSE', 'AMEX'], false]);
  });

  it('waits for nobody who is silent, and takes a signature that is confirmed late', async () => {
    let answer: (late: InquiryAnswer) => void = () => undefined;
    // The executor runs at once, so answer is the real resolve before anything is sent.
    const late = new Promise<InquiryAnswer>(resolve => (answer = resolve));
    outcomes = { 'signature NSDQ': { kind: 'silent', reason: 'Unknown', late } };
    await sign();
    // Two requests, the form and the signature of NSDQ: silence ends the round before NYSE.
    expect([signature.signed(), signature.hasFailed(), sent.length]).toEqual([[], true, 2]);
    answer(taken);
    await late;
    // The exchange is noted in a step chained behind late, which may not have run yet when late
    // itself is awaited; hence the polling.
    await expect.poll(signature.signed).toEqual(['NSDQ']);
  });
});
