/*
 * Runs meeting imports end to end against a test service. Files are posted as multipart forms and
 * keys as JSON. Starting a run answers before its work is done, so the tests poll the person's run
 * list until the run has ended and then read the notes back as canvases. All tests share one
 * service and one store, so those that start runs use different people. user_ana has to stay
 * without runs, because two tests expect an empty list there.
 */
import { strToU8, zipSync } from "fflate";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { MeetingImportRun } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import { importRuns } from "../meeting-imports/import-runs";
import { meetingImportProviders } from "../meeting-imports/providers";
import { canvases } from "../records/canvases";
import { startTestService, type TestService } from "../testing";

/** A run takes some seconds, and more on a busy machine. */
const WAIT = { timeout: MINUTE_MS };

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Takes the surface's id from the provider list, so that only its kind has to be known here. The
 * form goes out through plain fetch without a content type, since fetch writes that header itself,
 * with the boundary that separates the parts. The caller gets the raw response and reads status
 * and body from it.
 */
function upload(
  personId: string,
  name: string,
  content: string | Uint8Array<ArrayBuffer>,
  provider = "granola",
) {
  const surface = meetingImportProviders
    .find(({ id }) => id === provider)
    ?.surfaces.find(({ kind }) => kind === "file_upload");
  const form = new FormData();
  form.append("provider_id", provider);
  form.append("surface_id", surface?.id ?? "");
  form.append("file", new File([content], name));
  return fetch(`${service.address}/api/meeting_imports/runs/file_upload`, {
    method: "POST",
    headers: { cookie: service.signIn(personId) },
    body: form,
  });
}

function startWithKey(personId: string, api_key: string) {
  return service.as(personId).POST("/meeting_imports/runs/api_key", {
    body: { provider_id: "fathom", surface_id: "api_key", api_key, import_options: {} },
  });
}

async function runsOf(personId: string): Promise<MeetingImportRun[]> {
  return (await service.as(personId).GET("/meeting_imports/runs")).data?.data ?? [];
}

/**
 * Relies on the list starting with the newest run: after a second upload the first entry has to be
 * the second run. Before there is a run this gives undefined, which simply makes a poll try again.
 */
async function lastRun(personId: string): Promise<MeetingImportRun | undefined> {
  return (await runsOf(personId))[0];
}

async function notesOf(personId: string) {
  const { data } = await service
    .as(personId)
    .GET("/canvas/", { params: { query: { canvas_type: ["meeting"], view: "created" } } });
  return (data?.data ?? []).map(({ title, created_at }) => [title, created_at]);
}

test("each row of a table becomes a note under its meeting's day, one after the other and only once", async () => {
  // The first row has a comma, doubled quotes and a line break inside quoted cells, and the second
  // an empty transcript. The third has no title, so of three rows two become notes and one counts
  // as skipped.
  const table = [
    "Title,Date,Notes,Transcript",
    '"Pricing, once more",2026-03-02T10:00:00Z,"- Five ""seats""\n- No rush",Ana: Morning',
    "Depot visit,2026-03-05T08:30:00Z,Cold,",
    ",2026-03-06T08:30:00Z,Nobody knows what this was,",
  ].join("\r\n");
  const steps: unknown[] = [];
  // Listening begins before the upload, otherwise the put that queues the run would be missed. The
  // created count rises by one per put, which shows that notes are written singly and not in one
  // go.
  const endListening = importRuns(service.store).onChange((change) => {
    if (change.kind === "put") steps.push([change.record.status, change.record.created_count]);
  });
  const answer = await upload("user_mila", "meetings.csv", table);
  expect(await answer.json()).toMatchObject({ data: { status: "queued", file_name: "meetings.csv" } });
  await expect
    .poll(() => lastRun("user_mila"), WAIT)
    .toMatchObject({ status: "completed", created_count: 2, skipped_row_count: 1 });
  endListening();
  expect(steps).toEqual([
    ["queued", 0],
    ["running", 0],
    ["running", 1],
    ["running", 2],
    ["completed", 2],
  ]);
  // The times come from the Date column and not from the moment of the import. The later meeting
  // stands first although its row comes second.
  expect(await notesOf("user_mila")).toEqual([
    ["Depot visit", "2026-03-05T08:30:00.000Z"],
    ["Pricing, once more", "2026-03-02T10:00:00.000Z"],
  ]);
  const note = canvases(service.store)
    .list()
    .find(({ title }) => title === "Pricing, once more");
  expect(note?.content).toBe('- Five "seats"\n- No rush\n\n## Transcript\n\nAna: Morning');

  // The same rows under another file name: both meetings are recognised as already there, so
  // skipped_count is 2 and the number of notes stays at 2.
  await upload("user_mila", "again.csv", table);
  await expect
    .poll(() => lastRun("user_mila"), WAIT)
    .toMatchObject({ status: "completed", skipped_count: 2 });
  expect(await notesOf("user_mila")).toHaveLength(2);
  expect(await runsOf("user_ana")).toEqual([]);
}, 120_000);

