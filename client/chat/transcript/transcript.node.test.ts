/*
 * Checks the transcript from the outside: most tests feed small messages to
 * buildChatTranscriptItems and compare the items that come back. The helpers at the top build
 * messages and content blocks, and a message "1" gives its blocks the ids "1-0", "1-1" and so on.
 * Citation markers and command output are also tested directly.
 */
import { expect, test } from "vitest";
import type { ChatContentBlock, FileRecord, ToolResultEntry } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { makeInterruptMessage } from "@/client/core/chat/message-markers";
import { buildChatTranscriptItems } from "./build-transcript";
import { citationMarkerPlugin } from "./citation-markers";
import { commandOutputSegments } from "./command-output";
import type { ChatTranscriptItem } from "./transcript-item";

const NOON = "2027-01-01T12:00:00.000Z";

function message(id: string, role: ChatMessage["role"], ...content: ChatContentBlock[]): ChatMessage {
  return { id, role, created_at: NOON, content };
}

/**
 * Without citations the field is left out entirely, not set to an empty list.
 */
const say = (text: string, ...citations: string[]): ChatContentBlock => ({
  type: "text",
  text,
  ...(citations.length > 0 && { citations: citations.map((cited_text) => ({ cited_text })) }),
});
const think = (thinking: string): ChatContentBlock => ({ type: "thinking", thinking });
const call = (id: string, name = "search", input = {}): ChatContentBlock => ({
  type: "tool_use",
  id,
  name,
  input,
});
/**
 * A plain final result; tests spread it to add a running flag, an error or an end time.
 */
const result = (id: string, ...content: ToolResultEntry[]) =>
  ({ type: "tool_result", tool_use_id: id, content }) as const;
/**
 * The cast lets a record with only an id and a filename pass, so the filename alone decides how
 * the file is shown.
 */
const file = (filename: string): ChatContentBlock => ({
  type: "attachment",
  attachment: { type: "file", file: { id: filename, filename } as FileRecord },
});

/** The kinds of items, with what was done while thinking in brackets. */
function outline(items: readonly ChatTranscriptItem[]): string {
  // Calls outline again for the children, so a thought with two calls reads "thinking(tool_use
  // tool_use)".
  const kind = ({ block, childItems }: ChatTranscriptItem): string =>
    block.type + (childItems?.length ? `(${outline(childItems)})` : "");
  return items.map(kind).join(" ");
}

test("an answer in two messages reads as one text with one list of citations", () => {
  // Only the first message can take reactions, yet both are expected below the text.
  const first = { ...message("1", "assistant", say("Launch", "a", "b")), can_react: true };
  // The space before "on" says that the sentence goes on, so no paragraph break is added. Citation
  // "c" gets number 3 because "a" and "b" came before it.
  const second = message("2", "assistant", say(" on Monday.\n", "c"), call("t"), say("Done.", "d"));
  // The item left out is the call, which also ends the first text.
  const [text, , last] = buildChatTranscriptItems([first, second], false);

  const value = text?.block.type === "text" ? text.block.text : "";
  const root = { type: "root", children: [{ type: "text", value }] };
  citationMarkerPlugin()(root);
  // Text nodes have a value; a citation node is compared by its last property, which holds its
  // number as a child.
  const words = root.children.map((node) => node.value ?? JSON.stringify(Object.values(node).at(-1)));
  const number = (value: string) => JSON.stringify([{ type: "text", value }]);
  expect(words).toEqual(["Launch", number("1"), number("2"), " on Monday.", number("3"), "\n"]);
  expect(text?.block).toMatchObject({
    citations: [{ cited_text: "a" }, { cited_text: "b" }, { cited_text: "c" }],
  });
  // The call closed the first text, so "d" starts a new list and doesn't join the three before it.
  expect(last?.block).toMatchObject({ citations: [{ cited_text: "d" }] });
  expect(last?.reactionMessages).toEqual([first, second]);
});

