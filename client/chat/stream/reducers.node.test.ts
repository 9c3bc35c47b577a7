import { expect, test } from "vitest";
import type { ChatContentBlock, ChatEvent, ChatStreamEvent, QueuedMessage } from "@/api/types";
import { type ChatMessage, newMessageId } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { addMessageOptimistically } from "@/client/chat/store/optimistic-messages";
import { applyChatStreamEvent, reduceChatStreamEvent } from "./apply-chat-stream-event";
import { resumeCursor } from "./chat-history";

const START: ChatState = {
  id: "chat_1",
  is_shared: false,
  isShared: false,
  isLoading: false,
  mode: "read_write",
  model: null,
  messages: [],
  unsentMessages: [],
  pendingMessages: [],
  queuedMessages: [],
  queuedMessageRevealAtById: {},
  isInterrupting: false,
  isCompacting: false,
  events: [],
  resourceEvents: [],
  executionResultEventsByToolUseId: {},
};

const WORKING: ChatStreamEvent = { event: "chat_status", data: { status: "running" } };
const IDLE: ChatStreamEvent = { event: "chat_status", data: { status: "idle" } };
const RESULT: ChatContentBlock = { type: "tool_result", tool_use_id: "call_1", content: [] };
const CALL: ChatContentBlock = { type: "tool_use", id: "call_1", name: "bash", input: {} };

const at = (second: number) => new Date(Date.UTC(2025, 2, 20, 12, 0, second)).toISOString();
const text = (words: string): ChatContentBlock => ({ type: "text", text: words });
const fold = (events: readonly ChatStreamEvent[], state = START) =>
  events.reduce((before, event) => reduceChatStreamEvent(before, event), state);

function said(id: string, words: string, changes: Partial<ChatMessage> = {}): ChatMessage {
  return { id, role: "user", created_at: at(0), content: [text(words)], ...changes };
}

function waiting(id: string, words: string, changes: Partial<QueuedMessage> = {}): QueuedMessage {
  const message = said(id, words);
  return { id, status: "pending", run_policy: "queue", will_run_agent: true, message, ...changes };
}

function post(state: ChatState, words: string, { id = newMessageId(), steer = false } = {}): ChatState {
  return addMessageOptimistically(state, said(id, words), { steer }).state;
}

/** As the service tells of a message that a window posted under that id. */
const copyOf = (ownId: string) => ({ idempotency_key: ownId });

const textsOf = ({ messages }: ChatState) =>
  messages.map(({ content }) => content.map((block) => (block.type === "text" ? block.text : block.type)));

test("the service's copy takes the place of what was sent, whatever the clocks say, and of nothing else", () => {
  const [first, second] = [newMessageId(), newMessageId()];
  let state = post(START, "Go on", { id: first });
  state = { ...state, isLoading: false, messages: [...state.messages, said(second, "Go on")] };
  const committed = said("m2", "Go on", { ...copyOf(second), created_at: "2020-01-01T12:00:00Z" });
  state = fold([{ event: "message_commit", data: committed }], state);
  expect(state.messages.map(({ id }) => id).sort()).toEqual([first, "m2"].sort());
});

test("a message waits while the assistant answers, and the answer goes on growing", () => {
  const answering = fold(
    [
      { event: "message_commit", data: said("m1", "First") },
      WORKING,
      { event: "message_start", data: { message_id: "m2", created_at: at(1) } },
      { event: "block_open", data: { message_id: "m2", index: 0, block: text("Hel") } },
    ],
    START,
  );
  const id = newMessageId();
  let state = post(answering, "Second", { id, steer: true });
  expect(state.queuedMessages).toMatchObject([{ status: "pending", run_policy: "steer", can_edit: false }]);
  expect(Object.values(state.queuedMessageRevealAtById)).toEqual([0]);
  const patch = { type: "text_append", text: "lo" } as const;
  state = fold([{ event: "block_patch", data: { message_id: "m2", index: 0, patch } }], state);
  expect(state.pendingMessages[0]?.content).toEqual([text("Hello")]);

  const entry = waiting("q1", "Second", { message: said("q1", "Second", copyOf(id)) });
  state = fold([{ event: "queued_message_upsert", data: entry }], state);
  expect(state.queuedMessages.map(({ id }) => id)).toEqual(["q1"]);

  const commit = said("m3", "Second", { queued_message_id: "q1", created_at: at(2) });
  state = fold([{ event: "message_commit", data: commit }], state);
  expect(state.queuedMessages).toEqual([]);
  expect(textsOf(state)).toEqual([["First"], ["Second"]]);
});

