import { replacePassage } from "@/shared/action-items/cards/nodes/text-diff";
import { canvasFor } from "../../rights/canvases-and-folders";
import { changedSince, type Work } from "./change-here";

/** So much around a changed passage is remembered to find it again. */
const AROUND = 60;

/** What a text reads where it was changed, and what it read there before. */
export interface ChangedPassage {
  readonly canvas_id: string;
  readonly before: string;
  readonly after: string;
}

/** Changes the text of a canvas for everybody who writes in it, and remembers how to go back. */
export async function changeText(
  work: Work,
  canvasId: string,
  change: (markdown: string) => string,
): Promise<ChangedPassage> {
  await work.service.prepareCanvas(canvasId);
  return changeTextNow(work, canvasId, change);
}

/** The same for texts that must change together: nobody else comes in between. */
export function changeTextNow(
  { service, person }: Work,
  canvasId: string,
  change: (markdown: string) => string,
): ChangedPassage {
  const { id } = canvasFor(service.store, person, canvasId, "editor");
  let passage = { before: "", after: "" };
  service.writeCanvas(
    id,
    (text) => {
      const changed = change(text);
      passage = changedPassage(text, changed);
      return changed;
    },
    person.id,
  );
  return { canvas_id: id, ...passage };
}

/** Brings back what stood there, unless people have written something else there since. */
export async function takeTextBack(work: Work, { canvas_id, before, after }: ChangedPassage): Promise<void> {
  if (before === after) return;
  await changeText(work, canvas_id, (text) => {
    const earlier = text.trim() === after.trim() ? before : replacePassage(text, after, before);
    if (earlier === undefined) throw changedSince("this text");
    return earlier;
  });
}

function changedPassage(before: string, after: string): Pick<ChangedPassage, "before" | "after"> {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end++;
  if (start === before.length && start === after.length) return { before: "", after: "" };
  const from = Math.max(0, start - AROUND);
  const left = Math.max(0, end - AROUND);
  return { before: before.slice(from, before.length - left), after: after.slice(from, after.length - left) };
}
