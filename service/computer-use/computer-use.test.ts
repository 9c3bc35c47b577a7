/*
 * Plays the desktop clients of several people against a running service, to check who gets a
 * request to use a computer and who may answer it. A chat message makes the assistant ask; the
 * request arrives on the event stream of a connected desktop, which claims it with the secret
 * inside, gets an execution token and delivers its result with that token. The helpers below each
 * do one of these steps and mostly answer the status, so that tests can expect refusals as well.
 * All tests share one service, and each connects its own clients.
 */
import { randomUUID } from "node:crypto";
import { EventSourceParserStream } from "eventsource-parser/stream";
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from "vitest";
import type { ComputerUseNotification, ComputerUseResult } from "@/api/types";
import { listenToChat } from "../assistant/chat-listener";
import { people } from "../records/people";
import { LAUNCH_PLAN } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

/** A busy machine takes its time. */
const PATIENCE_MS = 30_000;

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
  service.trialDesk.change({ assistant_speed: 1000 });
});
afterAll(() => service.stop());

/** A client of the person that follows their events, with or without a desktop for chats to work. */
async function connect(personId: string, capabilities?: string) {
  // Ends the stream with the test. Otherwise its desktop would stay connected to the shared
  // service while later tests count on theirs.
  const leaving = new AbortController();
  onTestFinished(() => leaving.abort());
  // The capability makes the difference between a desktop that can be asked and a plain client:
  // without the argument that part of the header is left out altogether.
  const info = `platform="desktop"${capabilities ? `, capabilities="${capabilities}"` : ""}`;
  const headers = { cookie: service.signIn(personId), "korvel-client-info": info };
  const { body } = await fetch(`${service.address}/api/users/me/events/stream`, {
    headers,
    signal: leaving.signal,
  });
  // Filled in the background for as long as the stream is open. Tests look into the same array
  // later, so it must not be replaced.
  const events: { event: string | undefined; data: ComputerUseNotification }[] = [];
  const follow = async () => {
    const parsed = body?.pipeThrough(new TextDecoderStream()).pipeThrough(new EventSourceParserStream());
    for await (const { event, data } of parsed ?? []) events.push({ event, data: JSON.parse(data) });
  };
  // Leaving aborts the stream and makes the reading loop reject. Nobody awaits that promise, so
  // without this catch it would count as an unhandled rejection.
  follow().catch(() => {
    // The test is over.
  });
  return {
    events,
    leave: () => leaving.abort(),
    // Counts only requests, from zero, and waits until the one at this index was heard: request(1)
    // needs two of them. If it doesn't come in time, the wait itself fails the test.
    async request(index = 0) {
      const asked = () => events.filter(({ event }) => event === "computer_use_requested");
      await vi.waitFor(() => expect(asked().length).toBeGreaterThan(index), PATIENCE_MS);
      return asked()[index]?.data as ComputerUseNotification;
    },
  };
}

/**
 * The chat is shared because one test has user_ben write into a chat that user_ana began.
 */
async function ask(personId: string, text: string): Promise<string> {
  const body = { canvas_id: LAUNCH_PLAN, mode: "read_write", is_shared: true } as const;
  const { data } = await service.as(personId).POST("/chats", { body });
  const chatId = data?.data.id ?? "";
  await say(personId, chatId, text);
  return chatId;
}

async function say(personId: string, chat_id: string, text: string, steer = false): Promise<void> {
  const body = { message: { content: [{ type: "text" as const, text }] }, steer };
  const path = "/chats/{chat_id}/messages";
  const { error } = await service.as(personId).POST(path, { params: { path: { chat_id } }, body });
  // A refused message fails here at once, and not much later as a wait for a request that can't
  // come.
  expect(error).toBeUndefined();
}

const place = ({ chatId, requestId }: ComputerUseNotification) => ({
  params: { path: { chat_id: chatId, computer_request_id: requestId } },
});

/**
 * Without a third argument each call comes from a new client, even for the same person. To claim
 * again as the same desktop, a test must keep the id and pass it.
 */
