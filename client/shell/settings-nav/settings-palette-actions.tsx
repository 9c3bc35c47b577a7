/*
 * Maps each settings entry to an action of the command palette that opens its page through the
 * given callback. The strict marker stays in keywords but is dropped from searchText, where it
 * would count as a word to search for.
 */
import { Icon } from "@/client/kit/icons/icon";
import type { CommandPaletteAction } from "@/client/shell/palette/command-palette-action";
import { type SettingsCommandItem, STRICT_SETTINGS_MATCH } from "./settings-command-items";

interface PaletteActionsOptions {
  readonly navigateToSettingsPage: (to: string) => void;
  readonly settingsCommandItems: readonly SettingsCommandItem[];
}

export function buildSettingsPaletteActions({
  navigateToSettingsPage,
  settingsCommandItems,
}: PaletteActionsOptions): CommandPaletteAction[] {
  // The path serves as the id, so two entries must not share one.
  return settingsCommandItems.map(({ icon, keywords, label, section, to }) => ({
    icon: <Icon name={icon} />,
    id: to,
    keywords,
    label,
    onSelect: () => navigateToSettingsPage(to),
    parentLabel: "Open settings...",
    searchText: [section, label, ...keywords.filter((word) => word !== STRICT_SETTINGS_MATCH)],
    section,
    value: `Open settings ${section} ${label}`,
  }));
}
