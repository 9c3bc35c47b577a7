/*
 * Offers the views of the connectors' page in a select. It holds no state: the chosen view comes
 * in as a prop, and a choice is reported to the caller, who passes the new one back.
 */
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { type ConnectorsView, connectorsViews } from "./connectors-search";

interface ConnectorsViewSelectProps {
  readonly view: ConnectorsView;
  readonly onViewChange: (view: ConnectorsView) => void;
  readonly showConnected: boolean;
}

/** Chooses which connectors are listed. */
export function ConnectorsViewSelect({ view, onViewChange, showConnected }: ConnectorsViewSelectProps) {
  // The options keep the order in which the views are declared, and "connected" is left out where
  // the place doesn't offer it. Object.keys returns plain strings, hence the cast.
  const views = (Object.keys(connectorsViews) as ConnectorsView[])
    .filter((value) => showConnected || value !== "connected")
    .map((value) => ({ value, label: connectorsViews[value].label }));
  // The guard on value passes on a chosen view only, never an empty value.
  return (
    <Select items={views} value={view} onValueChange={(value) => value && onViewChange(value)}>
      <SelectTrigger
        variant="secondary"
        size="compact"
        aria-label="Which connectors"
        analyticsId="connections-filter-select"
        analyticsCategory="connections"
      >
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {views.map(({ value, label }) => (
          <SelectItem
            key={value}
            value={value}
            analyticsId={`connections-filter-select-${value}`}
            analyticsCategory="connections"
          >
            {label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
