/*
 * Turns a palette action into a selectable row with its icon and label. The label can be led by
 * the name of its parent, which helps where the row stands away from the place it belongs to.
 */
import type { ReactNode } from "react";
import { CommandItem } from "@/client/kit/commands/command";
import type { CommandPaletteAction } from "./command-palette-action";

interface CommandActionItemProps {
  readonly action: CommandPaletteAction;
  /**
   * Off by default, so a row names its parent only where the caller asks for it.
   */
  readonly showParentLabel?: boolean;
}

export function CommandActionItem({ action, showParentLabel = false }: CommandActionItemProps) {
  return (
    <CommandItem value={action.value} onSelect={action.onSelect}>
      {action.icon}
      <CommandActionLabel parent={showParentLabel ? action.parentLabel : undefined}>
        {action.label}
      </CommandActionLabel>
    </CommandItem>
  );
}

interface CommandActionLabelProps {
  /** Where the action would be found without searching. */
  readonly parent?: string | undefined;
  readonly children: ReactNode;
}

export function CommandActionLabel({ parent, children }: CommandActionLabelProps) {
  // An empty parent counts as none, so no separator stands before the label without a name in
  // front of it.
  if (!parent) return <span className="truncate">{children}</span>;
  return (
    <span className="flex min-w-0 items-center gap-1.5">
      <span className="text-secondary-foreground">{parent}</span>
      <span className="text-muted-foreground">›</span>
      <span className="truncate">{children}</span>
    </span>
  );
}
