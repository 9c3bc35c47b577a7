import type { ReactNode } from "react";

/** An action that the command palette lists as one entry. */
export interface CommandPaletteAction {
  readonly icon: ReactNode;
  readonly id: string;
  readonly keywords: readonly string[];
  readonly label: string;
  readonly onSelect: () => void;
  /** Stands before the label where the entry is shown away from its parent. */
  readonly parentLabel: string;
  /** What the ranking reads. */
  readonly searchText: readonly string[];
  /** The group in which the entry is listed. */
  readonly section: string;
  readonly value: string;
}
