/*
 * Draws one worktree as a row of the palette, with its status and, where allowed, the keys that
 * stop it. It holds no state: the switcher decides what is highlighted, stopping or stoppable and
 * passes that in. The id serves as the item's value, which the switcher compares with the
 * palette's highlighted value.
 */
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { CommandItem } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import type { DevWorktree } from "./worktree-supervisor";

interface WorktreeItemProps {
  readonly worktree: DevWorktree;
  readonly isOfThisTab: boolean;
  readonly isStopping: boolean;
  /** The keys that stop a worktree would stop this one. */
  readonly canStop: boolean;
  readonly onSelect: () => void;
}

export function WorktreeItem({ worktree, isOfThisTab, isStopping, canStop, onSelect }: WorktreeItemProps) {
  const { id, label, running } = worktree;
  const runningStatus = running ? "Running" : "Stopped";
  // "This tab" wins over "Running" and "Stopped", and "Stopping…" below wins over all three.
  const status = isOfThisTab ? "This tab" : runningStatus;
  return (
    <CommandItem value={id} onSelect={onSelect}>
      <Icon name="IconFolder2" />
      <span className="min-w-0 truncate font-mono">{label}</span>
      <span className="ms-auto flex shrink-0 items-center gap-2 text-secondary-foreground text-xs">
        {isStopping ? "Stopping…" : status}
        {isOfThisTab && <Icon name="IconCheckmark2Small" />}
        {canStop && (
          <span className="flex items-center gap-1">
            Stop
            <KeyboardShortcut binding={getShortcutBinding("stopWorktree")} variant="subtle" />
          </span>
        )}
      </span>
    </CommandItem>
  );
}
