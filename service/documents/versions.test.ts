/*
 * Runs a service for each test and checks how a canvas's text turns into numbered versions: who a
 * version is credited to, when a new one begins, and what reading, deleting and packing do to it.
 * Most tests edit through a live document connection and then read the history over the API.
 * Others call addVersion, keepVersions or the journals directly to set up states that ordinary
 * editing rarely reaches. The tests share one service variable and one clock offset, both set
 * afresh before each test. Work done beside the service finishes at no fixed moment, so it is
 * awaited by polling.
 */
import { deflateSync } from "node:zlib";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Doc, type XmlElement, type XmlText } from "yjs";
import { createClock } from "@/shared/clock";
import { canvases } from "../records/canvases";
import { type Person, people } from "../records/people";
import { removeCanvas } from "../records/remove-canvas";
import { HANDBOOK } from "../seeds/documents";
import { HIRING_LOOP, LAUNCH_PLAN, PRESS_KIT } from "../seeds/library";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";
import { documentStateFromMarkdown, markdownFromDocumentState } from "./canvas-text";
import { canvasJournals, journalKey } from "./journal-keys";
import { connectWindow } from "./testing";
import { keepVersions } from "./version-keeper";
import { addVersion, readVersion, versionsOf } from "./versions";

let service: TestService;
/**
 * Milliseconds the service's clock runs ahead. The clock's function reads this on every call, so
 * raising it moves a running service forward without waiting; real timers are not sped up.
 */
let later = 0;
const open: { destroy(): void }[] = [];

beforeEach(async () => {
  later = 0;
  service = await startTestService({ clock: createClock(() => Date.now() + later) });
});
afterEach(async () => {
  // splice(0) empties the list while handing over its contents, so nothing is destroyed a second
  // time after the next test. Connections go before the service they talk to.
  for (const each of open.splice(0)) each.destroy();
  await service.stop();
});

/**
 * Resolves only once the first sync is done, since before that the fragment may still be empty and
 * there would be no first line to write in. Both write and clear then wait until no change is
 * unsynced, so a history request made afterwards comes after the edit.
 */
async function openText(personId: string, canvasId: string) {
  const window = await connectWindow(service, personId);
  const provider = window.openText(canvasId);
  open.push(provider, window.socket);
  await vi.waitFor(() => expect(provider.synced).toBe(true));
  const saved = () => vi.waitFor(() => expect(provider.hasUnsyncedChanges).toBe(false));
  const text = provider.document.getXmlFragment("default");
  // Looked up again for each write, because an edit in between may have removed the element that
  // was first.
  const firstLine = () => (text.get(0) as XmlElement).get(0) as XmlText;
  return {
    leave: () => provider.destroy(),
    async write(words: string) {
      firstLine().insert(0, words);
      await saved();
    },
    async clear() {
      // Keeps the last top-level node and deletes all before it, in a single edit.
      text.delete(0, text.length - 1);
      await saved();
    },
  };
}

/**
 * A refused request gives an empty list with error set, so a test that expects a refusal has to
 * look at error.
 */
async function history(personId: string, canvasId: string, query: { size?: number; after?: string } = {}) {
  const { data, error } = await service.as(personId).GET("/canvas/{canvas_id}/history", {
    params: { path: { canvas_id: canvasId }, query },
  });
  return { entries: data?.data ?? [], page: data?.page_info, error };
}

/**
 * Cuts each text to 11 characters, enough to show the order of insertions: "Ben: Ana: F" is two
 * prefixes of five characters and the first letter of the old text.
 */
const told = ({ entries }: Awaited<ReturnType<typeof history>>) =>
  entries.map(({ version, author, source, content }) => [
    version,
    author?.first_name,
    source,
    content?.slice(0, 11),
  ]);

