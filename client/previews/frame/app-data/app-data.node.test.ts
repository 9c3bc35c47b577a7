/*
 * Follows an app's request from the message it posts to the call that reaches the service, and the
 * answer back. The first part checks plain messages without any connection. The second joins a
 * connection to a real message channel and replaces the handler, so that only handshake, replies,
 * limits and ending count. The third runs the real handler and API client over a replaced fetch,
 * and looks at both the answers and the addresses asked for. Replies through a channel come later
 * than the call that causes them, which is why those tests poll.
 */
import { describe, expect, it, onTestFinished, vi } from "vitest";
import { CONNECT_SOURCE, READY_SOURCE, REPLY_SOURCE } from "@/shared/previews/app-data-messages";
import { createApiClient } from "@/shared/service-client/create-api-client";
import { createDataStoreBridgeConnection } from "./bridge-connection";
import { isRequestMessage, requestMessage, validateDataStoreConnect } from "./check-messages";
import { DataStoreRequestError } from "./data-store-request-error";
import { createDataStoreRequestHandler } from "./request-handler";

/**
 * A greeting that passes every check. The cases below spread it and spoil one field each, so a
 * refusal can only come from that field.
 */
const hello = { source: CONNECT_SOURCE, nonce: "n1", version: 1 };

describe("messages of apps", () => {
  // Null means that nothing keeps the message from connecting. The second case shows that an
  // unknown field such as theme doesn't matter in a greeting, unlike in the payload of a request.
  it.each([
    [hello, null],
    [{ ...hello, theme: "dark" }, null],
    ["hello", { instancePath: "", keyword: "type", params: { type: "object" } }],
    [{ nonce: "n1" }, { instancePath: "", keyword: "required", params: { missingProperty: "source" } }],
    [
      { ...hello, source: "other" },
      { keyword: "const", params: { allowedValue: CONNECT_SOURCE } },
    ],
    [
      { ...hello, nonce: 1 },
      { instancePath: "/nonce", keyword: "type", params: { type: "string" } },
    ],
    [
      { ...hello, version: 1.5 },
      { instancePath: "/version", keyword: "type", params: { type: "integer" } },
    ],
  ])("tells what keeps %j from connecting", (message, problem) => {
    const found = validateDataStoreConnect(message);
    // Compares only the fields that a case lists, so the one for a wrong source can leave out the
    // path.
    if (problem) expect(found).toMatchObject(problem);
    else expect(found).toBeNull();
  });

  const row = { table: "votes", rowId: "row_1" };
  // An optional field may be there as undefined, as the cursor is, and a payload may be missing
  // altogether, but it can't be null. A row id becomes part of the service's path, where ".." or
  // "a/b" would lead to another address. A field that the operation doesn't know, such as
  // store_id, refuses the whole request. The operation "toString" is a name that every plain
  // object inherits, so finding it on an object mustn't be enough to pass.
  it.each([
    [{ requestId: "1", op: "store" }, true],
    [
      { requestId: "1", op: "list", payload: { table: "votes", cursor: undefined, limit: 20, mine: true } },
      true,
    ],
    [{ requestId: "1", op: "update", payload: { ...row, data: {}, version: 3 } }, true],
    [{ requestId: "1", op: "get", payload: { ...row, rowId: ".." } }, false],
    [{ requestId: "1", op: "get", payload: { ...row, rowId: "a/b" } }, false],
    [{ requestId: "1", op: "get", payload: { table: "votes" } }, false],
    [{ requestId: "1", op: "get", payload: { ...row, store_id: "store_2" } }, false],
    [{ requestId: "1", op: "list", payload: { table: "votes", limit: 0 } }, false],
    [{ requestId: "1", op: "create", payload: { table: "votes", data: ["x"] } }, false],
    [{ requestId: "1", op: "toString" }, false],
    [{ requestId: "1", op: "store", payload: null }, false],
    [{ op: "store" }, false],
  ])("takes %j for a request: %s", (message, isRequest) => {
    expect(isRequestMessage(message)).toBe(isRequest);
  });

  it("are only sent when they make sense: the first page has no cursor, but every row has an id", () => {
    const list = { table: "votes", cursor: null, limit: 20 };
    expect(requestMessage("1", "list", list).payload).toEqual({ table: "votes", limit: 20 });
    // The missing id is noticed while the message is being built, so the caller gets an error that
    // names the operation, and nothing has to be sent first.
    expect(() => requestMessage("2", "get", { table: "votes", rowId: undefined })).toThrow("korvelData.get");
  });
});

