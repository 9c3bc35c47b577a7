/*
 * Checks through the HTTP API how far people's rights reach: over canvases and folders that are
 * moved, shared or deleted, over files, pins, sessions and event streams, and over what the
 * assistant does for several people at once. One service, store and clock serve all the tests, so
 * what one of them changes stays for those after it. Mila remains disabled and the clock stays 91
 * days ahead once the sessions have been tested; the later tests work with Ana and Ben.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { createClock } from "@/shared/clock";
import { DAY_MS } from "@/shared/durations";
import { newFile, storeFile } from "../files/files";
import { canvases } from "../records/canvases";
import { people } from "../records/people";
import { LAUNCH_PLAN, PRESS_KIT, PRICING_QUESTIONS } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;
/**
 * The clock reads this variable whenever it is asked, so a test lets days pass by adding to it.
 */
let now = Date.parse("2027-01-01T09:00:00.000Z");
const clock = createClock(() => now);

beforeAll(async () => {
  service = await startTestService({ clock });
});
afterAll(() => service.stop());

const canvasAt = (canvas_id: string) => ({ params: { path: { canvas_id } } });

/**
 * Stores the file directly in the service, in Ana's name, so that another person can send an id
 * that isn't theirs.
 */
function anasFile(): string {
  const place = { organization_id: "org_northwind", owner_id: "user_ana", size: 0 };
  const file = newFile(service, { ...place, filename: "plan.txt", content_type: "text/plain" });
  return storeFile(service, file, "Two days").id;
}

/**
 * Names nobody else in the access list. If the folder can't be made the answer is an empty id, and
 * it is the test's next request that fails.
 */
async function newFolder(personId: string): Promise<string> {
  const { data } = await service.as(personId).POST("/folders", { body: { name: "Mine", permissions: [] } });
  return data?.data.id ?? "";
}

test("an editor who moves a canvas into a folder of their own neither owns nor deletes it", async () => {
  const ben = service.as("user_ben");
  const folder_id = await newFolder("user_ben");
  const moved = await ben.PATCH("/canvas/{canvas_id}", {
    ...canvasAt(PRICING_QUESTIONS),
    body: { folder_id },
  });
  // Ben owns the folder, which by itself would make him owner of what lies in it. Since moved_by
  // names him, highestLevel lowers the inherited "owner" to "editor", and deleting asks for more
  // than that.
  expect(moved.data?.data.current_permission_level).toBe("editor");
  expect((await ben.DELETE("/canvas/{canvas_id}", canvasAt(PRICING_QUESTIONS))).response.status).toBe(403);

  const query = { canvas_action: "delete" } as const;
  const params = { path: { folder_id }, query };
  expect((await ben.DELETE("/folders/{folder_id}", { params })).response.status).toBe(200);
  const { data } = await service.as("user_ana").GET("/canvas/{canvas_id}", canvasAt(PRICING_QUESTIONS));
  // Deleting the folder along with its canvases succeeds for Ben, but the canvas he doesn't own
  // outlasts it: it lies in no folder afterwards and is still Ana's.
  expect(data?.data).toMatchObject({ current_permission_level: "owner", folder_id: null });
});

test("whoever puts a colleague's canvas into a folder of their own neither shares nor hides it with that", async () => {
  const [ben, mila] = [service.as("user_ben"), service.as("user_mila")];
  const share = (id: string, permission_level: "editor" | "viewer") =>
    ({ grantee_type: "user", grantee_user_id: `user_${id}`, permission_level }) as const;
  const addFolder = async (client: typeof ben, parent_id: string | null, ...permissions: object[]) =>
    (await client.POST("/folders", { body: { name: "Pay", parent_id, permissions } as never })).data?.data
      .id ?? "";
  // The canvas below is made without permissions of its own, so Mila and Noah get to it by way of
  // this folder: she as an editor, he as a viewer.
  const team = await addFolder(ben, null, share("mila", "editor"), share("noah", "viewer"));
  const canvas_id =
    (await ben.POST("/canvas/", { body: { title: "Pay", folder_id: team } })).data?.data.id ?? "";
  const inner = await addFolder(mila, team);
  const at = (folder_id: string) => ({ params: { path: { folder_id } } });
  const moved = await mila.PATCH("/canvas/{canvas_id}", {
    ...canvasAt(canvas_id),
    body: { folder_id: inner },
  });
  const shared = await mila.PUT("/folders/{folder_id}/permissions", {
    ...at(inner),
    body: { permissions: [share("ana", "viewer")] },
  });
  // Tries by a detour what was just refused. Ana may open this folder, so carrying the inner one
  // into it could show her Ben's canvas without anybody sharing that canvas.
  const open = await addFolder(mila, null, share("ana", "viewer"));
  const carried = await mila.PATCH("/folders/{folder_id}", { ...at(inner), body: { parent_id: open } });
  expect([moved, shared, carried].map(({ response }) => response.status)).toEqual([200, 403, 403]);
  expect(shared.error).toMatchObject({ detail: expect.stringContaining("“Pay”") });

  const params = { path: { folder_id: inner }, query: { canvas_action: "delete" as const } };
  expect((await mila.DELETE("/folders/{folder_id}", { params })).response.status).toBe(200);
  // In the first test the deleted folder lay at the top and the canvas ended up in none. Here it
  // lay in the team's folder, and there Noah finds the canvas again.
  const found = await service.as("user_noah").GET("/canvas/{canvas_id}", canvasAt(canvas_id));
  expect(found.data?.data).toMatchObject({ folder_id: team });
});

