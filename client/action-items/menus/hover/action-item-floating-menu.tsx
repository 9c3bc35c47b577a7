/*
 * Keeps a panel at the card that the editor's storage names as hovered. Editor events make it read
 * that card's id again, and the id in state decides whether the panel exists and where it stands.
 * While the pointer or focus is in the panel, the panel holds on to the card through the same
 * storage; leaving gives it up after a short wait.
 */
import { offset } from "@floating-ui/dom";
import type { Editor } from "@tiptap/core";
import { type FocusEvent, type ReactNode, useEffect, useRef, useState } from "react";
import { PlacedPanel } from "@/client/editor/menus/panel/placed-panel";
import { cardElement, hoveredItemId } from "./hovered-card";
import { joinMenuToCard } from "./menu-by-keys";

/** The panel lies over the upper edge of its card, near the right corner. */
const MIDDLEWARE = [offset({ mainAxis: -18, crossAxis: -16 })];
/** As long as a card waits for a pointer that has left it. */
const LEAVE_MS = 100;

interface ActionItemFloatingMenuProps {
  readonly editor: Editor;
  readonly children: ReactNode;
}

/** Shows its content at the corner of the card under the pointer. Nothing of it exists before. */
export function ActionItemFloatingMenu({ editor, children }: ActionItemFloatingMenuProps) {
  const [itemId, setItemId] = useState<string | null>(null);
  const content = useRef<HTMLDivElement>(null);
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    const review = () => setItemId(editor.isDestroyed ? null : hoveredItemId(editor));
    const hide = ({ event: { relatedTarget } }: { readonly event: globalThis.FocusEvent }) => {
      const places = [editor.view.dom, content.current];
      // Focus that moves into the editor or the panel isn't a departure. `Node` is the browser's
      // own class here.
      const isHere = relatedTarget instanceof Node && places.some((place) => place?.contains(relatedTarget));
      if (!isHere) setItemId(null);
    };
    // A card may already be hovered when the menu mounts, before any event comes.
    review();
    editor.on("transaction", review);
    editor.on("focus", review);
    editor.on("blur", hide);
    return () => {
      clearTimeout(leaving.current);
      editor.off("transaction", review);
      editor.off("focus", review);
      editor.off("blur", hide);
    };
  }, [editor]);

  useEffect(() => {
    const card = itemId && cardElement(editor, itemId);
    // The cleanup that `joinMenuToCard` returns becomes the effect's own, so the old tie ends
    // before another card's begins.
    return card && content.current ? joinMenuToCard(card, content.current) : undefined;
  }, [editor, itemId]);

  const hover = editor.storage.zr_action_item;
  if (!itemId || !hover) return null;

  const enter = () => {
    clearTimeout(leaving.current);
    const { currentHoveredActionItemNode: card } = hover;
    // Marks the card as held by its menu, so that it still counts once the pointer is off the card
    // itself.
    if (card) hover.currentHoveredActionItemFloatingMenuNode = card;
  };
  const leave = () => {
    clearTimeout(leaving.current);
    // Coming back within the wait clears this timer, and the panel stays.
    leaving.current = setTimeout(() => {
      hover.currentHoveredActionItemFloatingMenuNode = null;
      setItemId(editor.isDestroyed ? null : hoveredItemId(editor));
    }, LEAVE_MS);
  };
  return (
    <PlacedPanel
      key={itemId}
      editor={editor}
      anchor={() => cardElement(editor, itemId)?.getBoundingClientRect() ?? new DOMRect()}
      placement="top-end"
      middleware={MIDDLEWARE}
      onMouseEnter={enter}
      onMouseLeave={leave}
      onFocus={enter}
      onBlur={({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) => {
        // Focus that passes between two buttons of the panel doesn't count as leaving.
        if (!currentTarget.contains(relatedTarget)) leave();
      }}
    >
      <div ref={content}>{children}</div>
    </PlacedPanel>
  );
}
