/*
 * Checks the page's side of the bridge against a host port made of two plain functions. What the
 * bridge posts is decoded into an array, and what a test tells it goes through the same wire
 * encoding, so values are compared after a full trip. Tests read the id of a request from the
 * posted messages, then answer it, fail it or leave it open. Log lines travel over the same port
 * and are split off, so each test sees either the traffic or the log.
 */
import { describe, expect, it, test, vi } from "vitest";
import { decodeMessage, encodeMessage, type HostToPage, type PageToHost } from "@/shared/bridge/wire";
import { createBridge } from "./create-bridge";

/**
 * Each call makes a bridge with its own load id and empty state, as a freshly loaded page would
 * have.
 */
function openBridge(clientSessionId: string | null = "session-1") {
  const posted: PageToHost[] = [];
  // Does nothing until `createBridge` registers its receiver, which happens before that call
  // returns, so `tell` works at once.
  let hear = (_text: string) => {};
  const bridge = createBridge(
    {
      arguments: [],
      post: (text) => void posted.push(decodeMessage(text)),
      receive: (receiver) => {
        hear = receiver;
      },
      zoomFactor: () => 1,
    },
    { windowType: "main-app", clientSessionId, popoutWindowId: null, serviceUrl: null, clientVersion: null },
  );
  const isLog = (message: PageToHost) => message.channel === "log";
  return {
    bridge,
    tell: (message: HostToPage) => hear(encodeMessage(message)),
    // Filtered anew at each call, so it also holds what was posted since the last one. Without the
    // filter, log lines would count as messages too.
    sent: () => posted.filter((message) => !isLog(message)),
    logged: () =>
      posted.filter(isLog).map((message) => message.payload as { message: string; metadata: object }),
  };
}

/**
 * Only right straight after an `invoke`, while that request is still the last message sent.
 */
const lastId = (sent: PageToHost[]) => (sent.at(-1) as { id: string }).id;

describe("requests", () => {
  it("settle by their own answer, whatever order the answers come in", async () => {
    const { bridge, tell, sent } = openBridge();
    const accounts = bridge.invoke("get-accounts");
    const accountsId = lastId(sent());
    const screenshot = bridge.invoke("capture-screenshot");
    // The later request is answered first. If answers were matched by order and not by id, the
    // bytes would settle the accounts.
    tell({ kind: "answer", id: lastId(sent()), payload: new Uint8Array([1, 2, 255]) });
    tell({ kind: "failure", id: accountsId, name: "TypeError", message: "No accounts" });
    expect(await screenshot).toEqual(new Uint8Array([1, 2, 255]));
    await expect(accounts).rejects.toMatchObject({ name: "TypeError", message: "No accounts" });
  });

  it("of a reloaded page aren't settled by answers to the page before", async () => {
    const before = openBridge();
    before.bridge.invoke("get-open-at-login");
    const after = openBridge();
    const request = after.bridge.invoke("get-open-at-login");
    // Both requests are the first of their page, so their ids end in the same count and differ
    // only in the load id. The late answer finds no request and changes nothing.
    after.tell({ kind: "answer", id: lastId(before.sent()), payload: "late" });
    after.tell({ kind: "answer", id: lastId(after.sent()), payload: true });
    expect(await request).toBe(true);
  });
});

