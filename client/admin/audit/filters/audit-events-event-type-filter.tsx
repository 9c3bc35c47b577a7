/*
 * Offers the known event types as a searchable list in which several can be chosen. The selection
 * belongs to the parent: a choice computes the next list and passes it up, and chip and check
 * marks follow once it returns as a prop. Only the open state of the popover is kept here.
 */
import { useState } from "react";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandList,
} from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";
import { selectionLabel, toggled } from "@/client/kit/filters/selections";
import { type AuditEventType, auditEventTypeLabel, auditEventTypes } from "@/shared/audit/audit-event-types";

/**
 * Stem of the analytics ids. A choice adds its raw type to it, and the clear button adds
 * "-clear-all".
 */
const ID = "audit-events-event-type-filter";

interface AuditEventsEventTypeFilterProps {
  /**
   * Holds raw types, not labels. Labels are looked up for display and given to the search as
   * keywords beside the raw value, so rewording one doesn't disturb a stored selection.
   */
  readonly selectedEventTypes: readonly AuditEventType[];
  /**
   * Gets the complete new selection, not the one type that changed. An empty list means that the
   * filter is cleared.
   */
  readonly onSelectedEventTypesChange: (types: AuditEventType[]) => void;
}

/** Narrows events to some kinds. */
export function AuditEventsEventTypeFilter({
  selectedEventTypes: selected,
  onSelectedEventTypesChange: onChange,
}: AuditEventsEventTypeFilterProps) {
  // Changed just by the popover itself. A choice doesn't set it, so several types can be ticked in
  // one go.
  const [isOpen, setIsOpen] = useState(false);
  // Governs both ways of clearing, the one on the chip and the one under the list. With nothing
  // selected neither is offered.
  const hasSelection = selected.length > 0;
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="audit-log"
      open={isOpen}
      onOpenChange={setIsOpen}
      chip={{
        label: "Event type",
        prefix: "Event type:",
        value: selectionLabel(selected.map(auditEventTypeLabel)),
        truncateValue: true,
        clearLabel: "Clear event type filter",
        onClear: hasSelection ? () => onChange([]) : undefined,
      }}
    >
      <Command label="Event types">
        <CommandInput placeholder="Search event types..." />
        <CommandList>
          <CommandEmpty>No event types found</CommandEmpty>
          <CommandGroup heading="Event types">
            {auditEventTypes.map((type) => (
              <FilterChoice
                key={type}
                value={type}
                keywords={[auditEventTypeLabel(type)]}
                isSelected={selected.includes(type)}
                onToggle={() => onChange(toggled(selected, type))}
                analyticsId={`${ID}-${type}`}
              >
                <span className="truncate">{auditEventTypeLabel(type)}</span>
              </FilterChoice>
            ))}
          </CommandGroup>
        </CommandList>
        {hasSelection && <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => onChange([])} />}
      </Command>
    </FilterPopover>
  );
}
