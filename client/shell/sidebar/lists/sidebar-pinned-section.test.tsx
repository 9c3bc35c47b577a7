/*
 * Opens the pinned section in a real browser against a faked service that holds two pinned
 * canvases. It unpins them one after the other and checks that the first takes only its row along
 * and the last the whole section.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { SidebarPinnedSection } from "./sidebar-pinned-section";

/**
 * The pin has an id of its own, apart from the item's: the DELETE addresses above name pin_memo_1,
 * not memo_1.
 */
const pinOf = (id: string, title: string) => ({
  id: `pin_${id}`,
  item_type: "canvas",
  item_id: id,
  item: { id, title },
});

test("what is unpinned goes, and the section with the last of it", async () => {
  fakeService({
    "GET /users/me/pinned-items": {
      data: [pinOf("memo_1", "Launch plan"), pinOf("memo_2", "Hiring loop")],
      page_info: { has_next_page: false, end_cursor: null },
    },
    "DELETE /users/me/pinned-items/pin_memo_1": () => new Response(null, { status: 204 }),
    "DELETE /users/me/pinned-items/pin_memo_2": () => new Response(null, { status: 204 }),
  });
  await openView(
    <SidebarProvider>
      <SidebarPinnedSection appsEnabled />
    </SidebarProvider>,
    { user: {} },
  );
  const unpin = () => page.getByRole("button", { name: "Unpin from sidebar" });
  // Hidden links count too, so a missing row is really gone and not just hidden.
  const row = (name: string) => page.getByRole("link", { name, includeHidden: true });

  await expect.element(row("Launch plan")).toBeVisible();
  // A click on the DOM element needs no hover, though the button is transparent and takes no
  // pointer until the row is pointed at.
  (unpin().first().element() as HTMLElement).click();
  await expect.element(row("Launch plan")).not.toBeInTheDocument();
  await expect.element(row("Hiring loop")).toBeVisible();

  // The locator is looked up anew. Without first() it needs exactly one match, which the wait for
  // the first row's removal makes sure of.
  (unpin().element() as HTMLElement).click();
  await expect.element(page.getByText("Pinned")).not.toBeInTheDocument();
});
