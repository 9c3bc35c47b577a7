import { join } from "node:path";
import Database from "better-sqlite3";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { LAUNCH_PLAN } from "../seeds/library";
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
  const traces = () => {
    const database = new Database(join(service.dataFolder, "korvel.sqlite"), { readonly: true });
    const records = database.prepare("SELECT collection FROM records WHERE instr(id || body, ?) > 0");
    const pieces = database.prepare("SELECT key FROM journals WHERE instr(key, ?) > 0");
    const found = [id, default_chat?.id].flatMap((each) => [...records.all(each), ...pieces.all(each)]);
    database.close();
    return found.length;
  };
  await vi.waitFor(() => expect(traces()).toBeGreaterThan(6));

  const { response } =
    how === "by itself"
      ? await ben.DELETE("/canvas/{canvas_id}", canvas)
      : await ben.DELETE("/folders/{folder_id}", {
          params: { path: { folder_id: folder }, query: { canvas_action: "delete" } },
        });
  expect([response.status, traces()]).toEqual([200, 0]);
});

test("with thousands of comments go their messages, also when the service ends meanwhile", async () => {
  const own = await startTestService();
  const { store } = own;
  const at = { canvas_id: LAUNCH_PLAN, creator_id: "user_ben", created_at: "2026-01-01T00:00:00.000Z" };
  const newEntry = {
    kind: "removal",
    removed: "message",
    removed_id: "",
    created_at: at.created_at,
  } as const;
  const ids = store.transaction(() =>
    Array.from({ length: 1000 }, () => {
      const { id } = chats(store).put(newChat({ ...at, purpose: "comment_thread" }));
      chatLog(store).put({ ...newEntry, id: `event_${id}`, chat_id: id });
      return id;
    }),
  );
  const database = new Database(join(own.dataFolder, "korvel.sqlite"), { readonly: true });
  const find = database.prepare("SELECT id FROM records WHERE id = ?");
  const countLeft = () => ids.filter((id) => find.get(`event_${id}`)).length;
  expect(countLeft()).toBe(1000);
  removeCanvas(store, LAUNCH_PLAN);
  expect(countLeft()).toBeGreaterThan(0);
  // The folder goes with the service, and what is open stays readable.
  await own.stop();
  expect(countLeft()).toBe(0);
  database.close();
});
