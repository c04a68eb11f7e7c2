import { createContext } from 'react';
import { ChangeNotifier } from '@/utils/change_notifier';

/** The message of a row that isn't filled in well. */
export type FormError = string | null | undefined;

/** Checks the rows of a form before the user goes on; it belongs to the state of the screen. */
export class OVKFormState extends ChangeNotifier {
  /** What the last check found, for the user to read; empty when all was well. */
  firstError = '';
  private readonly rows = new Map<HTMLElement, () => FormError>();

  /** With `enableEdit` false its rows only show their values. */
  constructor(readonly enableEdit = true) {
    super();
  }

  /** Takes part in the checks until the returned function is called. */
  register(row: HTMLElement, check: () => FormError): () => void {
    this.rows.set(row, check);
    return () => this.rows.delete(row);
  }

  /** Checks the rows as they stand on the screen, up to the first message. */
  validate(): boolean {
    this.firstError = '';
    let valid = true;
    for (const [row, check] of [...this.rows].sort(([a], [b]) => screenOrder(a, b))) {
      const error = check();
      valid &&= error == null;
      if (!error) continue;
      this.firstError = error;
      row.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
      break;
    }
    this.notifyListeners();
    return valid;
  }
}

const screenOrder = (a: Node, b: Node) =>
  a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;

/** The form around a row. */
export const FormContext = createContext<OVKFormState | null>(null);
