/*
 * Draws the searchable list from which somebody picks the resources of a pill. The typed query
 * goes to useResourcePillOptions, whose answer decides between the connect prompt and the list.
 * The selection isn't kept here: each choice hands a whole new one to onSelect, and the marks
 * change once the parent passes it back as selectedOptions.
 */
import type { Editor } from "@tiptap/core";
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import type { ResourceOption } from "@/api/types";
import { Surface } from "@/client/editor/menus/surface";
import { cn } from "@/client/kit/cn";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandLoading,
} from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import type { ResourcePillSelection } from "@/shared/document/schema/resource-pill";
import type { PillType } from "./pill-types";
import type { PillAttributes } from "./render-pill";
import { ResourcePillConnectPrompt } from "./resource-pill-connect-prompt";
import { useResourcePillOptions } from "./use-resource-pill-options";

export interface ResourcePillMenuProps {
  readonly editor: Editor;
  readonly type: PillType;
  readonly selectedOptions: PillAttributes["selectedOptions"];
  /**
   * Gets the complete new selection, not just the entry that changed; it is empty when the last
   * one is taken away.
   */
  readonly onSelect: (selection: readonly ResourcePillSelection[]) => void;
  readonly onClose: () => void;
}

/** Chooses what a pill names. It stays open for further choices. */
export function ResourcePillMenu({
  editor,
  type,
  selectedOptions,
  onSelect,
  onClose,
}: ResourcePillMenuProps) {
  const [query, setQuery] = useState("");
  const { options, isLoading, isDisconnected } = useResourcePillOptions(editor, type, query);
  // Filled on the first render alone, so that a later choice doesn't make its row jump to the top.
  // Without selectedOptions the set is empty and the order of the answer stands.
  const [chosenFirst] = useState(() => new Set(selectedOptions?.map(({ key }) => key)));
  const input = useRef<HTMLInputElement>(null);

  // The focus waits for the next frame, and is called off when the menu goes before that.
  useEffect(() => {
    const frame = requestAnimationFrame(() => input.current?.focus({ preventScroll: true }));
    return () => cancelAnimationFrame(frame);
  }, []);

  const selection = selectedOptions ?? [];
  const isSelected = ({ key }: ResourceOption) => selection.some((entry) => entry.key === key);
  // Compares by key alone. With A and B chosen, toggling A passes on B; toggling it again passes
  // on B, A, since additions go to the end. Entries that the present search doesn't find stay in
  // the selection.
  const toggle = (option: ResourceOption) => {
    const { key, label } = option;
    onSelect(
      isSelected(option) ? selection.filter((entry) => entry.key !== key) : [...selection, { key, label }],
    );
  };
  // What was chosen before stands first, and nothing moves while somebody chooses.
  const ordered = (options ?? []).toSorted(
    (one, other) => Number(chosenFirst.has(other.key)) - Number(chosenFirst.has(one.key)),
  );

  const closeOnEscape = (event: KeyboardEvent) => {
    if (event.key !== "Escape") return;
    // Else the same key leaves the text, too, which has the focus again by then.
    event.preventDefault();
    onClose();
  };
  // Stands after the hooks, which have to run in the same order on each render.
  if (isDisconnected) {
    return (
      <Surface className="w-72" onKeyDown={closeOnEscape}>
        <ResourcePillConnectPrompt editor={editor} type={type} />
      </Surface>
    );
  }
  return (
    <Surface className="w-72" onKeyDown={closeOnEscape}>
      <Command label={type.placeholder} className="max-h-[min(80vh,15rem)]">
        <CommandInput
          ref={input}
          value={query}
          onValueChange={setQuery}
          placeholder={type.placeholder}
          isLoading={isLoading}
        />
        <CommandList>
          {options ? (
            <CommandEmpty>No results found.</CommandEmpty>
          ) : (
            <CommandLoading>Fetching options...</CommandLoading>
          )}
          <CommandGroup>
            {ordered.map((option) => (
              <CommandItem
                key={option.key}
                value={option.key}
                keywords={[option.label]}
                onSelect={() => toggle(option)}
                className={cn(isSelected(option) && "bg-accent")}
              >
                <OptionMark option={option} />
                <span className="min-w-0 flex-1 truncate">{option.label}</span>
                {isSelected(option) && <Icon name="IconCheckmark2" aria-label="Chosen" />}
              </CommandItem>
            ))}
          </CommandGroup>
        </CommandList>
      </Command>
    </Surface>
  );
}

function OptionMark({ option: { image_url: address, color } }: { readonly option: ResourceOption }) {
  // Belongs to one row, as rows are keyed by option: a broken picture leaves the others alone. Its
  // row falls back to the color, or to no mark without one.
  const [hasFailed, setHasFailed] = useState(false);
  if (address && !hasFailed) {
    return <img src={address} alt="" className="size-4 shrink-0" onError={() => setHasFailed(true)} />;
  }
  return color ? (
    <span
      className="forced-color-adjust-none size-2 shrink-0 rounded-full"
      style={{ backgroundColor: color }}
    />
  ) : null;
}
