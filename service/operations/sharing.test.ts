/*
 * Tests over the service's API who can open, share and be listed on canvases and folders. One test
 * service is started for the whole run, so its people and their state are shared between tests,
 * while each test makes canvases or folders of its own. Most tests go through newCanvas, which
 * creates a canvas as Ana and returns helpers to send a new list, ask for access and read back
 * what a person may do. Checks look at status codes and at the list or level that a later read
 * reports.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import type { PermissionGrant } from "@/api/types";
import { signUp } from "../sessions/sign-up";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * These entries are reused and varied by spreading. The const assertions keep the literal types
 * that PermissionGrant asks for.
 */
const ben = { grantee_type: "user", grantee_user_id: "user_ben", permission_level: "editor" } as const;
const mila = { grantee_type: "user", grantee_user_id: "user_mila", permission_level: "owner" } as const;
const noah = { grantee_type: "user", grantee_user_id: "user_noah", permission_level: "viewer" } as const;
/**
 * Nobody has an account with this address until the invitation test signs Jo up.
 */
const invitation = {
  grantee_type: "pending_invitation",
  email: "jo@outside.example",
  permission_level: "viewer",
} as const;

/** A canvas of Ana's, and what people can do with it. */
async function newCanvas(permissions: PermissionGrant[] = []) {
  const { data } = await service.as("user_ana").POST("/canvas/", { body: { title: "Plan", permissions } });
  const params = { path: { canvas_id: data?.data.id ?? "" } };
  const read = (personId: string) => service.as(personId).GET("/canvas/{canvas_id}", { params });
  return {
    // Sends the complete list, which replaces the one before: whoever isn't in it is taken out.
    // Ana sends it unless another sender is named.
    share: (permissions: PermissionGrant[], sender = "user_ana") =>
      service.as(sender).PUT("/canvas/{canvas_id}/permissions", { params, body: { permissions } }),
    ask: (personId: string) =>
      service
        .as(personId)
        .POST("/canvas/{canvas_id}/request_access", { params, body: { permission_level: "editor" } }),
    // A refused read carries no data, so no access shows up as null.
    levelOf: async (personId: string) => (await read(personId)).data?.data.current_permission_level ?? null,
    // Read as Ana, whose place as creator keeps the list visible to her in these tests.
    list: async () => (await read("user_ana")).data?.data.permissions ?? [],
  };
}

test("who is left out of the list loses access, and the creator never does", async () => {
  const canvas = await newCanvas([ben, mila]);
  // Mila sends a list without herself, which costs her the access she had as owner. The same list
  // lowers Ben from editor to viewer and adds Noah.
  await canvas.share([{ ...ben, permission_level: "viewer" }, noah], "user_mila");
  expect(await canvas.levelOf("user_mila")).toBe(null);
  expect(await canvas.levelOf("user_ben")).toBe("viewer");
  expect(await canvas.levelOf("user_noah")).toBe("viewer");
  // Names the creator herself as a viewer. She stays owner all the same.
  await canvas.share([{ ...ben, grantee_user_id: "user_ana", permission_level: "viewer" }]);
  expect(await canvas.levelOf("user_ana")).toBe("owner");
});

test("only owners share, and who leaves a list is told no more of the canvas", async () => {
  const canvas = await newCanvas([ben, mila]);
  // Ben can edit the canvas, but an editor may not change its list.
  expect((await canvas.share([ben, noah], "user_ben")).error?.status_code).toBe(403);
  // Mila may send this list as an owner but isn't in it, so the answer to her own request must
  // already hold back the content and the permissions.
  const { data } = await canvas.share([ben], "user_mila");
  expect(data?.data).not.toHaveProperty("content");
  expect(data?.data).not.toHaveProperty("permissions");
});

test("a request is kept, granted or denied, and nobody asks for others", async () => {
  const canvas = await newCanvas();
  const request = { ...noah, grantee_type: "request_access", permission_level: "owner" } as const;
  // Reads the list afresh at each call and reduces it to pairs of kind and level.
  const kinds = async () =>
    (await canvas.list()).map((entry) => [entry.grantee_type, entry.permission_level]);
  // Noah hasn't asked yet, so a request entered on his behalf is dropped without an error and just
  // the creator's entry is left.
  await canvas.share([request]);
  expect(await kinds()).toEqual([["user", "owner"]]);
  await canvas.ask("user_noah");
  // Now that Noah has asked, the same entry keeps his request. Its level stays the editor he asked
  // for, not the owner that the sender wrote into it.
  await canvas.share([request]);
  expect(await kinds()).toEqual([
    ["user", "owner"],
    ["request_access", "editor"],
  ]);
  // Leaving a request out of the list denies it.
  await canvas.share([]);
  expect(await kinds()).toEqual([["user", "owner"]]);
});

test("somebody of another organisation is let in once they have asked", async () => {
  const canvas = await newCanvas();
  const outsider = { ...ben, grantee_user_id: "user_ana_halden" };
  // Ana can't bring in somebody of another organisation by herself. The same entry passes below,
  // because the request made in between comes from that person.
  expect((await canvas.share([outsider])).error?.status_code).toBe(422);
  await canvas.ask("user_ana_halden");
  await canvas.share([outsider]);
  expect(await canvas.levelOf("user_ana_halden")).toBe("editor");
});

