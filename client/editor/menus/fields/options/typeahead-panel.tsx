/*
 * Shows a search box over the options of a field and reports the one that is picked; it writes
 * nothing itself. The text typed goes to the hook that fetches the options, and its answer is
 * joined with what is already chosen. Fields of one choice and of several share the panel, and
 * small helpers at the end hide the difference between their attributes. A field of several
 * choices may also offer to add the typed text as a new option.
 */
import type { Editor } from "@tiptap/core";
import { useEffect, useRef, useState } from "react";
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
import {
  type ActionItemOption,
  EMPTY_REFERENCE,
  type MultiSelectFieldAttributes,
  type SelectFieldAttributes,
} from "@/shared/document/schema/action-items/field-nodes";
import { OptionContent } from "./option-content";
import { useTypeaheadOptions } from "./use-typeahead-options";

/**
 * Set before the typed text in the value of the row that adds it, which keeps that value apart
 * from a plain option key.
 */
const NEW_OPTION = "__create_new__";

interface TypeaheadPanelProps {
  readonly editor: Editor;
  readonly field: SelectFieldAttributes | MultiSelectFieldAttributes;
  readonly onSelect: (option: ActionItemOption) => void;
}

/** The searchable list of what a field offers. */
export function TypeaheadPanel({ editor, field, onSelect }: TypeaheadPanelProps) {
  const [query, setQuery] = useState("");
  const { options: found, isLoading } = useTypeaheadOptions(editor, field, query);
  // Stays undefined until the first answer, which is what tells a list still being fetched from an
  // empty one.
  const options = found && withChosen(field, found);
  const input = useRef<HTMLInputElement>(null);

  useEffect(() => {
    // The focus waits for the next frame, and a panel that goes away before then cancels it.
    // Without preventScroll the page could jump to the input.
    const frame = requestAnimationFrame(() => input.current?.focus({ preventScroll: true }));
    return () => cancelAnimationFrame(frame);
  }, []);

  const text = query.trim();
  // Compares without regard to case, with keys and labels alike: if "Bug" is listed or chosen,
  // typing "bug" offers no new option.
  const isKnown = [...(options ?? []), ...selectionOf(field)].some(({ key, label }) =>
    [key, label].some((name) => name?.toLowerCase() === text.toLowerCase()),
  );
  const mayAdd = isMultiple(field) && field.allowCustomOptions && text !== "" && !isKnown;

  return (
    <Surface className="w-64">
      <Command
        label="Options"
        className="max-h-[min(80vh,15rem)]"
        // The keys begin at what is chosen.
        defaultValue={selectionOf(field)[0]?.key ?? field.emptyLabel}
      >
        <CommandInput
          ref={input}
          value={query}
          onValueChange={setQuery}
          placeholder="Search..."
          isLoading={isLoading}
        />
        <CommandList>
          {options ? (
            !mayAdd && <CommandEmpty>No results found.</CommandEmpty>
          ) : (
            <CommandLoading>Fetching options...</CommandLoading>
          )}
          <CommandGroup>
            {mayAdd && (
              <CommandItem
                value={`${NEW_OPTION}${text}`}
                onSelect={() => {
                  // A new option has no key of its own yet, so its text serves as both key and
                  // label.
                  onSelect({ key: text, label: text });
                  // An empty search brings back the whole list for the next pick.
                  setQuery("");
                }}
              >
                Add "{text}"
              </CommandItem>
            )}
            {options?.map((option) => (
              <OptionItem key={option.key} field={field} option={option} onSelect={() => onSelect(option)} />
            ))}
          </CommandGroup>
        </CommandList>
      </Command>
    </Surface>
  );
}

interface OptionItemProps {
  readonly field: TypeaheadPanelProps["field"];
  readonly option: ActionItemOption;
  readonly onSelect: () => void;
}

function OptionItem({ field, option, onSelect }: OptionItemProps) {
  const isSelected = selectionOf(field).some(({ key }) => key === option.key);
  // An option that is both chosen and the reference is shown as chosen and not as replaced.
  const isReplaced = !isSelected && isReference(field, option);
  return (
    <CommandItem
      value={option.key ?? field.emptyLabel}
      keywords={[option.label]}
      onSelect={onSelect}
      className={cn(isSelected && "bg-accent", isReplaced && "bg-diff-deletion")}
    >
      <OptionContent
        option={option}
        optionsEndpoint={field.optionsEndpoint}
        iconClassName={field.iconClassName}
      />
      {isSelected && isMultiple(field) && <Icon name="IconCheckmark2" aria-label="Chosen" />}
      {isReplaced && <Icon name="IconArrowUndoUp" aria-label="As it is now" />}
    </CommandItem>
  );
}

/** The options together with the chosen ones. Those can be taken out again even if no list knows them. */
function withChosen(
  field: TypeaheadPanelProps["field"],
  found: readonly ActionItemOption[],
): readonly ActionItemOption[] {
  // With a and b chosen and b and c found, the list becomes a, b, c: a chosen option missing from
  // the answer comes first, and none appears twice.
  if (!isMultiple(field)) return found;
  const isFound = ({ key }: ActionItemOption) => found.some((option) => option.key === key);
  return [...selectionOf(field).filter((option) => !isFound(option)), ...found];
}

function isMultiple(field: TypeaheadPanelProps["field"]): field is MultiSelectFieldAttributes {
  // Looks for the attribute's name and not its value, so a field that forbids custom options still
  // counts as one of several choices.
  return "allowCustomOptions" in field;
}

function selectionOf(field: TypeaheadPanelProps["field"]): readonly ActionItemOption[] {
  if (isMultiple(field)) return field.selectedOptions ?? [];
  return [field.selectedOption ?? { key: null, label: field.emptyLabel }];
}

/** Whether the option is what the proposed change replaces. */
function isReference(field: TypeaheadPanelProps["field"], { key }: ActionItemOption): boolean {
  // The empty option has no key to compare, so EMPTY_REFERENCE stands for it. A reference of null
  // therefore matches no option.
  if (!isMultiple(field)) return field.referenceOptionValue === (key ?? EMPTY_REFERENCE);
  return (
    key !== null && Array.isArray(field.referenceOptionValues) && field.referenceOptionValues.includes(key)
  );
}
