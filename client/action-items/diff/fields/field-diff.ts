/** A text as it is and as it is proposed. */
export interface FieldDiff {
  readonly label: string;
  readonly oldValue: string | null;
  readonly newValue: string | null;
  /** Folds away what is far from every change. */
  readonly showOnlyDiff?: boolean;
  readonly showFieldTitle?: boolean;
  /** Decides where the texts alone don't say whether the field has changed. */
  readonly hasChanged?: boolean;
}

/** A short value, shown as a chip on either side. */
export interface TypeaheadFieldDiff {
  readonly label: string;
  readonly oldValue: string | null;
  readonly newValue: string | null;
}

/** All that is compared of a thing which a change is about. */
export interface FieldComparison {
  readonly title: string;
  readonly fields: readonly FieldDiff[];
  readonly typeaheadFields?: readonly TypeaheadFieldDiff[];
}

export function hasFieldChanged({ hasChanged, oldValue, newValue }: FieldDiff): boolean {
  return hasChanged ?? oldValue !== newValue;
}

export function emptyTextOf(label: string): string {
  return `No ${label.toLowerCase()}`;
}

export function countModifications(count: number): string {
  return `${count} modifications`;
}
