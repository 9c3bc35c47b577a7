/*
 * Runs the badge in a browser against a fake service. The cases cover which earlier requests take
 * the button away, that a double press sends one request, and that the open popover does not carry
 * over to another canvas.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, CanvasPermission } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ViewOnlyBadge } from "./view-only-badge";

/**
 * Defaults to "ana", the id of the person who is signed in during these tests; another id makes it
 * somebody else's request.
 */
const request = (permission_level: CanvasPermission["permission_level"], id = "ana"): CanvasPermission => ({
  grantee_type: "request_access",
  grantee_user: { ...ana, id } as CanvasPermission["grantee_user"],
  permission_level,
});
/**
 * The type has to be "detailed": with another one the badge renders as a plain label with a
 * tooltip, and there would be no button to find.
 */
const canvas = (id: string, permissions: CanvasPermission[] = []): Canvas => ({
  id,
  type: "detailed",
  permissions,
});
const badge = () => page.getByRole("button", { name: "View only" });
const ask = () => page.getByRole("button", { name: "Request edit access" });

// The last column tells whether asking is still possible. A request to read leaves it open,
// because it doesn't cover editing.
test.each([
  ["nobody", [], true],
  ["this person, to edit", [request("editor")], false],
  ["this person, to read", [request("viewer")], true],
  ["somebody else", [request("editor", "ben")], true],
])("asked before by %s: %o", async (_, permissions, mayAsk) => {
  await openView(<ViewOnlyBadge canvas={canvas("memo_1", permissions)} />, { user: {} });
  await badge().click();
  const text = mayAsk ? "You have view access" : "Edit access requested";
  await expect.element(page.getByText(text)).toBeVisible();
  await expect.element(ask()).toHaveLength(mayAsk ? 1 : 0);
});

test("two quick presses ask once, and another canvas doesn't open with the popover", async () => {
  const service = fakeService({ "POST /canvas/memo_1/request_access": { data: null } });
  const view = await openView(<ViewOnlyBadge canvas={canvas("memo_1")} />, { user: {} });
  await badge().click();
  // The element is taken once so that both clicks land in the same tick, before a render can
  // disable the button.
  const button = ask().element() as HTMLButtonElement;
  button.click();
  button.click();
  await expect.poll(() => service.asked()).toEqual(["POST /canvas/memo_1/request_access"]);
  expect(await service.requests[0]?.json()).toEqual({ permission_level: "editor" });

  await view.rerender(<ViewOnlyBadge canvas={canvas("memo_2")} />);
  await expect.element(page.getByText("You have view access")).not.toBeInTheDocument();
});
