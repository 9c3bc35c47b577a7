/*
 * Checks the pure functions behind the activity display without a browser: durations, the grouping
 * of steps into rails, the rows of a rail, search results, the lead of a thought and a subagent's
 * messages. Small builders make transcript items that all start at the same noon, so any
 * difference in time comes from a call's stop_ms. Most expectations are reduced to ids or short
 * words, which keeps order and visibility readable.
 */
import { expect, test } from "vitest";
import type { ChatContentBlock, ResourceQueryResultEvent } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import type { ChatTranscriptItem, TranscriptBlock } from "@/client/chat/transcript/transcript-item";
import { formatElapsedDuration, newestStepStartMs, workedMs } from "./elapsed-time";
import { buildRailRows, isStepDone, placeRailRows, railSteps } from "./rail/rail-rows";
import { groupResourceResults, shownResultCount } from "./results/resource-results";
import { normalizeActivityMessages } from "./subagents/activity-messages";
import { splitThought } from "./thinking/split-thought";
import { groupTranscriptUnits, type TranscriptStep } from "./transcript-units";

const NOON = "2027-01-01T12:00:00.000Z";
const NOON_MS = Date.parse(NOON);

/**
 * The overrides are spread last, so they can replace any field, the creation time and block
 * included.
 */
function item(
  id: string,
  block: TranscriptBlock,
  more: Partial<ChatTranscriptItem> = {},
): ChatTranscriptItem {
  return { id, originalMessageId: id, role: "assistant", createdAt: NOON, block, ...more };
}

const thought = (id: string, ...childItems: ChatTranscriptItem[]) =>
  item(id, { type: "thinking", thinking: "Hm" }, { childItems }) as TranscriptStep;
/**
 * A stop_ms of 0 stands for a call without a recorded end.
 */
const call = (id: string, more: Partial<ChatTranscriptItem> = {}, name = "search", stop_ms = 0) =>
  item(id, { type: "tool_use", id, name, input: {}, stop_ms }, more) as TranscriptStep;
const found = (resource_source: string, url?: string): ResourceQueryResultEvent => ({
  type: "resource_query_result",
  resource_source,
  resource_type: "page",
  resource_name: "Plan",
  url,
});

// Less than a full second, a negative number and NaN give no text. Fractions are cut, so 14,900 ms
// is "14s", and a zero part is dropped: 120,000 ms is "2m". 3,780,000 ms is 63 minutes, hence "1h
// 3m".
test.each([
  [-5, undefined],
  [999, undefined],
  [Number.NaN, undefined],
  [14_900, "14s"],
  [120_000, "2m"],
  [125_000, "2m 5s"],
  [3_780_000, "1h 3m"],
])("%i ms is told as %s", (ms, text) => {
  expect(formatElapsedDuration(ms)).toBe(text);
});

// The text item "c" breaks the run, so "a" and "b" share a rail and "d" starts another. A rail
// takes the id of its first step.
test("a run of steps shares one rail, which stays the same while nothing is added", () => {
  const steps = [thought("a"), call("b")];
  const items = [...steps, item("c", { type: "text", text: "So" }), call("d")];
  const units = groupTranscriptUnits(items);
  expect(units.map(({ kind, id }) => [kind, id])).toEqual([
    ["rail", "a"],
    ["item", "c"],
    ["rail", "d"],
  ]);
  // Compared by identity, not by content: the untouched units must be the very same objects though
  // the input array is new. Only the third changes, as "e" joins the rail of "d".
  const next = groupTranscriptUnits([...items, call("e")]);
  expect([next[0] === units[0], next[1] === units[1], next[2] === units[2]]).toEqual([true, true, false]);
});

test("time counts from the first step to the end of the last", () => {
  // The middle call ends four seconds after noon. The last call's 0 must not pull the end back, so
  // the time worked stays 4,000 ms.
  const steps = [thought("a"), call("b", {}, "search", NOON_MS + 4_000), call("c")];
  expect(workedMs(steps)).toBe(4_000);
  // All steps were created at noon, so the extra four seconds can only come from the end of "b".
  expect(newestStepStartMs(steps)).toBe(NOON_MS + 4_000);
  expect([workedMs([thought("a")]), workedMs([]), newestStepStartMs([])]).toEqual([0, 0, undefined]);
});

