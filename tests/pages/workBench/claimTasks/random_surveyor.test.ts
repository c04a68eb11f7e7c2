import { vi } from 'vitest';
import type { SampleGateway } from '../../../support/gateway';
import { type Officer, tryCorrections } from '../../../support/random_officer';
import { QuickSurveyOfficer } from './officer/quick_survey_officer';
import { RegistrationOfficer } from './officer/registration_officer';
import { AssistantOfficer, SurveyOfficer } from './officer/survey_officer';

vi.mock('@/widgets/pickers/date_pick', { spy: true });

type NewOfficer = new (registno: string, gateway: SampleGateway) => Officer;

const work = (Case: NewOfficer, registno: string) => ({
  seeds: 3,
  length: 30,
  newOfficer: (gateway: SampleGateway) => new Case(registno, gateway),
});

tryCorrections({
  'a new survey': work(SurveyOfficer, '43208322026000038'),
  'a survey under way': work(SurveyOfficer, '43208322026000025'),
  'a survey of animals': work(SurveyOfficer, '43208322026000024'),
  'an assistant’s survey': work(AssistantOfficer, '43208322026000038'),
  'a new quick claim': work(QuickSurveyOfficer, '43208312026000005'),
  'a new quick claim of animals': work(QuickSurveyOfficer, '43208312026000006'),
  'a returned quick claim': work(QuickSurveyOfficer, '43208312026000004'),
  'a new registration': work(RegistrationOfficer, '43208322026000023'),
  'a new registration of animals': work(RegistrationOfficer, '43208322026000022'),
  'a registration under way': work(RegistrationOfficer, '43208322026000018'),
  'a registration of animals': work(RegistrationOfficer, '43208322026000017'),
});