test("history begins with the text as it is now, and keeps the one with which the canvas began", async () => {
  expect((await history("user_ana", HIRING_LOOP)).entries).toEqual([]);
  const ana = await openText("user_ana", HIRING_LOOP);
  const ben = await openText("user_ben", HIRING_LOOP);
  await ana.write("Ana: ");
  await ben.write("Ben: ");
  const versions = [
    [2, "Ben", "user", "Ben: Ana: F"],
    [1, "Sofia", "user", "Four conver"],
  ];
  expect(told(await history("user_ana", HIRING_LOOP))).toEqual(versions);
  // Asked twice on purpose: reading the history again must not add another version of an unchanged
  // text.
  expect(told(await history("user_ana", HIRING_LOOP))).toEqual(versions);
  await ana.write("More. ");
  ana.leave();
  ben.leave();
  await vi.waitFor(() => expect(service.store.journals.grown()).toEqual([]));
  expect(told(await history("user_ana", HIRING_LOOP))[0]).toEqual([3, "Ana", "user", "More. Ben: "]);
});

test("who comes back to a text finds what the others wrote meanwhile as a version of theirs", async () => {
  const ana = await openText("user_ana", HIRING_LOOP);
  const ben = await openText("user_ben", HIRING_LOOP);
  await ana.write("Ana: ");
  // With 30 seconds between the two writers, Ana's text gets a version of its own. In the test
  // before, no time was added and both edits ended up in one version under Ben.
  later += 30_000;
  await ben.write("Ben: ");
  expect(told(await history("user_ana", HIRING_LOOP))).toEqual([
    [3, "Ben", "user", "Ben: Ana: F"],
    [2, "Ana", "user", "Ana: Four c"],
    [1, "Sofia", "user", "Four conver"],
  ]);
});

test("what was written the day before is a version as soon as somebody opens the text again", async () => {
  const ana = await openText("user_ana", HIRING_LOOP);
  await ana.write("Ana: ");
  ana.leave();
  await vi.waitFor(() => expect(service.store.journals.grown()).toEqual([]));
  const texts = () =>
    versionsOf(service.store, HIRING_LOOP).map((each) => readVersion(service.store, each).markdown);
  expect(texts()).toEqual([expect.stringMatching(/^Four/)]);
  later += 24 * 60 * 60_000;
  await openText("user_ben", HIRING_LOOP);
  await vi.waitFor(() => expect(texts()[0]).toMatch(/^Ana: Four/));
});

test("who writes while the day before becomes a version gets their own only after a pause", async () => {
  const key = journalKey({ orgId: NORTHWIND, canvasId: HIRING_LOOP, isActionItems: false });
  service.store.journals.add(key, documentStateFromMarkdown("Ana's"));
  let goOn = () => {};
  // The executor runs at once, so goOn is the real resolver before anything can call it. Until
  // then readInSteps stays pending and holds the version halfway.
  const isRead = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  const readInSteps = vi.fn(() => isRead);
  // Hides the outer list of the same name, so these keepers are not cleaned up after the test and
  // are closed by hand.
  const open = () =>
    keepVersions(service, {
      canvasId: HIRING_LOOP,
      journalKey: key,
      document: new Doc(),
      readText: () => "B",
      readInSteps,
      isLeftOver: false,
    });
  const yesterday = open();
  yesterday.beforeEdit({ author_id: "user_ana", source: "user" });
  yesterday.close();
  later += 24 * 60 * 60_000;
  const today = open();
  await vi.waitFor(() => expect(readInSteps).toHaveBeenCalled());
  today.beforeEdit({ author_id: "user_ben", source: "user" });
  goOn();
  // That of the day before is written down then.
  const [newest] = versionsOf(service.store, HIRING_LOOP);
  const textKey = `${canvasJournals(HIRING_LOOP)}version:${newest?.id}:text`;
  await vi.waitFor(() => expect(service.store.journals.read(textKey)).toHaveLength(1), 10_000);
  // Lets promise callbacks that are already queued run before the keeper closes, so a version
  // wrongly made for Ben would have had its chance to appear.
  await new Promise(setImmediate);
  today.close();
  expect(versionsOf(service.store, HIRING_LOOP).map(({ author_id }) => author_id)).not.toContain("user_ben");
});

