/*
 * Sends one notification per person about finished notes, linked to their canvas. A canvas that is
 * gone ends it silently; one without a calendar event leaves only the asker to tell.
 */
import type { ServiceContext } from "../context";
import { calendarEvents, guestsOf } from "../records/calendar-events";
import { titlePart } from "../records/canvas-notices";
import { canvases } from "../records/canvases";
import { notify, textPart } from "../records/notifications";
import { people } from "../records/people";
import { canOpen } from "../rights/levels";

/** Tells who asked for a meeting's notes that they are written, and whoever else was there and can open them. */
export function tellNotesReady(service: ServiceContext, canvasId: string, askerId: string): void {
  const { store } = service;
  const canvas = canvases(store).get(canvasId);
  if (!canvas) return;
  const event = calendarEvents(store).get(canvas.calendar_event_id ?? "");
  const parts = [textPart("Notes of "), titlePart(canvas), textPart(" are ready")];
  // The Set keeps somebody who is asker, owner of the event and guest at once from being told
  // twice.
  for (const userId of new Set([askerId, ...(event ? [event.user_id, ...guestsOf(event)] : [])])) {
    // Holds for the asker too: having asked doesn't replace the right to open the canvas.
    if (!canOpen(store, people(store).get(userId), canvas)) continue;
    notify(service, userId, { type: "meeting.notes.ready", parts, link: `/m/${canvas.id}` });
  }
}
