const WORDS = [
  "and share it with the team",
  "before the end of the week",
  "as soon as everybody agrees",
  "so that nobody has to ask twice",
];
const EXAMPLES = [
  ["The open questions", "Who answers them"],
  ["The next steps", "Who takes them on"],
] as const;
const HEADINGS = ["Next steps", "Open questions", "What we decided"];

/** Continues a markdown text by fixed rules; null where nothing is to be added. */
export function continueText(before: string, after: string): string | null {
  const line = before.slice(before.lastIndexOf("\n") + 1);
  const isInCode = (before.match(/^[ \t]*```/gm)?.length ?? 0) % 2 === 1;
  if (isInCode || !line.trim()) return null;
  const isLineEnd = /^\s*(?:\n|$)/.test(after);
  const heading = /^#{1,6} +(.*)$/.exec(line);
  if (heading) return isLineEnd ? restOfHeading(heading[1] ?? "") : null;
  if (isLineEnd && /\bsuch as:?\s*$/i.test(line)) {
    const [first, second] = choose(EXAMPLES, line);
    return `${/:\s*$/.test(line) ? "" : ":"}\n\n- ${first}\n- ${second}`;
  }
  // A finished sentence needs nothing, and neither does a list's mark or a row of a table.
  if (/[.!?:;|]\s*$/.test(line) || !/\p{L}{2,}/u.test(line)) return null;
  const words = choose(WORDS, line);
  return `${/\s$/.test(line) ? "" : " "}${words}${/^\p{L}/u.test(after) ? " " : ""}`;
}

function restOfHeading(begun: string): string | null {
  const heading = HEADINGS.find((each) => each.toLowerCase().startsWith(begun.toLowerCase()));
  return heading?.slice(begun.length) || null;
}

/** Chooses one of several continuations, always the same one for the same text. */
function choose<Choice>(choices: readonly [Choice, ...Choice[]] | readonly Choice[], text: string): Choice {
  const sum = [...text.trim()].reduce((total, sign) => total + (sign.codePointAt(0) ?? 0), 0);
  return choices[sum % choices.length] as Choice;
}