test("who writes on while a long text is read for its version gets the version all the same", async () => {
  const key = journalKey({ orgId: NORTHWIND, canvasId: HIRING_LOOP, isActionItems: false });
  service.store.journals.add(key, documentStateFromMarkdown("Ana's"));
  const ana = { author_id: "user_ana", source: "user" } as const;
  const keeper = keepVersions(service, {
    canvasId: HIRING_LOOP,
    journalKey: key,
    document: new Doc(),
    readText: () => "Ana's",
    // Reports another edit in the middle of the reading. Naming keeper here works because the body
    // runs only when called, after the constant has been set.
    readInSteps: async () => keeper.beforeEdit(ana),
    isLeftOver: false,
  });
  keeper.beforeEdit(ana);
  // Counted after the first edit, so that only what the edit 11 minutes later brings about makes
  // up the one extra version.
  const before = versionsOf(service.store, HIRING_LOOP).length;
  later += 11 * 60_000;
  keeper.beforeEdit(ana);
  await vi.waitFor(() => expect(versionsOf(service.store, HIRING_LOOP)).toHaveLength(before + 1));
  keeper.close();
});

test("whoever loses access while the history is being read is shown nothing of it", async () => {
  const ben = people(service.store).get("user_ben") as Person;
  // Not awaited: the access has to be taken away while the request is still under way. Awaiting it
  // here would let it finish with the old rights.
  const asked = service.perform(ben, "listCanvasHistory", { path: { canvas_id: LAUNCH_PLAN } });
  canvases(service.store).patch(LAUNCH_PLAN, { grants: [], folder_id: null });
  await expect(asked).rejects.toThrow();
});

test("what somebody deletes in one go is a version, although nobody asked for one", async () => {
  const ana = await openText("user_ana", HIRING_LOOP);
  await ana.write("Just written. ");
  await ana.clear();
  const { entries } = await history("user_ana", HIRING_LOOP);
  // Newest first: the emptied text, the text just before the deletion, and the one the canvas
  // began with.
  expect(entries.map(({ content }) => content?.length)).toEqual([0, expect.any(Number), expect.any(Number)]);
  expect(entries[1]?.content).toMatch(/^Just written\. Four conversations/);
});

test("what the assistant writes is a version of its own, in the name of who asked", async () => {
  const ana = await openText("user_ana", HIRING_LOOP);
  await ana.write("Ana: ");
  service.writeCanvas(HIRING_LOOP, "Korvel wrote this.", "user_ben");
  await ana.write("Again: ");
  expect(told(await history("user_ana", HIRING_LOOP))).toEqual([
    [4, "Ana", "user", "Again: Korv"],
    [3, "Ben", "assistant", "Korvel wrot"],
    [2, "Ana", "user", "Ana: Four c"],
    [1, "Sofia", "user", "Four conver"],
  ]);
});

test("a list goes on after a version that was deleted or can't be read", async () => {
  const first = await history("user_ana", LAUNCH_PLAN, { size: 3 });
  expect(first.entries.map(({ version }) => version)).toEqual([45, 44, 43]);
  // Version 43 becomes the cursor and is then deleted. Deleting marks the record and keeps it, so
  // its place in the order can still be found.
  const last = first.entries[2]?.id ?? "";
  const path = { canvas_id: LAUNCH_PLAN, history_id: last };
  await service.as("user_ana").DELETE("/canvas/{canvas_id}/history/{history_id}", { params: { path } });
  const gone = await service
    .as("user_ana")
    .GET("/canvas/{canvas_id}/history/{history_id}", { params: { path } });
  expect(gone.response.status).toBe(404);

  const broken = versionsOf(service.store, LAUNCH_PLAN).find(({ version }) => version === 42);
  const key = `document:${LAUNCH_PLAN}:version:${broken?.id}:state`;
  // These three bytes are no deflate stream, so inflateSync throws and readVersion answers null.
  // Version 42 still takes one of the two places on the page.
  service.store.journals.replace(key, Uint8Array.of(1, 2, 3));
  const next = await history("user_ana", LAUNCH_PLAN, { size: 2, after: last });
  expect(next.entries).toMatchObject([{ version: 42, content_yjs_data: null }, { version: 41 }]);
  expect(next.entries[1]?.content).toContain("Open questions");
  expect(next.page?.has_next_page).toBe(true);
});

