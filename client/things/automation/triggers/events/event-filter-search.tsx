/*
 * Lets the user choose filter values from a list that the service searches, either one or several.
 * Both controls share a hook that holds the search text, loads the matching options and turns a
 * picked id back into an option with its label. That hook knows only the options loaded for the
 * current search, so values chosen earlier have to come from the filter's own value. The open
 * state belongs to the caller.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import type { EventTriggerFilter, EventTriggerFilterOption } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { Badge } from "@/client/kit/basics/badge";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { MultiSelect } from "@/client/kit/forms/multi-select";
import { Icon } from "@/client/kit/icons/icon";
import { InputAutocomplete } from "@/client/kit/pickers/input-autocomplete";
import { type EventFilterProps, optionsOf } from "./event-filters";

interface EventFilterSearchProps extends EventFilterProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** One value out of a list of the service. */
export function EventFilterSearchSelect({
  filter,
  value,
  onChange,
  open,
  onOpenChange,
}: EventFilterSearchProps) {
  // The filter must have an `options_endpoint`, since the hook sends its request there.
  // `EventTriggerFilterInput` renders this control only when there is one.
  const { search, findOption } = useOptionSearch(filter);
  // The field and the choice take each other's place: whoever works with one goes on from the other.
  const [isInUse, setIsInUse] = useState(false);
  const [chosen] = optionsOf(value);
  if (chosen) {
    const label = chosen.label ?? chosen.id;
    return (
      <Badge variant="outline" className="h-7 max-w-full gap-1 overflow-visible bg-accent pr-0.5 pl-2">
        <span className="truncate">{label}</span>
        <IconButton
          label={`Remove ${label}`}
          size="iconXs"
          analyticsId="clear-filter"
          analyticsCategory="agents-triggers-dialog"
          autoFocus={isInUse}
          onClick={() => {
            // Makes the search field take the focus when it replaces the badge. It starts as
            // false, so a filter that is merely shown doesn't grab the focus.
            setIsInUse(true);
            onChange(undefined);
          }}
        >
          <Icon name="IconCrossSmall" size={12} />
        </IconButton>
      </Badge>
    );
  }
  return (
    <InputAutocomplete
      {...search}
      autoFocus={isInUse}
      clearOnSelect
      selectedValue=""
      onSelectedValueChange={(id) => {
        setIsInUse(true);
        onChange(findOption(id));
      }}
      open={open}
      onOpenChange={onOpenChange}
    />
  );
}

/** Several values out of a list of the service. */
export function EventFilterMultiSelect({
  filter,
  value,
  onChange,
  open,
  onOpenChange,
}: EventFilterSearchProps) {
  const { search, findOption } = useOptionSearch(filter);
  const chosen = optionsOf(value);
  const choose = (ids: readonly string[]) => {
    // Chosen options come first because the loaded list may no longer hold them. With "a" chosen
    // and a search that lists only "b", the ids "a" and "b" resolve to the stored "a" and the
    // loaded "b". The set drops repeated ids.
    const options = [...new Set(ids)].map(
      (id) => chosen.find((option) => option.id === id) ?? findOption(id),
    );
    // An id that is neither chosen, loaded nor allowed as a custom value has no option and is
    // dropped.
    const found = options.filter((option) => option !== undefined);
    onChange(found.length > 0 ? found : undefined);
  };
  return (
    <MultiSelect
      {...search}
      selectedValues={chosen.map(({ id, label }) => ({ value: id, label: label ?? id }))}
      onSelectedValuesChange={choose}
      shouldFilter={false}
      open={open}
      onOpenChange={onOpenChange}
    />
  );
}

const OPTION_COUNT = 20;
/**
 * Five minutes in which the same search is answered from the cache without a new request.
 */
const FRESH_MS = 300_000;

/** Every path that the schema names answers as this one does. */
type OptionsPath = "/action_items/slack/channels";

/** The list that a filter is chosen from, searched by the service. */
function useOptionSearch({
  label,
  options_endpoint,
  options_endpoint_params,
  allow_custom_values: allowCreate = false,
}: EventTriggerFilter) {
  const [text, setText] = useState("");
  // The filter's own parameters come last and so win over the defaults, such as the option count.
  // Without any text no `query` is sent.
  const query = {
    ...(text && { query: text }),
    first: OPTION_COUNT,
    dedupe_by_name: true,
    ...options_endpoint_params,
  };
  // The options of the previous search stay while the next ones load. They count as loading below,
  // so they don't pass for the new result.
  const { data, isLoading, isPlaceholderData } = useApiQuery(
    "get",
    options_endpoint as OptionsPath,
    { params: { query } },
    { staleTime: FRESH_MS, placeholderData: keepPreviousData },
  );
  const options = data?.data ?? [];
  return {
    search: {
      searchValue: text,
      onSearchValueChange: setText,
      items: options.map(({ key, label }) => ({ value: key, label })),
      isLoading: isLoading || isPlaceholderData,
      placeholder: `Search ${label.toLowerCase()}...`,
      emptyMessage: text ? "No results found" : "Type to search",
      allowCreate,
    },
    // The service calls it `key`, the stored filter `id`. A custom value is trimmed and serves as
    // its own label: " bug " becomes "bug", and blank text gives undefined.
    findOption(id: string): EventTriggerFilterOption | undefined {
      const option = options.find(({ key }) => key === id);
      if (option) return { id, label: option.label };
      return allowCreate && id.trim() ? { id: id.trim(), label: id.trim() } : undefined;
    },
  };
}
