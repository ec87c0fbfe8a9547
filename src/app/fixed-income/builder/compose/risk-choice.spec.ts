/*
 * Plays a customer who answers the same question twice, and checks that the choice counts as being
 * assessed until each answer has come back. The services are replaced by stubs that answer at
 * once, except for the assessment, whose promise stays open until the test resolves it. That gives
 * the test a moment in which to look at the waiting state.
 */
import { TestBed } from '@angular/core/testing';
import { ResponseStatus } from '@protocol/codes/connections';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { QuestionnaireDataStore } from '@app/core/advisory/questionnaire-data-store';
import { RiskClassDataStore } from '@app/core/advisory/risk-class-data-store';
import { RovoService } from '@app/core/advisory/rovo.service';
import { CustomerProfile } from '@app/stores/trading/user/customer-profile.service';
import { UserState } from '@auth/user-state';
import { RiskChoice } from './risk-choice';

describe('RiskChoice', () => {
  const userState = UserState.getInstance();
  const header = { responseStatus: ResponseStatus.Success };
  const riskClasses = [1, 2, 3].map(riskClassId => ({ riskClassId, riskClass: `Class ${riskClassId}` }));
  const sections = [{ name: '', questionsOfSection: [{ questionId: 7 }] }];

  // The user state is one shared instance, so what a test sets on it would otherwise reach the
  // next one.
  afterEach(() => userState.clearInstance(true));

  it('has no class to go on with while changed answers are assessed', async () => {
    userState.username = 'nina';
    // Each entry resolves one assessment that is still open, so the length tells how many requests
    // wait for an answer.
    const assessments: ((riskClassId: number) => void)[] = [];
    const sendToRovo = (type: RovoRequestTypes) =>
      type === RovoRequestTypes.CustomerCreation
        ? Promise.resolve({ header, data: { customerNumber: '4711' } })
        : new Promise(resolve =>
            assessments.push(riskClassId => {
              resolve({ header, data: { riskClassId, riskScore: riskClassId * 10 } });
            }),
          );
    const classes = { getRiskClassList: () => Promise.resolve(riskClasses), getPaperId: () => Promise.resolve(1) };
    TestBed.configureTestingModule({
      providers: [
        { provide: CustomerProfile, useValue: { load: () => Promise.resolve({ customerRecord: {}, banks: [] }) } },
        { provide: QuestionnaireDataStore, useValue: { getQuestionnaire: () => Promise.resolve(sections) } },
        { provide: RiskClassDataStore, useValue: classes },
        { provide: RovoService, useValue: { sendToRovo } },
      ],
    });
    const choice = TestBed.runInInjectionContext(() => new RiskChoice());
    expect(choice.isAssessing()).toBe(false);
    // The second round matters most: by then an assessment for class 3 is there, and it must not
    // pass for the answer to the changed question.
    for (const riskClassId of [3, 1]) {
      choice.answer(7, riskClassId);
      // Loading and requests go through promises and effects, so the test ticks and looks again
      // until both have settled.
      await vi.waitFor(() => {
        TestBed.tick();
        expect([choice.isAssessing(), assessments.length]).toEqual([true, 1]);
      });
      // Taking the entry out empties the list, so a length of 1 in the next round proves that a
      // new request was sent.
      assessments.pop()?.(riskClassId);
      await vi.waitFor(() => {
        TestBed.tick();
        expect(choice.isAssessing()).toBe(false);
      });
      // Answer 3 gives class 3 with score 30, then answer 1 gives class 1 with score 10. This also
      // shows that the selected class follows a new assessment.
      expect(choice.fields()).toEqual({ riskClassId, riskScore: riskClassId * 10 });
    }
  });
});