test("a batch opens to its calls and what they found", () => {
  const batched = { batchToolUseId: "b" };
  // The batch sits inside a thought, and its calls point back to it through batchToolUseId. The
  // rows come out flat, with the batch's results in a row of their own after its calls.
  const steps = railSteps([
    thought(
      "a",
      call("b", { resourceEvents: [found("notion")] }, "batch"),
      call("b1", batched),
      call("b2", batched),
    ),
    call("c"),
  ]);
  const rows = buildRailRows(steps);
  expect(rows.map(({ id }) => id)).toEqual(["a", "b", "b1", "b2", "b-results", "c"]);

  // Reduces each row to one word: "into" means that the next row belongs to a batch, and "last"
  // wins over it.
  const places = (open: string[]) =>
    placeRailRows(rows, new Set(open)).map(({ isVisible, isLast, nextIsBatched }) =>
      isVisible ? (isLast ? "last" : nextIsBatched ? "into" : "on") : "hidden",
    );
  // Closed, the batch hides its two calls and its results, and its own row no longer leads into
  // them.
  expect(places([])).toEqual(["on", "on", "hidden", "hidden", "hidden", "last"]);
  // Open, "b" and "b1" lead into a call and "b2" into the results, which themselves lead on to "c"
  // as an ordinary row.
  expect(places(["b"])).toEqual(["on", "into", "into", "into", "on", "last"]);
});

// The two flags are isFinal and isLive. A call follows its own done field until the turn ends,
// whereas a thought is finished once it is no longer the final step.
test.each([
  ["a running call", call("a", { done: false }), false, true, false],
  ["a running call once the turn is over", call("a", { done: false }), false, false, true],
  ["the thought that goes on", thought("a"), true, true, false],
  ["an earlier thought", thought("a"), false, true, true],
])("%s", (_, step, isFinal, isLive, isDone) => {
  expect(isStepDone(step, isFinal, isLive)).toBe(isDone);
});

// The repeated "x" counts once. The two results without an address can't be matched that way and
// both count, which puts "notion" first with 2.
test("the same address counts once, and the largest source comes first", () => {
  const groups = groupResourceResults([
    found("web", "x"),
    found("notion"),
    found("web", "x"),
    found("notion"),
  ]);
  expect(groups.map(({ source, count }) => [source, count])).toEqual([
    ["notion", 2],
    ["web", 1],
  ]);
  // The cap starts at 99 itself, so 98 is the highest number shown exactly.
  expect([98, 99, 120].map(shownResultCount)).toEqual(["98", "99+", "99+"]);
});

/**
 * The sentence has 63 characters and a space follows it, so the rest begins at index 64.
 */
const LONG = "The plan names no owner for the status page, so I look for one. ".repeat(4).trim();

// The lead is the first line or, in a long text, the first sentence, with its bold marks removed.
// A code block offers no lead and stays whole in the rest.
test.each([
  ["Look it up.", "Look it up.", ""],
  ["**Looking** for owners\nThe plan has none.", "Looking for owners", "The plan has none."],
  [LONG, "The plan names no owner for the status page, so I look for one.", LONG.slice(64)],
  ["```\ncode\n```", "", "```\ncode\n```"],
])("%j begins with %j", (text, lead, rest) => {
  expect(splitThought(text)).toEqual({ lead, rest });
});

test("a subagent's chat shows its tasks and its result", () => {
  const say = (text: string): ChatContentBlock => ({ type: "text", text });
  const message = (id: string, role: ChatMessage["role"], ...content: ChatContentBlock[]): ChatMessage => ({
    id,
    role,
    created_at: NOON,
    content,
  });
  // Four messages become three: the notice of the failed task is dropped, and the complete_task
  // call is turned into its result as text.
  const messages = normalizeActivityMessages([
    message("1", "user", say("Find owners"), say("Answer in JSON")),
    message("2", "user", say("[Async task failed] build")),
    message("3", "assistant", { type: "tool_use", id: "t", name: "complete_task", input: { result: "Ana" } }),
    message("4", "tool", { type: "tool_result", tool_use_id: "t", name: "complete_task", content: [] }),
  ]);
  expect(messages.map(({ content }) => content[0])).toMatchObject([
    say("Find owners"),
    say("Ana"),
    { type: "tool_result" },
  ]);
  // Just the task itself is kept from the first message; the instruction about the answer's format
  // is gone.
  expect(messages[0]?.content).toHaveLength(1);
});
