/*
 * Offers settings pages in the command palette. Actions are built from the settings navigation at
 * each render and then go one of two ways: away from the settings, the typed text ranks them into
 * one flat group; on a settings page, or when the palette's settings page is open, they are all
 * handed on by section, with a theme entry last.
 */
import { CommandGroup } from "@/client/kit/commands/command";
import { buildSettingsPaletteActions } from "@/client/shell/settings-nav/settings-palette-actions";
import { useSettingsNavigation } from "@/client/shell/settings-nav/use-settings-navigation";
import { CommandActionItem, CommandActionLabel } from "./command-action-item";
import { CommandEntries, command } from "./command-entries";
import type { CommandPaletteAction } from "./command-palette-action";
import type { PalettePage } from "./palette-dialog";
import { usePaletteSearch } from "./palette-search";
import { rankSettingsActions } from "./rank-settings-actions";

interface SettingsCommandsProps {
  readonly onClose: () => void;
  readonly onOpenPage: (page: PalettePage) => void;
}

/** Settings pages that the typed text finds. On a settings page all of them are at hand. */
export function SettingsCommandResults({ onClose, onOpenPage }: SettingsCommandsProps) {
  const navigation = useSettingsNavigation(onClose);
  const actions = buildSettingsPaletteActions(navigation);
  if (!navigation.isOnSettingsPage) return <FoundSettings actions={actions} />;
  return <SettingsActionGroups actions={actions} onOpenPage={onOpenPage} />;
}

/**
 * Doesn't ask where the user is: the sections are handed on whether or not anything was typed.
 */
export function SettingsCommandsPage({ onClose, onOpenPage }: SettingsCommandsProps) {
  const actions = buildSettingsPaletteActions(useSettingsNavigation(onClose));
  return <SettingsActionGroups actions={actions} onOpenPage={onOpenPage} />;
}

function FoundSettings({ actions }: { readonly actions: readonly CommandPaletteAction[] }) {
  // Ranking gives nothing for a blank text, so this group stays away until something is typed.
  const found = rankSettingsActions(actions, usePaletteSearch());
  if (found.length === 0) return null;
  return (
    <CommandGroup heading="Settings">
      {found.map((action) => (
        <CommandActionItem key={action.id} action={action} showParentLabel />
      ))}
    </CommandGroup>
  );
}

interface SettingsActionGroupsProps extends Pick<SettingsCommandsProps, "onOpenPage"> {
  readonly actions: readonly CommandPaletteAction[];
}

function SettingsActionGroups({ actions, onOpenPage }: SettingsActionGroupsProps) {
  // A set keeps the order of first insertion, so sections stand as their first actions do: A, B, A
  // gives A, B.
  const sections = [...new Set(actions.map(({ section }) => section))];
  // Belongs to no section of the actions, so it is added by hand. The keyword lets it be found by
  // a word that its label lacks.
  const changeTheme = {
    ...command("Change theme...", "IconSun", () => onOpenPage("theme")),
    keywords: ["appearance"],
  };
  return (
    <>
      {sections.map((section) => (
        <CommandEntries
          key={section}
          heading={section}
          entries={actions.filter((action) => action.section === section).map(actionEntry)}
        />
      ))}
      <CommandEntries heading="Appearance" entries={[changeTheme]} />
    </>
  );
}

/**
 * Value and keywords pass through unchanged for matching, while icon and label become what is
 * seen.
 */
function actionEntry({ value, keywords, icon, label, onSelect }: CommandPaletteAction) {
  const content = (
    <>
      {icon}
      <CommandActionLabel>{label}</CommandActionLabel>
    </>
  );
  return { value, keywords, onSelect, content };
}
