import type { ComparedPair } from "./compare-texts";

/** So many lines stay in sight around each change. */
const CONTEXT_LINES = 3;

interface Section {
  /** Where it begins among all lines. */
  readonly start: number;
  readonly lines: readonly ComparedPair[];
  readonly isFolded: boolean;
}

/** Parts a comparison into what is near a change and what can be folded away. */
export function foldUnchanged(lines: readonly ComparedPair[]): readonly Section[] {
  const isNear = nearChanges(lines);
  const sections: Section[] = [];
  let start = 0;
  for (let end = 1; end <= lines.length; end++) {
    if (end < lines.length && isNear[end] === isNear[start]) continue;
    sections.push({ start, lines: lines.slice(start, end), isFolded: !isNear[start] });
    start = end;
  }
  return sections;
}

function nearChanges(lines: readonly ComparedPair[]): readonly boolean[] {
  const isNear = lines.map(() => false);
  for (const [index, { isChanged }] of lines.entries()) {
    if (isChanged) isNear.fill(true, Math.max(0, index - CONTEXT_LINES), index + CONTEXT_LINES + 1);
  }
  // A single line takes no more room than the fold in its place would.
  return isNear.map((near, index) => near || (isNear[index - 1] !== false && isNear[index + 1] !== false));
}