test("an editor doesn't take a folder from those who may open it through the one above", async () => {
  // Nobody but Ben is named in the list of this folder. Once moved here, the research folder would
  // no longer inherit from its old parent, and whoever came in through that one would be shut out.
  const body = { parent_id: await newFolder("user_ben") };
  const params = { path: { folder_id: "folder_research" } };
  const { response } = await service.as("user_ben").PATCH("/folders/{folder_id}", { params, body });
  expect(response.status).toBe(403);
});

test("only a folder's editors put canvases into it", async () => {
  // Every colleague can open this folder, but canChange asks for at least "editor", so "viewer"
  // isn't enough to put something into it.
  const body = {
    name: "Read only",
    permissions: [{ grantee_type: "organization", permission_level: "viewer" }],
  };
  const { data } = await service.as("user_ana").POST("/folders", { body } as never);
  const folder_id = (data as { data: { id: string } } | undefined)?.data.id ?? "";
  const ben = service.as("user_ben");
  // Ben's own canvas, so that a refused move can't be due to his rights over what he moves. Both
  // ways into the folder are tried: making a canvas there and moving one.
  const own = await ben.POST("/canvas/", { body: { title: "Mine" } });
  const move = { ...canvasAt(own.data?.data.id ?? ""), body: { folder_id } };
  expect((await ben.POST("/canvas/", { body: { folder_id } })).response.status).toBe(403);
  expect((await ben.PATCH("/canvas/{canvas_id}", move)).response.status).toBe(403);
});

test("a file can't be opened by sending its id as an annotation's screenshot", async () => {
  const ben = service.as("user_ben");
  const own = { organization_id: "org_northwind", owner_id: "user_ben", size: 0 };
  const note = newFile(service, { ...own, filename: "note.txt", content_type: "text/plain" });
  const { id: file_id } = storeFile(service, note, "Mine");
  const chat = await ben.GET("/canvas/{canvas_id}/default_chat", canvasAt(LAUNCH_PLAN));
  // The annotated file is Ben's own, so the two messages below differ in the screenshot alone.
  // That the one without it goes through shows that the 404 comes from Ana's file and not from the
  // rest of the block.
  const block = { type: "file_annotation", body: "", file_id, target: { type: "file" } };
  const send = (screenshot_file_id: string | null) =>
    ben.POST("/chats/{chat_id}/messages", {
      params: { path: { chat_id: chat.data?.data?.id ?? "" } },
      body: { message: { content: [{ ...block, screenshot_file_id }] } },
    } as never);
  expect((await send(anasFile())).response.status).toBe(404);
  expect((await send(null)).response.status).toBe(200);
});

test("nobody pins for others, whatever a request names", async () => {
  const pins = async () => (await service.as("user_ana").GET("/users/me/pinned-items")).data?.data;
  const before = await pins();
  // Names Ana as the user and reuses the id of her first pin, so that neither a new pin nor an
  // overwritten one could go unnoticed in her list.
  const body = { item_type: "canvas", item_id: PRESS_KIT, id: before?.[0]?.id, user_id: "user_ana" } as const;
  await service.as("user_ben").POST("/users/me/pinned-items", { body });
  expect(await pins()).toEqual(before);
});

