import { BaseProvider } from './base_provider';

/** The report that the pages of the claim registration work on together. */
export class RegistModel extends BaseProvider {
  readonly map: Record<string, unknown> = {};
}