test("a message that begins with a new sentence begins with a new paragraph", () => {
  // No message ends or begins with a space, so each one after the first opens a paragraph.
  const messages = ["Let me see", "It **holds**.", "Monday it is."].map((words, index) =>
    message(String(index), "assistant", say(words)),
  );
  const [text] = buildChatTranscriptItems(messages, false);
  expect(text?.block).toMatchObject({ text: "Let me see\n\nIt **holds**.\n\nMonday it is." });
});

test("a citation behind a bare address stands beside the link, not in it", () => {
  const marked = "https://example.com\u27e6\ue0001\u27e7";
  // The marker is in the address as well as in the words, and has to leave both.
  const link = { type: "link", url: marked, children: [{ type: "text", value: marked }] };
  const root = { type: "root", children: [link] };
  citationMarkerPlugin()(root);
  expect(root.children).toMatchObject([
    { type: "link", url: "https://example.com", children: [{ value: "https://example.com" }] },
    { type: "citation" },
  ]);
});

test("steps belong to the thought they were taken in, until the assistant speaks", () => {
  // Only "a" has a result; "b" is still at work.
  const turn = [
    message("1", "user", say("Go")),
    message("2", "assistant", think("Hm"), call("a"), call("b")),
    message("3", "tool", result("a")),
  ];
  const working = buildChatTranscriptItems(turn, true);
  expect(outline(working)).toBe("text thinking(tool_use tool_use)");
  // Nothing has ended the thought and the answer is still loading, so it stays open.
  expect(working[1]?.done).toBe(false);
  // The calls are done by their own results, whatever the state of the thought around them.
  expect(working[1]?.childItems?.map(({ done }) => done)).toEqual([true, false]);

  // Loading goes on, but the text alone is enough to close the thought.
  const answered = buildChatTranscriptItems([...turn, message("4", "assistant", say("Here"))], true);
  expect(outline(answered)).toBe("text thinking(tool_use tool_use) text");
  expect(answered[1]?.done).toBe(true);

  // Loading a skill closes the thought too, and the call stands beside it instead of inside.
  const skilled = buildChatTranscriptItems(
    [...turn, message("4", "assistant", call("c", "skill_load"))],
    true,
  );
  expect(outline(skilled)).toBe("text thinking(tool_use tool_use) tool_use");
});

test("a call is done with its final result, and fails alone", () => {
  const calls = message("1", "assistant", call("a"), call("b"));
  // A result that is still running counts as no final result.
  const running = { ...result("a"), isRunning: true };
  const done = (...messages: ChatMessage[]) =>
    buildChatTranscriptItems([calls, ...messages], true).map((item) => [item.done, item.isError]);
  // "a" has a running result and "b" none; both come out as neither done nor failed.
  expect(done(message("2", "tool", running))).toEqual([
    [false, false],
    [false, false],
  ]);

  // Both final results share one message, but only "a" has an error, which must not spread to "b".
  const results = message(
    "3",
    "tool",
    { ...result("a"), is_error: true, stop_ms: 5 },
    { ...result("b"), stop_ms: 9 },
  );
  // Only the two calls are compared, whatever else loading may put behind them.
  expect(done(message("2", "tool", running), results).slice(0, 2)).toEqual([
    [true, true],
    [true, false],
  ]);
  // The first call's own result stopped at 5, but the latest end in the message counts, hence 9.
  expect(buildChatTranscriptItems([calls, results], false)[0]?.block).toMatchObject({ stop_ms: 9 });
});

