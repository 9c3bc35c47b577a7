/*
 * Follows recordings and their transcripts from start to stop, late lines, corrections, retention
 * and deletion. The service runs on a clock that reads the variable now, so tests move time by
 * adding to it. The service is made once and kept, while each test gets a fresh canvas of Ben's
 * that Ana may edit. Small helpers send the requests and bring the answers down to what the tests
 * compare.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import type { TranscriptSegment } from "@/api/types";
import { createClock } from "@/shared/clock";
import { DAY_MS, HOUR_MS } from "@/shared/durations";
import { canvasAttachments } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import { creatorGrant } from "../records/grants";
import { organizations } from "../records/organizations";
import { transcriptItems } from "../records/transcript-items";
import { NORTHWIND } from "../seeds/northwind";
import { deleteOldTranscripts } from "../speech/transcript-retention";
import { startTestService, type TestService } from "../testing";

const START_MS = Date.parse("2027-01-01T12:00:00Z");

let now = START_MS;
let service: TestService | undefined;
let canvasId: string;

beforeEach(async () => {
  // Time goes back to the start for each test, though the service and its records stay.
  now = START_MS;
  // The clock calls a function, not a fixed value, so that a later change of now reaches the
  // service that already runs.
  service ??= await startTestService({ clock: createClock(() => now) });
  canvasId = (await as("user_ben").POST("/canvas/", { body: { title: "Weekly" } })).data?.data.id ?? "";
  const ana = { grantee_type: "user", grantee_user_id: "user_ana" } as const;
  const grants = [
    creatorGrant("user_ben"),
    { ...ana, permission_level: "editor", source: "direct" } as const,
  ];
  // Written straight to the store: Ben keeps his grant as creator and Ana becomes an editor,
  // without an invitation.
  canvases(service.store).patch(canvasId, { grants });
});
afterAll(() => service?.stop());

function as(personId: string) {
  if (!service) throw new Error("There is no service");
  return service.as(personId);
}

/**
 * Forced unless a test says otherwise, because earlier tests leave recordings of the same people
 * running, and these would lead to a 409.
 */
async function start(personId: string, { canvas = canvasId, isForced = true } = {}) {
  const query = { force_stop_ongoing_recordings: isForced };
  const { data, error } = await as(personId).POST("/canvas/{canvas_id}/recordings", {
    params: { path: { canvas_id: canvas }, query },
    body: { transcription_language: "en" },
  });
  return { id: data?.data.id ?? "", code: error?.code };
}

const stop = (personId: string, recording_id: string) =>
  as(personId).POST("/recordings/{recording_id}/stop", { params: { path: { recording_id } } });

function said(text: string, second: number): TranscriptSegment {
  // Times of speech count from START_MS and not from now, so moving the clock doesn't change them.
  // said("two", 2) runs from 12:00:02 to 12:00:02.9.
  const time = (offset: number) => new Date(START_MS + (second + offset) * 1000).toISOString();
  const times = { start_time: time(0), end_time: time(0.9) };
  return { text, ...times, confidence: 0.9, language: "en", speaker: 0, wordsCount: 1, source: "microphone" };
}

async function post(personId: string, recording_id: string, ...body: TranscriptSegment[]) {
  const { response, data, error } = await as(personId).POST("/recordings/{recording_id}/transcript_items", {
    params: { path: { recording_id } },
    body,
  });
  return { status: response.status, code: error?.code, ids: data?.data.map(({ id }) => id) ?? [] };
}

async function read(after?: string, personId = "user_ben") {
  const { data } = await as(personId).GET("/canvas/{canvas_id}/recording/transcript_items", {
    params: { path: { canvas_id: canvasId }, query: after ? { after } : {} },
  });
  // Keeps texts undefined if the request failed, so a refusal can be told from an empty
  // transcript.
  return { texts: data?.data.map(({ text }) => text), after: data?.page_info.end_cursor ?? undefined };
}

test("who reads on gets each new line once, whatever was deleted or sent twice meanwhile", async () => {
  const { id } = await start("user_ben");
  const { ids } = await post("user_ben", id, said("one", 1), said("two", 2), said("three", 3));
  const first = await read();
  expect(first.texts).toEqual(["one", "two", "three"]);
  // Deletes "three", the very line the first read ended on, to see that the cursor outlives it.
  const path = { recording_id: id, transcript_item_id: ids[2] ?? "" };
  await as("user_ben").DELETE("/recordings/{recording_id}/transcript_items/{transcript_item_id}", {
    params: { path },
  });
  // The next lines are created a second after the cursor's time, and so count as new.
  now += 1000;
  // Its first answer was lost.
  expect((await post("user_ben", id, said("two", 2), said("four", 4))).ids[0]).toBe(ids[1]);
  const second = await read(first.after);
  expect(second.texts).toEqual(["four"]);
  // With nothing new, the answer gives the same cursor back, so the reader can go on asking from
  // there.
  expect(await read(second.after)).toEqual({ texts: [], after: second.after });
});

test("a person records one meeting at a time, and a machine learns that another one took over", async () => {
  const { id } = await start("user_ben");
  expect((await start("user_ben", { isForced: false })).code).toBe("active_recordings_exist");
  // Forced this time: it ends the first recording as taken over, which then refuses even a line
  // sent at once.
  const next = await start("user_ben");
  expect(await post("user_ben", id, said("late", 1))).toMatchObject({
    status: 409,
    code: "recording_stopped",
  });
  await stop("user_ben", next.id);
  // Stopped by its own owner, the recording still takes lines for a while.
  expect((await post("user_ben", next.id, said("last words", 2))).status).toBe(200);
  // An hour is well past the ten minutes allowed for late lines.
  now += HOUR_MS;
  expect((await post("user_ben", next.id, said("much later", 3))).code).toBe("recording_stopped");
  // Neither "late" nor "much later" left anything in the transcript.
  expect((await read()).texts).toEqual(["last words"]);
});

