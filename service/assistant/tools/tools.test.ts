/*
 * Runs the tools one by one against a whole test service with its seeds, without a model. `use`
 * builds the chat and the turn around a call, runs the tool and returns its words. Tests then look
 * at those words, at the stored records and at the events that the turn reported. The service and
 * a small web server are started once for all tests, so records pile up from one to the next, and
 * what would disturb later tests has to be put back.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { zipSync } from "fflate";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { ChatEventData } from "@/api/types";
import { newFile, storeFile } from "../../files/files";
import { actionItemsOf } from "../../records/action-items";
import { addCanvas } from "../../records/add-canvas";
import { canvasAttachments } from "../../records/canvas-attachments";
import { canvases } from "../../records/canvases";
import { chats, newChat } from "../../records/chats";
import { organizations } from "../../records/organizations";
import { people } from "../../records/people";
import { storePolicy } from "../../records/restrictions";
import { canvasId } from "../../seeds/canvas-seed";
import { LAUNCH_PLAN } from "../../seeds/library";
import { NORTHWIND } from "../../seeds/northwind";
import { startTestService, type TestService } from "../../testing";
import { createCommands } from "../commands";
import type { Turn } from "../turn";
import { tools } from ".";

let service: TestService;
let server: Server;
let site: string;
/**
 * Filled by `report` in `use`, which looks the variable up at each push and so finds the array of
 * the running test.
 */
let events: ChatEventData[];

beforeAll(async () => {
  service = await startTestService();
  // “/away” sends the reader on to another host; any other path gives the page.
  server = createServer((request, response) => {
    if (request.url === "/away") response.writeHead(302, { location: "http://elsewhere.example/" }).end();
    else response.writeHead(200, { "content-type": "text/html" }).end(PAGE);
  });
  // Port 0 lets the system choose a free one, so the address is known only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, resolve));
  site = `http://localhost:${(server.address() as AddressInfo).port}`;
});
afterAll(async () => {
  server.close();
  await service.stop();
});
beforeEach(() => {
  events = [];
});

/**
 * Holds what a reader of pages can stumble over: an entity in the title, a script, navigation, a
 * relative link, a bare “<” in the text and list items that are never closed.
 */
const PAGE = `<title>Costs &amp; dates</title><script>steal()</script><nav>Home</nav>
  <h2>When</h2><p>The <a href="/beta">beta</a> opens<br>in March, if 1 < 2.</p><ul><li>one<li>two</ul>`;

/**
 * A small PDF with one page and the words “Two weeks”. It has no cross-reference table, so a
 * reader must find the objects by going through it.
 */
const PDF = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 99 99]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>endobj
4 0 obj<</Length 29>>stream
BT /F 9 Tf (Two weeks) Tj ET
endstream endobj
5 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj
trailer<</Root 1 0 R>>`;

/**
 * Throws for an unknown id, so a wrong name in a test shows itself here and not as a missing right
 * later.
 */
const person = (id: string) => {
  const found = people(service.store).get(id);
  if (!found) throw new Error(`${id} isn't in the seeds`);
  return found;
};

function canvasWith(content: string, creatorId = "user_ana"): string {
  return addCanvas(service, person(creatorId), { title: "Importer", content }).id;
}

/**
 * Each call gets a new chat, and an empty canvas of Ana's unless a test names one. Passing
 * undefined for the canvas keeps that default, so a test can change the asker alone.
 */
async function use(
  name: string,
  input: Record<string, unknown>,
  canvasId = canvasWith(""),
  askerId = "user_ana",
  mayWrite = () => true,
) {
  const asker = person(askerId);
  const chat = chats(service.store).put(
    newChat({ canvas_id: canvasId, creator_id: askerId, created_at: new Date().toISOString() }),
  );
  // Has only what the tools used here ask of a turn, and the cast hides the rest from the type
  // check. A tool that calls `tell` or `delegate`, as `subagent` does, would fail on it.
  const turn = {
    service,
    commands: createCommands(),
    asker: () => asker,
    chat: () => chat,
    mayWrite,
    report: (event: ChatEventData) => events.push(event),
  } as unknown as Turn;
  const tool = tools.find((each) => each.name === name);
  if (!tool) throw new Error(`There is no ${name}`);
  const call = { id: "call_1", service, chat, asker, turn, signal: new AbortController().signal };
  // The tool is run directly, so an error it throws reaches the test as a rejection. A refusal
  // that it answers comes back with `isError` instead, and the tests expect one or the other.
  const { output, isError = false } = await tool.run(input, { ...call, showRunning() {} });
  // Entries are turned into JSON, so tests can look for words in them, but quotes and line breaks
  // appear escaped.
  const words = typeof output === "string" ? output : JSON.stringify(output);
  return { words, isError };
}

