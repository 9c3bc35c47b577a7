import type { ReactNode } from "react";
import type { ShortcutId, ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { findEntries, type Searchable } from "./palette-filter";
import { usePaletteSearch } from "./palette-search";

export interface CommandEntry extends Searchable {
  /** Its icon and text. */
  readonly content: ReactNode;
  readonly keyboardBinding?: ShortcutKeys | undefined;
  readonly onSelect: () => void;
}

/** The entry of a command that its label finds. */
export function command(
  label: string,
  icon: IconName,
  onSelect: () => void,
  shortcut?: ShortcutId,
): CommandEntry {
  const content = (
    <>
      <Icon name={icon} />
      {label}
    </>
  );
  return { value: label, content, onSelect, keyboardBinding: shortcut && getShortcutBinding(shortcut) };
}

interface CommandEntriesProps {
  readonly heading: string;
  readonly entries: readonly CommandEntry[];
  /** Whether they stand on a page of their own. */
  readonly isNested?: boolean;
}

/** A group of entries, as far as the typed text finds them. */
export function CommandEntries({ heading, entries, isNested = false }: CommandEntriesProps) {
  const found = findEntries(entries, usePaletteSearch(), isNested);
  if (found.length === 0) return null;
  return (
    <CommandGroup heading={heading}>
      {found.map((entry) => (
        <CommandRow key={entry.value} entry={entry} />
      ))}
    </CommandGroup>
  );
}

/** Drawn once for as long as it is found: its entry stays the same while somebody types. */
function CommandRow({ entry }: { readonly entry: CommandEntry }) {
  const { value, keyboardBinding, onSelect, content } = entry;
  return (
    <CommandItem value={value} keyboardBinding={keyboardBinding} onSelect={onSelect}>
      {content}
    </CommandItem>
  );
}
