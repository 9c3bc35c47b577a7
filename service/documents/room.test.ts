/*
 * Drives rooms from openRoom against a running test service and judges them by what they leave
 * behind: the journal, the canvas's record, its versions. Each test has a service of its own and
 * closes its rooms before that service stops. Large edits go in through takeLargeEdit, small ones
 * by changing the room's document directly. Opening the same place a second time shows what the
 * journal kept.
 */
import type { Connection } from "@hocuspocus/server";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Doc, encodeStateAsUpdate, XmlElement, XmlText } from "yjs";
import { doInSteps } from "../long-work/in-steps";
import { canvases } from "../records/canvases";
import { removeCanvas } from "../records/remove-canvas";
import { LAUNCH_PLAN } from "../seeds/library";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";
import { journalKey } from "./journal-keys";
import { openRoom } from "./room";
import { readVersion, versionsOf } from "./versions";

/**
 * Without a context no person is found for an edit, so the room stores it as nobody's and shows no
 * files for it.
 */
const SENDER = {} as Connection;
const PLACE = { orgId: NORTHWIND, canvasId: LAUNCH_PLAN, isActionItems: false };

let service: TestService;

beforeEach(async () => {
  service = await startTestService();
});
afterEach(() => service.stop());

function paragraph(words: string): XmlElement {
  const written = new XmlElement("paragraph");
  written.insert(0, [new XmlText(words)]);
  return written;
}

/**
 * Each call fills a new Doc with its own client id. Two results therefore add up to 1600
 * paragraphs, while the same result taken in twice adds nothing.
 */
function manyLines(): Uint8Array {
  const written = new Doc();
  const lines = Array.from({ length: 800 }, () => paragraph("pasted"));
  written.getXmlFragment("default").insert(0, lines);
  return encodeStateAsUpdate(written);
}

test("nothing is stored of a large edit whose canvas is deleted meanwhile", async () => {
  const room = openRoom(service, PLACE);
  // Not awaited, so that the canvas goes while the edit is still under way. Without a record the
  // room's update handler returns before it stores anything.
  const isTaken = room.takeLargeEdit(manyLines(), SENDER);
  removeCanvas(service.store, LAUNCH_PLAN);
  await isTaken;
  expect(room.document.getXmlFragment("default").toString()).toContain("pasted");
  room.close();
  // Opening the room had left a first state under this key. Neither the edit nor close() may put
  // anything back after the removal.
  expect(service.store.journals.read(journalKey(PLACE))).toEqual([]);
});

test("whoever reads the canvas waits for large edits, unless they never end", async () => {
  const room = openRoom(service, PLACE);
  const [edit, next] = [manyLines(), manyLines()];
  // The second edit begins only when the first is over, so readInSteps has to look again after its
  // first wait.
  void room.takeLargeEdit(edit, SENDER).then(() => room.takeLargeEdit(next, SENDER));
  await room.readInSteps();
  room.writeRecord();
  expect(
    canvases(service.store)
      .get(LAUNCH_PLAN)
      ?.content.match(/pasted/g),
  ).toHaveLength(1600);

  let isRead = false;
  const sendOn = async () => {
    // Yjs already holds this edit, so the text stays as it is, but each call keeps the room
    // taking. Only the limit of 2000 ms ends the wait in readInSteps.
    while (!isRead) await room.takeLargeEdit(edit, SENDER);
  };
  const isSent = sendOn();
  await room.readInSteps();
  isRead = true;
  await isSent;
  room.close();
});

test("a large edit that can't be stored is no part of the canvas's text", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const room = openRoom(service, PLACE);
  room.document.getXmlFragment("default").insert(0, [paragraph("Before")]);
  // The handler catches this error and breaks the room off. "Before" was stored earlier and so is
  // found again in the next room.
  const full = vi.spyOn(service.store.journals, "add").mockImplementation(() => {
    throw Object.assign(new Error("database or disk is full"), { code: "SQLITE_FULL" });
  });
  await room.takeLargeEdit(manyLines(), SENDER);
  full.mockRestore();
  expect(room.isBroken()).toBe(true);
  // A broken room returns here before it reads its text, which keeps the unstored paragraphs out
  // of the record.
  room.writeRecord();
  room.close();
  expect(canvases(service.store).get(LAUNCH_PLAN)?.content).not.toContain("pasted");

  const next = openRoom(service, PLACE);
  expect(next.document.getXmlFragment("default").toString()).toMatch(/^<paragraph>Before.*We open/);
  next.close();
  log.mockRestore();
});

test("of much that is written and deleted again little stays in the journal", () => {
  const room = openRoom(service, PLACE);
  const text = room.document.getXmlFragment("default");
  // Three rounds stay under the 16,000,000 new bytes that a journal may gather. The fourth insert
  // makes it 20,000,000 and has the journal replaced by one state, in which only the last
  // 5,000,000 letters still take space.
  for (let round = 0; round < 4; round++) {
    text.insert(0, [paragraph("a".repeat(5_000_000))]);
    text.delete(0, 1);
  }
  const stored = service.store.journals.read(journalKey(PLACE));
  const bytes = stored.reduce((sum, { length }) => sum + length, 0);
  expect(bytes).toBeLessThan(6_000_000);
  expect(room.journalBytes()).toBe(bytes);
  room.close();
  const next = openRoom(service, PLACE);
  expect(next.document.getXmlFragment("default").toString()).toMatch(/^<paragraph>We open/);
  next.close();
});

test.each([
  ["short", 200],
  ["long", 3_000_000],
])("a version of a %s text that grew letter by letter is made while everybody writes on", (_size, length) => {
  const room = openRoom(service, PLACE);
  const text = room.document.getXmlFragment("default");
  const written = paragraph("");
  text.insert(0, [written, paragraph("a".repeat(length))]);
  const line = written.get(0) as XmlText;
  // Each letter is an edit of its own. With the insert before them that makes 9001, and the
  // journal is shortened at every 2001st, four times in all, which leaves about 1000 pieces.
  for (let letter = 0; letter < 9000; letter++) line.insert(0, "a");
  expect(service.store.journals.read(journalKey(PLACE)).length).toBeLessThan(2500);
  const begun = performance.now();
  // So much is gone that the text before is a version.
  text.delete(1, 1);
  // The version is made inside the delete, before its update is stored, so this time includes it.
  expect(performance.now() - begun).toBeLessThan(500);
  const [version] = versionsOf(service.store, LAUNCH_PLAN);
  const paragraphs = version && readVersion(service.store, version).markdown?.split("\n\n");
  expect(paragraphs?.slice(0, 2).map((each) => each.length)).toEqual([9000, length]);
  room.close();
});

test("a text in which somebody writes on is written into its record once, however many edits had it due", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  const room = openRoom(service, PLACE);
  const writeOn = () => room.document.getXmlFragment("default").insert(0, [paragraph("More")]);
  const hear = vi.fn(writeOn);
  const endHearing = canvases(service.store).onChange(hear);
  // Longer than the record may lag behind, while the service is busy.
  for (let edits = 0; edits < 30; edits++) {
    writeOn();
    // Each edit restarts the pause of 1000 ms until the limit of 10,000 ms is reached. From the
    // twentieth edit on the timer fires after each one, 11 times, all with the same due time.
    vi.advanceTimersByTime(500);
  }
  vi.useRealTimers();
  await new Promise<void>((done) =>
    doInSteps(() => {
      done();
      return false;
    }),
  );
  expect(hear).toHaveBeenCalledOnce();
  // The edit made by hear has set the timer again, so close() writes the record once more and
  // would call hear in a closing room.
  endHearing();
  room.close();
});
