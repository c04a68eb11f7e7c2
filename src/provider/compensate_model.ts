import { BaseProvider } from './base_provider';

/** The claim case that the pages of the compensation inquiry show together. */
export class CompensateModel extends BaseProvider {}
