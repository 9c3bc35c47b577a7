/*
 * Opens several editor windows in one process against a test service and checks what gets through
 * outages, reloads, refusals and time out of sight. openWindow gives each simulated person a
 * provider class of their own, and its open function hands out documents by canvas. Messages
 * travel over real sockets, so the tests poll with vi.waitFor until both sides agree. Outages are
 * switched on the service, and the test reconnects the windows itself afterwards. The hooks share
 * the service and the list of windows, and close the windows before the service stops.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { applyUpdate, encodeStateAsUpdate, XmlElement, type XmlFragment } from "yjs";
import { startTestService, type TestService } from "@/service/testing";
import { buildCollaborationDocumentName } from "@/shared/collaboration/document-name";
import { TOO_MUCH_OPEN } from "@/shared/collaboration/refused-edit";
import { MINUTE_MS } from "@/shared/durations";

const LAUNCH_PLAN = "memo_01launchplan00000000000000";
const SALARY_REVIEW = "memo_01salaryreview000000000000";

type Provider = typeof import("./collaboration-provider").KorvelCollaborationProvider;

let service: TestService;
const windows: Provider[] = [];

beforeEach(async () => {
  // Stubbed before a window is opened, so that the provider code imported later finds this class
  // as the global one.
  vi.stubGlobal("WebSocket", WebSocket);
  service = await startTestService();
});
afterEach(async () => {
  // splice(0) empties the list while handing out its windows, so the next test doesn't close them
  // a second time.
  for (const each of windows.splice(0)) each.closeAll();
  vi.unstubAllGlobals();
  await service.stop();
});

/** Another window: nothing of the collaboration code is shared between two that are opened one after the other. */
async function openWindow(personId: string, { failures = 0 } = {}) {
  // Without this the import below would return the module that the previous window got, and two
  // people would share one aliveInstances.
  vi.resetModules();
  const { KorvelCollaborationProvider } = await import("./collaboration-provider");
  const client = service.as(personId);
  const fetchToken = vi.fn(async () => {
    // The running call is already counted in mock.calls. With failures = 1 the first call sees 1
    // <= 1 and throws, the second sees 2 and fetches a token; with 0 none throws.
    if (fetchToken.mock.calls.length <= failures) throw new Error("No connection");
    const { data, error } = await client.POST("/websockets/auth/create");
    if (error) throw new Error(JSON.stringify(error));
    return data.data.token;
  });
  KorvelCollaborationProvider.configure(
    `${service.address.replace("http", "ws")}/ws`,
    fetchToken,
    () => client,
  );
  windows.push(KorvelCollaborationProvider);
  // The rest is spread last, so that its isActionItems wins over the default of false.
  const open = (canvasId: string, rest: { isActionItems?: boolean; actionItemId?: string } = {}) =>
    KorvelCollaborationProvider.instanceForDocumentName(
      buildCollaborationDocumentName({ orgId: "org_northwind", canvasId, isActionItems: false, ...rest }),
    );
  return { open, fetchToken, collaboration: KorvelCollaborationProvider };
}

type Document = ReturnType<Awaited<ReturnType<typeof openWindow>>["open"]>;

/**
 * These words live in a shared type of their own, beside the "default" fragment in which editors
 * keep their text.
 */
const wordsIn = ({ document }: Document) => document.getText("words").toString();
/**
 * Inserting at 0 puts each new word in front: "c", "b", "a" written in turn read "abc".
 */
const write = ({ document }: Document, words: string) => document.getText("words").insert(0, words);

