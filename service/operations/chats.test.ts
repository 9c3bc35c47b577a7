/*
 * Tests chats through real requests to one service that is started once: their order and archive,
 * comment threads, rights, mentions, files, models and the limits on size. The tests share its
 * data and run in order, so chats and messages made by one are still there for the next. Where a
 * state is hard to reach by request, it is put into the service's store directly.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { newFile, storeFile } from "../files/files";
import { queuedMessages } from "../records/queued-messages";
import { LAUNCH_PLAN, PRICING_QUESTIONS, SALARY_REVIEW } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const CANVAS = { canvas_id: PRICING_QUESTIONS };
const chatsOf = async (personId: string, filter_archived = false) => {
  const params = { query: { canvas_id: LAUNCH_PLAN, filter_archived } };
  return (await service.as(personId).GET("/chats", { params })).data?.data ?? [];
};

test("chats stand newest first, and an archived one only among the archived", async () => {
  const ben = service.as("user_ben");
  const create = (is_shared: boolean) => ben.POST("/chats", { body: { canvas_id: LAUNCH_PLAN, is_shared } });
  const shared = (await create(true)).data?.data.id ?? "";
  const own = (await create(false)).data?.data.id ?? "";
  // The private chat was made last and so stands first for Ben.
  expect((await chatsOf("user_ben")).slice(0, 2).map(({ id }) => id)).toEqual([own, shared]);
  // Mila sees the shared chat on top: the newer one is Ben's own and never reaches her.
  expect((await chatsOf("user_mila"))[0]?.id).toBe(shared);

  const params = { path: { chat_id: shared } };
  await ben.PATCH("/chats/{chat_id}", { params, body: { archived: true } });
  expect((await chatsOf("user_mila")).map(({ id }) => id)).not.toContain(shared);
  expect((await chatsOf("user_mila", true)).map(({ id }) => id)).toContain(shared);
  await ben.DELETE("/chats/{chat_id}", { params });
  // The one left is not from this test, since its shared chat is deleted and the other belongs to
  // Ben alone.
  expect(await chatsOf("user_mila", true)).toHaveLength(1);
});

test("who may only read a canvas archives their own chats there, not those of others", async () => {
  const grant = { grantee_type: "user", grantee_user_id: "user_ben", permission_level: "viewer" } as const;
  // Ana makes the canvas and so owns it, while Ben gets no more than reading.
  const canvas = await service.as("user_ana").POST("/canvas/", { body: { permissions: [grant] } });
  const canvas_id = canvas.data?.data.id ?? "";
  const create = async (personId: string) => {
    const { data } = await service.as(personId).POST("/chats", { body: { canvas_id, is_shared: true } });
    return data?.data.id ?? "";
  };
  const archive = async (personId: string, chat_id: string, archived: boolean) => {
    const params = { path: { chat_id } };
    return (await service.as(personId).PATCH("/chats/{chat_id}", { params, body: { archived } })).response
      .status;
  };
  const [anas, bens] = [await create("user_ana"), await create("user_ben")];
  expect(await archive("user_ben", anas, true)).toBe(403);
  // Reading the canvas is enough to archive a chat that one began oneself.
  expect(await archive("user_ben", bens, true)).toBe(200);
  // Ana may bring back Ben's chat, though she didn't begin it, as the canvas is hers.
  expect(await archive("user_ana", bens, false)).toBe(200);
});

test("a comment that is sent again, since its answer got lost, begins no second thread", async () => {
  const ben = service.as("user_ben");
  const begin = async (start: string) => {
    const comment_anchor = { start, end: "b", quoted_text: "Price" };
    const body = { canvas_id: LAUNCH_PLAN, purpose: "comment_thread", comment_anchor } as const;
    return (await ben.POST("/chats", { body })).data?.data.id ?? "";
  };
  const thread = await begin("a");
  // The same anchor gives the same thread as long as nothing is written in it; an anchor that
  // starts elsewhere gives another. The negated match accepts any id but the first.
  expect([await begin("a"), await begin("c")]).toEqual([thread, expect.not.stringMatching(thread)]);
  const message = { content: [{ type: "text" as const, text: "Too high?" }] };
  await ben.POST("/chats/{chat_id}/messages", { params: { path: { chat_id: thread } }, body: { message } });
  // With a message in it the thread is no longer an empty leftover of a lost answer, so the same
  // place begins a new one.
  expect(await begin("a")).not.toBe(thread);
});

test("nobody chats beside a canvas that they can't open", async () => {
  const { error } = await service.as("user_ben").POST("/chats", { body: { canvas_id: SALARY_REVIEW } });
  expect(error?.status_code).toBe(403);
});

test("a chat in which too much waits takes no more until some of it is answered", async () => {
  const ben = service.as("user_ben");
  const chat_id = (await ben.POST("/chats", { body: { canvas_id: LAUNCH_PLAN } })).data?.data.id ?? "";
  const post = async () => {
    const body = { message: { content: [{ type: "text" as const, text: "One more" }] } };
    return (await ben.POST("/chats/{chat_id}/messages", { params: { path: { chat_id } }, body })).error;
  };
  // Put straight into the store, since a message of this length would be refused on its way in.
  // The text alone has 5 × 400,000 = 2,000,000 characters, and the record's other fields push the
  // queue past the limit.
  const waiting = queuedMessages(service.store).put({
    ...{ id: "queued_long", chat_id, user_id: "user_ben", created_at: "", updated_at: "" },
    ...{ run_policy: "queue", is_for_assistant: true, response_skipped: false },
    content: [{ type: "text", text: "long ".repeat(400_000) }],
  });
  expect(await post()).toMatchObject({ status_code: 409, detail: expect.stringContaining("Too much waits") });
  queuedMessages(service.store).remove(waiting.id);
  // The same message passes once the long one is gone, so it was the queue that stood in its way.
  expect(await post()).toBeUndefined();
});

test("a mention says who can't read the canvas, and its owner can let them", async () => {
  const ana = service.as("user_ana");
  const { data } = await ana.GET("/canvas/{canvas_id}/default_chat", { params: { path: CANVAS } });
  const params = { path: { chat_id: data?.data?.id ?? "" } };
  // One person without access, one who has it, a group and everybody: each kind of mention is
  // answered in a field of its own.
  const text = "<user:user_mila/Mila> <user:user_ben/Ben> <group:group_product/Product> <audience:everyone>";
  const message = { content: [{ type: "text" as const, text }] };
  const check = async (personId: string) => {
    const url = "/chats/{chat_id}/messages/preflight";
    return (await service.as(personId).POST(url, { params, body: { message } })).data?.data;
  };
  const lacking = await check("user_ana");
  expect(lacking).toMatchObject({ can_share: true, requires_organization_share: true });
  // Ben is mentioned as well but missing here, because he can already read the canvas.
  expect(lacking?.users_without_access?.map(({ id }) => id)).toEqual(["user_mila"]);
  expect(lacking?.groups_without_access?.map(({ id }) => id)).toEqual(["group_product"]);
  // The message is the same; can_share depends on who asks, and Ben may not give access.
  expect((await check("user_ben"))?.can_share).toBe(false);

  const share = {
    message,
    share_mentioned_user_ids: ["user_mila"],
    share_mentioned_group_ids: ["group_product"],
  };
  // Names the people to let in outright, which must be refused to Ben even if his client skips the
  // check before sending.
  const refused = await service.as("user_ben").POST("/chats/{chat_id}/messages", { params, body: share });
  expect(refused.error?.status_code).toBe(403);
  await ana.POST("/chats/{chat_id}/messages", { params, body: share });
  // Asking again shows that Ana's message really gave the access, to the person and the group
  // alike.
  expect(await check("user_ana")).toMatchObject({ users_without_access: [], groups_without_access: [] });
});

test("a message brings its file along for everybody, and nothing that its sender can't read", async () => {
  const ben = service.as("user_ben");
  const { data } = await ben.GET("/canvas/{canvas_id}/default_chat", {
    params: { path: { canvas_id: LAUNCH_PLAN } },
  });
  const params = { path: { chat_id: data?.data?.id ?? "" } };
  const place = { organization_id: "org_northwind", owner_id: "user_ben", size: 0 };
  // Stored without an upload, as a file that belongs to Ben.
  const { id } = storeFile(
    service,
    newFile(service, { ...place, filename: "plan.txt", content_type: "text/plain" }),
    "Two days",
  );
  const send = (file_id: string) =>
    ben.POST("/chats/{chat_id}/messages", {
      params,
      body: { message: { content: [{ type: "file", file_id }] } },
    });
  // A file that doesn't exist stops the whole message.
  expect((await send("file_unknown")).error?.status_code).toBe(404);
  await send(id);
  const read = await service.as("user_mila").GET("/chats/{chat_id}/messages", { params });
  const [block] = read.data?.data.find(({ role }) => role === "user")?.content ?? [];
  const file = block?.type === "attachment" && block.attachment.type === "file" && block.attachment.file;
  // The plain fetch sends no session, so the signed URL alone must open the file for Mila. If the
  // block were no file, the comparison with the text would fail, too.
  expect(file && (await (await fetch(file.signed_url ?? "")).text())).toBe("Two days");
});

test("a disabled model is refused, and a retired one gives way to its successor", async () => {
  const ana = service.as("user_ana");
  const { data } = await ana.GET("/chats", { params: { query: CANVAS } });
  // Relies on a chat in the seeds that still uses this model.
  const chat_id = data?.data.find(({ model }) => model === "fjord-scholar")?.id ?? "";
  const params = { path: { chat_id } };
  const body = { message: { content: [{ type: "text" as const, text: "Hello!" }] } };
  // The message names no model, so the chat's own is checked and refused.
  expect((await ana.POST("/chats/{chat_id}/messages", { params, body })).error?.code).toBe("model_disabled");
  const changed = await ana.PATCH("/chats/{chat_id}", { params, body: { model: "korvel-classic" } });
  // The chat takes the successor's name at once, not only when the next message is sent.
  expect(changed.data?.data.model).toBe("korvel-balanced");
  expect((await ana.POST("/chats/{chat_id}/messages", { params, body })).error).toBeUndefined();
});

test("nobody makes a chat heavy for everybody with one message", async () => {
  const ben = service.as("user_ben");
  const { data } = await ben.GET("/canvas/{canvas_id}/default_chat", {
    params: { path: { canvas_id: LAUNCH_PLAN } },
  });
  const params = { path: { chat_id: data?.data?.id ?? "" } };
  const post = async (...texts: string[]) => {
    const content = texts.map((text) => ({ type: "text" as const, text }));
    return (await ben.POST("/chats/{chat_id}/messages", { params, body: { message: { content } } })).error;
  };
  const refusal = { status_code: 422, detail: expect.stringContaining("Attach the text as a file") };
  // Together 900,000 characters, though no single text is over the limit of 500,000.
  expect(await post(...Array(9).fill("x".repeat(100_000)))).toMatchObject(refusal);
  // One text that is too long by itself gets the same refusal.
  expect(await post("x".repeat(600_000))).toMatchObject(refusal);
});

test("a message that names everybody thousands of times keeps nobody waiting", async () => {
  const ben = service.as("user_ben");
  // A hundred invitations make the list of those with access long, so that work done for each
  // mention and each grant would add up.
  const permissions = Array.from({ length: 100 }, (_, index) => ({
    grantee_type: "pending_invitation" as const,
    email: `guest${index}@outside.example`,
  }));
  const canvas_id = (await ben.POST("/canvas/", { body: { permissions } })).data?.data.id ?? "";
  const body = {
    canvas_id,
    purpose: "comment_thread",
    comment_anchor: { start: "a", end: "b", quoted_text: "Price" },
  } as const;
  const params = { path: { chat_id: (await ben.POST("/chats", { body })).data?.data.id ?? "" } };
  // 500 mentions of 19 characters are 9,500 in a block, and 48 blocks make 456,000: 24,000
  // mentions in a message that still fits the limit.
  const block = { type: "text", text: "<audience:everyone>".repeat(500) } as const;
  const message = { role: "user" as const, content: Array.from({ length: 48 }, () => block) };
  const { response } = await ben.POST("/chats/{chat_id}/messages", { params, body: { message } });
  // No time is measured here; a message that takes too long fails by the test runner's own time
  // limit.
  expect(response.status).toBe(200);
});

test("a chat that holds all that can be read at once takes no more, and is told page by page", async () => {
  const ben = service.as("user_ben");
  const comment_anchor = { start: "a", end: "b", quoted_text: "Long" };
  const body = { canvas_id: LAUNCH_PLAN, purpose: "comment_thread", comment_anchor } as const;
  const params = { path: { chat_id: (await ben.POST("/chats", { body })).data?.data.id ?? "" } };
  // 49 × 9,999 gives 489,951 characters, close to the most that one message may have, so the chat
  // fills with few requests.
  const content = Array.from({ length: 49 }, () => ({ type: "text" as const, text: "a".repeat(9999) }));
  const post = async () => {
    const message = { role: "user" as const, content };
    return (await ben.POST("/chats/{chat_id}/messages", { params, body: { message } })).response.status;
  };
  const answers: number[] = [];
  // Some 62 of these messages pass the chat's limit of 30,000,000 characters. The bound of 70 ends
  // the loop if no refusal ever comes, and the next line then fails.
  while (answers.length < 70 && answers.at(-1) !== 409) answers.push(await post());
  expect(answers.at(-1)).toBe(409);
  const query = { limit: 100 };
  const read = await ben.GET("/chats/{chat_id}/messages", { params: { ...params, query } });
  // Although 100 messages are asked for and far more than ten are stored, fewer than ten come
  // back: a page is bounded by its size as well as by its count.
  expect(read.data?.data.length).toBeLessThan(10);
});