test("a message that the service takes up at once leaves the queue in which it was expected", () => {
  const busy = { ...START, isLoading: true, messages: [said("m1", "First")] };
  const id = newMessageId();
  const committed = said("m2", "Second", copyOf(id));
  const state = fold([{ event: "message_commit", data: committed }], post(busy, "Second", { id }));
  expect(state.queuedMessages).toEqual([]);
  expect(textsOf(state)).toEqual([["First"], ["Second"]]);
});

test("a message of which only the answer got lost isn't offered for another try", () => {
  const unsent = [newMessageId(), newMessageId()].map((id) => ({
    message: said(id, "Hello"),
    options: {},
    wasPersisted: false,
  }));
  const data = said("m1", "Hello", copyOf(unsent[0]?.message.id ?? ""));
  const state = fold([{ event: "message_commit", data }], { ...START, unsentMessages: unsent });
  expect(state.unsentMessages).toEqual([unsent[1]]);
});

test("only a new message in an empty queue shows late", () => {
  const upsert = (id: string): ChatStreamEvent => ({
    event: "queued_message_upsert",
    data: waiting(id, id),
  });
  const now = Date.now();
  const state = fold([upsert("q1"), upsert("q2")]);
  expect(state.queuedMessageRevealAtById.q1).toBeGreaterThanOrEqual(now + 400);
  expect(state.queuedMessageRevealAtById.q2).toBe(0);
  expect(fold([upsert("q1")], state).queuedMessageRevealAtById.q1).toBe(0);
  const history = fold([{ event: "history_queued_message", data: waiting("q1", "q1") }]);
  expect(history.queuedMessageRevealAtById.q1).toBe(0);

  const taken = waiting("q1", "q1", { status: "processing" });
  expect(fold([{ event: "queued_message_upsert", data: taken }], state)).toMatchObject({
    isLoading: true,
    queuedMessages: [{ id: "q2" }],
  });
});

test.each<[string, ChatContentBlock[], boolean]>([
  ["only calls tools", [text(" "), CALL], true],
  ["says something", [text("Done"), CALL], false],
  ["has neither", [], false],
])("the assistant goes on after a message that %s: %j", (_, content, isLoading) => {
  const data = said("m1", "", { role: "assistant", content });
  const working = { ...START, isLoading: true };
  expect(fold([{ event: "message_commit", data }], working).isLoading).toBe(isLoading);
  expect(fold([{ event: "history_message", data }], working).isLoading).toBe(true);
});

test("results and reactions that came before their message aren't lost", () => {
  const reactions = { "👍": ["ana"] };
  const event: ChatEvent = {
    id: "e1",
    created_at: at(1),
    data: { type: "message_reactions_updated", message_id: "m1", reactions, reactions_version: 2 },
  };
  const reply = said("m1", "", { role: "assistant", can_react: true, content: [CALL] });
  const state = fold([
    { event: "message_start", data: { message_id: "m1", created_at: at(0) } },
    { event: "block_open", data: { message_id: "m1", index: 1, block: RESULT } },
    { event: "event_appended", data: event },
    { event: "message_commit", data: reply },
  ]);
  expect(state.messages).toMatchObject([{ content: [CALL, RESULT], reactions, reactions_version: 2 }]);
  expect(state.pendingMessages).toEqual([]);
});

test("a reply that is told anew after a lost connection doesn't double", () => {
  const begin: ChatStreamEvent[] = [
    { event: "message_start", data: { message_id: "m1", created_at: at(0) } },
    { event: "block_open", data: { message_id: "m1", index: 0, block: text("Hello") } },
  ];
  expect(fold([...begin, ...begin]).pendingMessages).toMatchObject([{ content: [text("Hello")] }]);
});

test("a tool's input is read as soon as it is whole", () => {
  const chunk = (json: string): ChatStreamEvent => ({
    event: "block_patch",
    data: { message_id: "m1", index: 0, patch: { type: "json_chunk", json_chunk: json } },
  });
  const open: ChatStreamEvent[] = [
    { event: "message_start", data: { message_id: "m1", created_at: at(0) } },
    { event: "block_open", data: { message_id: "m1", index: 0, block: CALL } },
  ];
  const half = fold([...open, chunk('{"code": "{}')]);
  expect(half.pendingMessages[0]?.content[0]).toMatchObject({ input: {} });
  const whole = fold([chunk('"}')], half);
  expect(whole.pendingMessages[0]?.content[0]).toMatchObject({ input: { code: "{}" } });
  const patch = { type: "text_append", text: "no" } as const;
  expect(fold([{ event: "block_patch", data: { message_id: "m1", index: 0, patch } }], whole)).toBe(whole);
});