async function claim(personId: string, request: ComputerUseNotification, client_instance_id = randomUUID()) {
  const body = { claim_secret: request.claimSecret, client_instance_id };
  const path = "/chats/{chat_id}/computer_use/{computer_request_id}/claim";
  const { data, response } = await service.as(personId).POST(path, { ...place(request), body });
  return { status: response.status, data: data?.data };
}

/** As a client describes a desktop that can only list its applications. */
const CATALOGUE = {
  tools: [{ name: "list_apps", description: "Lists apps", inputSchema: { type: "object" }, read_only: true }],
};

async function deliver(
  personId: string,
  request: ComputerUseNotification,
  token: string,
  text: string,
  structured: ComputerUseResult["structured"] = null,
) {
  const result: ComputerUseResult = {
    text,
    images: [],
    structured,
    is_error: false,
    error_code: null,
    outcome_uncertain: false,
    degraded: false,
    capture: null,
  };
  const path = "/chats/{chat_id}/computer_use/{computer_request_id}/result";
  const body = { execution_token: token, result };
  return (await service.as(personId).POST(path, { ...place(request), body })).response.status;
}

/**
 * The service is asked to hold the answer for a while, so a test can begin this call, cause a
 * change and only then await what it says.
 */
async function status(personId: string, request: ComputerUseNotification) {
  const path = "/chats/{chat_id}/computer_use/{computer_request_id}/status";
  const { params } = place(request);
  const options = { params: { ...params, query: { wait_seconds: 20 } } };
  return (await service.as(personId).GET(path, options)).data?.data.status;
}

test("a request reaches only desktops of whoever asked, and one of them has it", async () => {
  const plain = await connect("user_ben");
  const other = await connect("user_ana", "computer_use");
  const desktop = await connect("user_ben", "computer_use");
  await connect("user_ben", "computer_use");
  const chatId = await ask("user_ben", "Use my computer to open the notes");
  const request = await desktop.request();
  expect(request.chatId).toBe(chatId);

  // Another person with the right secret is refused just as the right person with a wrong one.
  // Neither attempt uses the request up, as the claim below still succeeds.
  expect((await claim("user_ana", request)).status).toBe(409);
  expect((await claim("user_ben", { ...request, claimSecret: "guessed" })).status).toBe(409);
  const client = randomUUID();
  const taken = await claim("user_ben", request, client);
  expect(taken.data).toMatchObject({ request_type: "catalog", account_scope: "user:user_ben" });
  // It never heard the answer.
  const token = taken.data?.execution_token ?? "";
  // Claiming again with the same client id gives the same token, so a desktop that lost the answer
  // can go on. The next line uses a new id and is refused.
  expect((await claim("user_ben", request, client)).data?.execution_token).toBe(token);
  expect((await claim("user_ben", request)).status).toBe(409);
  expect(await deliver("user_ben", request, "another token that is long enough", "Wrong")).toBe(409);
  expect(await deliver("user_ben", request, token, "Nothing is possible")).toBe(200);
  // Delivering the same result twice is accepted both times, so a desktop may repeat a delivery
  // whose answer it missed.
  expect(await deliver("user_ben", request, token, "Nothing is possible")).toBe(200);

  const settled = { event: "chat_turn_settled", data: { chatId, runId: request.runId } };
  await vi.waitFor(
    () => expect(desktop.events).toContainEqual(expect.objectContaining(settled)),
    PATIENCE_MS,
  );
  // Checked only once the turn has settled, since an event that is absent earlier might still
  // come. The plain client may hear other events of its owner, while user_ana's desktop must have
  // heard nothing.
  expect(plain.events.map(({ event }) => event)).not.toContain("computer_use_requested");
  expect(other.events).toEqual([]);
});

