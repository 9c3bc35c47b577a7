/*
 * Browser tests of what the missing-page screens reveal to visitors and what they remember between
 * canvases. Both render MissingPageScreens with a prepared access error.
 */
import { Outlet } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { canvasAccessNotAllowed, canvasNotFound } from "@/client/core/api/access-error";
import { sessionAtom } from "@/client/core/session/session";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MissingPageScreens } from "./missing-page-screens";

// Both errors must give the same title. The hidden case takes its label from the workflowId param,
// hence the page at /a/$workflowId; the missing case brings its own.
test.each([
  ["hidden", canvasAccessNotAllowed("memo_1")],
  ["missing", canvasNotFound("automation")],
])("a visitor isn't told whether an automation is %s", async (_case, data) => {
  const store = getDefaultStore();
  // isLoading has to be false too, or the full-page loader would stand where the title is
  // expected.
  store.set(sessionAtom, { ...store.get(sessionAtom), user: null, isLoading: false });
  await openView(<Outlet />, {
    address: "/a/memo_1",
    pages: { "/a/$workflowId": { component: () => <MissingPageScreens data={data} /> } },
  });
  const title = page.getByRole("heading", { name: "Sign in to view this automation" });
  await expect.element(title).toBeVisible();
});

test("a request for one canvas isn't called sent at the next one", async () => {
  fakeService({ "POST /canvas/memo_1/request_access": { data: null } });
  const screen = (canvasId: string) => (
    <SidebarProvider>
      <MissingPageScreens data={canvasAccessNotAllowed(canvasId)} />
    </SidebarProvider>
  );
  const { rerender } = await openView(screen("memo_1"), { user: {} });
  const request = page.getByRole("button", { name: "Request access" });
  await request.click();
  await expect.element(page.getByRole("heading", { name: "Request sent" })).toBeVisible();
  // The tree is the same but for the id, so the offer returns only because
  // CanvasAccessDeniedScreen is keyed by canvas.
  await rerender(screen("memo_2"));
  await expect.element(request).toBeVisible();
});
