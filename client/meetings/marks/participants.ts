import type { CalendarEvent, Canvas, User } from "@/api/types";

/** Who is invited to an event or works on notes of it, as far as they have accounts. */
export function collectEventParticipants({ guests, canvases }: CalendarEvent): readonly User[] {
  return uniquePeople([...guestUsers(guests), ...(canvases ?? []).flatMap(canvasUsers)]);
}

/** Who gets into a canvas by name, with the guests of its event if it's shared with them. */
export function collectCanvasParticipants(canvas: Canvas): readonly User[] {
  const guests = canvas.shared_with_calendar_guests ? canvas.calendar_event?.guests : undefined;
  return uniquePeople([...canvasUsers(canvas), ...guestUsers(guests)]);
}

function guestUsers(guests: CalendarEvent["guests"] = []): readonly User[] {
  return guests.flatMap(({ user }) => user ?? []);
}

function canvasUsers({ creator, permissions }: Canvas): readonly User[] {
  const invited = (permissions ?? []).flatMap(({ grantee_type, grantee_user }) =>
    grantee_type === "user" && grantee_user ? grantee_user : [],
  );
  return creator ? [creator, ...invited] : invited;
}

/** By name. Of somebody who comes up twice, the later record counts. */
function uniquePeople(people: readonly User[]): readonly User[] {
  const byId = new Map(people.map((person) => [person.id, person]));
  return [...byId.values()].sort((one, other) => sortName(one).localeCompare(sortName(other)));
}

function sortName({ id, full_name, email }: User): string {
  return full_name || email || id;
}
