/*
 * Tests the hook that holds unsaved changes to an access list. Drafts go in as functions under a
 * key such as "user:ben", newly picked people as staged entries. The cases expect `permissions` to
 * show the drafts alone, while `applyTo` puts drafts and staged entries on whatever list it is
 * given. Each step is awaited inside `act`, so that `result.current` is read after the hook has
 * rendered again.
 */
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { CanvasPermission, PermissionLevel } from "@/api/types";
import { findUserGrant, makeGrant, setUserGrant } from "./grants";
import { usePermissionDrafts } from "./use-permission-drafts";

const person = (id: string, permission_level: PermissionLevel) =>
  makeGrant({ grantee_type: "user", grantee_user: { id }, permission_level });
/**
 * No user record is passed, so this changes Ben only in a list that has him already; elsewhere it
 * adds nobody.
 */
const setBen = (level: PermissionLevel) => (list: readonly CanvasPermission[]) =>
  setUserGrant(list, "ben", level);
const given = [person("ben", "viewer"), person("mila", "viewer")];

/**
 * The props are optional in the callback's type, hence the fallbacks to `given` and to the
 * `locked` of this call.
 */
function openDrafts(locked = false) {
  return renderHook(
    (props?: { list: readonly CanvasPermission[]; locked: boolean }) =>
      usePermissionDrafts(props?.list ?? given, { locked: props?.locked ?? locked }),
    { initialProps: { list: given, locked } },
  );
}

test("a level set back to where it was leaves nothing to save", async () => {
  const { result, act } = await openDrafts();
  await act(() => result.current.updateDraft("user:ben", setBen("editor")));
  expect(findUserGrant(result.current.permissions, "ben")?.permission_level).toBe("editor");
  await act(() => result.current.updateDraft("user:ben", setBen("viewer")));
  // Another's newer level counts now: there is no change left that would undo it.
  expect(result.current.applyTo([person("ben", "owner")])).toEqual([person("ben", "owner")]);
});

test("a change holds for the list that others have changed meanwhile", async () => {
  const { result, act, rerender } = await openDrafts();
  await act(() => result.current.updateDraft("user:ben", setBen("editor")));
  await act(() => result.current.updateStaged([person("noah", "editor")]));
  // Compared with `given`, Mila is gone and Leila is new, as if somebody else had saved in
  // between.
  const newer = [person("ben", "viewer"), person("leila", "owner")];
  const levels = (list: readonly CanvasPermission[]) =>
    list.map((entry) => `${entry.grantee_user?.id} ${entry.permission_level}`);
  // Ben's draft lands in place, Leila stays as she is and Noah comes last. Mila must not return,
  // which she would if the old list were merged in.
  expect(levels(result.current.applyTo(newer))).toEqual(["ben editor", "leila owner", "noah editor"]);
  await rerender({ list: newer, locked: false });
  // Noah is missing here because staged people are kept in `stagedPermissions` until the list is
  // saved.
  expect(levels(result.current.permissions)).toEqual(["ben editor", "leila owner"]);
});

test("nothing gets in between while a save runs", async () => {
  const { result, act, rerender } = await openDrafts();
  await act(() => result.current.updateStaged([person("noah", "editor")]));
  // The lock comes only after Noah was staged, so there is something that the refused calls could
  // have lost.
  await rerender({ list: given, locked: true });
  await act(() => {
    result.current.updateDraft("user:ben", setBen("editor"));
    result.current.updateStaged([]);
  });
  expect(result.current.permissions).toEqual(given);
  expect(result.current.stagedPermissions).toHaveLength(1);
  // Discarding has to work with `locked` still true: no render in between has lifted it.
  await act(() => result.current.discardStaged());
  expect(result.current.stagedPermissions).toEqual([]);
});
