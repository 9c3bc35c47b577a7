import { currentActionItemsEditors } from "@/client/editor/canvas-editor/current-editors";

/** From the edge of a card into its text. */
const TEXT_INSET_PX = 16;

/** Marks what holds the cards of a canvas's proposed changes. */
export const CARDS_SLOT = "action-items";

/** The cards of a canvas, if a pointer stands at their height. */
export function cardsAtHeight(page: HTMLElement | null, pointerY: number): HTMLElement | null {
  const cards = page?.querySelector<HTMLElement>(`[data-slot="${CARDS_SLOT}"]`);
  const { top, bottom } = cards?.getBoundingClientRect() ?? { top: 0, bottom: -1 };
  return cards && top <= pointerY && pointerY <= bottom ? cards : null;
}

/** Puts the caret into the card that stands beside a pointer, or is the nearest to it. */
export function writeInNearestCard(canvasId: string, pointerY: number): void {
  const editors = currentActionItemsEditors.under(canvasId).filter((editor) => !editor.isDestroyed);
  const [nearest] = editors
    .map((editor) => ({ editor, box: editor.view.dom.getBoundingClientRect() }))
    .map((each) => ({ ...each, distance: Math.max(each.box.top - pointerY, pointerY - each.box.bottom, 0) }))
    .sort((one, other) => one.distance - other.distance);
  if (!nearest) return;
  const { editor, box } = nearest;
  // One editor may hold all cards.
  const top = Math.min(Math.max(pointerY, box.top + 1), box.bottom - 1);
  const place = editor.view.posAtCoords({ left: box.left + TEXT_INSET_PX, top });
  editor.commands.focus(place?.pos ?? null, { scrollIntoView: false });
}
