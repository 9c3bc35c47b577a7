/*
 * Asks a running test service over HTTP for previews and checks what the answers let a page do.
 * The tests share one service; a stored page is put in under user_ana, its preview address is
 * asked for through the interface, and that address is then fetched without signing in. Covered
 * are where the script lands in a page, which frames are disarmed, which tokens are refused, and
 * who may preview a document.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { newFile, storeFile } from "../files/files";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * The owner is user_ana because pageOf asks for the address as her.
 */
function store(filename: string, bytes: string | Uint8Array): string {
  const file = {
    ...{ organization_id: NORTHWIND, owner_id: "user_ana", filename },
    ...{ content_type: "text/html", size: 0 },
  };
  return storeFile(service, newFile(service, file), bytes).id;
}

async function pageOf(file_id: string) {
  const params = { path: { file_id } };
  const { data } = await service.as("user_ana").GET("/files/{file_id}/html-preview-url", { params });
  // The address ends in "html", which answers with the outer page. With "page" in its place,
  // answerPreview gives the stored page itself, whose bytes these tests look at.
  return fetch((data?.data.url ?? "").replace(/html$/, "page"));
}

// The script must follow the doctype, or stand first where there is none. The two-byte page is
// recoded as UTF-8 and loses its byte order mark. The last case is 600 notes of 8 characters, 4800
// in all: more than the 4096 that are searched, and without a doctype.
test.each([
  ["a usual page", "<!doctype html>\n<html><body>Tides</body></html>", /^<!doctype html><script src=/],
  [
    "a page with a note before it",
    "<!-- a --><!-- b --> <!DOCTYPE html><p>",
    /^<!-- a --><!-- b --> <!DOCTYPE html><script /,
  ],
  ["a page that names no kind", "<p>Tides</p>", /^<script src=/],
  [
    "a page of two bytes a letter",
    Buffer.from("\ufeff<!doctype html><p>Tides", "utf16le"),
    /^<!doctype html><script /,
  ],
  // A search that tries every way to part these would hold up the whole service.
  ["a page of notes only", "<!-- -->".repeat(600), /^<script src=/],
])("%s is drawn as it was, with the script that tells of it", async (_, bytes, beginning) => {
  const response = await pageOf(store("page.html", bytes));
  expect(await response.text()).toMatch(beginning);
  const policy = response.headers.get("content-security-policy");
  expect(policy).toContain("sandbox allow-scripts;");
  expect(policy).toContain("default-src 'none'");
});

// In the second case \xff makes the bytes invalid UTF-8, so the page is sent without a charset and
// its escape characters are dropped: "src\x1b(Jdoc" arrives as "src(Jdoc".
test.each([
  ["written plainly", '<iframe SrcDoc = "<script>call()</script>">'],
  [
    "in an encoding that changes its letters within the word",
    Buffer.from('\xff<meta charset="iso-2022-jp"><iframe src\x1b(Jdoc="<script>call()</script>">', "latin1"),
  ],
])("A stored page draws no frame from a text %s: it could call anybody", async (_, bytes) => {
  const response = await pageOf(store("page.html", bytes));
  // Decoded as a browser would by the page's own meta tag. A disarmed attribute reads "noSrcDoc",
  // which has no space right before "srcdoc".
  expect(new TextDecoder("iso-2022-jp").decode(await response.arrayBuffer())).not.toMatch(/\ssrcdoc\s*=/i);
  expect(response.headers.get("content-security-policy")).toContain("require-trusted-types-for 'script'");
});

test("An address shows only what it was made for", async () => {
  const { data } = await service
    .as("user_ana")
    .GET("/apps/{app_id}/preview-url", { params: { path: { app_id: "app_tideclock" } } });
  const url = data?.data.url ?? "";
  expect(await (await fetch(`${url}/page`)).text()).toContain(`data-nonce="${data?.data.bridge_nonce}"`);
  // The changed address no longer yields an app, so answerPreview refuses it.
  expect((await fetch(url.replace("app_tideclock", "app_launchcountdown"))).status).toBe(403);
  // Under /previews/ the token is read as one of kind "preview", not "app", and finds no file.
  expect((await fetch(url.replace("/apps/", "/previews/"))).status).toBe(403);
});

test("A document that can't be read has no preview, and none is given to strangers", async () => {
  const ask = async (person: string, id: string) => {
    const params = { path: { file_id: `file_${id}` } };
    return (await service.as(person).GET("/files/{file_id}/docx-preview-url", { params })).response.status;
  };
  expect(await ask("user_mila", "offer")).toBe(200);
  expect(await ask("user_halden_1", "offer")).toBe(404);
  for (const id of ["brokenword", "lockedworkbook", "tourbook", "handbook"]) {
    // The id is passed as a message, so that a failure tells which file it was.
    expect(await ask("user_mila", id), id).toBe(422);
  }
});

test("A stored page stays where it is: elsewhere it would tell what was typed into it", async () => {
  const params = { path: { file_id: store("page.html", "<p>Tides</p>") } };
  const { data } = await service.as("user_ana").GET("/files/{file_id}/html-preview-url", { params });
  const around = await fetch(data?.data.url ?? "");
  const [, page] = / src="([^"]+)"/.exec(await around.text()) ?? [];
  // outerPage puts frame-src last in the policy; the $ checks that no further address follows the
  // frame's own.
  expect(around.headers.get("content-security-policy")).toMatch(new RegExp(`frame-src ${page}$`));
  expect(await (await fetch(page ?? "")).text()).toContain("Tides");
});