test("what is written without a connection reaches the others when it is back", async () => {
  const ana = await openWindow("user_ana");
  const ben = await openWindow("user_ben");
  const [hers, his] = [ana.open(LAUNCH_PLAN), ben.open(LAUNCH_PLAN)];
  await vi.waitFor(() => expect([hers.synced, his.synced]).toEqual([true, true]));

  service.trialDesk.change({ outage: true });
  // The writing must not begin before the window has noticed the outage, or a letter could still
  // go out over the old connection.
  await vi.waitFor(() => expect(hers.synced).toBe(false));
  for (const word of ["c", "b", "a"]) write(hers, word);
  // Each insert outside a transaction is a change of its own, hence three.
  expect(hers.unsyncedChanges).toBe(3);
  write(his, "x");

  service.trialDesk.change({ outage: false });
  ana.collaboration.reconnectWebsocket();
  ben.collaboration.reconnectWebsocket();
  // Both sides wrote at the start of an empty text without knowing of each other. Yjs settles the
  // order by client ID, which is random, so "x" may stand on either side of "abc".
  await vi.waitFor(() => expect(wordsIn(his)).toMatch(/^(xabc|abcx)$/));
  await vi.waitFor(() => expect(wordsIn(hers)).toBe(wordsIn(his)));
  await vi.waitFor(() => expect([hers.unsyncedChanges, his.unsyncedChanges]).toEqual([0, 0]));
});

test("what was written before a reload, and never reached the service, counts as unseen by the others", async () => {
  const ana = await openWindow("user_ana");
  const before = ana.open(LAUNCH_PLAN);
  await vi.waitFor(() => expect(before.synced).toBe(true));
  service.trialDesk.change({ outage: true });
  await vi.waitFor(() => expect(before.synced).toBe(false));
  write(before, "offline");
  // The state is carried into the next window by hand, because that one begins with a new document
  // and another clientID.
  const remembered = encodeStateAsUpdate(before.document);
  ana.collaboration.closeAll();

  const again = await openWindow("user_ana");
  const after = again.open(LAUNCH_PLAN);
  after.openLocalCopy("user_ana");
  applyUpdate(after.document, remembered, after.persistence);
  service.trialDesk.change({ outage: false });
  again.collaboration.reconnectWebsocket();
  await vi.waitFor(() => expect(after.synced).toBe(true));
  const authors = [...after.seenLetters.keys()];
  // A window's own ID is entered when its SeenLetters is made, so it comes first. The earlier ID
  // follows once the service's state is compared: it knows 0 of the 7 letters of "offline".
  expect(authors).toEqual([after.document.clientID, before.document.clientID]);
});

test("a document opens although its token couldn't be fetched at first", async () => {
  // Fixes whatever delay is drawn at random, so that each run takes the same time.
  vi.spyOn(Math, "random").mockReturnValue(0);
  const { open, fetchToken } = await openWindow("user_ana", { failures: 1 });
  const plan = open(LAUNCH_PLAN);
  await vi.waitFor(() => expect(plan.synced).toBe(true), 3000);
  expect(fetchToken).toHaveBeenCalledTimes(2);
});

test("what no document can hold is sent once, and its writer's other documents and colleagues go on", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const ana = await openWindow("user_ana");
  const ben = await openWindow("user_ben");
  const [hers, review, his] = [ana.open(LAUNCH_PLAN), ana.open(SALARY_REVIEW), ben.open(LAUNCH_PLAN)];
  await vi.waitFor(() => expect([hers, review, his].every(({ synced }) => synced)).toBe(true));
  // One transaction makes the 200 nested quotes a single update, so there is one message to
  // refuse.
  hers.document.transact(() => {
    let inmost: XmlFragment = hers.document.getXmlFragment("default");
    for (let depth = 0; depth < 200; depth++) {
      inmost.insert(0, [new XmlElement("quote")]);
      inmost = inmost.get(0) as XmlElement;
    }
  });
  await vi.waitFor(() => expect(hers.isRefused).toBe(true));
  write(hers, "kept");
  // A refused document is detached but can still be written in, and the other document in the same
  // window stays in sync.
  expect([hers.isAttached, review.synced, wordsIn(hers)]).toEqual([false, true, "kept"]);

  service.trialDesk.change({ outage: true });
  await vi.waitFor(() => expect(review.synced).toBe(false));
  service.trialDesk.change({ outage: false });
  ana.collaboration.reconnectWebsocket();
  ben.collaboration.reconnectWebsocket();
  // A reconnect and a new view are occasions on which the refused change could go out again. That
  // the error is logged just once shows that it doesn't.
  hers.retain().view();
  for (const each of [review, his]) write(each, "a");
  await vi.waitFor(() => expect([review.unsyncedChanges, his.unsyncedChanges]).toEqual([0, 0]));
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();

  await hers.startAnew();
  hers.destroy();
  const again = ana.open(LAUNCH_PLAN);
  // The "a" is what Ben wrote in the same document. "kept" is gone, since it was written only in
  // the copy that was given up.
  await vi.waitFor(() => expect([again.synced, wordsIn(again)]).toEqual([true, "a"]));
});

