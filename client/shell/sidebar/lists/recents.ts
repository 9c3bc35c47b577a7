import type { Canvas, PinnedItem } from "@/api/types";

/** How many recent canvases the sidebar can show. */
export const recentsVisibleCountChoices = [5, 10, 15, 20] as const;
export const DEFAULT_RECENTS_COUNT = 10;

export function recentsCount(stored: number): number {
  return recentsVisibleCountChoices.some((choice) => choice === stored) ? stored : DEFAULT_RECENTS_COUNT;
}

/** What was opened last and isn't pinned above already. */
export function shownRecents(
  recents: readonly Canvas[],
  pins: readonly PinnedItem[],
  count: number,
): readonly Canvas[] {
  const pinned = new Set(pins.filter((pin) => pin.item_type === "canvas").map((pin) => pin.item_id));
  return recents.filter(({ id }) => !pinned.has(id)).slice(0, count);
}

/** Whether a place in an outside tool is a chat channel, whose name begins with a number sign. */
export function isChannelAddress(address: string | null | undefined): boolean {
  return /\/\/([\w-]+\.)*(slack|discord)\.com\//.test(address ?? "");
}
