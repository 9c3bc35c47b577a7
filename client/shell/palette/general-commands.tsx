/*
 * Builds the palette's fixed commands: creating a chat or canvas, going to the main pages, and
 * opening settings, the shortcuts help or the changelog. The entries go to CommandEntries, which
 * narrows them by the typed text. Two small wrappers make the handlers close the palette before
 * they act; only settings stays inside it, as a page of its own.
 */
import { useNavigate } from "@tanstack/react-router";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { useOpenChangelogDialog } from "@/client/shell/changelog/changelog-dialog-provider";
import { useShortcutsHelp } from "@/client/shell/shortcuts-help/shortcuts-help-provider";
import { mainNavEntries } from "@/client/shell/sidebar/menu/main-nav-entries";
import { CommandEntries, command } from "./command-entries";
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

  // Returns the handler instead of running it, so that each entry can carry its own options. The
  // palette is closed at once, without waiting for the canvas to exist.
  const create = (options: Parameters<typeof createCanvasAndNavigate>[0]) => () => {
    onClose();
    createCanvasAndNavigate(options).catch(() => {
      // The user has been told already.
    });
  };
  const closeThen = (action: () => void) => () => {
    onClose();
    action();
  };

  // Labels have to differ from each other, those of the main pages included: command() makes the
  // label the entry's value, which is also its React key.
  const entries = [
    command("New chat", "IconNotePencil", create({ canvasType: "chat", focusChatInput: true }), "newChat"),
    command("New canvas", "IconPlusLarge", create({}), "newCanvas"),
    ...pages.map(({ label, to, icon }) =>
      command(
        label,
        icon,
        closeThen(() => void navigate({ to })),
      ),
    ),
    command("Open settings...", "IconSettingsGear2", () => onOpenPage("settings")),
    command("Keyboard shortcuts", "IconShortcut", closeThen(shortcutsHelp.open)),
    command("What's new", "IconSparkle", closeThen(openChangelog)),
  ];
  return <CommandEntries heading="Commands" entries={entries} />;
}