test("a batch shows its calls with their own results", () => {
  // The second entry is no proper call. It must be skipped without moving the third, whose id
  // therefore ends in 02.
  const invocations = [
    { name: "bash", input: { command: "cd plans\nls" }, tool_caption: "List files" },
    "broken",
    { name: "search", input: {} },
  ];
  // The two good calls answer in different ways: the first as text between tags, the third as an
  // output entry that names its id.
  const answer = result(
    "b",
    { type: "text", text: '<tool-result id="batch_sub_tool_00" name="bash" error="false">' },
    { type: "text", text: "$ cd plans\nls\nplan.md\nnotes.md" },
    { type: "text", text: "</tool-result>" },
    {
      type: "tool_output",
      output: { type: "batch_tool_result", tool_use_id: "b:batch_sub_tool_02", is_error: true },
    },
  );
  const items = buildChatTranscriptItems(
    [message("1", "assistant", call("b", "batch", { invocations })), message("2", "tool", answer)],
    false,
  );
  // The batch comes first, then its calls, each with the batch's id. The error of the last one
  // marks neither its neighbour nor the batch.
  expect(items.map(({ id, batchToolUseId, isError }) => [id, batchToolUseId, isError])).toEqual([
    ["1-0", undefined, false],
    ["1-0-batch_sub_tool_00", "b", false],
    ["1-0-batch_sub_tool_02", "b", true],
  ]);
  expect(items[1]?.block).toMatchObject({ input: { command: "cd plans\nls", tool_caption: "List files" } });
  // No execution results are passed in, so this output has to be read from the result's text,
  // without the echoed command.
  expect(items[1]?.executionResultEventsByToolUseId).toMatchObject({
    "b:batch_sub_tool_00": { command: "cd plans\nls", stdout: "plan.md\nnotes.md" },
  });
});

// The good rows cover trimming (" slack "), `action` in place of `component`, a decoded entity and
// a submit prompt without a question. The unknown ones have a blank type, no email, or a prompt
// type that isn't listed.
test.each([
  ['<korvel component="connection" type=" slack "/>', { type: "connection", connection: { type: "slack" } }],
  ['<korvel action="support"></korvel>', { type: "feedback", feedback: { action: "support" } }],
  [
    '<korvel component="invite" email="a@b.c" name="Ana &amp; Ben">',
    { type: "invite", invite: { email: "a@b.c", name: "Ana & Ben" } },
  ],
  ['<korvel component="connection" type=" ">', { type: "unknown_korvel_component" }],
  ['<korvel component="invite">', { type: "unknown_korvel_component" }],
  ['<korvel component="prompt" type="colour" question="?">', { type: "unknown_korvel_component" }],
  [
    '<korvel component="prompt" type="submit">',
    { type: "prompt_group", prompts: [{ prompt: "submit", question: "_submit" }] },
  ],
])("%s is drawn", (text, block) => {
  // An array here must match in length too, so a closing tag may not add an item.
  expect(buildChatTranscriptItems([message("1", "assistant", say(text))], false)).toMatchObject([{ block }]);
});

test("only components are cut out of a text, and questions that follow each other share a form", () => {
  // Tags in a code span and in a fence have to stay in the text. The ">" inside the quoted
  // question must not end its tag, and the unfinished tag at the end must vanish.
  const text = `Ask <user:1> for a \`List<String>\`, not \`<korvel component="invite">\`:

\`\`\`html
<korvel component="feedback">
\`\`\`

<korvel component="prompt" type="schedule" question="When > now?" rrule_expression="FREQ=DAILY"/>
<korvel component="prompt" type="text" question="Why?" rrule_expression="FREQ=DAILY"></korvel>
Thanks! <korvel component="pro`;
  const items = buildChatTranscriptItems([message("1", "assistant", say(text))], false);
  // The second prompt loses its recurrence rule, since only a schedule keeps one.
  expect(items.map(({ block }) => block)).toEqual([
    { type: "text", text: text.slice(0, text.indexOf('<korvel component="prompt"')).trim() },
    {
      type: "prompt_group",
      prompts: [
        { prompt: "schedule", question: "When > now?", rruleExpression: "FREQ=DAILY" },
        { prompt: "text", question: "Why?" },
      ],
    },
    { type: "text", text: "Thanks!" },
  ]);
  // The pieces are text, prompt, prompt, text, so the ids are "1-0-1", "1-0-prompt-group-1" and
  // "1-0-4".
  expect(new Set(items.map(({ id }) => id)).size).toBe(3);
});

