import { afterAll, beforeAll, expect, test } from "vitest";
import { canvasId } from "../seeds/canvas-seed";
import { LAUNCH_PLAN, SALARY_REVIEW } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

async function ask(userId: string, method: string, path: string, body?: object) {
  const response = await fetch(`${service.address}/api${path}`, {
    method,
    headers: { cookie: service.signIn(userId), "content-type": "application/json" },
    ...(body && { body: JSON.stringify(body) }),
  });
  return { status: response.status, ...(await response.json()) };
}

const unread = async (userId: string) =>
  (await ask(userId, "GET", "/users/me/notifications/unread_count")).data.unread_count;
const newest = async (userId: string) => (await ask(userId, "GET", "/users/me/notifications?size=1")).data[0];

test("whoever is mentioned in a shared chat and can open its canvas is told, once and by nobody else", async () => {
  const before = { ben: await unread("user_ben"), mila: await unread("user_mila") };
  const { data: chat } = await ask("user_ana", "POST", "/chats", { canvas_id: LAUNCH_PLAN, is_shared: true });
  const text = "Look <user:user_ben/Ben> <user:user_ben/Ben> <user:user_ana/Ana>";
  await ask("user_ana", "POST", `/chats/${chat.id}/messages`, {
    message: { content: [{ type: "text", text }] },
  });
  expect(await unread("user_ben")).toBe(before.ben + 1);
  expect(await unread("user_mila")).toBe(before.mila);
  expect(await newest("user_ben")).toMatchObject({
    link: `/m/${LAUNCH_PLAN}?chatId=${chat.id}`,
    message: "Ana Ruiz mentioned you in “Launch plan”",
  });
});

test("a mention tells nobody of a canvas that is closed to them", async () => {
  const before = await unread("user_emma");
  const { data: chats } = await ask("user_ingrid", "GET", `/chats?canvas_id=${SALARY_REVIEW}`);
  const message = { content: [{ type: "text", text: "<user:user_emma/Emma>" }] };
  await ask("user_ingrid", "POST", `/chats/${chats[0].id}/messages`, { message });
  expect(await unread("user_emma")).toBe(before);
});

test("an automation's creator is told that an admin stopped it, and why, word for word", async () => {
  const title = "Sync_errors of the *night*";
  const id = canvasId("supportanswers");
  await ask("user_ben", "PATCH", `/canvas/${id}`, { title });
  const body = { enabled: false, reason: " Too dear: 3 * 4 credits " };
  expect((await ask("user_ana", "POST", `/canvas/${id}/admin_update`, body)).status).toBe(200);
  expect(await newest("user_ben")).toMatchObject({
    link: `/m/${id}`,
    message: `Ana Ruiz turned off the automation “${title}”: Too dear: 3 * 4 credits`,
  });
});

test("only what is as old as the given moment gets read", async () => {
  const list = (await ask("user_noah", "GET", "/users/me/notifications?size=200")).data;
  const all = await unread("user_noah");
  // The same moment, as another clock writes it.
  const before = list[9].created_at.replace("Z", "+00:00");
  const { data } = await ask("user_noah", "POST", "/users/me/notifications/read", { before });
  expect(data.marked_read_count).toBe(all - 9);
  expect(await unread("user_noah")).toBe(9);
});
