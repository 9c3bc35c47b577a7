import { expect } from "vitest";
import { appQueryClient } from "@/client/core/api/queries";

/** Somebody comes back to the window, which has long read what it shows: a read on its way would bring what was before. */
export async function returnToWindow(): Promise<void> {
  await expect.poll(() => appQueryClient.isFetching()).toBe(0);
  window.dispatchEvent(new Event("focus"));
}
