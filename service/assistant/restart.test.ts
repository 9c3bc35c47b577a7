/*
 * Checks that work which a stop of the service cut off goes on once a second service starts with
 * the same data. Each test leaves a turn or an agent unfinished in the first service, stops it,
 * and waits in the second for the outcome. The chat tests open the conversation again for that,
 * while the agent's test only starts the service.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { acceptItem } from "../action-items/operate";
import { startModelServer } from "../models/model-server";
import { actionItems } from "../records/action-items";
import { entriesOf, isMessage } from "../records/chat-log";
import { chats } from "../records/chats";
import { orgModels } from "../records/models";
import { type Person, people } from "../records/people";
import { YEAR_CHAT } from "../seeds/conversations";
import { NORTHWIND } from "../seeds/northwind";
import { startService } from "../service";
import { encrypt } from "../store/encryption";
import { openConversation } from "./conversation";

type Service = Awaited<ReturnType<typeof startService>>;

/** Starts a service, again and again with the same data. */
async function keepData(): Promise<() => Promise<Service>> {
  // Each test has a folder of its own, and `fresh: false` lets the second start find what the
  // first one stored. Port 0 lets the system pick a free port. As the clean-up is registered with
  // `onTestFinished`, this must be called from within a running test.
  const dataFolder = await mkdtemp(join(tmpdir(), "korvel-service-"));
  onTestFinished(() => rm(dataFolder, { recursive: true, force: true }));
  return () => startService({ port: 0, dataFolder, fresh: false, development: false });
}

function open(service: Service) {
  const chat = chats(service.store).get(YEAR_CHAT);
  if (!chat) throw new Error("The chat isn't there");
  return openConversation(service, chat);
}

/**
 * The cast hides that `get` may find nothing, so this relies on the seeded people.
 */
const ben = ({ store }: Service) => people(store).get("user_ben") as Person;

/**
 * The model's id matters: `opus-5` in it matches the pattern in `thinkingOptions` for models that
 * decide themselves how much to think.
 */
function addOwnModel(service: Service, base_url: string): void {
  orgModels(service.store).put({
    id: "own",
    organization_id: NORTHWIND,
    label: "Own",
    kind: "custom",
    enabled: true,
    model_api: "anthropic_messages",
    base_url,
    provider_model_id: "claude-opus-5-5",
    encrypted_credentials: encrypt(service, "key", "own"),
  });
}

test("a question that a restart cut off is answered when somebody comes back, and so is what waited", async () => {
  const start = await keepData();
  const first = await start();
  // Nothing waits for an answer between these posts and the stop, so the first question is still
  // open and the second is waiting behind it.
  open(first).post(ben(first), [{ type: "text", text: "Run a shell command" }]);
  open(first).post(ben(first), [{ type: "text", text: "Hello!" }]);
  await first.stop();

  const second = await start();
  second.trialDesk.change({ assistant_speed: 1000 });
  await open(second).idle();
  // The last two messages are the question that waited and its answer, which shows that the queue
  // outlived the restart as well.
  const newest = entriesOf(second.store, YEAR_CHAT).filter(isMessage).slice(-2);
  expect(newest.map(({ content }) => content)).toEqual([
    [{ type: "text", text: "Hello!" }],
    [{ type: "text", text: "Hello! What shall we work on?" }],
  ]);
  // Or a desktop client would leave the control to a chat whose turn is over.
  const missed: (string | undefined)[] = [];
  // Following from an older event hands over what was missed during the call itself. The function
  // it returns is called at once, so later events aren't collected.
  second.userEvents.follow("user_ben", "event_before_the_restart", ({ event }) => missed.push(event))();
  expect(missed).toContain("chat_turn_settled");
  await second.stop();
});

