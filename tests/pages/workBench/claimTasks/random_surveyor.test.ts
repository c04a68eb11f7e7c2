import { vi } from 'vitest';
import type { SampleGateway } from '../../../support/gateway';
import { type Officer, tryCorrections } from '../../../support/random_officer';
import { QuickSurveyInHand } from './officer/quick_survey_in_hand';
import { RegistrationInHand } from './officer/registration_in_hand';
import { AssistantsSurveyInHand, SurveyInHand } from './officer/survey_in_hand';

vi.mock('@/widgets/pickers/date_pick', { spy: true });

type NewOfficer = new (registno: string, gateway: SampleGateway) => Officer;

const work = (Case: NewOfficer, registno: string) => ({
  seeds: 3,
  length: 30,
  newOfficer: (gateway: SampleGateway) => new Case(registno, gateway),
});

tryCorrections({
  'a new survey': work(SurveyInHand, '43208322026000038'),
  'a survey under way': work(SurveyInHand, '43208322026000025'),
  'a survey of animals': work(SurveyInHand, '43208322026000024'),
  'an assistant’s survey': work(AssistantsSurveyInHand, '43208322026000038'),
  'a new quick claim': work(QuickSurveyInHand, '43208312026000005'),
  'a new quick claim of animals': work(QuickSurveyInHand, '43208312026000006'),
  'a returned quick claim': work(QuickSurveyInHand, '43208312026000004'),
  'a new registration': work(RegistrationInHand, '43208322026000023'),
  'a new registration of animals': work(RegistrationInHand, '43208322026000022'),
  'a registration under way': work(RegistrationInHand, '43208322026000018'),
  'a registration of animals': work(RegistrationInHand, '43208322026000017'),
});