test("a document for which there is no space opens once there is, however late", async () => {
  const { open } = await openWindow("user_ana");
  const plan = open(LAUNCH_PLAN);
  await vi.waitFor(() => expect(plan.synced).toBe(true));
  // Only the timeouts are faked, and only after the first sync.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  // Ten refusals in a row drive up any growing delay between attempts.
  for (let attempt = 0; attempt < 10; attempt++) plan.permissionDeniedHandler(TOO_MUCH_OPEN);
  expect([plan.isWaitingForSpace, plan.isAttached]).toEqual([true, false]);
  // The next attempt must start within these 16 seconds: a faked timeout that is still pending
  // doesn't run once the real timers are back.
  vi.advanceTimersByTime(16_000);
  vi.useRealTimers();
  await vi.waitFor(() => expect([plan.isAttached, plan.isWaitingForSpace]).toEqual([true, false]));
});

test("a window has one socket and fetches one token for all its documents", async () => {
  const { open, fetchToken } = await openWindow("user_ana");
  const items = Array.from({ length: 25 }, (_, index) =>
    open(LAUNCH_PLAN, { isActionItems: true, actionItemId: `item_${index}` }),
  );
  // Nothing can have been answered yet at this point, so all 25 are waiting for admission
  // together.
  expect(items.filter(({ admitted }) => admitted).length).toBe(0);
  await vi.waitFor(() => expect(items.every(({ synced }) => synced)).toBe(true));
  expect(fetchToken).toHaveBeenCalledOnce();
  expect(new Set(items.map(({ configuration }) => configuration.websocketProvider)).size).toBe(1);
});

test("a document that stays refused is tried three times more, each time with a new token", async () => {
  vi.spyOn(Math, "random").mockReturnValue(0);
  const { open, fetchToken, collaboration } = await openWindow("user_ben");
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const review = open(SALARY_REVIEW);
  const refused = vi.fn();
  review.on("authenticationFailed", refused);
  await vi.waitFor(() => {
    // Each poll moves the faked clock on, so the retries fall due while the service answers in
    // real time. Four refusals are the first attempt and three more.
    vi.advanceTimersByTime(100);
    expect(refused).toHaveBeenCalledTimes(4);
  }, 5000);
  // Another minute passes to show that no fifth attempt follows.
  vi.advanceTimersByTime(MINUTE_MS);
  vi.useRealTimers();
  expect(fetchToken).toHaveBeenCalledTimes(4);
  expect(review.isAttached).toBe(false);
  expect(review.authRetriesCount).toBe(collaboration.MAX_AUTH_RETRIES);
});

test("a document stays open until its last view is gone, and while its user records", async () => {
  const { open, collaboration } = await openWindow("user_ana");
  const isOpen = () => collaboration.aliveInstances.size === 1;
  const plan = open(LAUNCH_PLAN).retain();
  await vi.waitFor(() => expect(plan.synced).toBe(true));
  // The same instance is held twice and given back once, so the first hold still counts.
  open(LAUNCH_PLAN).retain().release();
  expect(isOpen()).toBe(true);
  const ana = { id: "user_ana", full_name: "Ana Ruiz" };
  plan.propagateUserStateUpdate({ isRecordingSince: "2027-01-01T09:00:00Z" }, ana);
  plan.propagateChatTypingState("chat_1", ana);
  plan.release();
  // No hold is left here; the recording alone keeps the document open.
  expect(isOpen()).toBe(true);
  expect(plan.getAwarenessStates().get(plan.document.clientID)?.user).toMatchObject({
    name: "Ana Ruiz",
    isRecordingSince: "2027-01-01T09:00:00Z",
    isTypingInChat: "chat_1",
  });
  // Unlike release, this closes the document although the recording hasn't ended.
  plan.destroy(true);
  expect(isOpen()).toBe(false);
});