test("who was disabled is nobody, and a browser's session ends with its cookie", async () => {
  const cookies = { mila: service.signIn("user_mila"), noah: service.signIn("user_noah") };
  const read = async (cookie: string, id: string) =>
    (await service.client(cookie).GET("/canvas/{canvas_id}", canvasAt(id))).data?.data.type;
  expect(await read(cookies.mila, LAUNCH_PLAN)).toBe("detailed");
  // Mila's cookie stays the same, but active() now makes her a visitor, for whom public grants
  // alone count. The launch plan closes to her, while the press kit still opens in its "shared"
  // form.
  people(service.store).patch("user_mila", { status: "disabled" });
  expect([await read(cookies.mila, LAUNCH_PLAN), await read(cookies.mila, PRESS_KIT)]).toEqual([
    undefined,
    "shared",
  ]);

  // The session still holds on day 89 and is over on day 91, so reading on day 89 must not prolong
  // it beyond that.
  now += 89 * DAY_MS;
  expect(await read(cookies.noah, LAUNCH_PLAN)).toBe("detailed");
  now += 2 * DAY_MS;
  expect(await read(cookies.noah, LAUNCH_PLAN)).toBeUndefined();
});

test("what a person's windows follow ends when they sign out", async () => {
  const cookie = service.signIn("user_ben");
  const stream = await fetch(`${service.address}/api/users/me/events/stream`, { headers: { cookie } });
  // The text resolves only when the stream ends. If signing out left it open, the last line would
  // wait until the test times out, even if no notification came.
  const ended = stream.text();
  await service.client(cookie).POST("/auth/logout");
  service.userEvents.publish("user_ben", { event: "notification", data: {} } as never);
  expect(await ended).not.toContain("notification");
});

test("a reader who joins in while the assistant works for an editor doesn't write with their right", async () => {
  const grants = [{ grantee_type: "organization", permission_level: "viewer" }] as const;
  const ana = service.as("user_ana");
  const canvas = (await ana.POST("/canvas/", { body: { title: "Read only", permissions: [...grants] } })).data
    ?.data;
  const body = { canvas_id: canvas?.id ?? "", mode: "read_write", is_shared: true } as const;
  const chat_id = (await ana.POST("/chats", { body })).data?.data.id ?? "";
  const say = (personId: string, text: string, steer: boolean) =>
    service.as(personId).POST("/chats/{chat_id}/messages", {
      params: { path: { chat_id } },
      body: { message: { content: [{ type: "text", text }] }, steer },
    });
  await say("user_ana", "Hello!", false);
  // Steering brings Ben into the turn that works for Ana. With him among the speakers,
  // readerInChat puts him into the bounds, and levelWithin takes the lower of both levels: hers is
  // "owner", his "viewer", so the canvas can't be written. It isn't spared as home either, since
  // outside automations and notes home holds just the chat.
  await say("user_ben", "Write it into the canvas", true);
  service.trialDesk.change({ assistant_speed: 1000 });
  // Waits for the assistant to finish; read earlier, the chat might not have its answer yet.
  await service.conversations.get(chat_id)?.idle();
  const said = await ana.GET("/chats/{chat_id}/messages", { params: { path: { chat_id } } });
  expect(JSON.stringify(said.data)).toContain("I can't change this canvas from here");
  expect(canvases(service.store).get(canvas?.id ?? "")?.content).toBe("");
});

test("colleagues find the talk that somebody began for all, but not the one beside a shared text", async () => {
  const permissions = [{ grantee_type: "organization" as const, permission_level: "editor" as const }];
  // Ana makes the canvas and Ben opens it as an editor, so both calls differ in nothing but the
  // type, and that decides whether he is given the chat she began.
  const talkOf = async (canvas_type: "chat" | "default") => {
    const body = { canvas_type, permissions, space_key: "pull_requests" };
    const made = (await service.as("user_ana").POST("/canvas/", { body })).data?.data;
    const found = (await service.as("user_ben").GET("/canvas/{canvas_id}", canvasAt(made?.id ?? ""))).data;
    return {
      made: made?.default_chat?.id,
      found: found?.data.default_chat?.id,
      about: found?.data.space_key,
    };
  };
  const { made, found, about } = await talkOf("chat");
  expect([found, about]).toEqual([made, "pull_requests"]);
  expect((await talkOf("default")).found).toBeUndefined();
});
