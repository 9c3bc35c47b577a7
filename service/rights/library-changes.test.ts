/*
 * Checks on a running service what onLibraryChange hands to a listener when folders are shared,
 * renamed or moved. Changes are made through the HTTP API, while the listeners hang directly on
 * the service's store. Telling waits for a timer, so the tests poll a callback before they look at
 * what it got.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { PermissionGrant } from "@/api/types";
import { startTestService, type TestService } from "../testing";
import { onLibraryChange } from "./library-changes";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("people hear of a folder that is shared with them, and the window that shared it doesn't", async () => {
  const ana = service.as("user_ana");
  // Marks Ana's requests as coming from window_1. A listener with the same clientSessionId takes
  // them for its own changes and stays silent.
  const headers = { "Korvel-Client-Info": 'session_id="window_1"' };
  const created = await ana.POST("/folders", { body: { name: "Plans" }, headers });
  const path = { folder_id: created.data?.data.id ?? "" };
  const watch = (userId: string, clientSessionId: string) => {
    const tell = vi.fn();
    return { tell, end: onLibraryChange(service.store, { userId, clientSessionId }, tell) };
  };
  const ben = watch("user_ben", "window_2");
  const mila = watch("user_mila", "window_3");
  const sharing = watch("user_ana", "window_1");
  const besideIt = watch("user_ana", "window_4");

  const share = (permissions: PermissionGrant[]) =>
    ana.PUT("/folders/{folder_id}/permissions", { params: { path }, body: { permissions }, headers });
  await share([
    { grantee_type: "user", grantee_user_id: "user_ana", permission_level: "owner" },
    { grantee_type: "user", grantee_user_id: "user_ben", permission_level: "viewer" },
  ]);
  await expect.poll(() => ben.tell.mock.calls.length).toBe(1);
  await expect.poll(() => besideIt.tell.mock.calls.length).toBe(1);
  // What lies in the folder comes with it for him. Her other window reads the folder alone.
  expect(ben.tell).toHaveBeenLastCalledWith(undefined);
  expect(besideIt.tell).toHaveBeenLastCalledWith([path.folder_id]);
  // Without his grant Ben could open the previous record but not the new one, so he is told to
  // read the whole list again.
  await share([{ grantee_type: "user", grantee_user_id: "user_ana", permission_level: "owner" }]);
  await expect.poll(() => ben.tell.mock.calls.length).toBe(2);
  expect(mila.tell).not.toHaveBeenCalled();
  expect(sharing.tell).not.toHaveBeenCalled();
  for (const { end } of [ben, mila, sharing, besideIt]) end();
});

test("a folder that moves takes along those that inherit its access, and a new name is its own alone", async () => {
  const ana = service.as("user_ana");
  const add = async (name: string, parent_id: string | null) => {
    const { data } = await ana.POST("/folders", { body: { name, parent_id } });
    return data?.data.id ?? "";
  };
  const [year, plans] = [await add("Year", null), await add("Plans", null)];
  const inner = await add("Drafts", plans);
  const tell = vi.fn();
  // With no window of its own this listener also hears of what Ana changes herself.
  const end = onLibraryChange(service.store, { userId: "user_ana", clientSessionId: null }, tell);
  const params = { path: { folder_id: plans } };
  await ana.PATCH("/folders/{folder_id}", { params, body: { name: "Old plans" } });
  await expect.poll(() => tell.mock.lastCall).toEqual([[plans]]);
  // With inheritance on, the move below changes what folderIdAbove answers from null to the id of
  // Year, so the access differs and withInner adds Drafts. The renaming before left access alone
  // and named one folder.
  await ana.PUT("/folders/{folder_id}/permissions", {
    params,
    body: { permissions: [], inherit_parent_permissions: true },
  });
  await ana.PATCH("/folders/{folder_id}", { params, body: { parent_id: year } });
  await expect.poll(() => tell.mock.lastCall).toEqual([[plans, inner]]);
  end();
});