test("nobody is in a document that only waits out of sight, and nothing is missing when they come back", async () => {
  const ana = await openWindow("user_ana");
  const ben = await openWindow("user_ben");
  const hers = ana.open(LAUNCH_PLAN).retain();
  const endView = hers.view();
  const his = ben.open(LAUNCH_PLAN);
  const user = { id: "user_ana", full_name: "Ana Ruiz" };
  hers.propagateUserStateUpdate({}, user);
  const isAnaThere = () => his.getAwarenessStates().has(hers.document.clientID);
  await vi.waitFor(() => expect([hers.synced, isAnaThere()]).toEqual([true, true]));

  write(hers, "a");
  endView();
  // Leaving takes effect only after a while, hence the longer limit.
  await vi.waitFor(() => expect(isAnaThere()).toBe(false), 15_000);
  expect(wordsIn(his)).toBe("a");
  write(his, "b");
  await vi.waitFor(() => expect(his.unsyncedChanges).toBe(0));
  // Ben's "b" has been confirmed by the service and still isn't here, so the document itself is
  // disconnected and not just its user hidden.
  expect(wordsIn(hers)).toBe("a");

  hers.view();
  await vi.waitFor(() => expect([wordsIn(hers), isAnaThere()]).toEqual(["ba", true]));
});

test("whoever leaves a document while something of theirs goes on there is gone for the others", async () => {
  const ana = await openWindow("user_ana");
  const ben = await openWindow("user_ben");
  const hers = ana.open(LAUNCH_PLAN).retain();
  const endView = hers.view();
  // A second hold with work going on keeps the document connected when the view ends.
  const endWork = hers.retain().work();
  const his = ben.open(LAUNCH_PLAN);
  hers.propagateUserStateUpdate({}, { id: "user_ana", full_name: "Ana Ruiz" });
  const seen = () => his.getClientAwarenessState(hers.document.clientID);
  await vi.waitFor(() => expect([hers.synced, seen()?.user?.name]).toEqual([true, "Ana Ruiz"]));

  endView();
  // An empty state means that the window is still connected but shows nobody. Once the work ends
  // too, the state is gone altogether and reads null.
  await vi.waitFor(() => expect(seen()).toEqual({}), 15_000);
  write(his, "a");
  await vi.waitFor(() => expect(wordsIn(hers)).toBe("a"));
  const endNextView = hers.view();
  await vi.waitFor(() => expect(seen()?.user?.name).toBe("Ana Ruiz"));
  endNextView();
  endWork();
  await vi.waitFor(() => expect(seen()).toBeNull(), 15_000);
});

test("a document out of sight keeps its connection until the service has what was written", async () => {
  const { open, collaboration } = await openWindow("user_ana");
  const plan = open(LAUNCH_PLAN).retain();
  const endView = plan.view();
  await vi.waitFor(() => expect(plan.synced).toBe(true));
  service.trialDesk.change({ outage: true });
  await vi.waitFor(() => expect(plan.synced).toBe(false));
  write(plan, "offline");
  // Faked after the outage was noticed, so that the minute below passes at once.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  endView();
  vi.advanceTimersByTime(MINUTE_MS);
  // The view ended a minute ago, but "offline" is unconfirmed and holds the connection.
  expect(plan.isAttached).toBe(true);

  service.trialDesk.change({ outage: false });
  collaboration.reconnectWebsocket();
  await vi.waitFor(() => {
    vi.advanceTimersByTime(100);
    // The clock has to move on during the polling, as the document is let go by a timeout after
    // the confirmation.
    expect(plan.isAttached).toBe(false);
  }, 5000);
  vi.useRealTimers();
  expect(plan.unsyncedChanges).toBe(0);
});