test("notes that begin with a recording stand among the meetings, a document that is talked about doesn't", async () => {
  const { data } = await as("user_ben").POST("/canvas/", { body: { title: "Plan" } });
  const plan = data?.data.id ?? "";
  // The content must be there before the recording starts, because that is when the kind of canvas
  // is settled.
  if (service) canvases(service.store).patch(plan, { content: "What we do next" });
  await start("user_ben");
  await start("user_ben", { canvas: plan });
  const query = { canvas_type: ["meeting" as const], view: "involved" as const, size: 50 };
  const meetings = await as("user_ben").GET("/canvas/", { params: { query } });
  const ids = meetings.data?.data.map(({ id }) => id);
  // The empty canvas became a meeting; the plan with its text stayed what it was, although it was
  // recorded on as well.
  expect([ids?.includes(canvasId), ids?.includes(plan)]).toEqual([true, false]);
});

test("nobody tells what was said in a colleague's recording, and strangers neither read nor stop it", async () => {
  const { id } = await start("user_ben");
  // Ana may edit the canvas, but lines can only be added to a recording of one's own.
  expect((await post("user_ana", id, said("forged", 1))).status).toBe(403);
  await post("user_ben", id, said("secret", 1));
  const path = { recording_id: id };
  // The list of ids is empty on purpose: a stranger is refused for lack of rights before any id is
  // looked at.
  for (const answer of [
    await stop("user_noah", id),
    await as("user_noah").POST("/recordings/{recording_id}/transcript_items/delete", {
      params: { path },
      body: { transcript_item_ids: [] },
    }),
  ]) {
    expect(answer.response.status).toBe(403);
  }
  // Undefined means that the request was refused; an empty list would mean that Noah could read.
  expect((await read(undefined, "user_noah")).texts).toBeUndefined();
});

test("who may no longer edit the canvas still ends their own recording, and can record elsewhere", async () => {
  const { id } = await start("user_ana");
  // Takes Ana's grant away in the middle of her recording.
  if (service) canvases(service.store).patch(canvasId, { grants: [creatorGrant("user_ben")] });
  expect((await post("user_ana", id, said("unheard", 1))).status).toBe(403);
  expect((await stop("user_ana", id)).response.status).toBe(200);
  const own = await as("user_ana").POST("/canvas/", { body: { title: "Own" } });
  // Not forced, so this only works if the stop above really ended her recording.
  expect(
    (await start("user_ana", { canvas: own.data?.data.id ?? "", isForced: false })).code,
  ).toBeUndefined();
});

test("an organization that keeps transcripts for a week has none of last month's", async () => {
  const { id } = await start("user_ben");
  await post("user_ben", id, said("old", 1));
  await stop("user_ben", id);
  now += 8 * DAY_MS;
  // Both lines were spoken within the first two seconds by their own times, but this one arrives
  // eight days later. That it survives below shows that age isn't taken from the times of speech.
  await post("user_ben", (await start("user_ben")).id, said("new", 2));
  if (!service) return;
  deleteOldTranscripts(service);
  // Without a retention period set, the clean-up removes nothing, however old a line is.
  expect((await read()).texts).toEqual(["old", "new"]);
  // Eight days is past the seven kept, so only "old" has to go.
  organizations(service.store).patch(NORTHWIND, { transcript_retention_days: 7 });
  deleteOldTranscripts(service);
  expect((await read()).texts).toEqual(["new"]);
});

test("lines are corrected and deleted, and go with their canvas", async () => {
  const { id } = await start("user_ben");
  const { ids } = await post("user_ben", id, said("helo", 1), said("noise", 2));
  const path = { recording_id: id, transcript_item_id: ids[0] ?? "" };
  // Ana corrects a line of Ben's recording: being an editor of the canvas is enough for that,
  // unlike for adding lines.
  const correct = (text: string) =>
    as("user_ana").PATCH("/recordings/{recording_id}/transcript_items/{transcript_item_id}", {
      params: { path },
      body: { text },
    });
  // Blanks are trimmed to nothing and refused, so the line keeps its text until the next call.
  expect((await correct("  ")).response.status).toBe(422);
  expect((await correct("hello")).data?.data.text).toBe("hello");
  const deleted = await as("user_ana").POST("/recordings/{recording_id}/transcript_items/delete", {
    params: { path },
    body: { transcript_item_ids: [ids[1] ?? "", "transcript_item_gone"] },
  });
  // Two ids were asked for: "noise" was there and the other never was.
  expect(deleted.data?.data).toEqual({ deleted: 1, skipped_missing: 1 });
  expect((await read()).texts).toEqual(["hello"]);
  // Only the canvas is deleted here; the transcript and the attachment made by the recording have
  // to go with it.
  await as("user_ben").DELETE("/canvas/{canvas_id}", { params: { path: { canvas_id: canvasId } } });
  if (!service) return;
  expect(transcriptItems(service.store).list(canvasId)).toEqual([]);
  expect(
    canvasAttachments(service.store)
      .list()
      .some((each) => each.canvas_id === canvasId),
  ).toBe(false);
});
