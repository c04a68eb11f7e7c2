import { vi } from 'vitest';
import { useSignedInGateway } from '../../../support/gateway';
import { type Officer, tryCorrections } from '../../../support/random_officer';
import { signInUser } from '../../../support/screens';
import { QuickSurveyInHand } from './officer/quick_survey_in_hand';
import { RegistrationInHand } from './officer/registration_in_hand';
import { SurveyInHand } from './officer/survey_in_hand';

vi.mock('@/widgets/pickers/date_pick', { spy: true });

type Gateway = Awaited<ReturnType<typeof useSignedInGateway>>;

const work = (Case: new (registno: string, gateway: Gateway) => Officer, registno: string) => ({
  seeds: 6,
  length: 12,
  newOfficer: async () => {
    await signInUser();
    return new Case(registno, await useSignedInGateway());
  },
});

tryCorrections({
  'a new survey': work(SurveyInHand, '43208322026000038'),
  'a survey under way': work(SurveyInHand, '43208322026000025'),
  'a survey of animals': work(SurveyInHand, '43208322026000024'),
  'a new quick claim': work(QuickSurveyInHand, '43208312026000005'),
  'a new quick claim of animals': work(QuickSurveyInHand, '43208312026000006'),
  'a returned quick claim': work(QuickSurveyInHand, '43208312026000004'),
  'a new registration': work(RegistrationInHand, '43208322026000023'),
  'a new registration of animals': work(RegistrationInHand, '43208322026000022'),
  'a registration under way': work(RegistrationInHand, '43208322026000018'),
  'a registration of animals': work(RegistrationInHand, '43208322026000017'),
});