describe("a connection", () => {
  // Sets up a connection whose greeting hasn't been sent yet. The version is what the app claims
  // to speak, and the handler stands in for the service.
  function connect({ handle = async () => "done" as unknown, version = 1 } = {}) {
    // An empty object will do, because the connection only compares the sender with the frame's
    // window by identity.
    const frame = {} as Window;
    const onError = vi.fn();
    const onDispose = vi.fn();
    const connection = createDataStoreBridgeConnection({
      frameWindow: () => frame,
      appId: "app_1",
      bridgeNonce: "n1",
      handle,
      onError,
      onDispose,
    });
    const { port1: app, port2 } = new MessageChannel();
    const received: unknown[] = [];
    // Assigning onmessage also starts the port. With addEventListener it would need a call to
    // start.
    app.onmessage = ({ data }) => received.push(data);
    // Ports left open can keep the Node process from ending, so the app's end is closed even if
    // the connection never took the other one.
    onTestFinished(() => {
      connection.dispose();
      app.close();
    });
    // Changes replace whole fields of the event: greet({ ports: [] }) keeps the right sender and
    // data. The event has only the three fields that the connection reads, hence the cast.
    const greet = (changes: object = {}) =>
      connection.handleMessage({
        source: frame,
        data: { ...hello, version },
        ports: [port2],
        ...changes,
      } as never);
    return { app, connection, greet, received, onError, onDispose };
  }

  it("waits for the frame's own message with the nonce and one port", async () => {
    const { greet, received } = connect();
    // Each wrong greeting is dropped before a port is taken, so the connection keeps waiting and
    // the right one at the end still succeeds. They fail in turn by sender, nonce, no port and two
    // ports.
    greet({ source: {} });
    greet({ data: { ...hello, nonce: "n2" } });
    greet({ ports: [] });
    const other = new MessageChannel();
    greet({ ports: [other.port1, other.port2] });
    greet();
    // A single message shows that the four greetings before it got no answer, not even a refusal.
    await expect.poll(() => received).toHaveLength(1);
    expect(received[0]).toMatchObject({ source: READY_SOURCE, ok: true, version: 1 });
  });

  it("refuses another version of the protocol, and is over", async () => {
    const { greet, received, onError, onDispose } = connect({ version: 2 });
    greet();
    // The refusal names the version spoken here, 1, and not the 2 that the app claimed. It is
    // posted before the port closes, otherwise the app would never learn of it.
    await expect.poll(() => received).toEqual([{ source: READY_SOURCE, version: 1, ok: false }]);
    expect(onError).toHaveBeenCalledWith({ code: "unsupported_protocol", protocol_version: 1 });
    expect(onDispose).toHaveBeenCalledOnce();
  });

  it("answers what is asked, and says why something failed", async () => {
    const refusal = new DataStoreRequestError("Too long", { code: "too_long", pointer: "/title" });
    const { app, greet, received, onError } = connect({
      handle: vi.fn().mockResolvedValueOnce([1]).mockRejectedValue(refusal),
    });
    greet();
    for (const requestId of ["a", "b", "c"]) app.postMessage({ requestId, op: "store" });
    // One message for the greeting and three replies.
    await expect.poll(() => received).toHaveLength(4);
    const failure = { ok: false, error: "Too long", code: "too_long", pointer: "/title" };
    expect(received.slice(1)).toEqual([
      { source: REPLY_SOURCE, requestId: "a", ok: true, data: [1] },
      { source: REPLY_SOURCE, requestId: "b", ...failure },
      { source: REPLY_SOURCE, requestId: "c", ...failure },
    ]);
    // Both b and c fail with too_long, but a connection reports each code only once. The app still
    // gets a reply to each.
    expect(onError).toHaveBeenCalledOnce();
  });

  it("turns down the 17th request at once, and finishes the others", async () => {
    const release: (() => void)[] = [];
    const { app, greet, received } = connect({
      // No promise settles until its release is called, so the requests stay pending and fill the
      // limit of 16.
      handle: () => new Promise((resolve) => release.push(() => resolve(null))),
    });
    greet();
    for (let index = 1; index <= 17; index += 1) app.postMessage({ requestId: `${index}`, op: "me" });
    // The greeting's answer and the refusal of request 17 arrive while the other 16 still wait.
    await expect.poll(() => received).toHaveLength(2);
    expect(received[1]).toMatchObject({ requestId: "17", code: "rate_limited" });
    for (const finish of release) finish();
    // 1 answer to the greeting, 1 refusal and 16 finished requests make 18.
    await expect.poll(() => received).toHaveLength(18);
  });

  it("ends with a request that makes no sense, and with the frame's second document", async () => {
    const first = connect();
    first.greet();
    // An unknown operation ends the whole connection instead of getting a reply with an error.
    first.app.postMessage({ requestId: "1", op: "drop" });
    await expect.poll(() => first.onDispose).toHaveBeenCalledOnce();
    expect(first.onError).toHaveBeenCalledWith({ code: "invalid_payload", protocol_version: 1 });

    const second = connect();
    second.greet();
    // The first load event belongs to the document that greeted, so it must leave the connection
    // alone. A second one means that another document has taken its place.
    second.connection.documentLoaded();
    expect(second.onDispose).not.toHaveBeenCalled();
    second.connection.documentLoaded();
    expect(second.onDispose).toHaveBeenCalledOnce();
  });
});

