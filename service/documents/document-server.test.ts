/*
 * Starts a whole service for each test and connects windows to it as several seeded people, who
 * write, read and leave as real ones would. Edits travel over sockets, so the tests wait for a
 * visible effect before they go on; where something must not arrive, they wait for a later message
 * first. Journals that have grown tell that an edit has been stored in pieces, and an empty list
 * of them that the text was put away after the last person left. The helpers note what they open
 * in a shared list, which is emptied before the service stops.
 */
import { cpSync, mkdtempSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { OutgoingMessage } from "@hocuspocus/server";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Awareness } from "y-protocols/awareness";
import { Doc, XmlElement, type XmlFragment, XmlText } from "yjs";
import { joinPieces } from "@/shared/collaboration/join-pieces";
import { newFile, storeFile } from "../files/files";
import { type CanvasRecord, canvases } from "../records/canvases";
import { recordings } from "../records/recordings";
import { removeCanvas } from "../records/remove-canvas";
import { LAUNCH_PLAN, PRESS_KIT, PRICING_QUESTIONS, SALARY_REVIEW } from "../seeds/library";
import { NORTHWIND } from "../seeds/northwind";
import { sessions } from "../sessions/sessions";
import { startTestService, type TestService } from "../testing";
import { documentStateFromMarkdown, markdownFromDocumentState } from "./canvas-text";
import { journalKey } from "./journal-keys";
import { connectWindow } from "./testing";

let service: TestService;
/**
 * Sockets and texts to be closed after the test. Sockets are added at the end and texts at the
 * front, so that a text is closed before the socket it runs over.
 */
const open: { destroy(): void }[] = [];

beforeEach(async () => {
  service = await startTestService();
});
afterEach(async () => {
  // splice(0) empties the list while handing over its entries, so the next test begins with none.
  for (const each of open.splice(0)) each.destroy();
  await service.stop();
});

/**
 * One window is one socket, and the function it answers opens any number of texts over it. Tests
 * about several texts on one connection use this directly; the others use openDocument.
 */
async function openWindow(personId: string, on = service) {
  const { socket, openText } = await connectWindow(on, personId);
  open.push(socket);
  return (canvasId: string) => {
    // Everything a text is told, in order: its scope, "refused", the payload of each stateless
    // message and "closed". Tests compare the whole list, so a new callback here would change what
    // they expect.
    const heard: string[] = [];
    const provider = openText(canvasId, {
      onAuthenticated: ({ scope }) => heard.push(scope),
      onAuthenticationFailed: () => heard.push("refused"),
      onStateless: ({ payload }) => heard.push(payload),
      onClose: () => heard.push("closed"),
    });
    open.unshift(provider);
    return { provider, heard, text: provider.document.getXmlFragment("default") };
  };
}

async function openDocument(personId: string, canvasId: string, on?: TestService) {
  const opened = (await openWindow(personId, on))(canvasId);
  // A refused text never gets in sync, so refusal ends the wait as well; otherwise such an opening
  // would run into the timeout.
  await vi.waitFor(() => expect(opened.provider.synced || opened.heard.includes("refused")).toBe(true));
  return opened;
}

type Opened = Awaited<ReturnType<typeof openDocument>>;

/** Writes into the first paragraph. */
function write({ text }: Opened, words: string) {
  // The cast names just what is used of the Yjs types. The first block must already hold a text,
  // since the words go to the beginning of its first child.
  const paragraph = text.get(0) as unknown as {
    get(index: number): { insert(at: number, text: string): void };
  };
  paragraph.get(0).insert(0, words);
}

test("what one person writes reaches the other, and the canvas reads like it", async () => {
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  const ben = await openDocument("user_ben", LAUNCH_PLAN);
  expect(ben.text.toString()).toContain("We open the beta on");
  write(ana, "Listen: ");
  await vi.waitFor(() => expect(ben.text.toString()).toContain("Listen: We open the beta on"));
  const { data } = await service.as("user_ben").GET("/canvas/{canvas_id}", {
    params: { path: { canvas_id: LAUNCH_PLAN } },
  });
  // The REST answer comes from the canvas and not from the open document, so this shows that the
  // edit also became markdown, with its bold date intact.
  expect(data?.data.content).toMatch(/^Listen: We open the beta on \*\*14 March\*\*/);
});

