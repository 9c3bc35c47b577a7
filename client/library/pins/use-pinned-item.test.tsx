/*
 * Checks that a refused unpin brings back its own pin without undoing a pin made in the meantime.
 * Two hooks for different items share one query client, and the service holds the unpin open while
 * the other item is pinned.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { appQueryClient } from "@/client/core/api/queries";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { usePinnedItem } from "./use-pinned-item";

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={appQueryClient}>{children}</QueryClientProvider>
);

/**
 * `pinOf("old")` has the id "pin_old" and points to the item "old"; the delete address uses the
 * former.
 */
const pinOf = (id: string) => ({ id: `pin_${id}`, item_type: "canvas", item_id: id, item: "inaccessible" });

test("an unpin that fails leaves what was pinned meanwhile", async () => {
  // The client is shared by the whole module, so pins cached earlier would otherwise count here.
  appQueryClient.clear();
  let refuseUnpin = () => {};
  const service = fakeService({
    "GET /users/me/pinned-items": { data: [pinOf("old")], page_info: { has_next_page: false } },
    "POST /users/me/pinned-items": { data: pinOf("new") },
    "DELETE /users/me/pinned-items/pin_old": () =>
      new Promise((resolve) => {
        refuseUnpin = () => resolve(refuse(500));
      }),
  });
  const { result, act } = await renderHook(
    () => ({
      old: usePinnedItem({ itemId: "old", itemType: "canvas" }),
      new: usePinnedItem({ itemId: "new", itemType: "canvas" }),
    }),
    { wrapper },
  );
  await expect.poll(() => result.current.old.isPinned).toBe(true);

  await act(() => result.current.old.handleTogglePin());
  // Checked without polling: the pin goes at once, before the service has answered.
  expect(result.current.old.isPinned).toBe(false);
  await act(() => result.current.new.handleTogglePin());
  await expect.poll(() => result.current.new.isPinned).toBe(true);
  // Until the request has arrived, `refuseUnpin` is still the empty function and calling it would
  // refuse nothing.
  await expect.poll(() => service.asked()).toContain("DELETE /users/me/pinned-items/pin_old");

  await act(() => refuseUnpin());
  await expect.poll(() => result.current.old.isPinned).toBe(true);
  // Putting back a copy of the whole list from before the unpin would lose this pin.
  expect(result.current.new.isPinned).toBe(true);
});
