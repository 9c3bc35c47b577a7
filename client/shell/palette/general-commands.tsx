import { useNavigate } from "@tanstack/react-router";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { useOpenChangelogDialog } from "@/client/shell/changelog/changelog-dialog-provider";
import { useShortcutsHelp } from "@/client/shell/shortcuts-help/shortcuts-help-provider";
import { mainNavEntries } from "@/client/shell/sidebar/menu/main-nav-entries";
import type { PalettePage } from "./palette-dialog";

interface GeneralCommandsProps {
  readonly onClose: () => void;
  readonly onOpenPage: (page: PalettePage) => void;
}

/** What can be begun or opened from anywhere. */
export function GeneralCommands({ onClose, onOpenPage }: GeneralCommandsProps) {
  const navigate = useNavigate();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const openChangelog = useOpenChangelogDialog();
  const shortcutsHelp = useShortcutsHelp();
  const pages = mainNavEntries(useFeaturesConfig());

  const create = (options: Parameters<typeof createCanvasAndNavigate>[0]) => {
    onClose();
    createCanvasAndNavigate(options).catch(() => {
      // The user has been told already.
    });
  };
  const closeThen = (action: () => void) => () => {
    onClose();
    action();
  };

  return (
    <CommandGroup heading="Commands">
      <CommandItem
        keyboardBinding={getShortcutBinding("newChat")}
        onSelect={() => create({ canvasType: "chat", focusChatInput: true })}
      >
        <Icon name="IconNotePencil" />
        New chat
      </CommandItem>
      <CommandItem keyboardBinding={getShortcutBinding("newCanvas")} onSelect={() => create({})}>
        <Icon name="IconPlusLarge" />
        New canvas
      </CommandItem>
      {pages.map(({ id, label, to, icon }) => (
        <CommandItem key={id} onSelect={closeThen(() => void navigate({ to }))}>
          <Icon name={icon} />
          {label}
        </CommandItem>
      ))}
      <CommandItem onSelect={() => onOpenPage("settings")}>
        <Icon name="IconSettingsGear2" />
        Open settings...
      </CommandItem>
      <CommandItem onSelect={closeThen(shortcutsHelp.open)}>
        <Icon name="IconShortcut" />
        Keyboard shortcuts
      </CommandItem>
      <CommandItem onSelect={closeThen(openChangelog)}>
        <Icon name="IconSparkle" />
        What's new
      </CommandItem>
    </CommandGroup>
  );
}
