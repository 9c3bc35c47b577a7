import type { CalendarRecord } from "../records/connection-accounts";

/** What a newly connected calendar account holds. Only its own calendar is synced at first. */
export function firstCalendars(owner: string): CalendarRecord[] {
  return [
    calendar("own", owner, "#4a4fd4", null, true),
    calendar("team", "Team", "#0f7b45", "Who is away, and when we meet", false),
    calendar("holidays", "Public holidays", "#b35309", null, false),
    calendar("rooms", "Rooms", null, "Which room is free", false),
  ];
}

function calendar(
  id: string,
  name: string,
  background_color: string | null,
  description: string | null,
  selected: boolean,
): CalendarRecord {
  return { id: `calendar_${id}`, name, description, background_color, selected };
}
