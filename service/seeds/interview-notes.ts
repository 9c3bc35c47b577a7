/**
 * Builds one very long Markdown document out of a few short lists of sentences. interviewNotes
 * asks conversation for 200 sections of ten blocks each and joins them with blank lines, 2,000
 * blocks in all. The choice of sentences depends only on the section's index, so the text is the
 * same at each call. Nothing is stored here; the caller gets a string.
 */
const CONVERSATIONS = 200;

const TEAMS = [
  "a school",
  "a bakery",
  "an architect's office",
  "a clinic",
  "a newspaper",
  "a shipyard",
  "a theatre",
];

const OPENINGS = [
  "They write everything down twice: once in the meeting, once for those who weren't there.",
  "The team is spread over three cities, and the notes are the only place where all of them meet.",
  "Until last spring one person kept the minutes. Since she left, nobody finds anything.",
  "They tried four tools in two years. What stayed is a folder of documents that nobody dares to delete.",
  "Mondays begin with a round in which everyone reads what the others wrote on Friday.",
];

/**
 * Has six entries, and a step of three through six reaches only positions 0 and 3. The others come
 * in through the extra steps in conversation: even sections use entries 0 to 3, odd ones 3, 4, 5
 * and 0.
 */
const FINDINGS = [
  "Search matters more than order: they don't remember where a thing stands, but how somebody put it.",
  "Decisions get lost in chats. Two weeks later the same question comes up, and the same people discuss it again.",
  "Nobody reads more than a screen. What is further down might as well not exist.",
  "A draft that several people can write in at once saves them a meeting a week.",
  "They would let an assistant prepare the agenda, but not send it.",
  "What they fear most is to overwrite each other, because it has happened to them.",
];

const WISHES = [
  "find last year's decision in ten seconds",
  "see who changed a number",
  "write without a connection on the train",
  "have the follow-ups listed after each call",
  "keep drafts to themselves until lunch",
  "print the page as it stands",
];

/** Notes of many conversations, ten blocks each: as long as documents get. */
export function interviewNotes(): string {
  return Array.from({ length: CONVERSATIONS }, (_, index) => conversation(index)).join("\n\n");
}

/**
 * The lists repeat at different lengths, so the body of a section would first come back after 210
 * sections, more than are made. The section at index 1 is headed "2. A talk with a clinic" (1 * 3
 * % 7 = 3), asks for wishes 3, 4 and 5, and is due again in 3 months. List items are joined by
 * single line breaks so that they stay one block; the blank lines between blocks come from the
 * final join.
 */
function conversation(index: number): string {
  const pick = (texts: readonly string[], step = 0) => texts[(index * 3 + step) % texts.length] ?? "";
  return [
    `## ${index + 1}. A talk with ${pick(TEAMS)}`,
    pick(OPENINGS),
    `${pick(FINDINGS)} **${pick(FINDINGS, 1)}**`,
    `### What they asked for`,
    `- To ${pick(WISHES)}\n- To ${pick(WISHES, 1)}, *even on a phone*\n- To ${pick(WISHES, 2)}`,
    pick(FINDINGS, 2),
    `> ${pick(OPENINGS, 1)}`,
    `${pick(FINDINGS, 3)} See also [the launch plan](/m/memo_01launchplan00000000000000).`,
    `- [${index % 3 === 0 ? "x" : " "}] Send them the summary\n- [ ] Ask again in ${(index % 5) + 2} months`,
    pick(OPENINGS, 2),
  ].join("\n\n");
}
