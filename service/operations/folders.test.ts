/*
 * Exercises folders through the API of a running test service: sharing, nesting, moving, deleting
 * and listing. The tests share one service and its store, so what one test creates is still there
 * for those after it. Most of them build their folders with a helper whose result carries calls
 * bound to that folder, each made as a named person. A few reach into the store directly, to set
 * up or change records in bulk or in the middle of a request.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { PermissionGrant } from "@/api/types";
import { canvases } from "../records/canvases";
import { folders } from "../records/folders";
import { people } from "../records/people";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const EVERYONE: PermissionGrant = { grantee_type: "organization", permission_level: "editor" };
const BEN: PermissionGrant = {
  grantee_type: "user",
  grantee_user_id: "user_ben",
  permission_level: "viewer",
};

/**
 * Creates a folder that the whole organisation may edit unless other permissions are given. A
 * refused creation doesn't throw here: the id becomes an empty string and the test fails at a
 * later expectation.
 */
async function newFolder(personId: string, parent_id: string | null = null, permissions = [EVERYONE]) {
  const body = { name: "Plans", parent_id, permissions };
  const { data } = await service.as(personId).POST("/folders", { body });
  const path = { folder_id: data?.data.id ?? "" };
  return {
    id: path.folder_id,
    // Gives undefined when the reader is refused, which is why tests ask only whether the result
    // is defined.
    readAs: async (reader: string) =>
      (await service.as(reader).GET("/folders/{folder_id}", { params: { path } })).data,
    share: (sender: string, permissions: PermissionGrant[], inherit_parent_permissions?: boolean) =>
      service.as(sender).PUT("/folders/{folder_id}/permissions", {
        params: { path },
        body: { permissions, inherit_parent_permissions },
      }),
    removeAs: (personId: string) =>
      service
        .as(personId)
        .DELETE("/folders/{folder_id}", { params: { path, query: { canvas_action: "delete" } } }),
  };
}

test("a folder is open to those above it until it stops taking over their list", async () => {
  const outer = await newFolder("user_ana");
  // The empty list leaves Mila no way in but the outer folder's grant to everybody.
  const inner = await newFolder("user_ana", outer.id, []);
  expect(await inner.readAs("user_mila")).toBeDefined();
  const { data } = await inner.share("user_ana", [BEN], false);
  // Ana's grant as creator and Ben's are left, without the one that came from above.
  expect(data?.data.permissions).toHaveLength(2);
  expect(await inner.readAs("user_mila")).toBeUndefined();
  expect(await inner.readAs("user_ben")).toBeDefined();
  await inner.share("user_ana", [BEN], true);
  expect(await inner.readAs("user_mila")).toBeDefined();
});

test("only owners share a folder, and who leaves the list is told no more of it", async () => {
  // Ben's grant is raised to owner, so he may share the folder although Ana created it. Once he
  // sends an empty list he has no grant left, and the answer to his own change is already the
  // restricted one.
  const folder = await newFolder("user_ana", null, [{ ...BEN, permission_level: "owner" }]);
  expect((await folder.share("user_mila", [])).response.status).toBe(403);
  const { data } = await folder.share("user_ben", []);
  expect(data?.data).toEqual({ id: folder.id, parent_id: null, type: "restricted", name: "" });
});

test("what others own outlives the folder that it lay in", async () => {
  const outer = await newFolder("user_ana");
  const own = await newFolder("user_ana", outer.id);
  const closed = await newFolder("user_ben", outer.id);
  // Without inheritance Ana has no rights here, although she owns the folder around it.
  await closed.share("user_ben", [], false);
  const canvas = async (personId: string, folder_id: string) =>
    (await service.as(personId).POST("/canvas/", { body: { folder_id } })).data?.data.id ?? "";
  const kept = await canvas("user_ben", closed.id);
  expect((await outer.removeAs("user_ana")).response.status).toBe(200);
  expect(await own.readAs("user_ana")).toBeUndefined();
  // Ben's folder moves to the top, since the one above the deleted folder is none.
  expect((await closed.readAs("user_ben"))?.data.parent_id).toBe(null);
  const params = { path: { canvas_id: kept } };
  const { data } = await service.as("user_ben").GET("/canvas/{canvas_id}", { params });
  // The canvas isn't touched itself: it stays in Ben's folder and moves along with it.
  expect(data?.data.folder_id).toBe(closed.id);
});