test("an own model goes on after a restart where it was, with its thoughts and no open call", async () => {
  const server = await startModelServer();
  onTestFinished(server.stop);
  const start = await keepData();
  const first = await start();
  addOwnModel(first, server.address);
  chats(first.store).patch(YEAR_CHAT, { model: "own" });
  // The first answer thinks and calls a tool that doesn't exist, the second hangs after two words
  // on a promise that never resolves, and the third is left for the time after the restart.
  server.queue(
    { parts: [{ think: "I look." }, { call: "no_such_tool", input: {} }] },
    { parts: [{ say: "The beta" }, { until: new Promise(() => {}) }] },
    "The beta opens on 14 March.",
  );
  open(first).post(ben(first), [{ type: "text", text: "When does the beta open?" }]);
  // The second request proves that the refused call was answered and that the model is now in its
  // hanging answer, so the stop falls in the middle of it.
  await expect.poll(() => server.requests.length).toBe(2);
  // Written into the log by hand: a call without a result, as a stop during a running tool would
  // leave it.
  const cut = { type: "tool_use", id: "call_cut", name: "bash", input: {} } as const;
  open(first).log.addMessage({ role: "assistant", content: [cut] });
  await first.stop();

  const second = await start();
  await open(second).idle();
  // Six messages: the question, the thought with its call, the refusal, the cut call, its result
  // and the final answer. The half sentence "The beta" isn't among them.
  const newest = entriesOf(second.store, YEAR_CHAT).filter(isMessage).slice(-6);
  expect(newest.map(({ role }) => role)).toEqual([
    "user",
    "assistant",
    "tool",
    "assistant",
    "tool",
    "assistant",
  ]);
  // The cut call got an error as its result, so no call stays open when the model is asked again.
  expect(newest.at(-2)?.content).toMatchObject([{ tool_use_id: cut.id, is_error: true }]);
  expect(newest.at(-1)?.content).toMatchObject([{ text: "The beta opens on 14 March." }]);
  expect(JSON.stringify(server.requests.at(-1)?.body.messages)).toContain("I look.");
  expect(server.faults).toEqual([]);
  await second.stop();
});

test("a question that a colleague asked again stays theirs after a restart, with the model they chose", async () => {
  const server = await startModelServer();
  onTestFinished(server.stop);
  const start = await keepData();
  const first = await start();
  first.trialDesk.change({ assistant_speed: 1000 });
  addOwnModel(first, server.address);
  open(first).post(ben(first), [{ type: "text", text: "Hello!" }]);
  await open(first).idle();
  // Holds the next answer open for good, so the colleague's turn can't end before the stop.
  server.queue({ parts: [{ until: new Promise(() => {}) }] });
  // Empty content asks for another answer and adds no message to the chat. Who asked and with
  // which model can therefore not be read from the newest question, and has to come from the
  // turn's stored progress.
  open(first).post(people(first.store).get("user_ana") as Person, [], { model: "own" });
  await expect.poll(() => server.requests.length).toBe(1);
  await first.stop();

  const second = await start();
  await open(second).idle();
  // Request 0 was the one cut off, so request 1 is the first after the restart. Its system prompt
  // must name the colleague and not the person who wrote the question.
  expect(JSON.stringify(server.requests.at(1)?.body.system)).toContain("You work for Ana Ruiz");
  await second.stop();
});

test("an agent that a restart cut off goes on with its change by itself", async () => {
  const start = await keepData();
  const first = await start();
  const record = actionItems(first.store).get("action_item_tool_change");
  if (!record) throw new Error("The change isn't there");
  // Accepting sets the agent to work, and the stop follows before its result is awaited.
  await acceptItem({ service: first, person: ben(first), record }, record.item.action);
  await first.stop();

  const second = await start();
  second.trialDesk.change({ assistant_speed: 1000 });
  // Read anew on each try, as `record` still holds the state from before the restart.
  const item = () => actionItems(second.store).get(record.id)?.item;
  await vi.waitFor(() => expect(item()?.result?.status).toBe("accepted"));
  await second.stop();
});
