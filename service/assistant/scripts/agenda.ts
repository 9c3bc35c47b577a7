/*
 * Composes an agenda from fixed points, led by a line with the guests if the meeting has any, and
 * hands it to the artifact tool. Where the asker may not write, or the tool call fails, the same
 * text is said in the chat, so the agenda isn't lost.
 */
import { calendarEvents, guestNames } from "../../records/calendar-events";
import { canvases } from "../../records/canvases";
import { artifact } from "../tools/artifact";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

const POINTS = `1. What has changed since the last time
2. What is in the way, and who can move it
3. What we decide today
4. Who does what until when`;

/** Writes into the canvas of a meeting what to talk about, and with whom. */
export async function draftAgenda(turn: Turn): Promise<void> {
  // Without guests guestsLine gives undefined, and the filter drops it, so the points follow the
  // heading after a single blank line. With Ana and Samuel the first paragraph is "With Ana,
  // Samuel."
  const agenda = `## Agenda\n\n${[guestsLine(turn), POINTS].filter(Boolean).join("\n\n")}`;
  if (!turn.mayWrite()) return turn.say(`Here is an agenda for your meeting.\n\n${agenda}`);
  const input = { place: "below", content: agenda, tool_caption: "Drafting the agenda" };
  const { isError } = await callTool(turn, artifact, input, 500);
  await turn.say(
    isError
      ? `Here is an agenda for your meeting.\n\n${agenda}`
      : "The agenda is in the canvas. Change what doesn't fit, and add what you want to bring up.",
  );
}

function guestsLine(turn: Turn): string | undefined {
  const { store } = turn.service;
  const canvas = canvases(store).get(turn.chat().canvas_id);
  const event = calendarEvents(store).get(canvas?.calendar_event_id ?? "");
  const names = event ? guestNames(store, event) : [];
  return names.length > 0 ? `With ${names.join(", ")}.` : undefined;
}
