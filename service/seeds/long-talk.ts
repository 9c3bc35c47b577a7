/*
 * Makes up a chat of any wanted length between two people and an assistant. longTalk strings
 * together rounds of four messages from oneRound: a question, a search by the assistant, the
 * tool's result and the answer. Texts come from short lists by the number of the round, so the
 * same length gives the same talk. Only role, content and user id are filled in; the caller adds
 * the rest of a message.
 */
import type { MessageEntry, StoredBlock } from "../records/chat-log";

const QUESTIONS = [
  "Which teams haven't opened their first canvas yet?",
  "What did we decide about the old importer?",
  "Can you sum up what came in overnight?",
  "Who looks after the Nordic teams this week?",
  "Is search still slow above ten thousand canvases?",
  "How many meetings were recorded yesterday?",
  "What is missing before we can write to the Spanish teams?",
] as const;

/**
 * Answer and question are picked with the same round number, so the two lists must have the same
 * length and order. Adding to just one of them would pair questions with answers to something
 * else.
 */
const ANSWERS = [
  "Four of them: two wait for their own security review, one is on holiday, and one never got the invitation.\n\nI'd write to the last one today.",
  "It stays until the end of April. After that:\n\n- old files are still read\n- nothing new is written in the old format\n- the menu entry goes",
  "Mostly thanks. Two people ask for a dark print view, and one found a way to move a folder into itself.",
  "Freya until Wednesday, then Jonas. Both answer in the shared inbox.",
  "Yes, but less than before: the median fell from 900 ms to 340 ms.\n\n```sql\nSELECT percentile_cont(0.5) WITHIN GROUP (ORDER BY took_ms)\nFROM searches WHERE day = CURRENT_DATE - 1;\n```",
  "**128**, a third more than a week ago. Most are shorter than half an hour.",
  "Only the invitation itself. The first canvas and the help pages are translated and checked.",
] as const;

const THOUGHTS = [
  "The list of teams has a column for the first canvas. I only need those without a date.",
  "This came up twice, and the later decision counts.",
  "There are two places to look: the inbox and the channel.",
] as const;

type Said = Pick<MessageEntry, "role" | "content" | "user_id">;

/** So many messages of two people with the assistant: questions, steps on the way and answers. */
export function longTalk(length: number): Said[] {
  const said: Said[] = [];
  // Whole rounds are added until there are enough messages. A length of 10 takes three rounds, 12
  // messages, and a length of 0 takes none.
  for (let round = 0; said.length < length; round++) said.push(...oneRound(round));
  // Cuts off the surplus, possibly in the middle of a round: at 10 the talk ends on the
  // assistant's search, without its result. Lengths divisible by four end on an answer.
  return said.slice(0, length);
}

/**
 * Ana asks in rounds 0, 3, 6 and so on, Ben in the others. With seven questions and three thoughts
 * the texts start over after 21 rounds.
 */
function oneRound(round: number): Said[] {
  // Links the search to its result: the same value is the id of the tool_use block and the
  // tool_use_id of the tool_result. It holds the round number so that no two rounds of a talk
  // share it.
  const call = `call_round${round}`;
  const work: StoredBlock[] = [
    { type: "thinking", thinking: pick(THOUGHTS, round) },
    { type: "tool_use", id: call, name: "search_messages", input: { tool_caption: "Looking it up" } },
  ];
  const result: StoredBlock = {
    type: "tool_result",
    tool_use_id: call,
    name: "search_messages",
    content: [{ type: "text", text: "Found" }],
    is_error: false,
  };
  return [
    {
      role: "user",
      user_id: round % 3 === 0 ? "user_ana" : "user_ben",
      content: [{ type: "text", text: pick(QUESTIONS, round) }],
    },
    { role: "assistant", user_id: null, content: work },
    { role: "tool", user_id: null, content: [result] },
    { role: "assistant", user_id: null, content: [{ type: "text", text: pick(ANSWERS, round) }] },
  ];
}

/**
 * The type asks for at least one entry, which is why the lists above are declared as const, and
 * why from[0] is there to fall back on. Indexes past the end start over: 8 in a list of seven
 * gives entry 1.
 */
function pick<T>(from: readonly [T, ...T[]], index: number): T {
  return from[index % from.length] ?? from[0];
}