describe("requests to the service", () => {
  const store = {
    app_id: "app_1",
    store_id: "store_1",
    store_name: "Votes",
    access: "read_write",
    tables: [{ id: "table_1", name: "votes", read_scope: "all", owner: "ana" }],
  };

  // Answers are keyed by method and path without the query, while the list of what was asked keeps
  // the query. An Error is thrown as if the network had failed, a Response is returned as it is,
  // and anything else becomes a JSON body. The store's answer is there by default, because
  // requests for a table need it to turn the name into ids. A Response body can be read only once,
  // so each one given serves a single request.
  function open(answers: Record<string, unknown> = {}) {
    const asked: string[] = [];
    const known: Record<string, unknown> = { "GET /data_stores/app/app_1": { data: store }, ...answers };
    const fetch = vi.spyOn(globalThis, "fetch").mockImplementation(async (input) => {
      const { method, url } = input as Request;
      const { pathname, search } = new URL(url);
      asked.push(`${method} ${pathname}${search}`);
      const answer = known[`${method} ${pathname}`];
      if (answer instanceof Error) throw answer;
      return answer instanceof Response ? answer : Response.json(answer);
    });
    onTestFinished(() => fetch.mockRestore());
    const client = createApiClient({
      baseUrl: "http://service.test",
      getAccessToken: async () => null,
      getAppInfoHeader: async () => ({}),
      onSignOut: () => {},
      on418Response: () => {},
    });
    return { asked, ...createDataStoreRequestHandler(client.fetchClient) };
  }

  it("tells apps what they need of rows and people, and no more", async () => {
    // Email and role are in the service's answer but not in what the app is expected to receive.
    const person = { id: "ana", full_name: "Ana Ruiz", email: "ana@northwind.example", role: "admin" };
    const row = { id: "row_1", data: { choice: "b" }, version: 2, user: person, editor: null };
    const { asked, handleRequest } = open({
      "GET /data_stores/store_1/tables/table_1/rows": { data: { rows: [row] } },
      "GET /users/me": { data: person },
    });
    // Names and picture that the service left out arrive as null, so an app finds the same fields
    // for everyone.
    const known = {
      id: "ana",
      full_name: "Ana Ruiz",
      first_name: null,
      last_name: null,
      profile_picture_url: null,
    };
    await expect(handleRequest("list", { table: "votes", limit: 5 }, "app_1")).resolves.toEqual({
      rows: [{ ...row, user: known }],
      next_cursor: null,
    });
    // The request at index 0 asked for the store. Only then can the name "votes" become table_1
    // within store_1.
    expect(asked[1]).toBe("GET /data_stores/store_1/tables/table_1/rows?app_id=app_1&limit=5");
    await expect(handleRequest("me", {}, "app_1")).resolves.toEqual(known);
    const resolved = await handleRequest("store", {}, "app_1");
    expect(resolved).toEqual({ ...store, tables: [{ id: "table_1", name: "votes", read_scope: "all" }] });
  });

  it("asks for the store once for many requests, and anew when an app does", async () => {
    const { asked, handleRequest } = open({
      "GET /data_stores/store_1/tables/table_1/access": { data: { can_read: true, can_write: false } },
    });
    // Only the address that looks up an app's store contains "/app/"; the others carry the app in
    // the query as app_id.
    const askedForStore = () => asked.filter((request) => request.includes("/app/")).length;
    // Both requests start before the store has been answered, and still share one lookup.
    await Promise.all(["a", "b"].map(() => handleRequest("access", { table: "votes" }, "app_1")));
    expect(askedForStore()).toBe(1);
    await handleRequest("store", {}, "app_1");
    await handleRequest("store", {}, "app_1");
    // The shared lookup and one for each of the two store requests: 1 + 2 = 3.
    expect(askedForStore()).toBe(3);
  });

  it("names the tables there are, and what the service found wrong", async () => {
    // The message leaves out the leading "body" and joins the rest with dots, giving "data.title".
    const items = [{ loc: ["body", "data", "title"], msg: "Too long" }];
    const { handleRequest } = open({
      "PUT /data_stores/store_1/tables/table_1/own-row": Response.json(
        { detail: items, status_code: 422 },
        { status: 422 },
      ),
      "DELETE /data_stores/store_1/tables/table_1/rows/row_1": Response.json(
        { detail: null, code: "row_changed", data: { pointer: "/version" }, status_code: 409 },
        { status: 409 },
      ),
    });
    await expect(handleRequest("get", { table: "polls", rowId: "row_1" }, "app_1")).rejects.toMatchObject({
      message: 'No table named "polls". Available: votes',
      code: "invalid_payload",
    });
    await expect(handleRequest("save", { table: "votes", data: {} }, "app_1")).rejects.toMatchObject({
      message: "Invalid request: data.title: Too long",
      code: "invalid_payload",
    });
    const removal = handleRequest("remove", { table: "votes", rowId: "row_1", version: 1 }, "app_1");
    await expect(removal).rejects.toMatchObject({
      message: "Could not remove that row",
      code: "row_changed",
      pointer: "/version",
    });
  });

  it("says what couldn't be done while the service is away", async () => {
    const { handleRequest } = open({
      "POST /data_stores/store_1/tables/table_1/rows": new TypeError("Failed to fetch"),
    });
    const adding = handleRequest("create", { table: "votes", data: {} }, "app_1");
    // The app gets words for what it tried to do, and not the network's own "Failed to fetch".
    await expect(adding).rejects.toThrow("Could not save that row");
  });

  it("changes nothing for the next person", async () => {
    const { asked, handleRequest, reset } = open();
    const saving = handleRequest("save", { table: "votes", data: {} }, "app_1");
    // Comes while the store is still being looked up, before the row could be written.
    reset();
    await expect(saving).rejects.toMatchObject({ code: "session_changed" });
    // The one request is the lookup of the store. The write that should have followed was never
    // sent, so it can't run under the next person's session.
    expect(asked).toHaveLength(1);
  });
});