test("a long text opens whole for all who come at once, and again when they have left", async () => {
  // 4000 headings and one last paragraph, so a text that opened whole has more than 4000 blocks.
  const content = `${"# a\n\n".repeat(4000)}The end`;
  canvases(service.store).patch(PRICING_QUESTIONS, { content });
  // The second round opens the text after everybody has left, so it is read from what the first
  // round stored.
  for (const letter of ["x", "y"]) {
    // This window leaves 20 ms after the others begin to open the text. Its going must not end an
    // opening that they still wait for.
    const early = (await openWindow("user_ana"))(PRICING_QUESTIONS);
    const [ana, ben] = await Promise.all([
      openDocument("user_ana", PRICING_QUESTIONS),
      openDocument("user_ben", PRICING_QUESTIONS),
      new Promise((resolve) => setTimeout(resolve, 20)).then(() => early.provider.destroy()),
    ]);
    expect(ana.text.length).toBeGreaterThan(4000);
    write(ana, letter);
    await vi.waitFor(() => expect(ben.text.get(0).toString()).toContain(letter));
    for (const { provider } of [ana, ben]) provider.destroy();
    // Waits until the text is put away, so that the next round doesn't meet the document still
    // open.
    await vi.waitFor(() => expect(service.store.journals.grown()).toEqual([]));
  }
  // Each letter goes to the very beginning: "a" becomes "xa" in the first round and "yxa" in the
  // second.
  expect(canvases(service.store).get(PRICING_QUESTIONS)?.content).toMatch(/^# yxa\n/);
});

test("a text that comes from elsewhere appears in the open document and in a closed one", async () => {
  const ana = await openDocument("user_ana", PRICING_QUESTIONS);
  write(ana, "Old: ");
  // The edit has to be stored before the canvas is patched, so that the new content replaces a
  // document with a journal of its own.
  await vi.waitFor(() => expect(service.store.journals.grown()).toHaveLength(1));
  canvases(service.store).patch(PRICING_QUESTIONS, { content: "Settled: five." });
  await vi.waitFor(() => expect(ana.text.toString()).toBe("<paragraph>Settled: five.</paragraph>"));
  ana.provider.destroy();
  // From here on the document is closed, and the next patch meets nothing but what is stored.
  await vi.waitFor(() => expect(service.store.journals.grown()).toEqual([]));
  canvases(service.store).patch(PRICING_QUESTIONS, { content: "Settled: six." });
  const ben = await openDocument("user_ben", PRICING_QUESTIONS);
  expect(ben.text.toString()).toBe("<paragraph>Settled: six.</paragraph>");
});

test("who writes and leaves at once leaves the canvas with these very words", async () => {
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  // An address that isn't linked would be, were the text read from markdown again.
  write(ana, "https://northwind.example ");
  await vi.waitFor(() => expect(service.store.journals.grown()).toHaveLength(1));
  ana.provider.destroy();
  await vi.waitFor(() => expect(service.store.journals.grown()).toEqual([]));
  expect(canvases(service.store).get(LAUNCH_PLAN)?.content).toMatch(/^https:\/\/northwind\.example We open/);
});

test("what a window was told is saved is there after the service broke down", async () => {
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  // Nothing of the opening is outstanding any more, so the next such wait is about the write
  // alone.
  await vi.waitFor(() => expect(ana.provider.hasUnsyncedChanges).toBe(false));
  write(ana, "Safe: ");
  await vi.waitFor(() => expect(ana.provider.hasUnsyncedChanges).toBe(false));
  // What lies on the disk while the first service runs is what a crash leaves: whatever it stores at its end is missing.
  const dataFolder = mkdtempSync(join(tmpdir(), "korvel-crash-"));
  // Copied while the first service still runs, so nothing that it does on stopping can get into
  // the copy.
  cpSync(service.dataFolder, dataFolder, { recursive: true });
  const next = await startTestService({ dataFolder });
  const ben = await openDocument("user_ben", LAUNCH_PLAN, next);
  expect(ben.text.toString()).toContain("Safe: We open the beta on");
  expect(canvases(next.store).get(LAUNCH_PLAN)?.content).toContain("Safe: We open");
  // These windows belong to both services. They are closed before the second one stops, which the
  // common cleanup knows nothing of.
  for (const each of open.splice(0)) each.destroy();
  await next.stop();
});

test("who may only read a canvas changes nothing, and speaks to nobody", async () => {
  const grants = canvases(service.store).get(PRESS_KIT)?.grants ?? [];
  // Everyone but the creator is turned into a viewer, which leaves Ben reading and Chloé writing.
  const readers = grants.map((grant) =>
    grant.source === "creator" ? grant : { ...grant, permission_level: "viewer" as const },
  );
  canvases(service.store).patch(PRESS_KIT, { grants: readers });
  const ben = await openDocument("user_ben", PRESS_KIT);
  const chloe = await openDocument("user_chloe", PRESS_KIT);
  expect([ben.heard, chloe.heard]).toEqual([["readonly"], ["read-write"]]);
  write(ben, "Ben was here. ");
  ben.provider.sendStateless("korvel:from ben");
  // A provider has no method for this message, with which a server speaks to all, so it is built
  // by hand and sent straight over Ben's socket.
  const forAll = new OutgoingMessage(ben.provider.configuration.name).writeBroadcastStateless(
    "korvel:by force",
  );
  ben.provider.configuration.websocketProvider.send(forAll.toUint8Array());
  ben.provider.setAwarenessField("title", "Ben's kit");
  // Ben claims to be Chloé. The others must see him under the id and name of the person who is
  // signed in.
  ben.provider.setAwarenessField("user", { id: "user_chloe", name: "Chloé", color: "#ffffff" });

  chloe.provider.sendStateless("korvel:from chloe");
  await vi.waitFor(() => expect(ben.heard).toContain("korvel:from chloe"));
  const shown = () => chloe.provider.awareness?.getStates().get(ben.provider.document.clientID);
  // Ben's awareness went over the same socket after his edit and his messages. Once it shows,
  // those have had their turn, and the checks below that nothing came of them mean something.
  await vi.waitFor(() => expect(shown()?.user).toMatchObject({ id: "user_ben", name: "Ben Okafor" }));
  expect(shown()).not.toHaveProperty("title");
  // Chloé hears her own message too, as everybody in the canvas does, but neither of Ben's.
  expect(chloe.heard).toEqual(["read-write", "korvel:from chloe"]);
  expect(chloe.text.toString()).not.toContain("Ben was here");
});

test("who only has the link sees the title, and nothing of who else is there", async () => {
  const chloe = await openDocument("user_chloe", PRESS_KIT);
  chloe.provider.setAwarenessField("user", { id: "user_chloe", name: "Chloé", color: "#ffffff" });
  const guest = await openDocument("user_ana_halden", PRESS_KIT);
  const shown = () => JSON.stringify([...(guest.provider.awareness?.getStates().values() ?? [])]);
  await vi.waitFor(() => expect(shown()).toContain("Press kit"));
  // Chloé's state changes once more while the guest listens, so both ways to learn of her are
  // tried: on arrival and by a later update.
  chloe.provider.setAwarenessField("cursor", null);
  // The new title is something the guest does get to see. Waiting for it gives Chloé's update time
  // to arrive, if it were passed on.
  canvases(service.store).patch(PRESS_KIT, { title: "Press" });
  await vi.waitFor(() => expect(shown()).toContain('"Press"'));
  expect(shown()).not.toContain("user_chloe");
});

test("a file named in a text opens for the canvas's readers, if whoever wrote it could open it", async () => {
  const place = { organization_id: "org_northwind", owner_id: "user_ana", size: 0 };
  const file = newFile(service, { ...place, filename: "plan.txt", content_type: "text/plain" });
  const { id: file_id } = storeFile(service, file, "Two days");
  // Without the redirect the answer itself tells whether the file may be opened, and no second
  // request mixes in.
  const opensFor = async (personId: string) => {
    const params = { path: { file_id }, query: { redirect: false } };
    return (await service.as(personId).GET("/files/{file_id}/view", { params })).response.ok;
  };
  const put = async (personId: string, canvasId: string) => {
    const opened = await openDocument(personId, canvasId);
    write(opened, `/files/${file_id}/view `);
    await vi.waitFor(() => expect(opened.provider.hasUnsyncedChanges).toBe(false));
  };
  // Ben can't open Ana's file, so naming its address gives nobody access, himself included.
  await put("user_ben", LAUNCH_PLAN);
  expect([await opensFor("user_ben"), await opensFor("user_mila")]).toEqual([false, false]);
  // Ana owns the file, so the same address written by her opens it for Ben, who reads this canvas,
  // but not for Mila.
  await put("user_ana", PRICING_QUESTIONS);
  expect([await opensFor("user_ben"), await opensFor("user_mila")]).toEqual([true, false]);

  // A plain fetch without a session, as from somebody who isn't signed in.
  const opensForVisitors = async () =>
    (await fetch(`${service.address}/api/files/${file_id}/view?redirect=false`)).ok;
  expect(await opensForVisitors()).toBe(false);
  await put("user_ana", PRESS_KIT);
  expect(await opensForVisitors()).toBe(true);
  service.writeCanvas(PRESS_KIT, "Nothing to see", null);
  service.readCanvas(PRESS_KIT);
  // Access lasts as long as a text names the file: with the address gone from the press kit,
  // visitors are shut out again.
  expect(await opensForVisitors()).toBe(false);
});

test("a window speaks for one person, however many it tells of", async () => {
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  const ben = await openDocument("user_ben", LAUNCH_PLAN);
  const { name, websocketProvider } = ben.provider.configuration;
  ben.provider.setAwarenessField("user", { id: "user_ben", name: "Ben", color: "#ffffff" });
  for (let count = 0; count < 50; count++) {
    // Each new Doc has a client id of its own, so these are fifty further presences, sent over
    // Ben's connection under Mila's name.
    const other = new Awareness(new Doc());
    other.setLocalState({ user: { id: "user_mila", name: "Mila", color: "#ffffff" } });
    websocketProvider.send(new OutgoingMessage(name).createAwarenessUpdateMessage(other).toUint8Array());
    // An Awareness keeps a timer running until it is destroyed. The message has been encoded by
    // then and isn't affected.
    other.destroy();
  }
  // Sent last over the same socket: when Ana hears it, the fifty updates before it have been
  // handled.
  ben.provider.sendStateless("korvel:told");
  await vi.waitFor(() => expect(ana.heard).toContain("korvel:told"));
  const states = [...(ana.provider.awareness?.getStates() ?? [])];
  // States without a user, such as one that carries just the title, are left out. What remains
  // must be Ben's own client id.
  expect(states.flatMap(([id, { user }]) => (user ? id : []))).toEqual([ben.provider.document.clientID]);
});

test("rights that change while a document is open count at once", async () => {
  // Taken before the change below and left as they are: the same grants later let Ben write in the
  // salary review.
  const { grants = [] } = canvases(service.store).get(PRICING_QUESTIONS) ?? {};
  const openAtWindow = await openWindow("user_ben");
  const ben = openAtWindow(PRICING_QUESTIONS);
  const closed = openAtWindow(SALARY_REVIEW);
  await vi.waitFor(() => expect([ben.heard, closed.heard]).toEqual([["read-write"], ["refused"]]));

  const reading = grants.map((grant) => ({ ...grant, permission_level: "viewer" as const }));
  canvases(service.store).patch(PRICING_QUESTIONS, { grants: reading });
  // Ben hears of it without opening the text again.
  await vi.waitFor(() => expect(ben.heard).toContain("readonly"));

  // Let in at last, he needs no new connection.
  canvases(service.store).patch(SALARY_REVIEW, { grants });
  // Attaching again asks for access anew over the socket that is already open.
  closed.provider.detach();
  closed.provider.attach();
  await vi.waitFor(() => expect(closed.heard).toContain("read-write"));

  for (const { id, user_id } of sessions(service.store).list()) {
    if (user_id === "user_ben") sessions(service.store).remove(id);
  }
  // Both texts share the socket of a session that is gone, so both must hear that it closed.
  await vi.waitFor(() => expect([ben.heard.at(-1), closed.heard.at(-1)]).toEqual(["closed", "closed"]));
});

/**
 * Lacks its canvas, which the test adds when it stores the recording.
 */
const RECORDING = {
  id: "recording_1",
  user_id: "user_ben",
  transcription_language: null,
  created_at: "2027-01-01T12:00:00.000Z",
  ended_at: null,
};
const SAID = {
  text: "Hello",
  source: "microphone",
  speaker: 0,
  start_time: "2027-01-01T12:00:01.000Z",
  end_time: "2027-01-01T12:00:02.000Z",
  confidence: 1,
  language: "en",
  wordsCount: 1,
} as const;

test("everybody in a canvas hears what changes around its text, and by whom", async () => {
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  await service.as("user_ben").PATCH("/canvas/{canvas_id}", {
    params: { path: { canvas_id: LAUNCH_PLAN } },
    headers: { "Korvel-Client-Info": 'version="1", session_id="window_1"' },
    body: { title: "Launch" },
  });
  // The first entry is the scope "read-write" from opening, the second the change of the title.
  await vi.waitFor(() => expect(ana.heard).toHaveLength(2));
  // The payload is "korvel:" followed by JSON. Just the prefix at the very beginning is cut off,
  // as the type inside begins with the same word.
  expect(JSON.parse(ana.heard[1]?.replace(/^korvel:/, "") ?? "")).toEqual({
    type: "korvel:canvas-change",
    canvas_id: LAUNCH_PLAN,
    properties_changed: ["title"],
    refresh_keys: [],
    origin_user_id: "user_ben",
    origin_session_id: "window_1",
  });
  // The title also travels as awareness, so a window that shows it needs no further request.
  const titles = [...(ana.provider.awareness?.getStates().values() ?? [])].map(({ title }) => title);
  expect(titles).toContain("Launch");

  const { id } = recordings(service.store).put({ ...RECORDING, canvas_id: LAUNCH_PLAN });
  await service.as("user_ben").POST("/recordings/{recording_id}/transcript_items", {
    params: { path: { recording_id: id } },
    body: [SAID],
  });
  await vi.waitFor(() => expect(ana.heard.at(-1)).toContain('"properties_changed":["transcript_items"]'));

  // Keeping a version changes none of the canvas's properties that a window shows; it hears which
  // address to load again instead.
  service.writeCanvas(LAUNCH_PLAN, "A new version", "user_ben");
  service.keepCanvasVersion(LAUNCH_PLAN);
  await vi.waitFor(() =>
    expect(ana.heard.join()).toContain('"refresh_keys":["/canvas/{canvas_id}/history"]'),
  );
});

test("blocks nested without end are refused, and the others write on", async () => {
  // The refusal may be logged as an error, which would clutter the test's output.
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  const chloe = await openDocument("user_chloe", LAUNCH_PLAN);
  const ben = await openDocument("user_ben", LAUNCH_PLAN);
  // One transaction makes one update of it, so the nesting of 20,000 quotes arrives at once and
  // not level by level.
  ben.provider.document.transact(() => {
    let inmost: XmlFragment = ben.text;
    for (let depth = 0; depth < 20_000; depth++) {
      inmost.insert(0, [new XmlElement("quote")]);
      inmost = inmost.get(0) as XmlElement;
    }
  });
  // Ben was let in first and loses the text through his edit; the scope and the refusal are all he
  // hears.
  await vi.waitFor(() => expect(ben.heard).toEqual(["read-write", "refused"]));
  write(ana, "Go on: ");
  // The quotes were inserted before the first paragraph. That the text still begins with this
  // paragraph shows that none of them reached the others.
  await vi.waitFor(() => expect(chloe.text.toString()).toMatch(/^<paragraph>Go on: We open/));
  log.mockRestore();
});

test("on a full disk the last one to leave a canvas ends nothing, and what they wrote is there again", async () => {
  const ana = await openDocument("user_ana", PRICING_QUESTIONS);
  write(ana, "Settled: ");
  await vi.waitFor(() => expect(service.store.journals.grown()).toHaveLength(1));
  // Replacing the journal fails as on a full disk. The pieces stored while Ana wrote are already
  // there and must outlive the failure.
  const full = vi.spyOn(service.store.journals, "replace").mockImplementation(() => {
    throw Object.assign(new Error("database or disk is full"), { code: "SQLITE_FULL" });
  });
  ana.provider.destroy();
  // Waits for the attempt itself, since restoring the method any earlier would let it succeed.
  await vi.waitFor(() => expect(full).toHaveBeenCalled());
  full.mockRestore();
  const ben = await openDocument("user_ben", PRICING_QUESTIONS);
  expect(ben.text.toString()).toContain("Settled: ");
});

/** So many lines come in many pieces. */
const LINES = 800;

function writeMany({ provider, text }: Opened, words: string) {
  // All lines are one transaction, so they count as one edit and no observer sees the lists while
  // they are still empty.
  provider.document.transact(() => {
    const lines = Array.from({ length: LINES }, () => new XmlElement("bulletList"));
    text.insert(text.length, lines);
    // An editor deletes a list that has no entries.
    for (const line of lines) {
      const [item, paragraph] = [new XmlElement("listItem"), new XmlElement("paragraph")];
      paragraph.insert(0, [new XmlText(words)]);
      item.insert(0, [paragraph]);
      line.insert(0, [item]);
    }
  });
}

test("a large edit shows whole to all, and what others do meanwhile comes after it", async () => {
  // Nobody waits between the paste, Ben's words and Ana's next ones, so the small edits come while
  // the large one is still on its way.
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  const ben = await openDocument("user_ben", LAUNCH_PLAN);
  // Lengths that Ben's and Chloé's windows ever showed. Observing the top level notices added and
  // removed blocks, not words written inside a paragraph, so the small edits add nothing here.
  const seen = new Set<number>();
  // The socket is connected beforehand, so that Chloé's opening below falls into the paste and not
  // after it.
  const openAtWindow = await openWindow("user_chloe");
  ben.text.observe(() => seen.add(ben.text.length));
  const before = ben.text.length;

  writeMany(ana, "pasted");
  write(ben, "Ben: ");
  write(ana, "Ana: ");
  const chloe = openAtWindow(LAUNCH_PLAN);
  chloe.text.observe(() => seen.add(chloe.text.length));
  await vi.waitFor(() => expect(chloe.text.length).toBe(before + LINES), 10_000);
  await vi.waitFor(() => expect(ben.text.toString()).toBe(ana.text.toString()));
  await vi.waitFor(() => expect(chloe.text.toString()).toBe(ana.text.toString()));
  // One length alone: Ben went from the old text straight to 800 lines more, and Chloé never saw a
  // part of them or the text without them.
  expect([...seen]).toEqual([before + LINES]);
  expect(ana.text.toString()).toContain("Ben: ");

  // Undone, it goes as it came.
  ana.text.delete(before, LINES);
  await vi.waitFor(() => expect(ben.text.length).toBe(before), 10_000);
  // A Set keeps the order in which its values came, so this also says that the lines went in one
  // step after they had come in one.
  expect([...seen]).toEqual([before + LINES, before]);
  expect(service.readCanvas(LAUNCH_PLAN)?.content).toContain("Ben: ");
});

/**
 * 10,000 times eight characters, less the last blank line: 79,998. Without the trimming, the text
 * wouldn't read back at the same length.
 */
const LONG_TEXT = "A line\n\n".repeat(10_000).trimEnd();

// Each case leaves the service in the middle of, or just past, some work on the canvas when it is
// deleted. Nothing of that work may end up in the canvas that comes back under the same id.
test.each([
  ["right after it was opened", async (id: string) => service.prepareCanvas(id)],
  [
    "while it is being opened",
    async (id: string, key: string) => {
      // A stored state of the full length gives the opening something long to read. It isn't
      // awaited, so the deletion comes in between.
      service.store.journals.replace(key, documentStateFromMarkdown(LONG_TEXT));
      void service.prepareCanvas(id);
    },
  ],
  [
    "while much is being pasted",
    async (id: string) => {
      const ana = await openDocument("user_ana", id);
      writeMany(ana, "pasted");
      // The paste is on its way into the document.
      await new Promise((resolve) => setTimeout(resolve, 30));
    },
  ],
])("a long text that is deleted %s and brought back is stored whole", async (_when, begin) => {
  const { store } = service;
  const plan = canvases(store).get(LAUNCH_PLAN) as CanvasRecord;
  // A copy of the launch plan under another id keeps its grants, so that Ana may write in it.
  const skill = canvases(store).put({ ...plan, id: "memo_long_skill", content: LONG_TEXT });
  const key = journalKey({ orgId: NORTHWIND, canvasId: skill.id, isActionItems: false });
  await begin(skill.id, key);
  // No await stands between removing and putting back, so whatever was begun before finds the same
  // id in place again when it goes on.
  removeCanvas(store, skill.id);
  canvases(store).put(skill);
  await service.prepareCanvas(skill.id);
  service.editCanvas(skill.id, (text) => `${text}\n\nNew`, "user_ana");
  // Read from the journal and not from the canvas, since the stored pieces are where leftovers of
  // the deleted text would show.
  const stored = markdownFromDocumentState(joinPieces(store.journals.read(key)));
  // The blank line and "New" are five characters, so 80,003 are expected. A text stored twice, cut
  // short or with pasted lines left in it would have another length.
  expect([stored.length, stored.slice(-5)]).toEqual([LONG_TEXT.length + 5, "\n\nNew"]);
});
