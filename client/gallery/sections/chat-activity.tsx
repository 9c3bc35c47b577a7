/*
 * Shows the activity rail and its single steps for work that is finished, still running, or only
 * at the thinking stage. Made-up chat messages and resource events pass through the same
 * transcript builder and unit grouping that the imports provide, and the resulting steps are
 * handed to the components. The conversion happens once at module load, so events and the
 * constants above it must be set before stepsOf is first called. Messages, results and events are
 * joined by tool use ids.
 */
import type { ResourceQueryResultEvent } from "@/api/types";
import { ChatActivityRail } from "@/client/chat/activity/rail/chat-activity-rail";
import { ChatToolUseItem } from "@/client/chat/activity/steps/chat-tool-use-item";
import { groupTranscriptUnits, isStep, type TranscriptStep } from "@/client/chat/activity/transcript-units";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import type { ToolResourceEvent } from "@/client/chat/store/chat-state";
import { buildChatTranscriptItems } from "@/client/chat/transcript/build-transcript";
import { Specimen } from "@/client/gallery/specimen";

/**
 * Lies 14 seconds before the module loads, so that all the stop times derived from it are already
 * past.
 */
const START_MS = Date.now() - 14_000;
const CHAT_ID = "gallery";

const LONG_THOUGHT = `The plan names three questions without an owner.
Two of them have issues in Linear already, so a new one would only repeat them. What is left is the **status page**: nobody has it, and the beta opens on Monday.

I look for who wrote the old one, and propose an issue for them.`;

/**
 * Spreads the results over two calls by parity: an odd index belongs to "search", an even one to
 * "batch". Both strings must be ids from the calls list in messages.
 */
const found = (source: string, name: string, index: number): ToolResourceEvent => {
  const event: ResourceQueryResultEvent = {
    type: "resource_query_result",
    resource_source: source,
    resource_type: "page",
    resource_name: name,
    url: `https://example.com/${source}/${index}`,
  };
  return { event, toolUseId: index % 2 ? "search" : "batch" };
};

/**
 * Adding 4 continues the numbering after the four notion pages, so the linear ones get 4, 5 and 6.
 * In total "batch" owns four results and "search" three.
 */
const events: ToolResourceEvent[] = [
  ...["Launch plan", "Support on weekends", "Importer", "Status page"].map((name, index) =>
    found("notion", name, index),
  ),
  ...["Set up a status page", "Remove the old importer", "Plan support"].map((name, index) =>
    found("linear", name, index + 4),
  ),
  { event: { type: "skill_activated", resource_name: "Release notes" }, toolUseId: "skill" },
];

/**
 * The prefix keeps message ids apart between the lists built from here. Tool ids carry no prefix,
 * because the shared events refer to them by their bare names.
 */
function messages(prefix: string): ChatMessage[] {
  const created_at = new Date(START_MS).toISOString();
  // These sit inside the input of the "batch" call and have no ids or results of their own.
  const invocations = [
    { name: "search_issues", input: {}, tool_caption: "Searching the issues" },
    { name: "read_channel", input: {}, tool_caption: "Reading #launch" },
    { name: "bash", input: { command: "wc -l plan.md" }, tool_caption: "Counting what is left to do" },
  ];
  // The "skill" call has no caption, unlike the other four. The id "failed" is what later marks
  // its result as an error.
  const calls = [
    { id: "search", name: "search", input: { tool_caption: "Searching for owners" } },
    { id: "batch", name: "batch", input: { tool_caption: "Looking for open questions", invocations } },
    { id: "shell", name: "bash", input: { tool_caption: "Running the tests", command: "npm test" } },
    { id: "skill", name: "skill_load", input: {} },
    { id: "failed", name: "web_fetch", input: { tool_caption: "Reading the old status page" } },
  ];
  // The first message holds the thought and the calls, the second one result per call. Stop times
  // are 2 seconds apart, so the fifth call ends at START_MS + 8000, 6 seconds before loading. Only
  // "shell" returns output, with both stdout and stderr; the others return an empty list.
  return [
    {
      id: `${prefix}-1`,
      role: "assistant",
      created_at,
      content: [
        { type: "thinking", thinking: LONG_THOUGHT },
        ...calls.map((call, index) => ({
          type: "tool_use" as const,
          stop_ms: START_MS + index * 2_000,
          ...call,
        })),
      ],
    },
    {
      id: `${prefix}-2`,
      role: "tool",
      created_at,
      content: calls.map(({ id }) => ({
        type: "tool_result" as const,
        tool_use_id: id,
        is_error: id === "failed",
        content:
          id === "shell"
            ? [
                {
                  type: "tool_output" as const,
                  output: {
                    type: "command_output" as const,
                    command: "npm test",
                    stdout: "12 passed\n",
                    stderr: "1 skipped",
                  },
                },
              ]
            : [],
      })),
    },
  ];
}

const done = stepsOf(messages("done"), false);
/**
 * Dropping the second message leaves the calls without results, which together with the loading
 * flag makes them work in progress.
 */
const live = stepsOf(messages("live").slice(0, 1), true);
/**
 * Keeps the id, role and time of the first message but swaps its content for the thought alone.
 * The cast is needed only where indexing may yield undefined; messages returns two entries.
 */
const thinking = stepsOf(
  [{ ...(messages("thinking")[0] as ChatMessage), content: [{ type: "thinking", thinking: LONG_THOUGHT }] }],
  true,
);

/**
 * Only units of kind "rail" contribute their items; any other kind is dropped. The one events list
 * goes in with each call, whatever messages are passed.
 */
function stepsOf(list: ChatMessage[], isLoading: boolean): readonly TranscriptStep[] {
  const units = groupTranscriptUnits(buildChatTranscriptItems(list, isLoading, events));
  return units.flatMap((unit) => (unit.kind === "rail" ? unit.items : []));
}

/**
 * The finished steps appear three times: in a rail, in an embedded rail and as separate rows. For
 * the rows, isStep filters out rail items that ChatToolUseItem cannot take, and the step's id also
 * serves as messageId.
 */
function ChatActivity() {
  const rail = "w-full max-w-[400px]";
  return (
    <>
      <Specimen title="Work that is done" note="Opens to its steps; a reload keeps it open." className={rail}>
        <ChatActivityRail items={done} chatId={CHAT_ID} />
      </Specimen>
      <Specimen title="Work that goes on" className={rail}>
        <ChatActivityRail items={live} chatId={CHAT_ID} isLoading isLastUnit />
        <ChatActivityRail items={thinking} chatId={CHAT_ID} isLoading isLastUnit />
      </Specimen>
      <Specimen title="Inside something else" className={rail}>
        <ChatActivityRail items={done} chatId={CHAT_ID} embedded />
      </Specimen>
      <Specimen title="Steps as rows of their own" className="max-w-[400px] flex-col items-start">
        {[...done, ...thinking].filter(isStep).map((step) => (
          <ChatToolUseItem key={step.id} {...step} messageId={step.id} chatId={CHAT_ID} />
        ))}
      </Specimen>
    </>
  );
}

export default { title: "Chat activity", view: ChatActivity };
