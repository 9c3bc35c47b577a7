/*
 * Plays tool use with fixed material: nothing is searched, run or loaded here, and the answers are
 * written out in advance. Each tool follows the same path: turn.call gives an id, reports carry
 * that id while the call is open, and turn.finish closes it before the answer is said. readCanvas
 * is a step for other scripts and leaves the answer to them.
 */
import type { ResourceQueryResultEvent, ToolResultEntry } from "@/api/types";
import type { Turn } from "../turn";

/**
 * The two omitted fields are added when a result is reported, since the id exists only after the
 * call has been opened.
 */
type Found = Omit<ResourceQueryResultEvent, "type" | "tool_use_id">;

/**
 * Calling issue up here works because function declarations are hoisted; as a const arrow function
 * further down it would throw while the module loads.
 */
const FOUND: readonly Found[] = [
  issue("Spanish texts of the invitation", "NW-214"),
  issue("Old importer: keep for a month?", "NW-198"),
  issue("Weekend support during the beta", "NW-231"),
  {
    resource_source: "slack",
    resource_type: "message",
    resource_name: "#launch: who answers on the weekend?",
    url: "https://northwind.slack.example/archives/launch/p1",
  },
  { resource_source: "korvel", resource_type: "canvas", resource_name: "Rollout by region" },
];

/**
 * Thinks first and then says the conclusion, without any tool call.
 */
export async function think(turn: Turn): Promise<void> {
  await turn.think(
    `Two things pull in different directions here. Opening the beta early brings answers early, but every team that meets the old importer asks for help, and support is thin on weekends.

If the first twelve teams come from one region, one person can look after them. That speaks for the Nordics: they wait for nothing.

So: begin small, on a Monday, and decide on the rest after a week.`,
  );
  await turn.say("Begin with the twelve Nordic teams on a Monday and decide on the rest a week later.");
}

/** Several tools at once, with what they found. */
export async function searchTools(turn: Turn): Promise<void> {
  await turn.think(
    "Open questions may stand in the issues, in the channel and in the repository. I look everywhere at once.",
  );
  const callId = await turn.call("batch", {
    tool_caption: "Looking for open questions",
    invocations: [
      {
        name: "search_issues",
        input: { query: "launch", state: "open" },
        tool_caption: "Searching the issues",
      },
      { name: "search_messages", input: { channel: "#launch" }, tool_caption: "Reading #launch" },
      {
        name: "bash",
        input: { command: "grep -rc TODO importer" },
        tool_caption: "Counting what is left to do",
      },
    ],
  });
  await turn.pause(1200);
  // Results come one by one, all under the id of the batch and not of a single search. With five
  // of them the pauses add up to 1200 + 5 × 150 = 1950.
  for (const found of FOUND) {
    turn.report({ type: "resource_query_result", tool_use_id: callId, ...found });
    await turn.pause(150);
  }
  // The output follows the order of the invocations, numbered from 00. The two searches close with
  // an entry whose id is the batch's id, a colon and that number's name; the command comes as text
  // instead, in three entries that together make one tool-result element, whose id lacks the
  // batch's part.
  await turn.finish({
    callId,
    name: "batch",
    output: [
      batchResult(`${callId}:batch_sub_tool_00`),
      batchResult(`${callId}:batch_sub_tool_01`),
      { type: "text", text: '<tool-result id="batch_sub_tool_02" name="bash" error="false">' },
      { type: "text", text: "$ grep -rc TODO importer\nimporter/read.ts:2\nimporter/write.ts:0\n" },
      { type: "text", text: "</tool-result>" },
    ],
  });
  await turn.say(
    "Three questions are still open. The most urgent one: **who answers support mail on the weekend?**",
  );
}

/**
 * The skill is reported as activated between call and finish, under the id of the call that loads
 * it.
 */
export async function activateSkill(turn: Turn): Promise<void> {
  const callId = await turn.call("skill_load", { name: "Release notes", tool_caption: "Loading a skill" });
  await turn.pause(600);
  turn.report({ type: "skill_activated", tool_use_id: callId, resource_name: "Release notes" });
  await turn.finish({ callId, name: "skill_load", output: "Loaded" });
  await turn.say("I write them as you always do: what changed, for whom, and what to do about it.");
}

/**
 * Shows the reading but hands back no content: callers get the text from turn.service.readCanvas
 * themselves. The title they pass is used as it is, in the caption and as the name of the source,
 * so it should be one that people can read.
 */
export async function readCanvas(turn: Turn, title: string): Promise<void> {
  const callId = await turn.call("read_canvas", { tool_caption: `Reading ${title}` });
  await turn.pause(900);
  const resource = { resource_source: "korvel", resource_type: "canvas", resource_name: title };
  const url = `${turn.service.address}/m/${turn.chat().canvas_id}`;
  turn.report({ type: "resource_query_result", tool_use_id: callId, ...resource, url });
  await turn.finish({ callId, name: "read_canvas", output: "Read" });
}

function issue(name: string, key: string): Found {
  const url = `https://linear.example/northwind/issue/${key}`;
  return { resource_source: "linear", resource_type: "issue", resource_name: name, url };
}

/**
 * Marks one part of a batch as done without an error; the id must name that part, not the batch.
 */
function batchResult(toolUseId: string): ToolResultEntry {
  return {
    type: "tool_output",
    output: { type: "batch_tool_result", tool_use_id: toolUseId, is_error: false },
  };
}
