import type { ActionItemUpsertEvent } from "@/api/types";

export type ActionItemPlacement = "canvas" | "chat" | "none";

/**
 * Where a proposed change is shown. One that was proposed in the chat stands there until it is decided.
 * @param data The item as JSON text; nothing once it was deleted.
 */
export function actionItemDisplayPlacement(
  data: string | null | undefined,
  displayLocation: string | null | undefined,
  isInlineEnabled: boolean,
): ActionItemPlacement {
  if (!isInlineEnabled) return "canvas";
  if (!data) return displayLocation === "chat" ? "none" : "canvas";
  const item = parseItem(data);
  if (!item || (item.display_location ?? displayLocation) !== "chat") return "canvas";
  return item.result ? "none" : "chat";
}

export function isActionItemShownInCanvas(event: ActionItemUpsertEvent, isInlineEnabled: boolean): boolean {
  return (
    !!event.data &&
    actionItemDisplayPlacement(event.data, event.display_location, isInlineEnabled) === "canvas"
  );
}

function parseItem(data: string): { display_location?: unknown; result?: unknown } | null {
  try {
    const item: unknown = JSON.parse(data);
    return typeof item === "object" ? item : null;
  } catch {
    // An item that can't be read has its place in the document, where its card says so.
    return null;
  }
}
