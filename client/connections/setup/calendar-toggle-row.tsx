/*
 * Draws one calendar as a row with a switch and keeps no state of its own. The switch shows
 * `selected`, and a toggle is only passed on, so the row changes once the caller hands down the
 * new value.
 */
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";

interface CalendarToggleRowProps {
  readonly name: string;
  readonly description?: string | null | undefined;
  /** As the calendar has it in its own service. */
  readonly backgroundColor?: string | null | undefined;
  readonly selected: boolean;
  readonly onToggle: (selected: boolean) => void;
}

/** One calendar with whether it is synced. */
export function CalendarToggleRow({
  name,
  description,
  backgroundColor,
  selected,
  onToggle,
}: CalendarToggleRowProps) {
  // The label wraps the switch, so a click on the name works it too and no id is needed. The dot
  // is hidden from screen readers and keeps its colour in forced-colours mode.
  return (
    <Label className="min-h-12 min-w-0 cursor-pointer gap-3 py-2 font-normal">
      {backgroundColor && (
        <span
          aria-hidden
          className="forced-color-adjust-none size-2.5 shrink-0 rounded-full"
          style={{ backgroundColor }}
        />
      )}
      <span className="flex min-w-0 flex-1 flex-col">
        <span className="truncate">{name}</span>
        {description && <span className="truncate text-secondary-foreground text-xs">{description}</span>}
      </span>
      <Switch
        checked={selected}
        onCheckedChange={(checked) => onToggle(checked)}
        analyticsId="manage-calendars-toggle"
        analyticsCategory="settings"
      />
    </Label>
  );
}
