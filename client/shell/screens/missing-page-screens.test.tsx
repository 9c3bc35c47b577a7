import { Outlet } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { canvasAccessNotAllowed, canvasNotFound } from "@/client/core/api/access-error";
import { sessionAtom } from "@/client/core/session/session";
import { openView } from "@/client/testing/open-view";
import { MissingPageScreens } from "./missing-page-screens";

test.each([
  ["hidden", canvasAccessNotAllowed("memo_1")],
  ["missing", canvasNotFound("automation")],
])("a visitor isn't told whether an automation is %s", async (_case, data) => {
  const store = getDefaultStore();
  store.set(sessionAtom, { ...store.get(sessionAtom), user: null, isLoading: false });
  await openView(<Outlet />, {
    address: "/a/memo_1",
    pages: { "/a/$workflowId": { component: () => <MissingPageScreens data={data} /> } },
  });
  const title = page.getByRole("heading", { name: "Sign in to view this automation" });
  await expect.element(title).toBeVisible();
});
