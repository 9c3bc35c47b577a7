/** One setting as its page shows it and as the search of settings finds it. */
export interface SettingsSearchEntry {
  /** The name of its page and its own, such as "network.access". */
  readonly id: string;
  readonly label: string;
  readonly description?: string;
  /** Further words under which the search finds it. */
  readonly keywords?: readonly string[];
}

/** The id of the setting's element, and the fragment that leads to it. */
export function settingsAnchorId(id: string): string {
  // Ids hold only letters, digits and these marks, which a fragment may carry as they are.
  return `setting-${id}`;
}
