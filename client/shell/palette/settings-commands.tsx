import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { buildSettingsPaletteActions } from "@/client/shell/settings-nav/settings-palette-actions";
import { useSettingsNavigation } from "@/client/shell/settings-nav/use-settings-navigation";
import { CommandActionItem } from "./command-action-item";
import type { CommandPaletteAction } from "./command-palette-action";
import type { PalettePage } from "./palette-dialog";
import { rankSettingsActions } from "./rank-settings-actions";

interface SettingsCommandsProps {
  readonly onClose: () => void;
  readonly onOpenPage: (page: PalettePage) => void;
}

/** Settings pages that the typed text finds. On a settings page all of them are at hand. */
export function SettingsCommandResults({
  search,
  ...props
}: SettingsCommandsProps & { readonly search: string }) {
  const navigation = useSettingsNavigation(props.onClose);
  const actions = buildSettingsPaletteActions(navigation);
  if (navigation.isOnSettingsPage) return <SettingsActionGroups {...props} actions={actions} />;
  const found = rankSettingsActions(actions, search);
  if (found.length === 0) return null;
  return (
    <CommandGroup heading="Settings">
      {found.map((action) => (
        <CommandActionItem key={action.id} action={action} showParentLabel />
      ))}
    </CommandGroup>
  );
}

export function SettingsCommandsPage(props: SettingsCommandsProps) {
  const navigation = useSettingsNavigation(props.onClose);
  return <SettingsActionGroups {...props} actions={buildSettingsPaletteActions(navigation)} />;
}

interface SettingsActionGroupsProps extends SettingsCommandsProps {
  readonly actions: readonly CommandPaletteAction[];
}

function SettingsActionGroups({ actions, onOpenPage }: SettingsActionGroupsProps) {
  const sections = [...new Set(actions.map(({ section }) => section))];
  return (
    <>
      {sections.map((section) => (
        <CommandGroup key={section} heading={section}>
          {actions
            .filter((action) => action.section === section)
            .map((action) => (
              <CommandActionItem key={action.id} action={action} />
            ))}
        </CommandGroup>
      ))}
      <CommandGroup heading="Appearance">
        <CommandItem onSelect={() => onOpenPage("theme")}>
          <Icon name="IconSun" />
          Change theme...
        </CommandItem>
      </CommandGroup>
    </>
  );
}
