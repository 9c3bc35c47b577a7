/*
 * Checks attachments of a canvas from the outside: who can open an attached file, how versions are
 * restored, and what the library shows to whom. The tests share one service and its seeded
 * canvases, and send their requests as different people, since most expectations are about what
 * one person may see of another's work.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { newFile, storeFile } from "../files/files";
import { chatLog, type EventEntry, showFilesOf } from "../records/chat-log";
import { chats, newChat } from "../records/chats";
import { TEAMS_FILE } from "../seeds/attachments";
import { LAUNCH_PLAN, PRESS_KIT, PRICING_QUESTIONS, WEEKLY_SYNC } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("an attached file is open to the canvas's readers until it is removed", async () => {
  // The size is only a start value; the content arrives with storeFile.
  const place = { organization_id: "org_northwind", owner_id: "user_ana", size: 0 };
  const file = newFile(service, { ...place, filename: "plan.txt", content_type: "text/plain" });
  const { id: file_id } = storeFile(service, file, "Two days");
  const ana = service.as("user_ana");
  const ben = service.as("user_ben");
  // Asks for an answer instead of a redirect, so the status tells directly whether Ben may open
  // the file.
  const isOpenToBen = async () => {
    const params = { path: { file_id }, query: { redirect: false } };
    return (await ben.GET("/files/{file_id}/view", { params })).response.ok;
  };
  // Read as Ben, too, so the list shows what a reader gets and not just what Ana sees.
  const attached = async () => {
    const { data } = await ben.GET("/canvas/{canvas_id}", { params: { path: { canvas_id: WEEKLY_SYNC } } });
    return data?.data.attachments?.map(({ data }) => data?.file?.filename);
  };
  // The file is Ana's alone until it hangs on a canvas that Ben can read.
  expect(await isOpenToBen()).toBe(false);

  const attach = () =>
    ana.POST("/canvas/{canvas_id}/attachments", {
      params: { path: { canvas_id: WEEKLY_SYNC } },
      body: { type: "file", file_id, name: "plan.txt" },
    });
  const { data } = await attach();
  // Somebody else has pressed the button, too.
  expect((await attach()).data?.data.id).toBe(data?.data.id);
  expect([await attached(), await isOpenToBen()]).toEqual([["plan.txt"], true]);

  // The canvas is a parameter so that the attachment's id can be sent along with a canvas it
  // doesn't belong to.
  const removeFrom = async (canvas_id: string) => {
    const path = { canvas_id, canvas_attachment_id: data?.data.id ?? "" };
    const url = "/canvas/{canvas_id}/attachments/{canvas_attachment_id}";
    return (await ana.DELETE(url, { params: { path } })).response.status;
  };
  // The id is right but the canvas is wrong, so nothing is found and nothing removed.
  expect(await removeFrom(PRICING_QUESTIONS)).toBe(404);
  expect(await removeFrom(WEEKLY_SYNC)).toBe(200);
  // Ben's access came from the attachment and ends with it.
  expect([await attached(), await isOpenToBen()]).toEqual([[], false]);
});

const VERSIONS = "/canvas/{canvas_id}/attachments/{canvas_attachment_id}/versions";
const TEAMS = { canvas_id: LAUNCH_PLAN, canvas_attachment_id: TEAMS_FILE };

test("an older version of a file becomes the current one, unless somebody was faster", async () => {
  const ana = service.as("user_ana");
  const versions = async (after?: string) => {
    const { data } = await ana.GET(VERSIONS, { params: { path: TEAMS, query: { size: 20, after } } });
    return {
      numbers: data?.data.map(({ version }) => version),
      info: data?.page_info,
      second: data?.data[23],
    };
  };
  const first = await versions();
  const rest = await versions(first.info?.end_cursor ?? "");
  // The seeded file has 25 versions, newest first. A page of 20 holds 25 down to 6, and the cursor
  // leads to the remaining 5 down to 1.
  expect([first.numbers?.[0], first.numbers?.length, rest.numbers]).toEqual([25, 20, [5, 4, 3, 2, 1]]);

  // The version to bring back is always the second; only the person and the version they believe
  // to be current change.
  const restore = (person: string, expected_version: number) =>
    service.as(person).POST(`${VERSIONS}/{revision_id}/restore`, {
      params: { path: { ...TEAMS, revision_id: `${TEAMS_FILE}_v2` } },
      body: { expected_version },
    });
  // The current version is 25, so somebody who still expects 24 has missed a change.
  expect((await restore("user_ana", 24)).response.status).toBe(409);
  // Restoring adds version 26 under Ben's name instead of going back to number 2.
  const { data } = await restore("user_ben", 25);
  expect(data?.data).toMatchObject({ version: 26, author: { name: "Ben Okafor" } });
  // The number 25 was right a moment ago, but Ben's restore has made it outdated.
  expect((await restore("user_ana", 25)).response.status).toBe(409);

  const old = await ana.GET(VERSIONS, { params: { path: TEAMS, query: { size: 30 } } });
  // 26 versions now fit on one page. Index 0 is version 26 and index 24 is version 2, and both
  // point to the same stored file.
  expect(old.data?.data[0]?.file.id).toBe(old.data?.data[24]?.file.id);
  expect(old.data?.data[1]).toMatchObject({ id: `${TEAMS_FILE}_v25`, version: 25 });
  // Index 20 is version 6: a reader of the canvas can open the file of an old version, not just
  // the current one.
  const params = { path: { file_id: old.data?.data[20]?.file.id ?? "" } };
  expect((await service.as("user_leila").GET("/files/{file_id}", { params })).response.status).toBe(200);
});

test("the library lists what is attached, and what chats hold for those who may read them", async () => {
  // Gives "source kind" pairs as text, or the status when the request was refused, so one call can
  // be compared with either.
  const library = async (person: string, canvas_id: string) => {
    const { data, response } = await service
      .as(person)
      .GET("/canvas/{canvas_id}/library", { params: { path: { canvas_id } } });
    return data?.data.map(({ data, source }) => `${source.type} ${data.type}`) ?? response.status;
  };
  // The set leaves out how often a kind occurs; what counts is that the four kinds appear and no
  // chat file does.
  const kinds = await library("user_leila", LAUNCH_PLAN);
  expect(new Set(kinds as string[])).toEqual(
    new Set(
      ["app", "file", "external_reference", "context_resource"].map((kind) => `canvas_attachment ${kind}`),
    ),
  );

  const place = { organization_id: "org_northwind", owner_id: "user_ben", size: 0 };
  const draft = newFile(service, { ...place, filename: "draft.md", content_type: "text/markdown" });
  const { id: file_id, filename } = storeFile(service, draft, "Not yet");
  const created_at = new Date().toISOString();
  // The chat is Ben's and hasn't been shared, which is what sets the two listings below apart.
  const privateChat = newChat({ canvas_id: WEEKLY_SYNC, creator_id: "user_ben", created_at });
  const { id: chat_id } = chats(service.store).put(privateChat);
  const event: EventEntry = {
    ...{ id: "event_draft", chat_id, created_at, kind: "event", user_id: null },
    data: { type: "file_created", file_id, filename },
  };
  // The entry is written straight to the log, without an assistant at work, so its files are shown
  // by a call of their own.
  chatLog(service.store).put(event);
  showFilesOf(service.store, event);
  expect(await library("user_ben", WEEKLY_SYNC)).toEqual(["chat file"]);
  // Ana can read the canvas, but not Ben's chat beside it, so his draft stays out of her library.
  expect(await library("user_ana", WEEKLY_SYNC)).toEqual([]);

  // Anybody who has its link reads the press kit's text, and nothing that stands beside it.
  expect(await library("user_ana_halden", PRESS_KIT)).toBe(403);
});