test("who gets in through several folders is listed once, with what they may do", async () => {
  const ana = service.as("user_ana");
  // Creates a folder with a single grant and returns its id, so that folders can be nested.
  const folderIn = async (parent_id: string | null, grant: PermissionGrant) => {
    const body = { name: "Plans", parent_id, permissions: [grant] };
    return (await ana.POST("/folders", { body })).data?.data.id ?? "";
  };
  const outer = await folderIn(null, ben);
  // Ben is editor through the outer folder and viewer through the inner one. The canvas in the
  // inner folder lists him once, with the higher of the two levels.
  const folder_id = await folderIn(outer, { ...ben, permission_level: "viewer" });
  const { data } = await ana.POST("/canvas/", { body: { title: "Plan", folder_id } });
  const entries = data?.data.permissions?.map((entry) => [entry.grantee_user?.id, entry.permission_level]);
  expect(entries).toEqual([
    ["user_ana", "owner"],
    ["user_ben", "editor"],
  ]);
});

test("an invitation to somebody who is in already leaves them their level", async () => {
  const canvas = await newCanvas([mila]);
  // The invitation goes to Mila's own address as a viewer, next to her entry as owner. It must not
  // lower her.
  await canvas.share([mila, { ...invitation, email: "mila.novak@northwind.example" }]);
  expect(await canvas.levelOf("user_mila")).toBe("owner");
});

test("an invitation remembers its e-mail and becomes access once its address has an account", async () => {
  const canvas = await newCanvas([invitation]);
  // The creator's entry comes first, so the invitation is the one at index 1.
  const sentAt = async () => (await canvas.list()).map((entry) => entry.invitation_sent_at)[1];
  expect(await sentAt()).toBe(null);
  await canvas.share([{ ...invitation, send_invitation: true }]);
  const first = await sentAt();
  expect(first).toEqual(expect.any(String));
  // A later list that asks for no e-mail keeps the time of the one already sent.
  await canvas.share([{ ...invitation, send_invitation: false }]);
  expect(await sentAt()).toBe(first);

  // Jo signs up with a capital letter in the address, while the invitation has it in lower case.
  // They must match all the same.
  const jo = signUp(service, "Jo Berg", "Jo@outside.example");
  // Signing up can also end without an account. Throwing here narrows the type, so that jo.id can
  // be read below.
  if (typeof jo === "string" || "closed" in jo) throw new Error("Jo has no account");
  expect(await canvas.levelOf(jo.id)).toBe("viewer");
  // An invitation written after the sign-up gives access as well, not just one that was waiting
  // for it.
  const second = await newCanvas([invitation]);
  expect(await second.levelOf(jo.id)).toBe("viewer");
});

describe("a list is refused", () => {
  // Each entry is sent as the whole list for a canvas that Ben can edit. Had a refused list been
  // stored in part, Ben would have lost his level.
  test.each<[string, PermissionGrant]>([
    [
      "with a group as owner",
      { grantee_type: "group", grantee_group_id: "group_engineering", permission_level: "owner" },
    ],
    ["with an organisation as owner", { grantee_type: "organization", permission_level: "owner" }],
    ["that lets strangers write", { grantee_type: "public", permission_level: "editor" }],
    ["with an invitation as owner", { ...invitation, permission_level: "owner" }],
    ["with an invitation to nowhere", { ...invitation, email: "jo" }],
    ["with somebody of another organisation", { ...ben, grantee_user_id: "user_ana_halden" }],
    [
      "with a group that isn't there",
      { grantee_type: "group", grantee_group_id: "no", permission_level: "viewer" },
    ],
  ])("%s", async (_, entry) => {
    const canvas = await newCanvas([ben]);
    expect((await canvas.share([entry])).error?.status_code).toBe(422);
    expect(await canvas.levelOf("user_ben")).toBe("editor");
  });

  test("that leaves no owner who can still sign in", async () => {
    const canvas = await newCanvas([mila]);
    const { store } = service;
    const people = store.collection<{ id: string; status: string }>("people");
    // With Ana disabled, Mila is the one owner left who can sign in, so the list that makes her an
    // editor must be refused.
    people.patch("user_ana", { status: "disabled" });
    const { error } = await canvas.share([{ ...mila, permission_level: "editor" }], "user_mila");
    // The service is shared by the tests, so Ana is made active again before the expectations,
    // where a failure would end the test early.
    people.patch("user_ana", { status: "active" });
    expect(error?.status_code).toBe(422);
    expect(await canvas.levelOf("user_mila")).toBe("owner");
  });
});

test("a new folder gives nobody more than its owner may give", async () => {
  // Answers with the bare status, since the cases differ in nothing else.
  const create = async (grant: PermissionGrant) =>
    (await service.as("user_ana").POST("/folders", { body: { name: "Plans", permissions: [grant] } }))
      .response.status;
  expect(await create(ben)).toBe(200);
  expect(await create({ grantee_type: "public", permission_level: "owner" })).toBe(422);
  expect(await create({ ...ben, grantee_user_id: "user_ana_halden" })).toBe(422);
});
