/*
 * Gives a fixed set of made-up meeting notes, dated back from today, or undefined for keys that
 * begin with "bad", so that a refusal can be tried too.
 */
import { DAY_MS } from "@/shared/durations";
import type { ImportedNote } from "../meeting-imports/read-notes";

const NOTES = [
  [
    "Customer council",
    "- Search comes first\n- Nobody misses the old importer\n\n- [ ] Send the summary to Halden Freight",
  ],
  ["Interview with a dispatcher", "- Writes everything down twice\n- Reads notes on the telephone, standing"],
  ["Budget for the next quarter", "- Two more people for support\n- Travel stays as it is"],
] as const;

/** What a sample service gives for a key; undefined when it refuses the key. */
export function sampleMeetingNotes(apiKey: string, now: number): ImportedNote[] | undefined {
  if (apiKey.startsWith("bad")) return undefined;
  const today = now - (now % DAY_MS);
  // Held 3, 12 and 21 days before today, each at noon UTC.
  return NOTES.map(([title, text], index) => ({
    title,
    text,
    held_at: new Date(today - (index * 9 + 3) * DAY_MS + DAY_MS / 2).toISOString(),
  }));
}
