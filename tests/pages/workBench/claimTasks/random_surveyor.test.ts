import { vi } from 'vitest';
import { useSignedInGateway } from '../../../support/gateway';
import { tryCorrections } from '../../../support/random_officer';
import { signInUser } from '../../../support/screens';
import { QuickSurveyInHand } from './officer/quick_survey_in_hand';
import { RegistrationInHand } from './officer/registration_in_hand';
import { SurveyInHand } from './officer/survey_in_hand';

vi.mock('@/widgets/pickers/date_pick', { spy: true });

const work = (
  Case: typeof RegistrationInHand | typeof SurveyInHand | typeof QuickSurveyInHand,
  registno: string,
) => ({
  seeds: 10,
  length: 12,
  newOfficer: async () => {
    await signInUser();
    return new Case(registno, await useSignedInGateway());
  },
});

tryCorrections({
  'a new survey': work(SurveyInHand, '43208322026000038'),
  'a survey under way': work(SurveyInHand, '43208322026000025'),
  'a survey of animals under way': work(SurveyInHand, '43208322026000024'),
  'the survey of a new quick claim': work(QuickSurveyInHand, '43208312026000005'),
  'the survey of a new quick claim of animals': work(QuickSurveyInHand, '43208312026000006'),
  'the survey of a returned quick claim': work(QuickSurveyInHand, '43208312026000004'),
  'a new registration': work(RegistrationInHand, '43208322026000023'),
  'a new registration of animals': work(RegistrationInHand, '43208322026000022'),
  'a new registration of greenhouses': work(RegistrationInHand, '43208322026000021'),
  'a registration under way': work(RegistrationInHand, '43208322026000018'),
  'a registration of animals under way': work(RegistrationInHand, '43208322026000017'),
});
