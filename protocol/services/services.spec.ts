import { RovoRequestTypes } from './advisory';
import { advisoryMessages, advisoryPath, writeAdvisoryRequest } from './advisory-messages';
import { writePartnerPaymentRequest } from './partner-payment';
import { readAdvisoryAnswer } from './read-advisory-answer';
import { searchServicesHeader } from './search-services';

describe('messages of the HTTP services', () => {
  it('keep the order of the search services header', () => {
    expect(JSON.stringify(searchServicesHeader('EN', '1', 'QVD'))).toBe(
      '{"VER":"CORVANE_JSON_1.0","CHANNEL":-1,"LNG":"EN","RES_STS":0,"STS":-1,"INST_ID":"1","INST_CODE":"QVD"}',
    );
  });

  it('address an advisory request by group and type', () => {
    const message = advisoryMessages[RovoRequestTypes.RiskStructure];
    expect(message && advisoryPath(message)).toBe('/15/12');
    expect(message && writeAdvisoryRequest(message, 1)).toBe(
      '{"HED":{"MSG_GRP":15,"MSG_TYP":12,"CHNL_ID":1},"DAT":{}}',
    );
  });

  it('read an advisory answer as object or text, without values of a wrong kind', () => {
    const data = { actionStatus: '1', narration: 7, summary: {}, backTest: [], note: null };
    const answer = { HED: { RES_STS: '1', INST_ID: 1 }, DAT: data };
    const expected = {
      header: { responseStatus: 1, institutionID: '1', institutionCode: undefined },
      data: { actionStatus: 1, narration: '7', summary: undefined, backTest: undefined, note: null },
    };
    expect(readAdvisoryAnswer(answer)).toEqual(expected);
    expect(readAdvisoryAnswer(JSON.stringify(answer))).toEqual(expected);
    expect(readAdvisoryAnswer({ HED: {} })).toMatchObject({ header: { responseStatus: 0 }, data: {} });
    for (const broken of [undefined, null, '', [], {}]) expect(() => readAdvisoryAnswer(broken)).toThrow();
  });

  it('put the fields of a payment into the order of the partner, whatever was given', () => {
    const values = { connecting_env: 'DEV', customization: 'CVP.DEMO.QVD', customer_number: '700123', amount: 25 };
    expect(writePartnerPaymentRequest('setupSession', values)).toBe(
      '{"customer_number":"700123","customization":"CVP.DEMO.QVD","connecting_env":"DEV"}',
    );
  });
});
