/** What a risk insures and what a farmer has, as risks, proposals and targets tell it. */
export const TemplateCode = {
  land: 'T01',
  herds: 'T02',
  forest: 'T03',
  /** Insured each under a coverage of its own; among a farmer's targets they are land. */
  greenhouses: 'T04',
};