test("a passage changes where it stands once, and nothing does where it isn't clear which one is meant", async () => {
  // The “$&” stands in the text from the start, to show that such signs are left alone.
  const id = canvasWith("One $& day\n\nTwo days\n\nTwo weeks");
  const read = () => service.readCanvas(id)?.content;
  // “Two” stands there twice and “Four” not at all: both are refused, and the text must be the
  // same afterwards.
  expect(await use("str_replace", { old_text: "Two", new_text: "Three" }, id)).toMatchObject({
    isError: true,
  });
  expect(await use("str_replace", { old_text: "Four", new_text: "Five" }, id)).toMatchObject({
    isError: true,
  });
  expect(read()).toBe("One $& day\n\nTwo days\n\nTwo weeks");
  // As a plain replacement string, “$& days” would put “Two days days” there.
  await use("str_replace", { old_text: "Two days", new_text: "$& days" }, id);
  // Changes two places, and “days” becomes “nights”, since parts of words count too.
  await use("str_replace", { old_text: "day", new_text: "night", everywhere: true }, id);
  expect(read()).toBe("One $& night\n\n$& nights\n\nTwo weeks");
  // “e” stands three times in the text by now, once in “One” and twice in “weeks”, so this would
  // add 3 × 999,999 = 2,999,997 letters.
  const endless = { old_text: "e", new_text: "e".repeat(1_000_000), everywhere: true };
  expect(await use("str_replace", endless, id)).toMatchObject({ isError: true });
});

test.each([
  ["artifact", { place: "instead", content: "New" }],
  ["str_replace", { old_text: "Old", new_text: "New" }],
  ["propose_change", { type: "canvas_create", fields: { title: "New" } }],
])("%s changes nothing for those who lose the canvas while it waits for others", async (name, input) => {
  const id = canvasWith("Old");
  let isLost = false;
  // Not awaited: the call runs up to its first wait and gives control back. The right is lost on
  // the next line, before the tool goes on, so only a check after the wait can notice it.
  const used = use(name, input, id, undefined, () => !isLost);
  isLost = true;
  await expect(used).rejects.toThrow("Nothing was done");
  // Looks at the text and at the proposals, since the three tools leave their traces in different
  // places.
  expect([service.readCanvas(id)?.content, actionItemsOf(service.store, id)]).toEqual(["Old", []]);
});

test("new text goes above or below the old one, and describes no canvas anew", async () => {
  // The block between the dashes must stay at the very top, so “above” means above the text that
  // follows it.
  const id = canvasWith("---\nname: a\ndescription: b\n---\n\nOld");
  await use("artifact", { place: "above", content: "First" }, id);
  await use("artifact", { place: "below", content: "Last\n" }, id);
  // With the `s` flag the dot matches line breaks too, so it spans both lines of the block. The
  // break at the end of “Last” has to be gone.
  expect(service.readCanvas(id)?.content).toMatch(/^---\n.*\n---\n+First\n\nOld\n\nLast$/s);
});

test("a folder's link leads to what lies in it, as far as the asker may open that", async () => {
  // A markdown link, as people paste it, from which the tool has to take the id.
  const folder = `[Product](${service.address}/folders/folder_product)`;
  const { words } = await use("read_folder", { folder }, undefined, "user_mila");
  expect(words).toContain(`canvas “Launch plan” (${service.address}/m/${LAUNCH_PLAN})`);
  expect(words).toContain("folder “Research”");
  // Mila may open the folder, but that doesn't show her everything that belongs to it.
  expect(words).not.toContain("Pricing");
  // Here the folder itself is closed to her, so the call fails instead of giving a shorter list.
  await expect(use("read_folder", { folder: "folder_board" }, undefined, "user_mila")).rejects.toThrow(
    "don't have access",
  );
});

test("a wiki's link leads to its pages", async () => {
  const { words } = await use("read_wiki", { wiki: `[Sales](${service.address}/wiki/sales)` });
  // The line has the title, the section, the address and then the page's excerpt.
  expect(words).toMatch(/“The first call” in Talks \(http.*\/m\/memo_\w+\): Ask how they find things again/);
  // Without an address the organization's wiki is found all the same.
  expect((await use("read_wiki", {})).words).toContain("“Halden Freight” in Customers");
});

