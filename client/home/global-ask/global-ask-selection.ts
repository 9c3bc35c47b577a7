/** What the window shows: the place for a new question, or an earlier chat. */
export type GlobalAskSelection =
  { readonly type: "new-chat" } | { readonly type: "canvas"; readonly canvasId: string };

export const NEW_CHAT: GlobalAskSelection = { type: "new-chat" };

export function selectionKey(selection: GlobalAskSelection): string {
  return selection.type === "canvas" ? selection.canvasId : selection.type;
}

/** One step up or down in the list, which ends at both ends. */
export function nextSelection(
  current: GlobalAskSelection,
  canvasIds: readonly string[],
  step: 1 | -1,
): GlobalAskSelection {
  const order = [NEW_CHAT, ...canvasIds.map((canvasId) => ({ type: "canvas", canvasId }) as const)];
  const place = Math.max(
    0,
    order.findIndex((selection) => selectionKey(selection) === selectionKey(current)),
  );
  return order[Math.min(Math.max(place + step, 0), order.length - 1)] ?? NEW_CHAT;
}
