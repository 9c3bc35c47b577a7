/*
 * Checks how archive entries are named, and that several files are saved whole or not at all. The
 * naming cases are pairs of given and expected lists. The download test runs against a fake
 * service, catches the click on the download link and unzips what the link points to; it then
 * swaps the service's answers to see a refusal end the whole download.
 */
import { unzipSync } from "fflate";
import { expect, onTestFinished, test } from "vitest";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { downloadFilesAsZip, uniqueZipEntryNames } from "./files-as-zip";

// Counting starts at 2 and the number goes before the last extension. A leading dot starts no
// extension, so the second `.env` becomes `.env (2)`. In the second case the renamed duplicate has
// already taken `a (2).txt`, so the third file becomes `a (2) (2).txt`.
test.each([
  [
    ["a.txt", "a.txt", "x/a.txt"],
    ["a.txt", "a (2).txt", "x_a.txt"],
  ],
  [
    ["a.txt", "a.txt", "a (2).txt"],
    ["a.txt", "a (2).txt", "a (2) (2).txt"],
  ],
  [
    [".env", ".env"],
    [".env", ".env (2)"],
  ],
  [
    ["archive.tar.gz", "archive.tar.gz"],
    ["archive.tar.gz", "archive.tar (2).gz"],
  ],
  [
    ["", "..", "..\\..\\a", "__proto__"],
    ["file", "file (2)", ".._.._a", "__proto__"],
  ],
])("%j stand side by side in an archive", (filenames, names) => {
  expect(uniqueZipEntryNames(filenames)).toEqual(names);
});

const viewOf = (id: string) => ({ data: { url: `http://files.example/${id}` } });
const FILES = [
  { id: "file_1", filename: "teams.csv" },
  { id: "file_2", filename: "teams.csv" },
];

/** What is saved while the test runs. */
function keepSaved(): { name: string; content: Promise<ArrayBuffer> }[] {
  const saved: { name: string; content: Promise<ArrayBuffer> }[] = [];
  const { fetch } = window;
  const keep = (event: MouseEvent) => {
    if (!(event.target instanceof HTMLAnchorElement)) return;
    event.preventDefault();
    const { download: name, href } = event.target;
    // Read at once, because the link's address is revoked some time after the click.
    saved.push({ name, content: fetch(href).then((answer) => answer.arrayBuffer()) });
  };
  document.addEventListener("click", keep);
  onTestFinished(() => document.removeEventListener("click", keep));
  return saved;
}

test("several files are saved as one archive, or none of them", async () => {
  const saved = keepSaved();
  const service = fakeService({
    "GET /files/file_1/view": viewOf("file_1"),
    "GET /files/file_2/view": viewOf("file_2"),
    "GET /file_1": () => new Response("north"),
    "GET /file_2": () => new Response("south"),
  });
  await downloadFilesAsZip(FILES, "korvel-files.zip");
  const entries = unzipSync(new Uint8Array((await saved[0]?.content) ?? []));
  const texts = Object.entries(entries).map(([name, bytes]) => [name, new TextDecoder().decode(bytes)]);
  expect([saved[0]?.name, texts]).toEqual([
    "korvel-files.zip",
    [
      ["teams.csv", "north"],
      ["teams (2).csv", "south"],
    ],
  ]);

  let signal: AbortSignal | undefined;
  // This answer never settles, so the first file is still under way when the second is refused.
  service.answers["GET /file_1"] = (request: Request) => {
    signal = request.signal;
    return new Promise(() => {});
  };
  service.answers["GET /file_2"] = async () => {
    // Refusing before the first request has arrived would leave no signal to check.
    await expect.poll(() => signal).toBeDefined();
    return refuse(404);
  };
  await expect(downloadFilesAsZip(FILES, "korvel-files.zip")).rejects.toThrow("Failed to download teams.csv");
  // The one saved archive is from the successful download above.
  expect([signal?.aborted, saved.length]).toEqual([true, 1]);
});
