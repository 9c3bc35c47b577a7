/** One element of two lists that were laid beside each other; with "unchanged" it is the old one. */
export interface Aligned<Element> {
  readonly type: "unchanged" | "added" | "removed";
  readonly element: Element;
}

/** Fifty megabytes of notes, for lists of 20,000. Longer ones count as replaced where they begin to differ. */
const MOST_CELLS = 400_000_000;

/**
 * Lays two lists beside each other such that as much as possible stays unchanged. In each stretch that changed, what was
 * removed comes before what was added. Elements are equal when their keys are.
 */
export function alignLists<Element>(
  before: readonly Element[],
  after: readonly Element[],
  keyOf: (element: Element) => unknown,
): Aligned<Element>[] {
  const numbers = new Map<unknown, number>();
  const numberOf = (element: Element) => {
    const key = keyOf(element);
    const number = numbers.get(key) ?? numbers.size;
    numbers.set(key, number);
    return number;
  };
  const old = Uint32Array.from(before, numberOf);
  const next = Uint32Array.from(after, numberOf);
  const shorter = Math.min(old.length, next.length);
  let end = 0;
  while (end < shorter && old[old.length - 1 - end] === next[next.length - 1 - end]) end++;
  // A common start is left in: cutting it off would pair other elements.
  let start = 0;
  if ((old.length - end) * (next.length - end) > MOST_CELLS) {
    while (start < shorter - end && old[start] === next[start]) start++;
  }

  const changed = walkBack(old.subarray(start, old.length - end), next.subarray(start, next.length - end));
  const aligned: Aligned<Element>[] = [];
  const add = (type: Aligned<Element>["type"], elements: readonly Element[]) => {
    for (const element of elements) aligned.push({ type, element });
  };
  add("unchanged", before.slice(0, start));
  let [oldIndex, nextIndex] = [start, start];
  for (const type of changed) {
    if (type === "added") add(type, after.slice(nextIndex, nextIndex + 1));
    else add(type, before.slice(oldIndex, oldIndex + 1));
    if (type !== "added") oldIndex++;
    if (type !== "removed") nextIndex++;
  }
  add("unchanged", before.slice(before.length - end));
  return aligned;
}

/** The way through the table of longest common subsequences, of which only the turns are kept. */
function walkBack(old: Uint32Array, next: Uint32Array): Aligned<unknown>["type"][] {
  const [height, width] = [old.length, next.length];
  if (height * width > MOST_CELLS) {
    return [...Array(height).fill("removed"), ...Array(width).fill("added")];
  }
  // A bit for each cell, and whole bytes for each row.
  const rowBytes = Math.ceil(width / 8);
  const comesFromLeft = new Uint8Array(height * rowBytes);
  const row = new Uint32Array(width);
  for (let i = 0; i < height; i++) {
    const key = old[i];
    let [diagonal, left, bits] = [0, 0, 0];
    for (let j = 0; j < width; j++) {
      const up = row[j] as number;
      if (next[j] === key) left = diagonal + 1;
      else if (left < up) left = up;
      else bits |= 1 << (j & 7);
      row[j] = left;
      diagonal = up;
      if ((j & 7) === 7 || j === width - 1) {
        comesFromLeft[i * rowBytes + (j >> 3)] = bits;
        bits = 0;
      }
    }
  }
  const isFromLeft = (i: number, j: number) =>
    (((comesFromLeft[i * rowBytes + (j >> 3)] as number) >> (j & 7)) & 1) === 1;

  const way: Aligned<unknown>["type"][] = [];
  let [i, j] = [height, width];
  while (i > 0 || j > 0) {
    if (i > 0 && j > 0 && old[i - 1] === next[j - 1]) {
      way.push("unchanged");
      i--;
      j--;
    } else if (j > 0 && (i === 0 || isFromLeft(i - 1, j - 1))) {
      way.push("added");
      j--;
    } else {
      way.push("removed");
      i--;
    }
  }
  return way.reverse();
}
