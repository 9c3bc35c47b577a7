import { calendarEvents, guestNames } from "../../records/calendar-events";
import { canvases } from "../../records/canvases";
import { transcriptItems } from "../../records/transcript-items";
import { notesText, takeNotes } from "../meeting-notes";
import type { Turn } from "../turn";
import { readCanvas } from "./tools";

/** A chat that may change nothing, beside the notes of a meeting: there people ask what goes on. */
export function isAboutMeeting(turn: Turn): boolean {
  const { mode, canvas_id } = turn.chat();
  return mode === "read_only" && Boolean(canvases(turn.service.store).get(canvas_id)?.calendar_event_id);
}

/** Says who is there, what was said and what the notes hold. */
export async function tellOfMeeting(turn: Turn): Promise<void> {
  const { store } = turn.service;
  const canvas = turn.service.readCanvas(turn.chat().canvas_id);
  const event = calendarEvents(store).get(canvas?.calendar_event_id ?? "");
  if (!canvas || !event) return turn.say("I can't find this meeting in the calendar any more.");
  const title = event.title ?? "this meeting";
  await readCanvas(turn, title);

  const names = guestNames(store, event);
  const lines = transcriptItems(store).list(canvas.id);
  const said = notesText(takeNotes(lines.map(({ text }) => text)));
  const notes = canvas.content.trim();
  const parts = [
    `This is **${title}**${names.length > 0 ? ` with ${names.join(", ")}` : ""}.`,
    said && `What was said until now:\n\n${said}`,
    notes ? `In the notes:\n\n${notes}` : "Nothing has been written down yet.",
  ];
  await turn.say(parts.filter(Boolean).join("\n\n"));
}
