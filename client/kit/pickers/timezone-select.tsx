import { useState } from "react";
import { matchItems, searchableItems } from "@/client/kit/forms/match-items";
import { useLateModule } from "@/client/kit/late-module";
import { SearchableSelect, type SearchableSelectProps } from "@/client/kit/overlays/searchable-select";
import { timezoneList } from "./timezone-list";
import { knownTimezoneOption, UTC } from "./timezone-option";

export interface TimezoneSelectProps {
  /** An IANA zone name; UTC unless given. */
  value?: string | null | undefined;
  onChange: (zone: string) => void;
  /** Also names the control in analytics. */
  id: string;
  /** As wide as its text unless given. */
  width?: SearchableSelectProps["width"];
  disabled?: boolean;
}

/** Chooses a time zone by city, name or offset. */
export function TimezoneSelect({ value, onChange, id, width = "auto", disabled }: TimezoneSelectProps) {
  const [search, setSearch] = useState("");
  const list = useLateModule(timezoneList);
  const zone = value || UTC;
  const current = knownTimezoneOption(zone);
  // The chosen zone stands first, where the list opens.
  const others = (list?.options ?? []).filter((option) => option.value !== zone);
  const zones = current ? [current, ...others] : others;
  const found = search.trim() ? matchItems(searchableItems(zones), search) : zones;
  // The button takes its text from the options, so the chosen zone stays among them.
  const isFilteredOut = current && !found.some((option) => option.value === zone);

  return (
    <SearchableSelect
      id={id}
      analyticsId={id}
      analyticsCategory="settings"
      options={isFilteredOut ? [...found, current] : found}
      selectedValue={current && zone}
      // Picking the chosen zone again keeps it.
      onSelectedValueChange={(picked) => picked && onChange(picked)}
      inputValue={search}
      onInputValueChange={setSearch}
      shouldFilter={false}
      isLoading={!list}
      width={width}
      isDisabled={disabled}
      emptyLabel="Select timezone..."
      noResultsLabel="No timezones found"
      searchPlaceholder="Search timezones..."
    />
  );
}
