interface SplitThought {
  /** The first words of the thought, as plain text. */
  readonly lead: string;
  readonly rest: string;
}

/** Thoughts up to this length are shown whole. */
const SHORT_THOUGHT = 160;
/** Shorter ones are rather an "Hm." or the number of a list. */
const FIRST_SENTENCE = /^.{12,}?[.!?:](?=\s|$)/;
const STARTS_WITH_CODE = /^(?:`{3}|~{3})/;
/** The marks of markdown, which a plain text would show. */
const MARKS = /^(?:#{1,6}|[-*+>]|\d+\.)\s+|\*{1,3}|`|__/g;

/** A long thought shows its first words, and the others on demand. */
export function splitThought(text: string): SplitThought {
  const thought = text.trim();
  const [line = ""] = thought.split("\n", 1);
  if (thought.length <= SHORT_THOUGHT && line === thought) return { lead: thought, rest: "" };
  if (STARTS_WITH_CODE.test(thought)) return { lead: "", rest: thought };
  const lead = line === thought ? (FIRST_SENTENCE.exec(line)?.[0] ?? line) : line;
  return { lead: lead.replaceAll(MARKS, "").trim(), rest: thought.slice(lead.length).trim() };
}
