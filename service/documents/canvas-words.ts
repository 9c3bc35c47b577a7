import { MINUTE_MS } from "@/shared/durations";
import { parseMentionTokens } from "@/shared/mentions/mention-tokens";
import { doInSteps } from "../long-work/in-steps";
import { canvases } from "../records/canvases";
import { plainText, wordParts } from "../records/search";
import type { Store } from "../store/store";

/** Everybody else is answered in between. */
const STEP_MS = 8;
/** A full disk has room again by then, or is tried once more. */
const AGAIN_MS = MINUTE_MS;

/** The canvases that have all of these words in title and text. Whether they may be shown is another question. */
export function canvasesWithWords(store: Store, words: readonly string[]): ReadonlySet<string> {
  return store.words.find(wordParts(words));
}

/**
 * Lets canvases be found by their words: those that were stored without it, one after the other, and each whose title
 * or text changes. Answers the function that ends it.
 */
export function keepWords(store: Store): () => void {
  const waiting = new Set(store.words.behind("canvases"));
  let isOver = false;
  let again: ReturnType<typeof setTimeout> | undefined;

  const readNext = () => {
    if (isOver) return false;
    const begun = performance.now();
    try {
      store.transaction(() => {
        for (const id of waiting) {
          if (performance.now() - begun > STEP_MS) break;
          waiting.delete(id);
          const canvas = canvases(store).get(id);
          if (canvas) store.words.put(id, `${canvas.title ?? ""}\n${canvas.content}`, readableWords);
          else store.words.remove(id);
        }
      });
    } catch (error) {
      console.error("Words of canvases couldn't be stored", error);
      again ??= setTimeout(readRest, AGAIN_MS).unref();
    } finally {
      // Behind what others want done: the texts of a year take seconds.
      if (waiting.size > 0) doInSteps(readNext);
    }
    return false;
  };
  const readSoon = (id: string) => {
    if (waiting.size === 0) doInSteps(readNext);
    waiting.add(id);
  };

  const readRest = () => {
    again = undefined;
    for (const id of store.words.behind("canvases")) readSoon(id);
  };

  if (waiting.size > 0) doInSteps(readNext);
  const endWatching = canvases(store).onChange((change) => {
    if (change.kind === "remove") readSoon(change.previous.id);
    else if (!change.previous || hasOtherWords(change.record, change.previous)) readSoon(change.record.id);
  });
  return () => {
    isOver = true;
    clearTimeout(again);
    endWatching();
  };
}

type Worded = { readonly title: string | null; readonly content: string };

function hasOtherWords(one: Worded, other: Worded): boolean {
  return one.title !== other.title || one.content !== other.content;
}

const LINK_ADDRESS = /\]\([^)\s]*/g;

/** What people see of a markdown text, without the addresses and ids behind it. */
function readableWords(markdown: string): string[] {
  const pieces = parseMentionTokens(markdown.replaceAll(LINK_ADDRESS, "] "));
  const text = pieces
    .map((piece) => (typeof piece === "string" ? piece : ` ${piece.fallbackLabel} `))
    .join("");
  return wordParts([plainText(text)]);
}
