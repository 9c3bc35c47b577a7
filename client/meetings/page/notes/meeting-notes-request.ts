import { DateTime } from "luxon";
import type { CanvasType } from "@/api/types";
import type { MeetingsSearch } from "@/client/meetings/page/meetings-search";

const PAGE_SIZE = 50;

/** What the service is asked for to fill the list of notes. */
export function meetingNotesRequest({ query, view = "involved", created_at }: MeetingsSearch) {
  const day = meetingsDay(created_at);
  return {
    size: PAGE_SIZE,
    canvas_type: ["meeting"] satisfies CanvasType[],
    view,
    sort_by: "created_at",
    sort_direction: "desc",
    query,
    meeting_from: day?.startOf("day").toUTC().toISO() ?? undefined,
    meeting_to: day?.endOf("day").toUTC().toISO() ?? undefined,
  } as const;
}

/** The day that an address asks for, as the computer's own calendar has it. */
export function meetingsDay(created_at: string | undefined): DateTime | undefined {
  const day = DateTime.fromISO(created_at ?? "");
  return day.isValid ? day : undefined;
}
