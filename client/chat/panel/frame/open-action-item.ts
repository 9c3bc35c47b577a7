import { useNavigate, useParams } from "@tanstack/react-router";
import { findActionItemEditor } from "@/client/action-items/node/find-action-item-editor";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";

/** The fields in which people write in the card of a proposed change. */
const WRITTEN_TEXT = ".zr_text:not(.readonly), .zr_markdown:not(.readonly) p";

/** Brings an action item into view and puts the caret into it. False where it isn't on show. */
function scrollToActionItem(canvasId: string, actionItemId: string): boolean {
  const element = document.getElementById(elementId(actionItemId));
  const editor = findActionItemEditor(canvasId, actionItemId);
  if (!element || !editor) return false;

  scrollSmoothly(element, "start");
  const text = element.querySelector(WRITTEN_TEXT);
  // What was decided is only read.
  if (!text) return true;
  editor.commands.setTextSelection(editor.view.posAtDOM(text, 0));
  // The browser would jump to where the smooth movement leads.
  editor.commands.focus(null, { scrollIntoView: false });
  return true;
}

/** Opens a canvas at one of its action items. */
export function useOpenActionItemInCanvas(): (canvasId: string, actionItemId: string) => Promise<void> {
  const navigate = useNavigate();
  const { canvasId: shownId } = useParams({ strict: false });
  return async (canvasId, actionItemId) => {
    await navigate({
      to: "/m/$canvasId",
      params: { canvasId },
      // The chat in view belongs to its canvas.
      search: canvasId === shownId ? true : {},
      hash: elementId(actionItemId),
      hashScrollIntoView: false,
      replace: true,
    });
    scrollToActionItem(canvasId, actionItemId);
  };
}

function elementId(actionItemId: string): string {
  return `action-item-${actionItemId}`;
}
