/*
 * Offers a fixed list of retention periods, adds the organisation's own if it isn't among them,
 * and saves the choice at once.
 */
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import type { OrgSettings } from "../org-settings-row";

/** Days; none keep transcripts for ever. */
const OPTIONS = [
  { value: 0, label: "Forever" },
  { value: 7, label: "7 days" },
  { value: 30, label: "30 days" },
  { value: 90, label: "90 days" },
  { value: 180, label: "180 days" },
  { value: 365, label: "1 year" },
] as const;

/** Chooses how long the organisation keeps transcripts. */
export function TranscriptRetentionSelect({
  org,
  setOrg,
  disabledReason,
  id,
}: OrgSettings & { readonly id: string }) {
  // The organisation has `null` for no limit, the list has 0. The one is turned into the other
  // here, and `chosen || null` turns it back: 0 is saved as `null`, 30 as 30.
  const days = org.transcript_retention_days ?? 0;
  const isListed = OPTIONS.some(({ value }) => value === days);
  // A stored period outside the list still needs an option, or the select would have no label for
  // it. With 45 days a seventh entry, "45 days", is added at the end; it goes again once a listed
  // period is stored.
  const options = isListed ? OPTIONS : [...OPTIONS, { value: days, label: `${days} days` }];
  return (
    <Select
      items={options}
      value={days}
      onValueChange={(chosen) => void setOrg({ transcript_retention_days: chosen || null })}
      disabled={disabledReason !== null}
    >
      <SelectTrigger
        id={id}
        analyticsId="org-transcript-retention-period-select-trigger"
        analyticsCategory="settings"
      >
        <SelectValue />
      </SelectTrigger>
      <SelectContent align="end">
        {options.map(({ value, label }) => (
          <SelectItem
            key={label}
            value={value}
            analyticsId={`org-transcript-retention-period-select-item-${value || "forever"}`}
            analyticsCategory="settings"
          >
            {label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
