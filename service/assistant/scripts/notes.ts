/*
 * Turns what was said in a canvas's recordings into notes and always answers with them in the
 * chat, unless nothing was heard. Whoever may write gets them below the canvas text as well, and a
 * failed write only changes the sentence in front of them.
 */
import { DateTime } from "luxon";
import { timeZoneFor } from "../../records/people";
import { notesText, takeNotes } from "../meeting-notes";
import { recordingsToNote, saidIn } from "../recorded-meeting";
import { artifact } from "../tools/artifact";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** Writes down what stays of a meeting, in the canvas too if whoever asks may change it. */
export async function writeNotes(turn: Turn): Promise<void> {
  const { store } = turn.service;
  const said = saidIn(store, recordingsToNote(store, turn.chat().canvas_id));
  const [first] = said;
  if (!first) return turn.say("I heard nothing in this recording, so there is nothing to write down.");

  // With || an empty result of notesText gets the stock sentence too, which ?? would let through.
  const notes =
    notesText(takeNotes(said.map(({ text }) => text))) || "It was a short talk, and nothing was decided.";
  if (!turn.mayWrite()) return turn.say(`Here are the notes of your meeting.\n\n${notes}`);
  // The heading takes its time from the first thing said, as the asker's clock shows it, for
  // example "3 March, 14:05".
  const start = DateTime.fromISO(first.start_time, { zone: timeZoneFor(store, turn.asker()) });
  const heading = `## Meeting notes, ${start.toFormat("d LLLL, HH:mm")}`;
  const input = { place: "below", content: `${heading}\n\n${notes}`, tool_caption: "Writing the notes" };
  const { isError } = await callTool(turn, artifact, input, 500);
  const place = isError
    ? "Here are the notes of your meeting."
    : "The notes of your meeting are in the canvas.";
  await turn.say(`${place}\n\n${notes}`);
}
