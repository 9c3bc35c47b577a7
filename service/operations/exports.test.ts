/*
 * Tries data exports against a test service whose clock is moved by hand: how they progress, who
 * may download or delete them, and how cells are written as CSV. The service, its records and the
 * clock are shared by all tests here, so order matters. The second test works with the export that
 * the first one completed, and time only goes forward.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { DataExport } from "@/api/types";
import { createClock } from "@/shared/clock";
import { csvText } from "../exports/csv";
import { findAuditEvents } from "../records/audit-events";
import { people } from "../records/people";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";

let service: TestService;
/**
 * The clock calls back for this value, so raising it moves the service's time without any waiting.
 */
let now = Date.parse("2027-03-02T10:00:00.000Z");

beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => now) });
});
afterAll(() => service.stop());

const usage = { type: "user_usage_summary_v1", format: "csv" } as const;

/**
 * More than a plain read: listing also carries on the exports under way, so the tests call it to
 * move one along. A failed request comes out as an empty list.
 */
async function listed(personId: string): Promise<DataExport[]> {
  return (await service.as(personId).GET("/data/exports")).data?.data ?? [];
}

async function startExport(): Promise<string> {
  const { data } = await service.as("user_ana").POST("/data/exports", { body: usage });
  return data?.data.id ?? "";
}

function remove(personId: string, id: string) {
  return service
    .as(personId)
    .DELETE("/data/exports/{data_export_id}", { params: { path: { data_export_id: id } } });
}

test("an export is written within seconds, and its address saves a file of all members", async () => {
  const id = await startExport();
  const statuses: unknown[] = [];
  // Each look comes before the clock moves, so the statuses belong to 0, 5 and 10 seconds after
  // the start.
  for (let look = 0; look < 3; look++) {
    statuses.push((await listed("user_ana"))[0]?.status);
    now += 5000;
  }
  expect(statuses).toEqual(["pending", "running", "completed"]);

  const [made] = await listed("user_ana");
  expect(made).toMatchObject({ id, filename: "usage-2027-03-02.csv", creator: { id: "user_ana" } });
  // Nobody is signed in there.
  const answer = await fetch(made?.download_url ?? "");
  expect(answer.headers.get("content-disposition")).toBe("attachment; filename*=UTF-8''usage-2027-03-02.csv");
  const bytes = await answer.arrayBuffer();
  expect(bytes.byteLength).toBe(made?.file_size_bytes);
  // The decoder drops a leading byte order mark, such as csvText writes, so the head compares
  // equal. Without trimEnd the last line break would leave an empty string that counts as one more
  // row.
  const [head, ...rows] = new TextDecoder().decode(bytes).trimEnd().split("\r\n");
  expect(head).toBe("user_id,name,email,role,status,canvases,chats,chat_messages,skills_installed");
  expect(rows).toHaveLength(made?.file_size_rows ?? 0);
  // Canvases, chats and messages just have to be above zero, so the seeds can grow without
  // breaking this.
  expect(rows.find((row) => row.startsWith("user_ana,"))).toMatch(
    /^user_ana,Ana Ruiz,[^,]+,admin,active,[1-9]\d*,[1-9]\d*,[1-9]\d*,0$/,
  );
  expect(rows.join()).not.toContain("halden");

  const events = findAuditEvents(service.store, NORTHWIND, {
    from: "2027-03-02T10:00:00.000Z",
    to: "2027-03-03",
    order: "asc",
    limit: 10,
    // Narrowed to this export, so that other events of the same day don't disturb the expected
    // pair.
    fits: ({ export_id }) => export_id === id,
  });
  expect(events.map(({ payload }) => [payload.payload_type, payload.actor?.id])).toEqual([
    ["data_export_started", "user_ana"],
    ["data_export_downloaded", "user_ana"],
  ]);
});

// Relies on the test above, which left a completed export with an address.
test("only admins start, download and delete exports, each those of the own organisation", async () => {
  const [made] = await listed("user_ana");
  const member = await listed("user_ben");
  // Members may see that an export exists, but get null in place of its address.
  expect(member.map(({ id }) => id)).toContain(made?.id);
  expect(member.every(({ download_url }) => download_url === null)).toBe(true);
  expect((await service.as("user_ben").POST("/data/exports", { body: usage })).response.status).toBe(403);
  expect((await remove("user_ben", made?.id ?? "")).response.status).toBe(403);
  // A 404 and not a 403 shows that this person passed the admin check and was stopped by the
  // organisation.
  expect((await remove("user_halden_1", made?.id ?? "")).response.status).toBe(404);
  expect(await listed("user_halden_1")).toEqual([]);

  const address = made?.download_url ?? "";
  // The first names another person than the one it was signed for, the second spoils the signature
  // itself.
  const changed = [
    address.replace("user_id=user_ana", "user_id=user_ingrid"),
    address.replace(/signature=.*/, "signature=x"),
  ];
  for (const each of changed) expect((await fetch(each)).status).toBe(403);
  const opened = await fetch(address);
  // Reading the body to its end completes this download before the role is taken away.
  await opened.arrayBuffer();
  // Both were given to somebody who isn't an admin any more: the address of the list, and the one the browser remembers.
  people(service.store).patch("user_ana", { role: "member" });
  expect((await fetch(address)).status).toBe(403);
  expect((await fetch(opened.url)).status).toBe(403);
  // The same address works again because the role is looked up at each download and isn't part of
  // the address. The next test needs the role back too.
  people(service.store).patch("user_ana", { role: "admin" });
  expect((await fetch(address)).status).toBe(200);
});

test("a deleted export takes its file along; one that is being written stays", async () => {
  const id = await startExport();
  // The clock hasn't moved since the start, so the export is still in progress.
  expect((await remove("user_ana", id)).error?.detail).toBe(
    "Cannot delete an export while it is still being generated",
  );
  // Ten seconds on, a single listing is enough to complete the export and give it an address.
  now += 10_000;
  const [made] = await listed("user_ana");
  const file = await fetch(made?.download_url ?? "");
  await file.arrayBuffer();
  expect((await remove("user_ana", id)).response.status).toBe(200);
  // The url of the answer is where fetch ended up after any redirects, so both that address and
  // the listed one are tried.
  expect((await fetch(file.url)).status).toBe(404);
  expect((await fetch(made?.download_url ?? "")).status).toBe(404);
  expect((await listed("user_ana")).map((each) => each.id)).not.toContain(id);
});

// Texts that begin with =, +, - or @ get an apostrophe in front and quotes around them. The number
// -3 stays bare, unlike the text "-x".
test.each([
  ["=1+2", `"'=1+2"`],
  ["+49 30", `"'+49 30"`],
  ["-x", `"'-x"`],
  ["@sum", `"'@sum"`],
  ['Ann "A", Lee', '"Ann ""A"", Lee"'],
  ["two\nlines", '"two\nlines"'],
  ["Novotný", "Novotný"],
  [-3, "-3"],
  [null, ""],
])("a cell of %j is written so that no spreadsheet runs it or splits it", (cell, written) => {
  // The second cell shows that the first wasn't split: whatever it holds, the line has to end in
  // ",1".
  expect(csvText([[cell, 1]])).toBe(`\uFEFF${written},1\r\n`);
});