test("only a canvas's people see its history, and only who may write deletes from it", async () => {
  expect((await history("user_ana_halden", PRESS_KIT)).error?.status_code).toBe(403);
  const [version] = versionsOf(service.store, LAUNCH_PLAN);
  const deleteFrom = async (personId: string, canvas_id: string) => {
    const path = { canvas_id, history_id: version?.id ?? "" };
    const options = { params: { path } };
    const { response } = await service
      .as(personId)
      .DELETE("/canvas/{canvas_id}/history/{history_id}", options);
    return response.status;
  };
  // The version belongs to another canvas, yet the answer is 403 and not 404: the right to write
  // is checked before the version is looked up.
  expect(await deleteFrom("user_ben", HANDBOOK)).toBe(403);
  expect(await deleteFrom("user_ana", HIRING_LOOP)).toBe(404);
  expect(await deleteFrom("user_ana", LAUNCH_PLAN)).toBe(200);
});

test("a deleted canvas leaves no version behind", async () => {
  const [version] = versionsOf(service.store, LAUNCH_PLAN);
  removeCanvas(service.store, LAUNCH_PLAN);
  expect(versionsOf(service.store, LAUNCH_PLAN)).toEqual([]);
  // If there had been no version to begin with, this would be undefined, which fails toBeNull.
  expect(version && readVersion(service.store, version).state).toBeNull();
});

test("a version of a long text reads the same before and after it was packed beside the service", async () => {
  const content = Array.from({ length: 6000 }, (_, index) => `Line ${index} of **many**`).join("\n\n");
  const body = { title: "Long" };
  const id = (await service.as("user_ana").POST("/canvas/", { body })).data?.data.id ?? "";
  canvases(service.store).patch(id, { content });
  const ana = await openText("user_ana", id);
  await ana.write("First: ");
  const [newest, first] = (await history("user_ana", id)).entries;
  expect(newest?.content).toBe(`First: ${content}`);
  expect(first?.content).toBe(content);

  const [version] = versionsOf(service.store, id);
  const pieces = () => service.store.journals.read(`${canvasJournals(id)}version:${version?.id}:state`);
  // A long version is first stored without compression, in more than 300,000 bytes, so a smaller
  // total shows that packing has replaced the pieces.
  const isPacked = () => expect(Buffer.concat(pieces()).length).toBeLessThan(300_000);
  const read = () =>
    markdownFromDocumentState((version && readVersion(service.store, version).state) ?? new Uint8Array());
  expect(read()).toBe(newest?.content);
  await vi.waitFor(isPacked, 10_000);
  expect(read()).toBe(newest?.content);
});

test("a version that the service was stopped over packing is joined beside it once somebody opens it", async () => {
  const [one, two] = ["One", "Two"].map((text) => documentStateFromMarkdown(text)) as [
    Uint8Array,
    Uint8Array,
  ];
  const made = { canvas_id: PRESS_KIT, author_id: "user_ana", source: "assistant", title: null } as const;
  const { id } = addVersion(service.store, { ...made, modified_at: new Date().toISOString() }, [one]);
  const key = `${canvasJournals(PRESS_KIT)}version:${id}:state`;
  // Adds a second piece by hand, as if packing had never happened. It has to be deflated, because
  // every piece is inflated when read.
  service.store.journals.add(key, deflateSync(two));
  const params = { path: { canvas_id: PRESS_KIT, history_id: id } };
  const shown = await service.as("user_ana").GET("/canvas/{canvas_id}/history/{history_id}", { params });
  // Sorted because the two states come from separate documents, and joining them promises no
  // particular order.
  expect(shown.data?.data.content?.split("\n\n").sort()).toEqual(["One", "Two"]);
  expect(service.store.journals.read(key)).toHaveLength(1);
});

test("the markdown of a long version is there before somebody asks for it", async () => {
  const text = "A line that says something\n\n".repeat(8000).trimEnd();
  const made = { canvas_id: PRESS_KIT, author_id: "user_ana", source: "user", title: null } as const;
  const state = documentStateFromMarkdown(text);
  // No text is passed, so the markdown has to come from the work done beside the service.
  const { id } = addVersion(service.store, { ...made, modified_at: new Date().toISOString() }, [state]);
  const key = `${canvasJournals(PRESS_KIT)}version:${id}:text`;
  // Looks into the journal itself, since readVersion would write the missing text and hide whether
  // it had been prepared.
  await vi.waitFor(() => expect(service.store.journals.read(key)).toHaveLength(1), 10_000);
  expect(
    versionsOf(service.store, PRESS_KIT).map((each) => readVersion(service.store, each).markdown),
  ).toEqual([text]);
});