test("the assistant counts as working until it has taken up what was sent", () => {
  const id = newMessageId();
  const sent = post(START, "Hello", { id });
  expect(fold([IDLE], sent).isLoading).toBe(true);
  const data = said("m1", "Hello", copyOf(id));
  expect(fold([{ event: "message_commit", data }, IDLE], sent).isLoading).toBe(false);

  const waitingOn = { label: "Waiting for approval" };
  const waits = fold([{ event: "chat_status", data: { status: "running", waiting_on: waitingOn } }]);
  expect(waits).toMatchObject({ isLoading: true, waitingOn });
  const working = fold([WORKING], waits);
  expect(working.waitingOn).toBeNull();
  expect(fold([WORKING], working)).toBe(working);
});

test("after an interrupt the chat rests, until somebody writes again", () => {
  const reply = said("m1", "Hel", { role: "assistant" });
  const halted = { ...START, isLoading: true, pendingMessages: [reply], queueHaltedAt: at(0) };
  expect(fold([WORKING], halted)).toMatchObject({ isLoading: false, pendingMessages: [] });
  expect(post(halted, "Go on")).toMatchObject({ isLoading: true, queueHaltedAt: null, queuedMessages: [] });

  // The interrupt is confirmed when the next question is on its way already.
  const event: ChatEvent = { id: "e1", created_at: at(1), data: { type: "interrupt" } };
  const next = fold([{ event: "event_appended", data: event }], post(halted, "Go on"));
  expect(next).toMatchObject({ isLoading: true, isInterrupting: false });
});

test("a file that an answer brought goes with the answer", () => {
  const data = { type: "file_created", file_id: "file_1", filename: "teams.csv" } as const;
  const event: ChatEvent = { id: "e1", created_at: at(1), data };
  const state = fold([{ event: "event_appended", data: event }]);
  expect(state.messages).toHaveLength(1);
  expect(fold([{ event: "message_aborted", data: { message_id: "e1" } }], state)).toEqual(START);
});

test("in a chat's history only the latest state of a proposed change is shown", () => {
  const proposal = (id: string): ChatStreamEvent => ({
    event: "history_event",
    data: {
      id,
      created_at: at(Number(id)),
      data: { type: "action_item_upsert", action_item_id: "item_1", data: "{}", display_location: "chat" },
    },
  });
  const options = { inlineChatChangeProposalsEnabled: true };
  const first = reduceChatStreamEvent(START, proposal("1"), options);
  const state = reduceChatStreamEvent(first, proposal("2"), options);
  expect(state.messages.map(({ id }) => id)).toEqual(["synthetic_2"]);
});

test("a stream goes on behind the newest thing that came from the service", () => {
  expect(resumeCursor(START)).toBeNull();
  const event: ChatEvent = { id: "e1", created_at: at(5), data: { type: "interrupt" } };
  const state = fold([
    { event: "history_message", data: said("m1", "Hello") },
    { event: "history_event", data: event },
    { event: "history_end", data: { cursor: null } },
  ]);
  expect(resumeCursor(post(state, "Later"))).toBe("e1");
});

test("why there was no answer stays in view until the assistant has given the next one", () => {
  const error: ChatStreamEvent = { event: "error", data: { message: "Too slow" } };
  const end: ChatStreamEvent = { event: "turn_end", data: {} };
  const failureOf = (events: readonly ChatStreamEvent[]) => fold(events).failedMessage?.errorMessage;
  expect(failureOf([WORKING, error, end, IDLE])).toBe("Too slow");
  // What waited goes on at once.
  expect(fold([WORKING, error, end, WORKING])).toMatchObject({ isLoading: true, failedMessage: {} });
  expect(failureOf([WORKING, error, end, WORKING, end, IDLE])).toBeUndefined();
  expect(failureOf([WORKING, error, end, WORKING, error, end, IDLE])).toBe("Too slow");
  // Somebody may have asked again while this window was away.
  expect(
    failureOf([WORKING, error, end, IDLE, { event: "queued_messages_end", data: {} }, IDLE]),
  ).toBeUndefined();
});

test("events ask for what lies beyond the chat, and unreadable ones for nothing", () => {
  const effectOf = (event: string, data: unknown) =>
    applyChatStreamEvent(START, { event, data: typeof data === "string" ? data : JSON.stringify(data) })
      .effect;
  const block = { ...CALL, name: "str_replace" };
  expect(effectOf("block_open", { message_id: "m1", index: 2, block })).toEqual({
    type: "canvas_write_started",
    messageId: "m1",
    blockIndex: 2,
  });
  expect(effectOf("turn_end", {})).toEqual({ type: "turn_end", meetingNotesReady: false });
  expect(effectOf("title_generated", { title: "Plan" })).toMatchObject({ chat_id: null });
  expect(effectOf("turn_end", "{")).toBeNull();
});
