/** An institution as a node of the institution picker. */
export interface Organ {
  parent?: Organ;
  children?: Organ[];
  name: string | null;
  code: string | null;
  /** Whether the children are shown. */
  isExpanded: boolean;
  comType: number | null;
}
