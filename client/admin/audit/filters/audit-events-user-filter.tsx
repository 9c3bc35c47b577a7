/*
 * Offers a choice of people by whom to narrow the events. The parent holds bare user ids; the
 * records behind them are looked up here to give the chip its names. The list of people is asked
 * for without limits on type or status, and a toggle or a clear passes the complete new selection
 * to the parent.
 */
import { useState } from "react";
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { ClearSelections, FilterPopover } from "@/client/kit/filters/filter-popover";
import { selectionLabel, toggled } from "@/client/kit/filters/selections";
import { chosenNames, PeopleChoices } from "@/client/things/person/people-choices";

const ID = "audit-events-user-filter";

/** Events tell of bots and of people who have left, too. */
const EVERYBODY = { type: null, status: null };

interface AuditEventsUserFilterProps {
  /**
   * May come from the address of the page, so an id can be here without its person having been
   * picked in this list.
   */
  readonly selectedUserIds: readonly string[];
  readonly onSelectedUserIdsChange: (ids: string[]) => void;
}

/** Narrows events to what some people did. */
export function AuditEventsUserFilter({
  selectedUserIds: selected,
  onSelectedUserIdsChange: onChange,
}: AuditEventsUserFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Needed for the chip even while the popover is closed, so it can't be left to the list of
  // choices inside.
  const { usersById } = useUsersByIds(selected);
  // Without a selection, both the chip's clear action and the button under the people are left
  // out.
  const hasSelection = selected.length > 0;
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="audit-log"
      open={isOpen}
      onOpenChange={setIsOpen}
      chip={{
        label: "User",
        prefix: "User:",
        value: selectionLabel(chosenNames(selected, usersById, userDisplayName)),
        truncateValue: true,
        clearLabel: "Clear user filter",
        onClear: hasSelection ? () => onChange([]) : undefined,
      }}
    >
      <PeopleChoices
        selected={selected}
        onToggle={(id) => onChange(toggled(selected, id))}
        userFilters={EVERYBODY}
        analyticsId={ID}
      >
        {hasSelection && <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => onChange([])} />}
      </PeopleChoices>
    </FilterPopover>
  );
}