test("a turn goes on with the desktop on which it began", async () => {
  const desktop = await connect("user_ben", "computer_use");
  await connect("user_ben", "computer_use");
  await ask("user_ben", "Use my computer to open the notes");
  const first = await desktop.request();
  const client = randomUUID();
  const token = (await claim("user_ben", first, client)).data?.execution_token ?? "";
  // The list of tools makes the assistant go on to a second request in the same turn, which the
  // rest of this test is about.
  await deliver("user_ben", first, token, "Apps can be listed", CATALOGUE);
  const next = await desktop.request(1);
  // The same person and the right secret don't suffice here: the client id is new, and the turn
  // belongs to the one that claimed the first request.
  expect((await claim("user_ben", next)).status).toBe(409);
  expect((await claim("user_ben", next, client)).data?.action).toBe("list_apps");
});

test("nobody else has a say in what happens on a desktop, even when its owner speaks last", async () => {
  const desktop = await connect("user_ana", "computer_use");
  const chatId = await ask("user_ana", "Use my computer to open the notes");
  const request = await desktop.request();
  const token = (await claim("user_ana", request)).data?.execution_token ?? "";
  // Sent while the desktop still holds the request, so that the turn has words of two people in it
  // before the result arrives.
  await say("user_ben", chatId, "Use my computer to open the reminders", true);
  await say("user_ana", chatId, "Thanks", true);
  await deliver("user_ana", request, token, "Apps can be listed", CATALOGUE);
  const heard = () => desktop.events.map(({ event }) => event);
  // Compares the whole list. After the same catalogue that leads to a second request in the test
  // above, a further request would stand before the settled event and break the equality.
  await vi.waitFor(
    () => expect(heard()).toEqual(["computer_use_requested", "chat_turn_settled"]),
    PATIENCE_MS,
  );
});

test("a turn that is stopped in the chat ends what its desktop does", async () => {
  const desktop = await connect("user_ana", "computer_use");
  const chat_id = await ask("user_ana", "Use my computer to open the notes");
  const request = await desktop.request();
  const { data } = await claim("user_ana", request);
  // Not awaited yet: the question has to be under way when the chat is interrupted.
  const changed = status("user_ana", request);
  await service.as("user_ana").POST("/chats/{chat_id}/interrupt", { params: { path: { chat_id } } });
  expect(await changed).toBe("cancelled");
  // The token was valid until the interruption, so the refusal comes from the cancelled request
  // and not from a wrong token.
  expect(await deliver("user_ana", request, data?.execution_token ?? "", "Too late")).toBe(409);
});

test("a desktop that gives a request back doesn't keep the chat waiting", async () => {
  const desktop = await connect("user_ana", "computer_use");
  const chatId = await ask("user_ana", "Use my computer to open the notes");
  const window = listenToChat(service, "user_ana", chatId);
  onTestFinished(window.leave);
  const request = await desktop.request();
  const path = "/chats/{chat_id}/computer_use/{computer_request_id}/cancel";
  // The request is given back without having been claimed, so no execution token is needed.
  await service.as("user_ana").POST(path, { ...place(request), body: { reason: "desktop_unavailable" } });
  await window.next("turn_end");
  expect(JSON.stringify(window.heard)).toContain("for one chat at a time");
});

test("nothing that works by itself reaches a desktop", async () => {
  // A capable desktop is connected on purpose. Without it, the answer expected below could simply
  // mean that there was none.
  await connect("user_ana", "computer_use");
  const { data } = await service
    .as("user_ana")
    .POST("/chats", { body: { canvas_id: LAUNCH_PLAN, mode: "read_write" } });
  const chat_id = data?.data.id ?? "";
  const window = listenToChat(service, "user_ana", chat_id);
  onTestFinished(window.leave);
  const ana = people(service.store).get("user_ana");
  if (!ana) throw new Error("Nobody is there");
  const message = { content: [{ type: "text" as const, text: "Use my computer to open the notes" }] };
  // Sends the words that reach a desktop in the other tests, but through service.perform and not
  // as a client's HTTP request. That is the difference under test.
  await service.perform(ana, "postChatMessage", { path: { chat_id }, body: { message } });
  await window.next("turn_end");
  expect(JSON.stringify(window.heard)).toContain("I can't reach your computer");
});