test("the assistant reads and finds what the asker may open, and nothing else", async () => {
  // Ben's canvas has “lands” and so is closer to the query than Ana's. If it is missing from the
  // results, that is due to her rights and not to a poor match.
  const secret = canvasWith("The zeppelin lands on Friday", "user_ben");
  const open = canvasWith("Nothing of the zeppelin before Friday");
  await expect(use("read_canvas", { canvas: secret })).rejects.toThrow("don't have access");
  const found = await use("search", { query: "when does the zeppelin land?" });
  expect(found.words).toContain(open);
  expect(found.words).not.toContain(secret);
  // What was found is also reported to people, with its address.
  expect(events).toContainEqual(expect.objectContaining({ url: `${service.address}/m/${open}` }));
});

test("a new canvas is the asker's, and the answer can link to it", async () => {
  const { words } = await use("create_canvas", { title: "Notes", content: "Text" });
  // The id is taken from the link in the answer, so this checks the link as well as the record.
  const [, id = ""] = /\/m\/(memo_\w+)/.exec(words) ?? [];
  expect(canvases(service.store).get(id)).toMatchObject({
    title: "Notes",
    content: "Text",
    creator_id: "user_ana",
  });
});

test("an app is its builder's, with its data, and changes for who may change it", async () => {
  const input = { name: "Poll", page: "<p>1", tables: [{ name: "votes", max_rows_per_person: 1 }] };
  const { words } = await use("save_app", input);
  const [, app = ""] = /\/apps\/(app_\w+)/.exec(words) ?? [];
  // Names the table “wishes” twice; further down it must be there just once.
  const more = {
    ...input,
    app,
    page: "<p>2",
    tables: [...input.tables, { name: "wishes" }, { name: "wishes" }],
  };
  // Ben is refused before anything is saved, so his attempt must not count as a revision.
  await expect(use("save_app", more, undefined, "user_ben")).rejects.toThrow("not change it");
  // Runs in another chat beside another canvas, yet the attachment from the first call gets the
  // new name: it goes by the app's id.
  await use("save_app", { ...more, name: "Friday" });
  expect(canvasAttachments(service.store).get(`attachment_${app}`)?.name).toBe("Friday");
  const path = { app_id: app };
  const { data } = await service.as("user_ben").GET("/data_stores/app/{app_id}", { params: { path } });
  // “votes” was in both calls and isn't doubled.
  expect(data?.data).toMatchObject({ access: "inherit", tables: [{ name: "votes" }, { name: "wishes" }] });
  const read = await service.as("user_ben").GET("/apps/{app_id}", { params: { path } });
  // Two calls saved something, so the revision is 2, and whoever built the app stays its creator.
  expect(read.data?.data).toMatchObject({ current_revision: 2, creator: { id: "user_ana" } });
});

test("files are read by name or id, PDF and office documents too, and others' files aren't", async () => {
  const store = (filename: string, bytes: Uint8Array | string) => {
    // Ben owns the files. The type “a/b” says nothing about them, so how to read them must come
    // from the name or the bytes.
    const owner = { organization_id: NORTHWIND, owner_id: "user_ben" };
    return storeFile(service, newFile(service, { ...owner, filename, content_type: "a/b", size: 0 }), bytes)
      .id;
  };
  const read = async (file: string, askerId = "user_ben") =>
    (await use("read_file", { file }, LAUNCH_PLAN, askerId)).words;
  expect(await read("invitation mail.md")).toContain("Bring one plan");
  // A document needs only this one part in its zip to be read. The entity has to be decoded, and
  // the two paragraphs must end up on lines of their own.
  const words = new TextEncoder().encode("<w:p><w:t>Two &amp; two</w:t></w:p><w:p>more</w:p>");
  const plan = store("plan.docx", zipSync({ "word/document.xml": words }));
  expect(await read(plan)).toContain("Two & two\nmore");
  expect(await read(store("plan.pdf", PDF))).toContain("[Page 1]\nTwo weeks");
  // Ana knows the right id and asks beside the same canvas, and still doesn't get the file.
  await expect(read(plan, "user_ana")).rejects.toThrow("File");
});

