/** An institution as a node of the institution picker. */
export interface Organ {
  parent?: Organ;
  children?: Organ[];
  name: string | null;
  code: string | null;
  /** Whether the children are shown. */
  isExpanded: boolean;
  /** Whether the chosen institution is this one or lies below it. */
  isMarked: boolean;
  comType: number | null;
}
