import type { CalendarEvent } from "@/api/types";
import { resolveMeetingLink } from "./meeting-link";

/** Whether an event is a meeting: somebody else is invited, or it's held online. The rest is a note to oneself. */
export function isMeeting(
  event: Pick<CalendarEvent, "guests" | "provider_data">,
  userEmail: string | null | undefined,
): boolean {
  const own = plainEmail(userEmail);
  const hasOthers = event.guests?.some(({ email }) => !own || plainEmail(email) !== own);
  return hasOthers || resolveMeetingLink(event).link !== null;
}

export function plainEmail(email: string | null | undefined): string | undefined {
  return email?.trim().toLowerCase();
}