test("a page is read where the rules allow it, and not where it leads on to", async () => {
  // In this mode the patterns decide which hosts may be read.
  const set = (allowed_url_patterns: string) =>
    organizations(service.store).patch(NORTHWIND, { allowed_url_patterns, network_mode: "manual" });
  set("");
  await expect(use("web_fetch", { url: site })).rejects.toThrow("allowlist");
  set("localhost");
  const { words } = await use("web_fetch", { url: site });
  // The link is completed with the site's address, the `br` becomes a line break, and both open
  // list items get a line of their own.
  expect(words).toContain(`## When\n\nThe [beta](${site}/beta) opens\nin March, if 1 < 2.\n\n- one\n- two`);
  // The `\1` asks for the same mark at the end as at the start, whatever it was this time.
  expect(words).toMatch(/^<material id="(\w+)" source="Costs & dates.*<\/material id="\1">$/s);
  expect(words).not.toMatch(/steal|Home/);
  // The first address is on the list and its target isn't, so this fails only if redirects are
  // held to the list too.
  await expect(use("web_fetch", { url: `${site}/away` })).rejects.toThrow("elsewhere.example isn't on");
});

test("a command is stopped in time or goes on behind, and its file reaches the chat", async () => {
  const id = canvasWith("Text");
  // Would take a minute by itself; the limit of one second has to end it.
  const slow = await use("bash", { command: "sleep 60", timeout_seconds: 1 }, id);
  expect(slow).toMatchObject({ isError: true, words: expect.stringContaining("stopped after 1 s") });
  // `yes` prints without end, so here it is the amount that stops the command, and the model must
  // get only a part of it.
  const endless = await use("bash", { command: "yes" }, id);
  expect(endless.words).toContain("it printed too much");
  expect(endless.words.length).toBeLessThan(100_000);
  const behind = await use("bash", { command: "sleep 60", in_background: true }, id);
  expect(behind.words).toContain('"continues_in_background":true');
  // The path before the name has to go, so the file is called “a.txt”. Its 4 bytes are the
  // canvas's “Text”, which the sandbox holds as canvas.md.
  await use("create_file", { filename: "../a.txt", from_sandbox: "canvas.md" }, id);
  expect(events).toContainEqual(
    expect.objectContaining({ type: "file_created", filename: "a.txt", size: 4 }),
  );
});

test("connected services are used as far as the asker's policy and the owner's share allow", async () => {
  const items = { connector: "Support inbox", tool: "support_read_messages" };
  const adding = { connector: "Support inbox", tool: "support_create_message", input: { title: "Hello" } };
  // Rafael shares it with Ana to read.
  expect((await use("list_connectors", {})).words).toContain("- support_read_messages");
  expect((await use("use_connector", items)).words).toContain("our last invoice is wrong");
  // The same connector that she could just read from refuses to write, by an answer and not by a
  // thrown error.
  expect(await use("use_connector", adding)).toMatchObject({ isError: true });
  // The same input works for the owner, so the refusal above was about the asker.
  expect((await use("use_connector", adding, undefined, "user_rafael")).isError).toBe(false);
  expect(await use("use_connector", items, undefined, "user_mila")).toMatchObject({ isError: true });

  // Closes this one system while the default stays fully open, so the next refusal can come only
  // from the override.
  const closed = { system: "mcp_s_support", access: "no_access" as const, resource_overrides: [] };
  storePolicy(service.store, NORTHWIND, {
    version: 1,
    default_access: "full_access",
    system_overrides: [closed],
  });
  expect(await use("use_connector", items)).toMatchObject({ isError: true });
  // The other tests use the same organization, so the policy has to go again.
  storePolicy(service.store, NORTHWIND, null);
});

test("a skill is loaded by its name with its files, if the asker uses it, and counts as used", async () => {
  const skill = canvasId("skillrelease");
  // The seeds may have a count already, so the test compares with it instead of expecting 1.
  const before = canvases(service.store).get(skill)?.usage_count ?? 0;
  // Written in small letters on purpose: the name is found whatever its case.
  const { words } = await use("skill_load", { name: "release notes" });
  expect(words).toContain("Group the changes by what people can do now.");
  // The head of the skill's canvas isn't part of the instructions.
  expect(words).not.toContain("description:");
  expect(events).toContainEqual(expect.objectContaining({ type: "skill_activated" }));
  expect(canvases(service.store).get(skill)?.usage_count).toBe(before + 1);
  await expect(use("skill_load", { name: "Release notes" }, undefined, "user_mila")).rejects.toThrow();

  const summary = await use("skill_load", { name: "Meeting summary" });
  // The answer lists the file by the very name that the next call uses.
  expect(summary.words).toContain("examples/weekly-sync.md");
  const example = await use("skill_load", { name: "Meeting summary", file: "examples/weekly-sync.md" });
  expect(example.words).toContain("14 March");
  // “toString” is inherited by every object, so a plain lookup among the files would find
  // something.
  await expect(use("skill_load", { name: "Meeting summary", file: "toString" })).rejects.toThrow("not found");
});