test("what somebody takes out of a folder while it is being deleted stays", async () => {
  const outer = await newFolder("user_ana");
  const first = await newFolder("user_ana", outer.id);
  const second = await newFolder("user_ana", outer.id);
  const ana = service.as("user_ana");
  const { data } = await ana.POST("/canvas/", { body: { folder_id: first.id } });
  const canvas = canvases(service.store).get(data?.data.id ?? "");
  // The copies go straight into the store to make the deletion long. With 501 canvases and 20
  // steps to a transaction it takes at least 26 rounds, which leaves room for a change in between.
  for (let count = 0; canvas && count < 500; count++) {
    canvases(service.store).put({ ...canvas, id: `${canvas.id}_${count}` });
  }
  let isMoved = false;
  const endWatching = canvases(service.store).onChange(({ kind }) => {
    // Only the first removed canvas triggers the move. The flag is set before the move is
    // scheduled, so the hundreds of later removals don't schedule it again.
    if (kind !== "remove" || isMoved) return;
    isMoved = true;
    // Waits for the running transaction to end, as that is synchronous, so the move falls between
    // two rounds of the deletion as another request would.
    setImmediate(() => folders(service.store).patch(second.id, { parent_id: null }));
  });
  expect((await outer.removeAs("user_ana")).response.status).toBe(200);
  endWatching();
  expect(await first.readAs("user_ana")).toBeUndefined();
  expect(await second.readAs("user_ana")).toBeDefined();
});

test("whoever shares with everybody is named however many others are in the list", async () => {
  const colleagues = people(service.store)
    .list()
    .filter(({ id, organization_id }) => organization_id === "org_halden" && id !== "user_ana_halden");
  const shared = colleagues.slice(0, 300).map(({ id }) => ({ ...BEN, grantee_user_id: id }));
  // The grant to everybody is sent last, behind up to 300 others, so a list cut off after its
  // first entries would lose it.
  const outer = await newFolder("user_ana_halden", null, [...shared, EVERYONE]);
  const inner = await newFolder("user_ana_halden", outer.id, []);
  const permissions = (await inner.readAs("user_ana_halden"))?.data.permissions ?? [];
  expect(permissions.length).toBeGreaterThan(150);
  expect(permissions.some(({ grantee_type }) => grantee_type === "organization")).toBe(true);
});

test("a new folder stands at the start of the list, of which no page is longer than 200", async () => {
  const ana = service.as("user_ana_halden");
  const body = { name: "Newest" };
  await ana.POST("/folders", { body });
  const { data } = await ana.GET("/folders", { params: { query: { size: 200 } } });
  expect(data?.data[0]?.name).toBe("Newest");
  // Relies on the test data holding more than 200 folders that Ana can see, or the page wouldn't
  // be full.
  expect(data?.data).toHaveLength(200);
  expect(data?.page_info.has_next_page).toBe(true);
});

test("what lies above a folder comes before it, so that the one page shows both", async () => {
  const cleo = service.as("user_halden_7");
  const root = await cleo.POST("/folders", { body: { name: "Root" } });
  const parent_id = root.data?.data.id ?? "";
  // All of these are newer than their parent. Sorted by age alone they would fill the page of 200
  // and push the parent off it.
  for (let count = 0; count < 200; count++)
    await cleo.POST("/folders", { body: { name: "Inner", parent_id } });
  const { data } = await cleo.GET("/folders", { params: { query: { size: 200 } } });
  expect(data?.data[0]?.id).toBe(parent_id);
});

