/*
 * Checks that removing a canvas leaves nothing of it behind, also when the service stops at a bad
 * moment. The first test deletes over the API, the second calls removeCanvas on a bare store, and
 * the third catches a bulk removal before it is done by copying the data folder. The first and
 * third share one service and count rows in the SQLite file itself, past whatever the service
 * holds in memory.
 */
import { cpSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import Database from "better-sqlite3";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { documentStateFromMarkdown } from "../documents/canvas-text";
import { addVersion, readVersion, versionsOf } from "../documents/versions";
import { LAUNCH_PLAN } from "../seeds/library";
import { openStore } from "../store/store";
import { startTestService, type TestService } from "../testing";
import { chatLog } from "./chat-log";
import { chats, newChat } from "./chats";
import { removeCanvas } from "./remove-canvas";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test.each(["by itself", "with its folder"])("a canvas deleted %s is gone from the database", async (how) => {
  const ben = service.as("user_ben");
  const folder = (await ben.POST("/folders", { body: { name: "Old" } })).data?.data.id ?? "";
  const created = await ben.POST("/canvas/", { body: { title: "Secret plan", folder_id: folder } });
  const { id = "", default_chat } = created.data?.data ?? {};
  const canvas = { params: { path: { canvas_id: id } } };
  await ben.POST("/canvas/{canvas_id}/view", canvas);
  await ben.POST("/users/me/pinned-items", { body: { item_type: "canvas", item_id: id } });
  await ben.POST("/chats/{chat_id}/messages", {
    params: { path: { chat_id: default_chat?.id ?? "" } },
    body: { message: { content: [{ type: "text", text: "Nobody else may know" }] } },
  });
  service.store.journals.add(`document:${id}:content`, new Uint8Array([1]));
  // Counts the rows that mention the canvas or its chat, in a record's id or body or in a
  // journal's key. A row that names both counts twice. The separate connection sees just what has
  // been committed.
  const traces = () => {
    const database = new Database(join(service.dataFolder, "korvel.sqlite"), { readonly: true });
    const records = database.prepare("SELECT collection FROM records WHERE instr(id || body, ?) > 0");
    const pieces = database.prepare("SELECT key FROM journals WHERE instr(key, ?) > 0");
    const found = [id, default_chat?.id].flatMap((each) => [...records.all(each), ...pieces.all(each)]);
    database.close();
    return found.length;
  };
  // Without this the zero at the end would prove nothing: the traces must first have reached the
  // file.
  await vi.waitFor(() => expect(traces()).toBeGreaterThan(6));

  const { response } =
    how === "by itself"
      ? await ben.DELETE("/canvas/{canvas_id}", canvas)
      : await ben.DELETE("/folders/{folder_id}", {
          params: { path: { folder_id: folder }, query: { canvas_action: "delete" } },
        });
  expect(response.status).toBe(200);
  await vi.waitFor(() => expect(traces()).toBe(0));
});

test("nothing is left of its text, even if the service breaks down right after", () => {
  const folder = mkdtempSync(join(tmpdir(), "korvel-removed-"));
  // Nobody listens here who could remove it later.
  const store = openStore(folder);
  const id = "memo_old";
  // Its id begins with "memo_old", so a removal that matched keys by that bare prefix would take
  // this piece too.
  const others = { key: "document:memo_older:content", piece: Buffer.from("Theirs") };
  store.journals.add(others.key, others.piece);
  store.journals.add(`document:${id}:content`, Buffer.from("Secret"));
  const made = { author_id: null, source: "user", title: null, modified_at: "2026-01-01T00:00:00Z" } as const;
  const version = addVersion(
    store,
    { ...made, canvas_id: id },
    [documentStateFromMarkdown("Secret")],
    "Secret",
  );
  removeCanvas(store, id);
  // Nothing is awaited since removeCanvas: the text must be gone by the time it returns, not in
  // some later step.
  expect(store.journals.read(`document:${id}:content`)).toEqual([]);
  expect([versionsOf(store, id), readVersion(store, version)]).toEqual([[], { state: null, markdown: null }]);
  expect(store.journals.read(others.key)).toEqual([others.piece]);
  store.close();
  rmSync(folder, { recursive: true });
});

test("with thousands of comments go their messages, also when the service breaks down meanwhile", async () => {
  const { store } = service;
  const at = { canvas_id: LAUNCH_PLAN, creator_id: "user_ben", created_at: "2026-01-01T00:00:00.000Z" };
  const newEntry = {
    kind: "removal",
    removed: "message",
    removed_id: "",
    created_at: at.created_at,
  } as const;
  // Makes 1000 chats with one log entry each. An entry's id, such as "event_chat_comment7",
  // contains its chat's id, so countLeft finds both: 2000 rows.
  store.transaction(() => {
    for (let comment = 0; comment < 1000; comment++) {
      const id = `chat_comment${comment}`;
      chats(store).put(newChat({ ...at, id, purpose: "comment_thread" }));
      chatLog(store).put({ ...newEntry, id: `event_${id}`, chat_id: id });
    }
  });
  const countLeft = (dataFolder: string) => {
    const database = new Database(join(dataFolder, "korvel.sqlite"), { readonly: true });
    const find = database.prepare("SELECT id FROM records WHERE instr(id, 'chat_comment') > 0");
    const left = find.all().length;
    database.close();
    return left;
  };
  removeCanvas(store, LAUNCH_PLAN);
  // All 2000 are still there, since the comments go after removeCanvas has returned. There is no
  // await from that call to the end of the copy, so no later step of the removal can run in
  // between.
  expect(countLeft(service.dataFolder)).toBe(2000);
  // What lies on the disk now is what a breakdown leaves.
  const dataFolder = mkdtempSync(join(tmpdir(), "korvel-crash-"));
  cpSync(service.dataFolder, dataFolder, { recursive: true });
  // Nobody calls removeCanvas for the copy: the new service has to find the unfinished removal in
  // its data and complete it. The wait may take up to ten seconds.
  const next = await startTestService({ dataFolder });
  await vi.waitFor(() => expect(countLeft(dataFolder)).toBe(0), 10_000);
  await next.stop();
});
