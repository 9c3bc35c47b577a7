/*
 * Tries the resources of folders, and the synthesis of a folder, through the requests a client
 * would send. The tests share one service, but each makes a folder of its own, so none depends on
 * what another put there. Throughout, user_ana makes the folders and user_ben may just read them.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { FolderResourceCreate } from "@/api/types";
import { newFile, storeFile } from "../files/files";
import { chatsOf } from "../records/chats";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Returns helpers tied to the new folder, which take the person as an argument so that the same
 * request can be tried with different rights. BEN_READS is declared further down, which works
 * because this runs only once the tests do.
 */
async function newFolder() {
  const body = { name: "Plans", permissions: [BEN_READS] };
  const { data } = await service.as("user_ana").POST("/folders", { body });
  const path = { folder_id: data?.data.id ?? "" };
  return {
    id: path.folder_id,
    path,
    // Gives back the whole answer, so that refusals can be told by their status; listFor gives the
    // data alone.
    add: (personId: string, ...body: FolderResourceCreate[]) =>
      service.as(personId).POST("/folders/{folder_id}/resources", { params: { path }, body }),
    listFor: async (personId: string) =>
      (await service.as(personId).GET("/folders/{folder_id}/resources", { params: { path } })).data?.data,
  };
}

const BEN_READS = {
  grantee_type: "user",
  grantee_user_id: "user_ben",
  permission_level: "viewer",
} as const;

/**
 * Stores the file directly, without the steps of an upload. The size of 4 is the length of "Plan"
 * in bytes, so the two have to change together.
 */
const storedFileOf = (owner_id: string) => {
  const file = { organization_id: "org_northwind", owner_id, filename: "plan.txt", size: 4 };
  return storeFile(service, newFile(service, { ...file, content_type: "text/plain" }), "Plan");
};

test("readers find the links and files that editors have added, and change nothing", async () => {
  const folder = await newFolder();
  const link = (url: string): FolderResourceCreate => ({ type: "url", url, name: "" });
  const { id: file_id } = storedFileOf("user_ana");
  await folder.add("user_ana", link(" github.com/northwind/app/pull/1 "));
  // One has a scheme that isn't meant for web pages, the other makes no address at all. The list
  // below shows that neither was kept.
  for (const url of ["javascript:alert(1)", "not a url at all"]) {
    expect((await folder.add("user_ana", link(url))).response.status).toBe(422);
  }
  await folder.add("user_ana", { type: "file", file_id, name: "Our plan" });

  const list = (await folder.listFor("user_ben")) ?? [];
  expect(list.map(({ data }) => data)).toEqual([
    { type: "url", url: "https://github.com/northwind/app/pull/1", url_type: "github_pull_request" },
    { type: "file", file: expect.objectContaining({ filename: "plan.txt" }) },
  ]);
  // The check on the type narrows the union, so that the file's fields can be read.
  const file = list[1]?.data.type === "file" ? list[1].data.file : undefined;
  // Fetched without signing in: the signed address is enough to get the content.
  expect(await (await fetch(file?.signed_url ?? "")).text()).toBe("Plan");

  const { path } = folder;
  // Takes just the first resource, the link, so that "Our plan" has to be what remains after the
  // removal.
  const removeAs = (personId: string) =>
    service.as(personId).POST("/folders/{folder_id}/resources/delete", {
      params: { path },
      body: { resource_ids: list.slice(0, 1).map(({ id }) => id) },
    });
  expect((await folder.add("user_ben", link("https://example.com"))).response.status).toBe(403);
  expect((await removeAs("user_ben")).response.status).toBe(403);
  await removeAs("user_ana");
  expect((await folder.listFor("user_ana"))?.map(({ name }) => name)).toEqual(["Our plan"]);
});

test("nobody gets at a file by putting it into a folder", async () => {
  const folder = await newFolder();
  const { id: file_id } = storedFileOf("user_ben");
  const { response } = await folder.add("user_ana", { type: "file", file_id, name: "" });
  // user_ana may add to this folder but can't reach user_ben's file, so the file counts as not
  // found.
  expect(response.status).toBe(404);
  expect(await folder.listFor("user_ana")).toEqual([]);
});

test("a folder has one synthesis, which is written anew in a chat of its own", async () => {
  const folder = await newFolder();
  const ana = service.as("user_ana");
  const { data: plan } = await ana.POST("/canvas/", { body: { title: "Beta", folder_id: folder.id } });
  // The second sentence is there to be left out: the synthesis is expected to quote the first one
  // alone.
  service.writeCanvas(plan?.data.id ?? "", "We open in March. Forty teams come.", "user_ana");
  const synthesize = async () => {
    const { data } = await ana.POST("/folders/{folder_id}/synthesize", { params: { path: folder.path } });
    return data?.data.canvas_id ?? "";
  };
  const canvasId = await synthesize();
  // The second call keeps the canvas but begins a new chat and archives the earlier one, hence
  // true and then false below.
  expect(await synthesize()).toBe(canvasId);
  const chats = chatsOf(service.store, canvasId);
  expect(chats.map(({ archived_at }) => archived_at !== null)).toEqual([true, false]);
  // The text is written by the conversation in the new chat, so it is read once that has come to
  // rest.
  await service.conversations.get(chats[1]?.id ?? "")?.idle();
  const { content } = service.readCanvas(canvasId) ?? {};
  expect(content).toContain(`[Beta](${service.address}/m/${plan?.data.id}): We open in March.`);
  expect(content).not.toContain("Forty");
});
