/*
 * Draws the bar over a selected passage, with one button that starts a comment, and tells the
 * parent when the bar comes and goes. It keeps no state: the places come from the draft, and a
 * click only calls onComment.
 */
import { useEffectEvent, useLayoutEffect } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { SelectionDraft } from "./selection-draft";

interface SelectionToolbarProps {
  readonly draft: SelectionDraft;
  readonly onComment: () => void;
  readonly onOpenChange: (isOpen: boolean) => void;
}

/** Stands over a selected passage, and follows it as far as it is in view. */
export function SelectionToolbar({ draft, onComment, onOpenChange }: SelectionToolbarProps) {
  const tell = useEffectEvent(onOpenChange);
  useLayoutEffect(() => {
    // The cleanup also tells false when the bar gives way to the comment box. As an effect event,
    // tell calls the newest onOpenChange without running the effect again.
    tell(true);
    return () => tell(false);
  }, []);
  // The outer box reaches from menuTop to editorTop, which gives the sticky bar its room to slide.
  // For a passage 40px high that is 28 + 6 + 40 + 6 = 80px.
  const { menuTop, menuLeft, editorTop } = draft;
  return (
    <div
      style={{ top: menuTop, height: editorTop - menuTop, left: `clamp(2rem, ${menuLeft}px, 100% - 2rem)` }}
      className="pointer-events-none absolute z-10 -translate-x-1/2"
    >
      <div
        role="toolbar"
        aria-label="Selection actions"
        className="pointer-events-auto sticky top-1 flex h-7 items-center rounded-md bg-popover p-0.5 shadow-popover"
      >
        <Button
          variant="ghost"
          size="xs"
          analyticsId="annotate-chat-message-selection"
          analyticsCategory="canvas-chat"
          className="gap-1.5"
          // The passage stays selected until the box stands.
          onMouseDown={(event) => event.preventDefault()}
          onClick={onComment}
        >
          <Icon name="IconBubbleText" size={14} />
          Add to chat
        </Button>
      </div>
    </div>
  );
}
