import { setImmediate as letOthersIn } from "node:timers/promises";
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import type { Person } from "../records/people";
import { plainText, searchWords } from "../records/search";
import { isMember } from "../rights/levels";
import { canvasAddress } from "./tools/canvas-address";

const MOST_FOUND = 12;
/** The search pauses after that much work, so that everybody else is answered in between. */
const STEP_MS = 8;
const AROUND = 160;

/** Something with a name and a text, in which words are looked for. */
interface Searched {
  readonly kind: "canvas" | "chat" | "action item";
  readonly name: string;
  readonly address: string;
  readonly text: string;
  readonly date: string;
}

/** Reads one text when its turn comes. Undefined where the person may not open it. */
export type Look = () => Searched | undefined;

interface Found extends Searched {
  /** For each word that is looked for, its place in the text; -1 where it isn't there. */
  readonly places: readonly number[];
  /** For each word, whether it stands in the name. */
  readonly inName: readonly boolean[];
}

/** The texts that fit best, and what stands around the words there. */
export async function findPassages(
  query: string,
  looks: readonly Look[],
  signal: AbortSignal,
): Promise<(Searched & { readonly passage: string })[]> {
  const words = [...new Set(searchWords(query).flatMap((word) => word.split(/[^\p{L}\p{N}]+/u)))].filter(
    Boolean,
  );
  const found: Found[] = [];
  let begun = performance.now();
  for (const look of looks) {
    const searched = look();
    const match = searched && matchIn(searched, words);
    if (match) found.push({ ...searched, ...match });
    if (performance.now() - begun < STEP_MS) continue;
    await letOthersIn(undefined, { signal });
    begun = performance.now();
  }
  return bestOf(found, words).map((one) => ({ ...one, passage: passageOf(one) }));
}

/** All canvases that are shared with the person. */
export function canvasLooks(service: ServiceContext, person: Person): Look[] {
  const { store } = service;
  return canvases(store)
    .list()
    .map(({ id }) => () => {
      const canvas = canvases(store).get(id);
      if (!canvas || !isMember(store, person, canvas)) return undefined;
      const { title, content: text, updated_at: date } = canvas;
      return {
        kind: "canvas",
        name: title || "Untitled",
        address: canvasAddress({ service }, id),
        date,
        text,
      };
    });
}

function matchIn({ name, text }: Searched, words: readonly string[]) {
  const plainName = ` ${plainText(name)}`;
  const plain = ` ${plainText(text)}`;
  const places = words.map((word) => beginsWord(plain, word));
  const inName = words.map((word) => beginsWord(plainName, word) >= 0);
  return [...places.map((place) => place >= 0), ...inName].some(Boolean) ? { places, inName } : undefined;
}

/** A word that stands everywhere says little, and one in the name says more than one in the text. */
function bestOf(found: readonly Found[], words: readonly string[]): Found[] {
  const has = ({ places, inName }: Found, index: number) => (places[index] ?? -1) >= 0 || inName[index];
  const weights = words.map((_, index) => {
    const count = found.filter((one) => has(one, index)).length;
    return Math.log(1 + found.length / (count || 1));
  });
  const scored = found.map((one) => {
    const scores = weights.map((weight, index) =>
      has(one, index) ? weight * (one.inName[index] ? 2 : 1) : 0,
    );
    return { one, score: scores.reduce((sum, score) => sum + score, 0) };
  });
  scored.sort((a, b) => b.score - a.score || b.one.date.localeCompare(a.one.date));
  const enough = (scored[0]?.score ?? 0) / 3;
  return scored
    .filter(({ score }) => score >= enough)
    .slice(0, MOST_FOUND)
    .map(({ one }) => one);
}

function beginsWord(plain: string, word: string): number {
  let place = plain.indexOf(word);
  while (place > 0 && /[\p{L}\p{N}]/u.test(plain[place - 1] ?? "")) place = plain.indexOf(word, place + 1);
  return place;
}

/** Around the place near which most of the words stand. Texts without accents are a few letters shorter at most. */
function passageOf({ text, places }: Found): string {
  const all = places.filter((place) => place >= 0);
  const near = (place: number) => all.filter((other) => Math.abs(other - place) < AROUND).length;
  const [best = 0] = all.toSorted((a, b) => near(b) - near(a) || a - b);
  const start = Math.max(0, best - AROUND);
  const passage = text
    .slice(start, best + 2 * AROUND)
    .replace(/\s+/g, " ")
    .trim();
  return `${start > 0 ? "…" : ""}${passage}${best + 2 * AROUND < text.length ? "…" : ""}`;
}
