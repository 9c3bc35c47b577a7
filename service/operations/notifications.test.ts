/*
 * Checks over HTTP who gets notified, with which words and link, and when a notification counts as
 * read. All tests share one running service and what earlier tests left in it, so they compare
 * unread counts before and after a step, or look at the newest notification. `ask` sends each
 * request as the given user, and `unread` and `newest` read that user's inbox through it.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { canvasId } from "../seeds/canvas-seed";
import { LAUNCH_PLAN, SALARY_REVIEW } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Without a `body` the spread adds nothing, which GET needs: `fetch` throws when a GET request
 * carries a body.
 */
async function ask(userId: string, method: string, path: string, body?: object) {
  const response = await fetch(`${service.address}/api${path}`, {
    method,
    headers: { cookie: service.signIn(userId), "content-type": "application/json" },
    ...(body && { body: JSON.stringify(body) }),
  });
  // The answer's own fields stand beside `status`, so callers can take `data` directly. An answer
  // that isn't JSON makes the call fail here.
  return { status: response.status, ...(await response.json()) };
}

const unread = async (userId: string) =>
  (await ask(userId, "GET", "/users/me/notifications/unread_count")).data.unread_count;
/**
 * Relies on the list being sorted newest first. For an empty inbox it gives undefined.
 */
const newest = async (userId: string) => (await ask(userId, "GET", "/users/me/notifications?size=1")).data[0];

test("whoever is mentioned in a shared chat and can open its canvas is told, once and by nobody else", async () => {
  const before = { ben: await unread("user_ben"), mila: await unread("user_mila") };
  const { data: chat } = await ask("user_ana", "POST", "/chats", { canvas_id: LAUNCH_PLAN, is_shared: true });
  // Ben is mentioned twice, yet his count may rise by one only. Mila is not mentioned, so hers has
  // to stay the same.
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
  // Ingrid can reach a chat of this canvas and Emma cannot open it, so the mention must leave
  // Emma's count untouched.
  const { data: chats } = await ask("user_ingrid", "GET", `/chats?canvas_id=${SALARY_REVIEW}`);
  const message = { content: [{ type: "text", text: "<user:user_emma/Emma>" }] };
  await ask("user_ingrid", "POST", `/chats/${chats[0].id}/messages`, { message });
  expect(await unread("user_emma")).toBe(before);
});

test("a request for access leads its owner to the answer, and tells the asker of it", async () => {
  const { data: canvas } = await ask("user_ana", "POST", "/canvas/", { title: "Plan" });
  const link = `/m/${canvas.id}`;
  const permissions = `/canvas/${canvas.id}/permissions`;
  const request = (level: string) =>
    ask("user_ben", "POST", `/canvas/${canvas.id}/request_access`, { permission_level: level });
  const grant = (level: string) => ({
    permissions: [{ grantee_type: "user", grantee_user_id: "user_ben", permission_level: level }],
  });

  // Ana's notification starts unread and links to the share settings. Her grant then has to do two
  // things: mark that notification read without her opening it, and tell Ben.
  await request("viewer");
  expect(await newest("user_ana")).toMatchObject({ link: `${link}?open=shareSettings`, read_at: null });
  await ask("user_ana", "PUT", permissions, grant("viewer"));
  expect((await newest("user_ana")).read_at).not.toBeNull();
  expect(await newest("user_ben")).toMatchObject({ link, message: "Ana Ruiz gave you access to “Plan”" });

  // Who reads already may ask for more, in vain this time.
  const before = await unread("user_ben");
  await request("editor");
  await ask("user_ana", "PUT", permissions, grant("viewer"));
  // Ben asked for "editor" but is given the "viewer" he already had. The request still counts as
  // answered, so Ana's notification is read, while Ben gained nothing and is told nothing.
  expect((await newest("user_ana")).read_at).not.toBeNull();
  expect(await unread("user_ben")).toBe(before);
});

test.each([
  [{ title: "Budget" }, "Budget"],
  // Its first message names it.
  [{}, "Ask Noah for the figures"],
])(
  "whoever is let in by a mention in a private chat is told of the canvas made with %j",
  async (made, name) => {
    const { data: canvas } = await ask("user_ana", "POST", "/canvas/", made);
    await ask("user_ana", "POST", `/chats/${canvas.default_chat.id}/messages`, {
      message: { content: [{ type: "text", text: "Ask <user:user_noah/Noah> for the figures" }] },
      share_mentioned_user_ids: ["user_noah"],
    });
    // Without a title the name comes from the message's text, with the mention cut down to the
    // name it shows: `Ask <user:user_noah/Noah> for the figures` becomes “Ask Noah for the
    // figures”.
    expect((await newest("user_noah")).message).toBe(`Ana Ruiz shared “${name}” with you`);
  },
);

test("an automation's creator is told that an admin stopped it, and why, word for word", async () => {
  // The underscore and the asterisks, here and in the reason, would be lost if the text were
  // treated as Markdown. Only the spaces around the reason may go.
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
  // The moment ends in `+00:00` where the records end in `Z`. Compared as strings, `+` sorts
  // before `Z` and the notification of that very moment would be missed; compared as parsed times,
  // it is included.
  const { data } = await ask("user_noah", "POST", "/users/me/notifications/read", { before });
  // `list[9]` is the tenth newest and is marked itself, so the nine before it are left. This holds
  // only while those nine are unread and strictly newer than the tenth.
  expect(data.marked_read_count).toBe(all - 9);
  expect(await unread("user_noah")).toBe(9);
});
