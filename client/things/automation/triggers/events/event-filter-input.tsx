/*
 * Picks the control for one event filter and puts it under a label with its description. Two facts
 * of the filter decide: whether it takes several values, and whether the service has a list to
 * choose from. Whatever the control, it reads the stored value through `optionsOf` and reports
 * options with an id, or undefined once nothing is left, so the caller can treat all filters
 * alike.
 */
import { type ReactNode, useId, useState } from "react";
import { Input } from "@/client/kit/forms/input";
import { TagsInput } from "@/client/kit/forms/tags-input";
import { EventFilterMultiSelect, EventFilterSearchSelect } from "./event-filter-search";
import { type EventFilterProps, optionsOf } from "./event-filters";

interface EventTriggerFilterInputProps extends EventFilterProps {
  readonly isSearchOpen: boolean;
  readonly onSearchOpenChange: (open: boolean) => void;
}

/** Which events count, by one of their marks: chosen from a list of the service, or written freely. */
export function EventTriggerFilterInput({
  isSearchOpen,
  onSearchOpenChange,
  ...field
}: EventTriggerFilterInputProps) {
  const { label, description, required, options_endpoint, multiple } = field.filter;
  // The caller holds whether the list is open. Only the search controls get this; the free text
  // controls have no list.
  const search = { open: isSearchOpen, onOpenChange: onSearchOpenChange };
  // `multiple` picks the pair here and the endpoint picks from it below: a filter with several
  // values and no endpoint gets the tags input.
  const [Search, Text] = multiple
    ? [EventFilterMultiSelect, EventFilterTagsInput]
    : [EventFilterSearchSelect, EventFilterTextInput];
  return (
    <EventFilterField label={label} description={description} isRequired={required}>
      {options_endpoint ? <Search {...field} {...search} /> : <Text {...field} />}
    </EventFilterField>
  );
}

interface EventFilterFieldProps {
  readonly label: string;
  readonly description: string | null | undefined;
  readonly isRequired: boolean;
  readonly children: ReactNode;
}

function EventFilterField({ label, description, isRequired, children }: EventFilterFieldProps) {
  // Ties the group to its visible label for screen readers. Each field gets its own id, so several
  // filters can stand side by side.
  const id = useId();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset brings a look and a layout of its own.
    <div role="group" aria-labelledby={id} className="flex flex-col gap-1.5">
      <div className="flex flex-col">
        <span id={id} className="font-medium text-sm">
          {label}
          {isRequired && <span className="font-normal text-secondary-foreground"> (required)</span>}
        </span>
        {description && <span className="text-secondary-foreground text-xs">{description}</span>}
      </div>
      {children}
    </div>
  );
}

/**
 * Typing "bug" reports `{ id: "bug" }`, and clearing the field reports undefined rather than an
 * empty id. Of a stored list only the first value is shown.
 */
function EventFilterTextInput({ filter, value, onChange }: EventFilterProps) {
  return (
    <Input
      analyticsId={`filter-${filter.key}`}
      analyticsCategory="agents-triggers-dialog"
      aria-label={filter.label}
      placeholder={filter.description ?? `Enter ${filter.label.toLowerCase()}`}
      value={optionsOf(value)[0]?.id ?? ""}
      onChange={({ target }) => onChange(target.value ? { id: target.value } : undefined)}
    />
  );
}

function EventFilterTagsInput({ filter, value, onChange }: EventFilterProps) {
  // Text that isn't a tag yet. It stays here and reaches the filter only once the input reports it
  // as a value.
  const [text, setText] = useState("");
  return (
    <TagsInput
      allowsNewTags
      placeholder={filter.description ?? `Add ${filter.label.toLowerCase()}`}
      value={optionsOf(value).map(({ id }) => ({ value: id, label: id }))}
      onValueChange={(ids) => onChange(ids.length > 0 ? ids.map((id) => ({ id })) : undefined)}
      inputValue={text}
      setInputValue={setText}
    />
  );
}
