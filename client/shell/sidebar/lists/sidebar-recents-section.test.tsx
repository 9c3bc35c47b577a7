/*
 * Opens the recents against a service that refuses the pins with a 500. It checks that the
 * canvases are listed all the same, and that the pins were requested just once.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { SidebarRecentsSection } from "./sidebar-recents-section";

test("the recents stay in view while the pins can't be read, and don't ask for them again and again", async () => {
  // The titles double as ids.
  const canvases = ["Launch plan", "Hiring loop"].map((title) => ({ id: title, title }));
  const service = fakeService({
    "GET /users/me/pinned-items": () => refuse(500),
    "GET /canvas/": { data: canvases, page_info: { has_next_page: false, end_cursor: null } },
  });
  await openView(
    <SidebarProvider>
      <SidebarRecentsSection />
    </SidebarProvider>,
    { user: {} },
  );
  await expect.element(page.getByRole("link", { name: "Hiring loop" })).toBeVisible();
  // Waiting for an enabled button gives repeated requests a chance to happen before they are
  // counted.
  await expect.element(page.getByRole("button", { name: "Pin to sidebar" }).first()).toBeEnabled();
  // A retry, or a request for each of the two rows, would raise the count above one.
  expect(service.asked().filter((request) => request.includes("pinned-items"))).toHaveLength(1);
});