test("a key brings notes or a reason why not, and is kept nowhere", async () => {
  const key = "key-that-nobody-else-may-see";
  // A refused key still gets a run, which then fails with a message. The bad key contains the good
  // one, so the search for the key further down covers both.
  const [good, bad] = await Promise.all([
    startWithKey("user_hana", key),
    startWithKey("user_ben", `bad-${key}`),
  ]);
  await expect
    .poll(() => lastRun("user_ben"), WAIT)
    .toMatchObject({
      status: "failed",
      error_message: expect.stringContaining("API key"),
    });
  await expect
    .poll(() => lastRun("user_hana"), WAIT)
    .toMatchObject({ status: "completed", created_count: 3 });
  // The provider and the surface are left out, so the request fails its validation. Its error must
  // not quote the body, which holds the key.
  const incomplete = await service
    .as("user_hana")
    .POST("/meeting_imports/runs/api_key", { body: { api_key: key } as never });
  expect(incomplete.response.status).toBe(422);
  const answers = [
    good.data,
    bad.data,
    incomplete.error,
    await runsOf("user_hana"),
    await runsOf("user_ben"),
  ];
  expect(JSON.stringify(answers)).not.toContain(key);
  let isStored = false;
  // Used here as a walk over the stored records: the callback looks at each one it is handed and
  // returns false, so that none is erased.
  service.store.erase((record) => {
    isStored ||= JSON.stringify(record).includes(key);
    return false;
  });
  expect(isStored).toBe(false);
}, 120_000);

test("a package gives a note for each page that says something", async () => {
  // Two of the four entries become notes. The long id behind "Kick-off" is dropped from the title,
  // and the heading in Retro.md wins over the file name. Empty.md holds nothing but a line break,
  // and the picture is no page.
  const archive = zipSync({
    "Meetings/Kick-off 0123456789abcdef0123456789abcdef.md": strToU8(
      "Date: March 4, 2026 10:00 UTC\n\nHello",
    ),
    "Meetings/Retro.md": strToU8("# Retrospective\n\nLess meetings"),
    "Meetings/Empty.md": strToU8("\n"),
    "Meetings/photo.png": new Uint8Array([137, 80, 78, 71]),
  });
  expect((await upload("user_noah", "export.zip", new Uint8Array(archive), "notion")).status).toBe(200);
  await expect
    .poll(() => lastRun("user_noah"), WAIT)
    .toMatchObject({ status: "completed", created_count: 2 });
  const notes = await notesOf("user_noah");
  expect(notes).toContainEqual(["Kick-off", "2026-03-04T10:00:00.000Z"]);
  expect(notes.map(([title]) => title)).toContain("Retrospective");
}, 120_000);

// Each row holds the words for the test's name, the file name, the content, the provider, the
// status and a part of the reason. The byte 0xff never occurs in UTF-8, and the quote before "Half
// a" is never closed. 10,001 rows are one more than allowed. Size has a status of its own, 413.
test.each([
  ["of another kind", "notes.pdf", "%PDF", "granola", 422, ".csv files only"],
  ["that isn't text", "notes.csv", new Uint8Array([0x54, 0xff, 0xfe, 0x00]), "granola", 422, "damaged"],
  ["that breaks off", "notes.csv", 'Title\n"Half a', "granola", 422, "damaged"],
  ["without meetings", "notes.csv", "Title,Date\n", "granola", 422, "no meeting notes"],
  ["of countless meetings", "notes.csv", `Title\n${"a\n".repeat(10_001)}`, "granola", 422, "10,000 meetings"],
  ["that only has the name of a package", "notes.zip", "Title", "notion", 422, "zip"],
  ["that is too large", "notes.csv", new Uint8Array(9_000_000), "granola", 413, "at most 8 MB"],
])("a file %s is refused, and the answer says why", async (_, name, content, provider, status, reason) => {
  const answer = await upload("user_ana", name, content, provider);
  expect(answer.status).toBe(status);
  expect((await answer.json()).detail).toContain(reason);
  // A refusal comes before a run is made, so nothing is left behind in the list.
  expect(await runsOf("user_ana")).toEqual([]);
});