test("files of one message stand together, those the assistant shows make a list", () => {
  // A PDF gets a preview card, so it isn't grouped as a small file; the history makes it an output
  // file.
  const shown = (id: string) => ({
    ...message(id, "assistant", file("a.pdf")),
    _outputFileHistory: {
      action: "displayed",
      authorName: null,
      modifiedAt: NOON,
      canvasAttachmentId: null,
      version: null,
    },
  });
  // "a" and "b" are neighbours and become a group; "c" stands alone behind the text and stays an
  // attachment. The lists from messages 2 and 3 join across the message border.
  const items = buildChatTranscriptItems(
    [
      message("1", "user", file("a"), file("b"), say("Look"), file("c")),
      shown("2"),
      shown("3"),
      makeInterruptMessage(NOON),
    ],
    false,
  );
  expect(outline(items)).toBe("file_group text attachment output_file_group interrupt");
});

test("calls that turn to the same page show as one step", () => {
  const event = (toolUseId: string, url: string) =>
    ({
      toolUseId,
      event: {
        type: "resource_query_result",
        resource_source: "notion",
        resource_type: "page",
        resource_name: url,
        url,
      },
    }) as const;
  // Calls "a" and "c" open the same page with "b" between them, and only "a" has a result.
  const items = buildChatTranscriptItems(
    [message("1", "assistant", call("a"), call("b"), call("c")), message("2", "tool", result("a"))],
    true,
    [event("a", "x"), event("b", "y"), event("c", "x")],
  );
  // "c" disappears into the first step, which is not done because "c" isn't.
  expect(items.map(({ id, done }) => [id, done])).toEqual([
    ["1-0", false],
    ["1-1", false],
  ]);
  expect(items[0]?.resourceEvents).toHaveLength(2);
});

test("while nothing is there of the answer a step stands in for it, always the same", () => {
  const question = message("1", "user", say("Go"));
  const [, placeholder] = buildChatTranscriptItems([question], true);
  expect(placeholder?.id).toBe("thinking");
  // `toBe` asks for the very same object from two separate builds, not just an equal one.
  expect(buildChatTranscriptItems([question], true)[1]).toBe(placeholder);
  // Without any message there is nothing to wait for, so no step stands in even while loading.
  expect(buildChatTranscriptItems([], true)).toEqual([]);
  expect(outline(buildChatTranscriptItems([question, message("2", "assistant", think("Hm"))], true))).toBe(
    "text thinking",
  );
});

test("only what grows is made anew", () => {
  const before = [
    message("1", "user", say("Go")),
    message("2", "assistant", think("Hm"), call("a"), say("So")),
  ];
  const [question, thought, answer] = buildChatTranscriptItems(before, true);
  // Message 2 is a new object with the same thought and call and a longer text.
  const after = [
    before[0] as ChatMessage,
    message("2", "assistant", think("Hm"), call("a"), say("So it is")),
  ];
  const next = buildChatTranscriptItems(after, true);
  expect(next[0]).toBe(question);
  // The thought comes from a new message object, so this holds only if an equal item is taken over
  // from the build before.
  expect(next[1]).toBe(thought);
  expect(next[2]).not.toBe(answer);
});

test("a command's output says what is missing and keeps errors on their own line", () => {
  // The "a" has no line break at its end, so the error text must bring one.
  const segments = commandOutputSegments({
    truncated: true,
    saved_path: "/tmp/out",
    stdout: "a",
    stderr: "b",
  });
  expect(segments?.map(({ text }) => text)).toEqual([
    "Output truncated. Full output saved to /tmp/out.\n",
    "a",
    "\nb",
  ]);
  // Nothing printed and nothing cut gives undefined, not an empty list.
  expect(commandOutputSegments({ stdout: "" })).toBeUndefined();
});

test("a form keeps its id when older messages of the same answer come in", () => {
  const form = say('Well: <korvel component="prompt" type="text" question="Who?"></korvel>');
  const asked = message("2", "assistant", form);
  // Gives the ids of the forms only, so the extra text item of the longer answer doesn't disturb
  // the comparison.
  const ids = (...messages: ChatMessage[]) =>
    buildChatTranscriptItems(messages, false).flatMap(({ id, block }) =>
      block.type === "prompt_group" ? id : [],
    );
  // Both sides give "2-0-prompt-group-1". Had the two texts been joined, the form would take its
  // id from message 1.
  expect(ids(message("1", "assistant", say("I looked.")), asked)).toEqual(ids(asked));
});