describe("subscriptions", () => {
  it("settle once the bytes that the host keeps for them are there, or can't be had", async () => {
    const { bridge, tell, sent } = openBridge();
    // The request is posted while `invoke` runs, so its id can be read and answered before
    // anything is awaited.
    const answerFrom = (address: string) => {
      const packed = bridge.invoke("package-local-skill", { candidateId: "skill_1" });
      const held = { content: address };
      tell({ kind: "answer", id: lastId(sent()), payload: { success: true, filename: "a.zip" }, held });
      return packed;
    };
    expect(await answerFrom("data:application/zip;base64,AQL/")).toEqual({
      success: true,
      filename: "a.zip",
      content: new Uint8Array([1, 2, 255]),
    });
    // A data address without a comma is malformed, so `fetch` itself rejects, and that rejection
    // must reach the caller.
    await expect(answerFrom("data:none")).rejects.toThrow();
  });

  it("end on their own, and a second end leaves the others alone", () => {
    const { bridge, tell } = openBridge();
    const [first, second, once] = [vi.fn(), vi.fn(), vi.fn()];
    const end = bridge.on("app-deeplink", first);
    bridge.on("app-deeplink", second);
    bridge.once("app-deeplink", once);
    tell({ kind: "message", channel: "app-deeplink", payload: { route: "/home" } });
    end();
    // The second call finds its subscription gone already. It must not take `second` along, which
    // still hears the next route.
    end();
    tell({ kind: "message", channel: "app-deeplink", payload: { route: "/agents" } });
    // Ends `second`, the last one listening, so the route sent after it appears in none of the
    // three lists.
    bridge.removeAllListeners("app-deeplink");
    tell({ kind: "message", channel: "app-deeplink", payload: { route: "/wiki" } });
    expect(first.mock.calls).toEqual([[{ route: "/home" }]]);
    expect(second.mock.calls).toEqual([[{ route: "/home" }], [{ route: "/agents" }]]);
    expect(once.mock.calls).toEqual([[{ route: "/home" }]]);
  });
});

test("a link that came before the page could follow it is followed by the first who can", () => {
  const { bridge, tell } = openBridge();
  const link = { kind: "message", channel: "app-deeplink", payload: { route: "/m/memo_1" } } as const;
  tell(link);
  // What only tells of a state is asked for by whoever comes later.
  tell({ kind: "message", channel: "mic-activity", payload: { isMicActive: true } });
  const [first, second, activity] = [vi.fn(), vi.fn(), vi.fn()];
  // The kept link is handed over during this very call, so the next subscriber finds nothing left.
  bridge.on("app-deeplink", first);
  bridge.on("app-deeplink", second);
  bridge.on("mic-activity", activity);
  expect(first.mock.calls).toEqual([[{ route: "/m/memo_1" }]]);
  expect(second).not.toHaveBeenCalled();
  expect(activity).not.toHaveBeenCalled();
});

describe("the host's log", () => {
  it("tells of each message by its channel, but never of a quiet one", () => {
    const { bridge, tell, logged } = openBridge();
    bridge.send("app-did-boot");
    // Both channels get a listener because a received message is logged only when it is handed to
    // one. Otherwise the missing line for `audio-levels` would prove nothing.
    bridge.on("audio-levels", () => {});
    bridge.on("new-tab", () => {});
    tell({ kind: "message", channel: "audio-levels", payload: { timestamp: 1 } });
    tell({ kind: "message", channel: "new-tab" });
    expect(logged().map((line) => line.message)).toEqual([
      "[main-app] sent event: app-did-boot",
      "[main-app] received event: new-tab",
    ]);
  });

  it("gets errors with their text, and a session even from windows without a name", () => {
    const { bridge, logged } = openBridge(null);
    // The extra `code` shows that an error's own fields are kept beside its name, text and stack,
    // which plain JSON would drop.
    bridge.logger.error("Failed", { error: Object.assign(new RangeError("Too far"), { code: 7 }) });
    const [line] = logged();
    expect(line?.metadata).toMatchObject({
      session_id: expect.stringMatching(/^[\da-f-]{36}$/),
      error: { name: "RangeError", message: "Too far", code: 7, stack: expect.any(String) },
    });
  });

  it("takes what refers back to itself", () => {
    const { bridge, logged } = openBridge();
    const ring: Record<string, unknown> = {};
    // `JSON.stringify` throws on such a ring, so the log has to flatten it before the line is
    // encoded.
    ring.self = ring;
    bridge.logger.warn("Odd state", { ring });
    expect(logged()).toMatchObject([{ message: "Odd state", metadata: { session_id: "session-1" } }]);
  });
});
