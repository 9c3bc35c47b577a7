import { type ClientPlatform, getClientPlatform, type SettingsVisibilityContext } from "./setting-rules";

/** One setting as its page shows it and as the search of settings finds it. */
export interface SettingsSearchEntry {
  /** The name of its page and its own, such as "network.access". */
  readonly id: string;
  readonly label: string;
  readonly description?: string;
  /** Further words under which the search finds it. */
  readonly keywords?: readonly string[];
  /** Browsers have nothing to set there. */
  readonly desktopOnly?: true;
  /** Without it the setting exists for everybody. */
  readonly isVisible?: (context: SettingsVisibilityContext) => boolean;
  /** What another system calls it. */
  readonly platformText?: Partial<Record<ClientPlatform, SettingTexts>>;
}

interface SettingTexts {
  readonly label: string;
  readonly description?: string;
}

/** The words in which a setting is shown on this computer. */
export function resolveSettingTexts(
  { label, description, platformText }: SettingsSearchEntry,
  platform: ClientPlatform = getClientPlatform(),
): SettingTexts {
  return platformText?.[platform] ?? { label, ...(description && { description }) };
}

/** The id of the setting's element, and the fragment that leads to it. */
export function settingsAnchorId(id: string): string {
  // Ids hold only letters, digits and these marks, which a fragment may carry as they are.
  return `setting-${id}`;
}