test("no canvas or folder is left without an owner when its place goes or it is moved away", async () => {
  const outer = await newFolder("user_ana");
  const ofLeaver = service.as("user_leila");
  const folder_id = outer.id;
  const first = (await ofLeaver.POST("/canvas/", { body: { folder_id } })).data?.data.id ?? "";
  const second = (await ofLeaver.POST("/canvas/", { body: { folder_id } })).data?.data.id ?? "";
  // Nothing is granted here beyond what Leila has as creator, so after she is disabled Ana gets in
  // only through the outer folder.
  const inner = await newFolder("user_leila", outer.id, []);
  const ana = service.as("user_ana");
  const params = { path: { user_id: "user_leila" } };
  // From here on Leila is disabled, and her things leave the outer folder in three ways: one
  // canvas is moved by Mila, the inner folder is moved by Ana, and the other canvas is put at the
  // top when the outer folder is deleted.
  await ana.PATCH("/users/{user_id}", { params, body: { status: "disabled" } });

  const place = { params: { path: { canvas_id: first } }, body: { folder_id: null } };
  await service.as("user_mila").PATCH("/canvas/{canvas_id}", place);
  await ana.PATCH("/folders/{folder_id}", {
    params: { path: { folder_id: inner.id } },
    body: { parent_id: null },
  });
  const query = { canvas_action: "move_to_root" } as const;
  await ana.DELETE("/folders/{folder_id}", { params: { path: { folder_id }, query } });
  for (const canvas_id of [first, second]) {
    const { data } = await ana.GET("/canvas/{canvas_id}", { params: { path: { canvas_id } } });
    // Ana has to own both canvases, even the one that Mila moved.
    expect(data?.data.current_permission_level).toBe("owner");
  }
  expect(await inner.readAs("user_ana")).toBeDefined();
});

test("who moves a folder away from what let them in is told no more of it", async () => {
  const outer = await newFolder("user_mila");
  const inner = await newFolder("user_ana", outer.id, []);
  // Mila's rights come from the outer folder alone. She may make the move, but it ends those
  // rights, so she gets the restricted answer to it.
  const { data } = await service.as("user_mila").PATCH("/folders/{folder_id}", {
    params: { path: { folder_id: inner.id } },
    body: { parent_id: null },
  });
  expect(data?.data).toEqual({ id: inner.id, parent_id: null, type: "restricted", name: "" });
});

test("folders lie in each other only so deep", async () => {
  const ben = service.as("user_ben");
  // Puts each new folder into the one before it and stops at the first refusal, so the number of
  // ids is the depth that was reached.
  const nest = async (depth: number) => {
    const ids: string[] = [];
    while (ids.length < depth) {
      const { data } = await ben.POST("/folders", { body: { name: "Inner", parent_id: ids.at(-1) ?? null } });
      if (!data) break;
      ids.push(data.data.id);
    }
    return ids;
  };
  const deep = await nest(51);
  expect(deep).toHaveLength(50);
  const [pair = ""] = await nest(2);
  const moveTo = async (parent_id: string | undefined) => {
    const params = { path: { folder_id: pair } };
    return (await ben.PATCH("/folders/{folder_id}", { params, body: { parent_id } })).response.status;
  };
  // The moved folder has another one in it and so counts for two. Index 48 lies at depth 49, and
  // 49 + 2 is 51, one too many; index 47 lies at depth 48, which makes exactly 50.
  expect(await moveTo(deep[48])).toBe(409);
  expect(await moveTo(deep[47])).toBe(200);
});

test("a folder that everybody gets into through the one above it isn't private", async () => {
  const namesIn = async (view: "private" | "organization") => {
    const { data } = await service.as("user_ana").GET("/folders", { params: { query: { view } } });
    return data?.data.map(({ name }) => name);
  };
  expect(await namesIn("organization")).toContain("Research");
  expect(await namesIn("private")).not.toContain("Research");
  expect(await namesIn("private")).toContain("Pricing");
});
